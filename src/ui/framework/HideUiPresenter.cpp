/*
 * Adds up frame time from the pointer going down to its release and, under 0.3 seconds, goes back
 * one menu, unless the input reports a selection. A release at exactly 0.3 seconds no longer
 * counts as short.
 */
#include "ui/framework/HideUiPresenter.h"

#include "engine/scene/World.h"
#include "engine/ui/TouchInput.h"
#include "ui/framework/MainUIMenuManager.h"

namespace Client::UI::HideUi {

void HideUiPresenter::OnFrame() {
    constexpr float kShortTap = 0.3f;
    const Engine::TouchInput& input = GetWorld().Part<Engine::TouchInput>();
    if (input.PointerWentDown()) {
        jishi = true;
        myTime = 0;
        return;
    }
    if (!input.PointerWentUp()) {
        if (jishi) myTime += GetWorld().FrameSeconds();
        return;
    }
    if (jishi && myTime < kShortTap) {
        if (input.Selected()) return;
        MainUIMenuManager::Instance().Back(true);
        NotificationCenter::DefaultCenter().PostNotification("HideUiClosed");
    }
    jishi = false;
    myTime = 0;
}

} // namespace Client::UI::HideUi
