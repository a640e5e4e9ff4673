#include "startup/scenes/TransferController.h"

#include "engine/scene/World.h"
#include "engine/templates/Template.h"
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

Routine TransferController::Transfer() {
    constexpr float opening = 0.5f;
    co_await Seconds(1);
    for (const Ref<TweenPlayer>& tween : tweeners)
        tween->PlayForward();
    co_await Seconds(1.4f);
    const auto hall = GetWorld().GetScenes().Load("MainUIScene");
    while (!hall->IsDone())
        co_await NextFrame();
    co_await Seconds(1);
    for (const Ref<TweenPlayer>& tween : tweeners) {
        tween->SetDuration(opening);
        tween->PlayBackward();
    }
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
