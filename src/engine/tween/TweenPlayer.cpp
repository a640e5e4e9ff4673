/*
 * Advances a placed tween by the time between frames and hands the eased share to the subclass's
 * Show. The state is at, the share of the way before easing, and direction, which is 1, -1 or 0
 * for resting. Play and JumpTo set them, OnFrame moves them on and decides at either end whether
 * to wrap, turn back or finish.
 */
#include "engine/tween/TweenPlayer.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Format.h"
#include "engine/scene/World.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"

namespace Engine {

namespace {

double Now(const World& world, bool unscaled) { return unscaled ? world.RealTime() : world.Time(); }

} // namespace

void TweenPlayer::OnEnable() {
    lastTime = Now(GetWorld(), unscaled); // it has rested until now
    if (plays) Restart();
}

void TweenPlayer::Restart() {
    JumpTo(0);
    Play(1);
    // Set after Play, which clears wait.
    wait = delay;
    if (wait > 0) ShowAt(0);
}

void TweenPlayer::Play(int way) {
    direction = way;
    wait = 0;
    lastTime = Now(GetWorld(), unscaled);
    // Without duration the end shows at once, except at the start of a delayed tween, where it
    // would appear before the delay. Direction stays set, so the next OnFrame still raises
    // finished.
    if (!(duration > 0) && loop == Loop::Once && !(way > 0 && at <= 0 && delay > 0)) {
        at = way > 0 ? 1 : 0;
        ShowAt(at);
    }
}

void TweenPlayer::JumpTo(float share) {
    direction = 0;
    at = share;
    ShowAt(at);
}

void TweenPlayer::OnFrame() {
    if (direction == 0) return;
    const double now = Now(GetWorld(), unscaled);
    float seconds = static_cast<float>(now - lastTime);
    lastTime = now;
    if (wait > 0) {
        wait -= seconds;
        if (wait > 0) return;
        // What the frame has left after the delay counts: with 0.1 s to wait, a frame of 0.25 s
        // moves the tween by 0.15 s.
        seconds = -wait;
    }
    const float step = duration > 0 ? seconds / duration : 1;
    at += step * static_cast<float>(direction);
    if (at < 1 && at > 0) return ShowAt(at);
    // Standing at the end it leaves from, as after a frame of no length, isn't an arrival.
    if (at <= 0 && direction > 0) return ShowAt(0);
    if (at >= 1 && direction < 0) return ShowAt(1);

    if (loop == Loop::Restart) {
        // Works both ways: 1.25 becomes 0.25, and -0.25 becomes 0.75.
        at -= std::floor(at);
        return ShowAt(at);
    }
    const float end = direction > 0 ? 1 : 0;
    if (loop == Loop::BackAndForth) {
        // Reflects the overshoot: 1.2 going forward becomes 0.8 going back. The cap keeps a long
        // frame within one leg.
        const float beyond = std::min(std::abs(at - end), 1.0f);
        direction = -direction;
        at = end + beyond * static_cast<float>(direction);
        return ShowAt(at);
    }
    at = end;
    // Cleared before the event, so that a listener can play the tween again and have it last.
    direction = 0;
    ShowAt(at);
    finished.Raise(*this);
}

namespace {

template <class T>
T Between(const T& from, const T& to, float share) {
    return from + (to - from) * share;
}

} // namespace

void AlphaTween::Show(float share) {
    // An easing such as OutBack passes 1, which an alpha must not.
    const float alpha = std::clamp(Between(from, to, share), 0.0f, 1.0f);
    if (below) {
        for (const Ref<Graphic>& graphic : GetObject()->GetAllInChildren<Graphic>(true))
            graphic->SetRenderAlpha(alpha);
    } else if (const Ref<Graphic> graphic = Get<Graphic>()) {
        graphic->SetAlpha(alpha);
    }
}

void ColorTween::Show(float share) {
    if (const Ref<Graphic> graphic = Get<Graphic>())
        graphic->SetColor({Between(from.r, to.r, share), Between(from.g, to.g, share),
                           Between(from.b, to.b, share), Between(from.a, to.a, share)});
}

void MoveTween::Show(float share) {
    const Vector3 place = Between(from, to, share);
    if (Rectangle* rectangle = Rectangle::Of(*GetObject()))
        rectangle->SetAnchoredPosition(Vector2(place));
    else
        GetObject()->SetLocalPosition(place);
}

void ScaleTween::Show(float share) { GetObject()->SetLocalScale(Between(from, to, share)); }

void TurnTween::Show(float share) { GetObject()->SetLocalEuler(Between(from, to, share)); }

void SizeTween::Show(float share) { Rectangle::Need(*GetObject()).SetSize(Between(from, to, share)); }

void FillTween::Show(float share) {
    if (const Ref<Image> image = Get<Image>()) image->SetFill(Between(from, to, share));
}

void NumberTween::Show(float share) {
    const Ref<Text> text = Get<Text>();
    if (!text) return;
    // With 2 decimals, 3.14159 becomes 314.159, is rounded to 314 and shown as 3.14.
    const double unit = std::pow(10.0, std::clamp(decimals, 0, 6));
    text->SetText(Format(format, std::round(Between(from, to, share) * unit) / unit));
}

} // namespace Engine
