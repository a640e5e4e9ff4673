#include "ui/battle/signs/HitFeedbackController.h"

namespace Client::UI::Battle {

// It listens while its object is switched off, too.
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
