#include "startup/scenes/TransferController.h"

#include "engine/scene/World.h"
#include "engine/templates/Template.h"
#include "engine/ui/Canvas.h"
#include "program/GameManager.h"
#include "ui/hall/guide/GameTutorialManager.h"
#include "ui/helpers/ClientUtil.h"

using namespace Engine;

namespace Client::UI::Loading {

void TransferController::OnCreate() {
    GetObject()->KeepAcrossScenes();
    PanelController::OnCreate();
    for (const Ref<TweenPlayer>& tween : tweeners)
        tween->ResetToStart();
    ClientUtil::UnloadBattleUsedAtlases();
    ClientUtil::PreLoadAtlases();
}

void TransferController::Initialize() { StartRoutine(Transfer()); }

// Waits until both services know that the player has finished the battle. Otherwise they would send him back.
Routine TransferController::AwaitEnd() {
    constexpr double kLongest = 20;
    const double end = GetWorld().Time() + kLongest;
    while (GetWorld().Time() < end && GameManager::IsInGameScene() &&
           (GameManager::IsInBattle() || !GameTutorialManager::HasFinishBattleTutorial()))
        co_await NextFrame();
}

Routine TransferController::Transfer() {
    constexpr float kOpening = 0.5f;
    const std::string battle = GetWorld().GetScenes().ActiveName();
    co_await Seconds(1);
    for (const Ref<TweenPlayer>& tween : tweeners)
        tween->PlayForward();
    co_await Seconds(1.4f);
    co_await AwaitEnd();
    if (GetWorld().GetScenes().ActiveName() != battle) { // a lost connection has led him to the start
        GetObject()->Destroy();
        co_return;
    }
    const auto hall = GetWorld().GetScenes().Load("MainUIScene");
    while (!hall->IsDone())
        co_await NextFrame();
    co_await Seconds(1);
    for (const Ref<TweenPlayer>& tween : tweeners) {
        tween->SetDuration(kOpening);
        tween->PlayBackward();
    }
    Get<Canvas>()->SetTakesTouches(false); // the hall can be seen, so it can be touched
    co_await Seconds(2);
    GetObject()->SetActive(false);
    co_await Seconds(1);
    GetObject()->Destroy();
}

void TransferController::OnDestroy() {
    PanelController::OnDestroy();
    Template::ForgetAll();
}

} // namespace Client::UI::Loading
