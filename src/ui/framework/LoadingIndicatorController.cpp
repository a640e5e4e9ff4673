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

// In a battle nobody waits for requests, and only the battle's own connection counts. A sign is switched on
// last, since switching either one off lets touches through.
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
