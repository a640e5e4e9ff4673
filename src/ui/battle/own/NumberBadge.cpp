/*
 * Shows a running sum on an image with a text and fades the two together. Add raises the sum and
 * brings a faded badge back at full alpha, while Hide and HideNow set the sum to zero so that the
 * next number starts afresh: 120 and 80 show 200, and 50 after a Hide shows 50.
 */
#include "ui/battle/own/NumberBadge.h"

#include <utility>

#include "engine/core/Format.h"
#include "engine/scene/Object.h"
#include "engine/tween/Tweens.h"
#include "foundation/util/Numbers.h"

using Engine::Tweens;

namespace Client::UI::Battle {

void NumberBadge::Fade(float alpha, float seconds, std::function<void()> atEnd) {
    Tweens::Stop(image);
    Tweens::Stop(text);
    // Only this tween carries atEnd, so the callback is not run twice.
    Tweens::Alpha(image, alpha, {.seconds = seconds, .atEnd = std::move(atEnd)});
    Tweens::Alpha(text, alpha, {.seconds = seconds, .unscaled = true});
}

void NumberBadge::Add(std::int32_t amount) {
    sum = SaturatingSum(sum, amount);
    if (sum == 0) return; // a hit that did nothing
    if (fading || !image->GetObject()->IsActive()) {
        image->GetObject()->SetActive(true);
        fading = false;
        Fade(1, 0);
    }
    text->SetText(Engine::Format("{0}{1}", std::string(1, sign), sum));
}

void NumberBadge::SetAlpha(float alpha, float seconds, std::function<void()> atEnd) {
    // The sum is kept here, unlike in Hide.
    fading = alpha <= 0;
    Fade(alpha, seconds, std::move(atEnd));
}

void NumberBadge::Hide() {
    constexpr float kSeconds = 0.3f;
    sum = 0;
    if (!image->GetObject()->IsActive()) return;
    fading = true;
    Fade(0, kSeconds);
    // An Add during the fade clears the flag, and the badge then stays.
    Tweens::Later(image, kSeconds, [this] {
        if (fading) HideNow();
    });
}

void NumberBadge::HideNow() {
    sum = 0;
    fading = false;
    Fade(0, 0);
    image->GetObject()->SetActive(false);
}

} // namespace Client::UI::Battle
