/*
 * Shows a panel with a player's figures, made when first needed and kept in dataCtrl for later
 * calls, as closing only hides it. The profile is drawn at once; the wins per mode follow when the
 * "PlayerStatistics" notification brings them.
 */
#include "ui/player/profile/DataStatisticsController.h"

#include "data/records/battles/BattlePrototype.h"
#include "proto/profile.pb.h"
#include "session/service/ServiceUtil.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Ref;

namespace Client::UI::GrowthRoad {

Ref<DataStatisticsController> DataStatisticsController::dataCtrl;

Ref<DataStatisticsController>
DataStatisticsController::CreateDataStatistics(const Ptr<Pb::PbPlayerData>& player) {
    if (!dataCtrl)
        dataCtrl = ClientUtil::CreateUIPanel("UI/GrowthRoad/DataStatistics")->Get<DataStatisticsController>();
    dataCtrl->GetObject()->SetActive(true);
    dataCtrl->RefreshPlayerData(*player);
    ServiceUtil::GetPlayersStatistics();
    return dataCtrl;
}

void DataStatisticsController::Initialize() {
    NotificationCenter::DefaultCenter().AddObserver(this, "PlayerStatistics",
                                                    &DataStatisticsController::PlayerStatistics);
}

void DataStatisticsController::PlayerStatistics(NotificationArgs& args) {
    // The sender must put the statistics first among the arguments, as a Ptr.
    const auto& statistics = *args.at(0).As<Ptr<Pb::PlayerStatistics>>();
    std::int32_t survival = 0, hunt = 0, base = 0;
    for (const Pb::PbModeBattleData& mode : statistics.mode_battle_data()) {
        // Entries that map to the same kind of mode are added up: two for Hunt with 4 and 3 wins
        // give 7.
        switch (ClientUtil::GetSpproximateBattleModeId(mode.mode_id())) {
        // Survival is won by the last one left, its MVP. The player's card counts it in the same way.
        case BattleModeId::Survival: survival += mode.mvp(); break;
        case BattleModeId::Hunt: hunt += mode.win(); break;
        case BattleModeId::Base: base += mode.win(); break;
        // Battles of other modes are left out of all three sums.
        default: break;
        }
    }
    Presenter().SetPlayerWinData(survival, hunt, base);
}

void DataStatisticsController::ProcessUserInput(const std::string& command, Arguments&) {
    if (command == "close") Close();
}

void DataStatisticsController::Close() { GetObject()->SetActive(false); }

} // namespace Client::UI::GrowthRoad
