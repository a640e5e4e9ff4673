#include "ui/battle/signs/HitFeedbackController.h"

namespace Client::UI::Battle {

// Sets itself up before it is switched off, so that it hears of hits even then.
void HitFeedbackController::OnCreate() {
    PanelController::OnCreate();
    Initialize();
    HotfixHook();
    GetObject()->SetActive(false);
}

void HitFeedbackController::Initialize() {
    NotificationCenter::DefaultCenter().AddObserver(this, "FlushPlayerData",
                                                    &HitFeedbackController::FlushBattleHitType);
}

void HitFeedbackController::FlushBattleHitType(Arguments&) { GetObject()->SetActive(true); }

} // namespace Client::UI::Battle
