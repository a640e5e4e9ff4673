#pragma once

#include "proto/player.pb.h"
#include "ui/framework/PanelController.h"
#include "ui/player/profile/DataStatisticsPresenter.h"

namespace Client::UI::GrowthRoad {

// The player's figures: who he is, and how often he has won in which mode.
class DataStatisticsController : public PanelController<DataStatisticsPresenter> {
public:
    // Also asks the server for the battles.
    static Engine::Ref<DataStatisticsController> CreateDataStatistics(const Ptr<Pb::PbPlayerData>& player);

    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void RefreshPlayerData(const Pb::PbPlayerData& player) { Presenter().SetPlayerData(player); }
    void PlayerStatistics(NotificationArgs& args);
    void Close();

    static Engine::Ref<DataStatisticsController> dataCtrl; // the only one
};

} // namespace Client::UI::GrowthRoad
