/*
 * Runs the life of one notice: ShowTips stores its data, StayAndFade keeps it opaque for hideTimer
 * and then fades it, and HideTips switches it off and calls the stored end action.
 */
#include "ui/battle/tips/BaseBattleTips.h"

#include <utility>

#include "engine/scene/Object.h"
#include "engine/tween/Tweens.h"
#include "foundation/timing/TimerManager.h"

using Engine::Tweens;

namespace Client::UI::Battle {

void BaseBattleTips::ShowTips(const Ptr<BattleTipsManager::TipData>& tip, EndAction atEnd, eSeatType place,
                              std::int32_t times) {
    // Repeats come with times of 2 or more and keep the first time, so they don't put off the
    // moment the notice may be replaced.
    if (times <= 1) shownAt = GetWorld().Time();
    tipData = tip;
    hideFunc = std::move(atEnd);
    seat = place;
}

void BaseBattleTips::HideTips() {
    CancelHiding();
    GetObject()->SetActive(false);
    if (hideFunc) hideFunc(this);
}

void BaseBattleTips::CancelHiding() {
    TimerManager::Instance().Remove(timer);
    for (const auto& graphic : shown)
        Tweens::Stop(graphic);
}

void BaseBattleTips::StayAndFade(std::vector<Engine::Ref<Engine::Graphic>> graphics) {
    // This has to run before shown is replaced, because it stops the fades of the old graphics.
    CancelHiding();
    shown = std::move(graphics);
    for (const auto& graphic : shown)
        graphic->SetAlpha(1);
    TimerManager::Instance().Restart(timer, this, hideTimer, [this] {
        for (const auto& graphic : shown)
            Tweens::Alpha(graphic, 0, {.seconds = 0.5f, .unscaled = true, .atEnd = [this, graphic] {
                                           // All graphics fade, but only one may end the notice,
                                           // or the end action would run once for each.
                                           if (graphic == shown.front()) HideTips();
                                       }});
    });
}

} // namespace Client::UI::Battle
