/*
 * Shows a single overlay panel with the player's tanks and the honour they bring.
 * ShowSeasonHonorAward makes the panel when there is none, shows it and fills it anew each time.
 * Taking the award posts a notification and hides the panel, and disabling it clears the season's
 * isPopUp flag.
 */
#include "ui/season/pass/SeasonHonorAwardController.h"

#include "data/config/ConfigManager.h"
#include "data/inventory/TankEntity.h"
#include "engine/core/Format.h"
#include "engine/ui/Phrases.h"
#include "foundation/events/NotificationCenter.h"
#include "session/player/PlayerData.h"
#include "session/player/season/SeasonData.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/season/pass/TankHonorIconController.h"

using Engine::Ref;

namespace Client::UI::SeasonUI {

Ref<SeasonHonorAwardController> SeasonHonorAwardController::honorCtrl;

void SeasonHonorAwardController::ShowSeasonHonorAward() {
    if (!honorCtrl) {
        const auto panel = ClientUtil::CreateOverlayUIPanel("UI/Season/SeasonHonorAward");
        // If the panel can't be made, nothing is shown and the next call tries again.
        if (!panel) return;
        honorCtrl = panel->Get<SeasonHonorAwardController>();
    }
    honorCtrl->GetObject()->SetActive(true);
    honorCtrl->FlushHonorAward();
}

void SeasonHonorAwardController::FlushHonorAward() {
    const PlayerData& player = PlayerData::Instance();
    // May be null, in which case the title shows season 0.
    const Ptr<Pb::Season>& season = player.SeasonData->seasonData();
    titleTxt->SetText(
        Engine::Format(Engine::Phrases::Get("L695-HornorAward"), season ? season->season_id() : 0));
    const auto tanks = MakePtr<std::vector<Value>>();
    std::int32_t honor = 0;
    for (const auto& [id, tank] : player.ItemEntities->TankDict()) {
        tanks->emplace_back(tank);
        // Each tank is rated by its own cups at the season's end, and the points are added up:
        // tanks worth 10, 20 and 0 show 30.
        honor +=
            ConfigManager::Instance()->SeasonConfigMgr->GetHonorPoint(player.SeasonData->CupsAtSeasonEnd(id));
    }
    listView->SetData(tanks, [](const Ref<QRVListView::IUListItemView>& cell, const Value& tank) {
        cell->Get<TankHonorIconController>()->FlushTankIcon(tank.As<Ptr<TankEntity>>());
    });
    honorTotleNumTxt->SetText(std::to_string(honor));
}

void SeasonHonorAwardController::OnGetAwardClick() {
    // Only announces that the award was taken; the sum isn't passed along.
    NotificationCenter::DefaultCenter().PostNotification("GetHonorPointSuccess");
    GetObject()->SetActive(false);
}

// It is shown once for each login.
void SeasonHonorAwardController::OnDisable() { PlayerData::Instance().SeasonData->isPopUp = false; }

} // namespace Client::UI::SeasonUI
