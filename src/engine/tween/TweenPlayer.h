#pragma once

#include <string>

#include "engine/core/Math.h"
#include "engine/tween/Curve.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Event.h"

namespace Engine {

// A tween that a layout places on an object and code plays. It rests while its object is inactive.
class TweenPlayer : public Component {
public:
    Event finished; // raised when the tween has come to the end that it was played to; never if it loops

    // Plays from where the tween stands to its end, or back to its start; without duration at once.
    void PlayForward() { Play(1); }
    void PlayBackward() { Play(-1); }
    void Restart(); // PlayForward from the start, with the delay
    void Stop() { direction = 0; }
    void ResetToStart() { JumpTo(0); }
    void SetToEnd() { JumpTo(1); }

    bool IsPlaying() const { return direction != 0; }
    void SetDuration(float seconds) { duration = seconds; }
    void SetDelay(float seconds) { delay = seconds; }
    // A number that several tweens can share, to be played together.
    int Group() const { return group; }

protected:
    // Shows the value at this share of the way, beyond 0 and 1 where the easing swings.
    virtual void Show(float share) = 0;

    void OnEnable() override;
    void OnFrame() override;
    void OnCopied() override { direction = 0; }

private:
    void Play(int way);
    void JumpTo(float share);
    void ShowAt(float share) { Show(curve.keys.empty() ? Eased(ease, share) : curve.At(share)); }

    float duration = 0.3f, delay = 0;
    Ease ease = Ease::OutQuad;
    Curve curve; // from 0 to 1, in place of the easing
    Loop loop = Loop::Once;
    bool unscaled = false;
    bool plays = false; // by itself, from the start, whenever its object is switched on
    int group = 0;

    float at = 0;   // 0 is the start, 1 the end
    float wait = 0; // seconds of the delay that are left
    int direction = 0;
    double lastTime = 0;
};

// Goes between two values, which code may change at any time; the next frame or play shows it.
template <class T>
class TweenBetween : public TweenPlayer {
public:
    const T& From() const { return from; }
    const T& To() const { return to; }
    void SetEnds(const T& start, const T& end) { from = start, to = end; }

protected:
    TweenBetween(const T& start, const T& end) : from(start), to(end) {}

    T from, to;
};

class AlphaTween : public TweenBetween<float> {
public:
    AlphaTween() : TweenBetween(0, 1) {}

protected:
    void Show(float share) override;

private:
    bool below = false; // fades all that lies below the object too
};

class ColorTween : public TweenBetween<Color> {
public:
    ColorTween() : TweenBetween({}, {}) {}

protected:
    void Show(float share) override;
};

// Anchored position; the local one for an object without rectangle.
class MoveTween : public TweenBetween<Vector3> {
public:
    MoveTween() : TweenBetween(Vector3(0), Vector3(0)) {}

protected:
    void Show(float share) override;
};

class ScaleTween : public TweenBetween<Vector3> {
public:
    ScaleTween() : TweenBetween(Vector3(0), Vector3(1)) {}

protected:
    void Show(float share) override;
};

// Turns its object; the values are degrees.
class TurnTween : public TweenBetween<Vector3> {
public:
    TurnTween() : TweenBetween(Vector3(0), Vector3(0)) {}

protected:
    void Show(float share) override;
};

class SizeTween : public TweenBetween<Vector2> {
public:
    SizeTween() : TweenBetween(Vector2(100), Vector2(100)) {}

protected:
    void Show(float share) override;
};

class FillTween : public TweenBetween<float> {
public:
    FillTween() : TweenBetween(0, 1) {}

protected:
    void Show(float share) override;
};

// Counts in the object's text.
class NumberTween : public TweenBetween<float> {
public:
    NumberTween() : TweenBetween(0, 100) {}
    void SetFormat(std::string_view text) { format = text; } // {0} is the number

protected:
    void Show(float share) override;

private:
    std::string format = "{0}";
    int decimals = 0;
};

} // namespace Engine
