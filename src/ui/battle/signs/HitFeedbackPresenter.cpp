/*
 * Shows the kill count for 1.5 seconds from two kills on; OnFrame counts the time down, and a new
 * count starts it again.
 */
#include "ui/battle/signs/HitFeedbackPresenter.h"

#include "engine/core/Format.h"
#include "engine/scene/World.h"

namespace Client::UI::Battle {

void HitFeedbackPresenter::ShowDoubleHitNum(std::int32_t count) {
    killBgObj->SetActive(count > 1);
    if (count < 2) return;
    showTime = 1.5f;
    killNumTxt->SetText(Engine::Format("{0} Kill", count));
}

void HitFeedbackPresenter::OnFrame() {
    showTime -= GetWorld().FrameSeconds();
    if (showTime <= 0) killBgObj->SetActive(false);
}

} // namespace Client::UI::Battle
