/*
 * Keeps one purchase panel for the whole program: the first Show creates it, later ones activate
 * it again and fill in the new levels. The presenter sends its commands back here.
 */
#include "ui/season/pass/SeasonLevelUpController.h"

#include "session/service/ServiceUtil.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::SeasonUI {

// Empty until the first Show. Closing only deactivates the panel, so the reference stays usable.
Engine::Ref<SeasonLevelUpController> SeasonLevelUpController::levelUpCtrl;

void SeasonLevelUpController::Show(std::int32_t level, std::int32_t maxLevel) {
    if (!levelUpCtrl) {
        const auto panel = ClientUtil::CreateOverlayUIPanel("UI/Season/SeasonLevelUp");
        // Without a panel nothing is stored, so the next Show tries again.
        if (!panel) return;
        levelUpCtrl = panel->Get<SeasonLevelUpController>();
    }
    levelUpCtrl->GetObject()->SetActive(true);
    levelUpCtrl->Presenter().InitUI(level, maxLevel);
}

void SeasonLevelUpController::Initialize() {
    // In another season the player has another level, at another price, so the offer is closed.
    NotificationCenter::DefaultCenter().AddObserver(this, "OnRequestSeasonSuccess",
                                                    &SeasonLevelUpController::Close);
}

void SeasonLevelUpController::ProcessUserInput(const std::string& command, Arguments& args) {
    if (command == "levelup")
        Assets::Scripts::Service::ServiceUtil::BuyBattlePassLevel(args.at(0).As<std::int32_t>());
    // Each command ends here, so a purchase closes the panel without waiting for an answer.
    Close();
}

} // namespace Client::UI::SeasonUI
