#pragma once

#include "data/records/ranks/RankRecords.h"
#include "ui/framework/PanelController.h"
#include "ui/player/profile/ObtainAwardPresenter.h"

namespace Client::UI::GrowthRoad {

// Tells in the hall that the player has reached a step of the road of cups, and leads there.
class ObtainAwardController : public PanelController<ObtainAwardPresenter> {
public:
    static void ShowObtainAward(const Ptr<GrowthPrototype>& step);

    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void SetAward(const GrowthPrototype& step);
    void Close();
    void GetAward();

    static Engine::Ref<ObtainAwardController> obtain; // the only one
};

} // namespace Client::UI::GrowthRoad
