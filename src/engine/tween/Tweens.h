#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Ref.h"
#include "engine/scene/World.h"
#include "engine/tween/Curve.h"

namespace Engine {

class Graphic;
class Image;
class Rectangle;
class Slider;

enum class Loop { Once, Restart, BackAndForth }; // the last two for ever

struct TweenPlan {
    float seconds = 0;
    float delay = 0;
    Ease ease = Ease::OutQuad;
    Loop loop = Loop::Once;
    bool unscaled = false; // real time, whatever the time scale
    std::string id;        // for StopId and IsRunning
    std::function<void()> atEnd;
};

struct TweenState;

// A running tween; empty handles count as ended.
class TweenHandle {
public:
    TweenHandle() = default;
    explicit TweenHandle(std::shared_ptr<TweenState> state) : state(std::move(state)) {}
    bool IsRunning() const;
    void Stop(); // where it stands, without its end action

private:
    std::shared_ptr<TweenState> state;
};

// Values that move over time: Tweens::Alpha(image, 0.2f, {.seconds = 1.5f, .loop = Loop::BackAndForth}).
//
// Each tween starts from the value that it finds after its delay. It goes on while its target is inactive,
// and ends with it. One of 0 seconds sets its value inside the starting call. End actions run in the tween
// stage of a frame, in the order of the ends, never inside the starting call.
class Tweens : public WorldPart {
public:
    explicit Tweens(World& world);

    static TweenHandle Alpha(const Ref<Graphic>& target, float to, TweenPlan plan);
    static TweenHandle RenderAlpha(const Ref<Graphic>& target, float to, TweenPlan plan);
    static TweenHandle Color(const Ref<Graphic>& target, const Engine::Color& to, TweenPlan plan);
    static TweenHandle Fill(const Ref<Image>& target, float to, TweenPlan plan);
    static TweenHandle Size(const Ref<Rectangle>& target, const Vector2& to, TweenPlan plan);
    static TweenHandle Slide(const Ref<Slider>& target, float to, TweenPlan plan);
    static TweenHandle Move(const Ref<Object>& target, const Vector3& localPosition, TweenPlan plan);
    static TweenHandle MoveInWorld(const Ref<Object>& target, const Vector3& position, TweenPlan plan);
    static TweenHandle Scale(const Ref<Object>& target, const Vector3& to, TweenPlan plan);
    // Turns by these degrees about the object's own axes, also by more than a whole turn.
    static TweenHandle Turn(const Ref<Object>& target, const Vector3& degrees, TweenPlan plan);
    // Turns to this local rotation, by the shorter way.
    static TweenHandle TurnTo(const Ref<Object>& target, const Quaternion& to, TweenPlan plan);
    // Moves straight from point to point at an even pace, beginning at the first.
    static TweenHandle Path(const Ref<Object>& target, std::vector<Vector3> points, TweenPlan plan);
    static TweenHandle Value(const Ref<Tracked>& owner, float from, float to, std::function<void(float)> set,
                             TweenPlan plan);
    // A call that comes after the seconds and ends with its owner.
    static TweenHandle Later(const Ref<Tracked>& owner, float seconds, std::function<void()> action,
                             bool unscaled = false);

    // Gives the step that takes a share from 0 to 1; called after the delay.
    using Begin = std::function<std::function<void(float)>()>;
    static TweenHandle Run(const Ref<Tracked>& owner, Begin begin, TweenPlan plan);

    // An object's tweens include those of its components. End actions don't run.
    static void Stop(const Ref<Tracked>& target);
    static bool IsRunning(const Ref<Tracked>& target);
    void StopId(std::string_view id);
    bool IsIdRunning(std::string_view id) const;

private:
    void Step();
    static Tweens& Of(const Tracked& owner);

    World& world;
    std::vector<std::shared_ptr<TweenState>> running;
};

} // namespace Engine
