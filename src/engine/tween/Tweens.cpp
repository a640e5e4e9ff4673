/*
 * Runs tweens that code starts on objects and components. Run puts a shared TweenState into the
 * list of the owner's world, and Step, hooked into that world, moves each one whose delay is over
 * and then calls atEnd for those that are done. Stopping only clears the running flag; Step drops
 * such states, and those whose owner is gone, at its end. The functions for alpha, position and
 * the like only supply a Begin, which gives the step function that receives the eased share.
 */
#include "engine/tween/Tweens.h"

#include <algorithm>
#include <cmath>

#include "engine/core/EngineLog.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Slider.h"

namespace Engine {

// Shared by the list and the handles, so a handle can still be asked after the tween has left the
// list.
struct TweenState {
    Ref<Tracked> owner;
    Tweens::Begin begin;
    std::function<void(float)> step; // none before the delay is over
    TweenPlan plan;
    double start = 0; // after the delay, on the clock of the plan
    bool running = true;

    double End() const { return start + plan.seconds; }

    void MoveTo(double now) {
        // Calling begin this late makes a delayed tween start from the value its target has when
        // the delay ends, not when it was ordered.
        if (!step) step = begin();
        // Without duration the tween stands at its end, and the division is avoided.
        float share = 1;
        if (plan.seconds > 0) {
            share = static_cast<float>((now - start) / plan.seconds);
            if (plan.loop == Loop::Once)
                share = std::clamp(share, 0.0f, 1.0f);
            else if (plan.loop == Loop::Restart)
                share -= std::floor(share);
            else
                share = 1 - std::abs(std::fmod(share, 2.0f) - 1);
        }
        // The step is empty for Later, and calling an empty std::function would throw.
        if (step) step(Eased(plan.ease, share));
    }
};

namespace {

const Object* ObjectOf(const Tracked& target) {
    if (const auto* component = dynamic_cast<const Component*>(&target)) return component->GetObject().Get();
    return dynamic_cast<const Object*>(&target);
}

// An object stands for its components as well, but not the reverse: asking for a component doesn't
// match tweens owned by its object.
bool BelongsTo(const TweenState& tween, const Tracked& target) {
    const Tracked* const owner = tween.owner.Get();
    return owner && (owner == &target || ObjectOf(*owner) == &target);
}

// Keeps an exception from one tween from cutting short the frame of the others. The owner may be
// gone by now, since the action itself can destroy it.
void Guard(const char* what, const TweenState& tween, const std::function<void()>& action) {
    try {
        action();
    } catch (const std::exception& error) {
        const Object* object = tween.owner ? ObjectOf(*tween.owner) : nullptr;
        EngineLog::Error("{0} of {1}: {2}", what, object ? object->Path() : "a destroyed object",
                         error.what());
    }
}

// The value that the getter reads when the tween begins is where it starts from.
template <class Target, class Get, class Set, class T>
TweenHandle Between(const Ref<Target>& target, Get get, Set set, T to, TweenPlan plan) {
    Target* const raw = target.Get(); // a tween steps only while its owner lives
    return Tweens::Run(
        target,
        [=] {
            // Read once, so later changes of the value by others don't shift the start; the next
            // step overwrites them.
            const T from = get(*raw);
            return [=](float share) { set(*raw, from + (to - from) * share); };
        },
        std::move(plan));
}

} // namespace

bool TweenHandle::IsRunning() const { return state && state->running && state->owner; }

void TweenHandle::Stop() {
    // Only marks the tween, which makes it usable from within a step or an atEnd. The atEnd of a
    // stopped tween isn't called.
    if (state) state->running = false;
}

Tweens::Tweens(World& world) : world(world) {
    // The two times passed by the hook aren't needed, as progress comes from the absolute clocks
    // and so gathers no rounding errors. The hook holds this pointer, so the object must stay in
    // place while the world can call it.
    world.Hooks().tweens = [this](float, float) { Step(); };
}

Tweens& Tweens::Of(const Tracked& owner) {
    const Object* object = ObjectOf(owner);
    if (!object) throw std::invalid_argument("a tween needs an owner that lives in a scene");
    return object->GetWorld().Part<Tweens>();
}

// The owner must be set, as it decides which world's list and clocks are used.
TweenHandle Tweens::Run(const Ref<Tracked>& owner, Begin begin, TweenPlan plan) {
    Tweens& tweens = Of(*owner);
    auto state = std::make_shared<TweenState>();
    state->owner = owner;
    state->begin = std::move(begin);
    state->plan = std::move(plan);
    const double now = state->plan.unscaled ? tweens.world.RealTime() : tweens.world.Time();
    state->start = now + std::max(0.0f, state->plan.delay);
    tweens.running.push_back(state);
    // Without a delay the first value shows in this frame already. Even a tween of 0 seconds,
    // which is at its end here, gets its atEnd only from Step.
    if (!(state->plan.delay > 0)) state->MoveTo(now);
    return TweenHandle(state);
}

void Tweens::Step() {
    // Tweens that are started meanwhile wait for the next frame.
    const std::vector<std::shared_ptr<TweenState>> present = running;
    // Ends are collected first, so each atEnd sees all tweens already moved for this frame.
    std::vector<std::shared_ptr<TweenState>> ended;
    for (const std::shared_ptr<TweenState>& tween : present) {
        const double now = tween->plan.unscaled ? world.RealTime() : world.Time();
        if (!tween->running || !tween->owner || now < tween->start) continue;
        Guard("Tween", *tween, [&] { tween->MoveTo(now); });
        if (tween->plan.loop == Loop::Once && now >= tween->End()) ended.push_back(tween);
    }
    // Ends that fall into one frame run in the order of their times, not of their starts: one due
    // at 1.01 s goes before one due at 1.02 s. Equal times keep the order of starting.
    std::ranges::stable_sort(ended, {}, &TweenState::End);
    for (const std::shared_ptr<TweenState>& tween : ended) {
        // Asked again because a step or an earlier atEnd may have stopped this tween or destroyed
        // its owner.
        if (!tween->running || !tween->owner) continue;
        // Cleared before atEnd, so the callback finds the tween over and can start the next one on
        // the same target.
        tween->running = false;
        if (tween->plan.atEnd) Guard("End of a tween", *tween, tween->plan.atEnd);
    }
    std::erase_if(running, [](const auto& tween) { return !tween->running || !tween->owner; });
}

// --- What moves ---

TweenHandle Tweens::Alpha(const Ref<Graphic>& target, float to, TweenPlan plan) {
    return Between(
        target, [](Graphic& g) { return g.GetColor().a; }, [](Graphic& g, float a) { g.SetAlpha(a); }, to,
        std::move(plan));
}

TweenHandle Tweens::RenderAlpha(const Ref<Graphic>& target, float to, TweenPlan plan) {
    return Between(
        target, [](Graphic& g) { return g.RenderAlpha(); }, [](Graphic& g, float a) { g.SetRenderAlpha(a); },
        to, std::move(plan));
}

TweenHandle Tweens::Color(const Ref<Graphic>& target, const Engine::Color& to, TweenPlan plan) {
    // Goes through Vector4 so that Between can add and scale all four channels at once.
    const auto get = [](Graphic& g) {
        const Engine::Color& c = g.GetColor();
        return Vector4(c.r, c.g, c.b, c.a);
    };
    const auto set = [](Graphic& g, const Vector4& c) { g.SetColor({c.r, c.g, c.b, c.a}); };
    return Between(target, get, set, Vector4(to.r, to.g, to.b, to.a), std::move(plan));
}

TweenHandle Tweens::Fill(const Ref<Image>& target, float to, TweenPlan plan) {
    return Between(
        target, [](Image& i) { return i.Fill(); }, [](Image& i, float f) { i.SetFill(f); }, to,
        std::move(plan));
}

TweenHandle Tweens::Size(const Ref<Rectangle>& target, const Vector2& to, TweenPlan plan) {
    return Between(
        target, [](Rectangle& r) { return r.Size(); }, [](Rectangle& r, const Vector2& s) { r.SetSize(s); },
        to, std::move(plan));
}

TweenHandle Tweens::Slide(const Ref<Slider>& target, float to, TweenPlan plan) {
    return Between(
        target, [](Slider& s) { return s.GetValue(); }, [](Slider& s, float v) { s.SetValue(v); }, to,
        std::move(plan));
}

TweenHandle Tweens::Move(const Ref<Object>& target, const Vector3& localPosition, TweenPlan plan) {
    return Between(
        target, [](Object& o) { return o.LocalPosition(); },
        [](Object& o, const Vector3& p) { o.SetLocalPosition(p); }, localPosition, std::move(plan));
}

TweenHandle Tweens::MoveInWorld(const Ref<Object>& target, const Vector3& position, TweenPlan plan) {
    return Between(
        target, [](Object& o) { return o.Position(); }, [](Object& o, const Vector3& p) { o.SetPosition(p); },
        position, std::move(plan));
}

TweenHandle Tweens::Scale(const Ref<Object>& target, const Vector3& to, TweenPlan plan) {
    return Between(
        target, [](Object& o) { return o.LocalScale(); },
        [](Object& o, const Vector3& s) { o.SetLocalScale(s); }, to, std::move(plan));
}

TweenHandle Tweens::Turn(const Ref<Object>& target, const Vector3& degrees, TweenPlan plan) {
    Object* const raw = target.Get();
    return Run(
        target,
        [=] {
            const Quaternion from = raw->LocalRotation();
            // Scales the angles rather than blending two rotations, so 360 degrees make a full
            // turn, though start and end are the same rotation. The turn is relative to the
            // rotation at the beginning.
            return [=](float share) { raw->SetLocalRotation(from * FromEuler(degrees * share)); };
        },
        std::move(plan));
}

TweenHandle Tweens::TurnTo(const Ref<Object>& target, const Quaternion& to, TweenPlan plan) {
    Object* const raw = target.Get();
    return Run(
        target,
        [=] {
            const Quaternion from = raw->LocalRotation();
            // Slerp takes the shorter way round, so this never turns by more than half a circle
            // between its ends; use Turn for more.
            return [=](float share) { raw->SetLocalRotation(glm::slerp(from, to, share)); };
        },
        std::move(plan));
}

// Moves at a pace that depends on distance, not on the number of points, and starts at the first
// point wherever the object stands. No points give an empty handle, which counts as not running.
TweenHandle Tweens::Path(const Ref<Object>& target, std::vector<Vector3> points, TweenPlan plan) {
    if (points.empty()) return {};
    std::vector<float> lengths{0}; // of the way up to each point
    for (std::size_t i = 1; i < points.size(); ++i)
        lengths.push_back(lengths.back() + glm::distance(points[i - 1], points[i]));
    Object* const raw = target.Get();
    const auto step = [=, points = std::move(points)](float share) {
        // For points at 0, 3 and 4 on a line the lengths are 0, 3 and 4; share 0.5 gives way 2,
        // which is two thirds of the first stretch.
        const float way = lengths.back() * share;
        const auto next = std::ranges::upper_bound(lengths, way);
        // Reached at the end, with a single point, and when the easing goes past 1: the object
        // then rests on the last point.
        if (next == lengths.end()) return raw->SetPosition(points.back());
        const auto i = static_cast<std::size_t>(next - lengths.begin());
        // The length found is strictly greater than way, so two equal points in a row never lead
        // to a division by 0.
        const float part = (way - lengths[i - 1]) / (lengths[i] - lengths[i - 1]);
        raw->SetPosition(Lerp(points[i - 1], points[i], part));
    };
    return Run(target, [step] { return step; }, std::move(plan));
}

TweenHandle Tweens::Value(const Ref<Tracked>& owner, float from, float to, std::function<void(float)> set,
                          TweenPlan plan) {
    // The start is given by the caller, so nothing is left to read when the tween begins.
    const auto step = [=, set = std::move(set)](float share) { set(from + (to - from) * share); };
    return Run(owner, [step] { return step; }, std::move(plan));
}

// A tween that moves nothing: the wait is its delay and the action its atEnd. The action therefore
// comes from Step, never from within this call, and is dropped if the owner goes first or is
// passed to Stop.
TweenHandle Tweens::Later(const Ref<Tracked>& owner, float seconds, std::function<void()> action,
                          bool unscaled) {
    TweenPlan plan;
    plan.delay = seconds;
    plan.unscaled = unscaled;
    plan.atEnd = std::move(action);
    return Run(owner, [] { return nullptr; }, std::move(plan));
}

// --- Ends before the end ---

void Tweens::Stop(const Ref<Tracked>& target) {
    if (!target) return;
    // Looks only through the world of the target, and reaches tweens that still wait for their
    // delay.
    for (const std::shared_ptr<TweenState>& tween : Of(*target).running)
        if (BelongsTo(*tween, *target)) tween->running = false;
}

bool Tweens::IsRunning(const Ref<Tracked>& target) {
    if (!target) return false;
    return std::ranges::any_of(
        Of(*target).running, [&](const auto& tween) { return tween->running && BelongsTo(*tween, *target); });
}

void Tweens::StopId(std::string_view id) {
    for (const std::shared_ptr<TweenState>& tween : running)
        if (tween->plan.id == id) tween->running = false;
}

bool Tweens::IsIdRunning(std::string_view id) const {
    // Checks the owner too, since a tween whose owner is gone stays listed until the next Step.
    return std::ranges::any_of(
        running, [&](const auto& tween) { return tween->running && tween->owner && tween->plan.id == id; });
}

} // namespace Engine
