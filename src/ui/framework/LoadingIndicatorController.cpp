#include "ui/framework/LoadingIndicatorController.h"

#include "battle/session/BattleController.h"
#include "engine/scene/KeepFirst.h"
#include "program/GameManager.h"
#include "session/service/OnlineManager.h"

namespace Client::UI {

Engine::Ref<LoadingIndicatorController> LoadingIndicatorController::Instance;

void LoadingIndicatorController::OnCreate() {
    PanelController::OnCreate();
    Engine::KeepFirst(Instance, *this);
}

// In a battle nobody waits for an answer, and only its own connection counts. What is switched on comes last,
// since either sign lets touches through when it goes.
void LoadingIndicatorController::LookAgain() {
    if (!Instance) return;
    const bool isFighting = GameManager::IsInBattle();
    const bool isLost = isFighting ? Battle::BattleController::IsLineLost() : OnlineManager::IsLineLost();
    if (isLost) {
        Instance->ShowIndictor(false);
        Instance->ShowNetWarning(true);
    } else {
        Instance->ShowNetWarning(false);
        Instance->ShowIndictor(!isFighting && OnlineManager::IsWaiting());
    }
}

} // namespace Client::UI
