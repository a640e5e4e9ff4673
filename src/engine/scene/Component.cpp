/*
 * Passes a component's requests on to the world that its object stands in: calls and routines go
 * to the world's lists, switching goes to RefreshActivity, and removal goes through the object.
 * The flags hasCalls and hasRoutines spare a component that never used either the search through
 * those lists.
 */
#include "engine/scene/Component.h"

#include "engine/scene/Object.h"
#include "engine/scene/World.h"

namespace Engine {

Ref<Object> Component::GetObject() const { return object; }

World& Component::GetWorld() const {
    if (!object) ThrowNone(typeid(World));
    return object->GetWorld();
}

bool Component::ShouldRun() const { return enabled && !IsDestroyed() && object && object->IsActiveInScene(); }

void Component::SetEnabled(bool on) {
    if (enabled == on) return;
    enabled = on;
    // Without an object there is nothing to refresh yet; Object::Add does it once the component is
    // attached.
    if (object && !IsDestroyed()) GetWorld().RefreshActivity({object});
}

void Component::CallLater(std::string_view name, float seconds, std::function<void()> action,
                          WhenInactive inactive) {
    if (IsDestroyed()) return;
    hasCalls = true;
    World& world = GetWorld();
    world.calls.Add({this, std::string(name), world.time + seconds, 0, std::move(action), inactive});
}

void Component::CallRepeatedly(std::string_view name, float firstSeconds, float period,
                               std::function<void()> action, WhenInactive inactive) {
    // The negated test refuses NaN too. A period of 0 would make Calls::Run take this for a call
    // that runs once.
    if (!(period > 0)) throw std::invalid_argument("a repeated call needs a period above 0");
    if (IsDestroyed()) return;
    hasCalls = true;
    World& world = GetWorld();
    world.calls.Add(
        {this, std::string(name), world.time + firstSeconds, period, std::move(action), inactive});
}

void Component::CancelCalls(std::string_view name) {
    // The flag stays set, as calls with other names may remain.
    if (hasCalls) GetWorld().calls.Cancel(*this, name);
}

void Component::CancelAllCalls() {
    if (hasCalls) GetWorld().calls.CancelAll(*this);
    hasCalls = false;
}

bool Component::IsCallPending(std::string_view name) const {
    return hasCalls && GetWorld().calls.IsPending(*this, name);
}

RoutineHandle Component::StartRoutine(Routine routine, WhenInactive inactive) {
    if (IsDestroyed()) return {};
    hasRoutines = true;
    return GetWorld().routines.Start(*this, std::move(routine), inactive);
}

void Component::StopRoutine(const RoutineHandle& handle) {
    if (handle.state && !handle.IsDone()) GetWorld().routines.Stop(*handle.state);
}

void Component::StopAllRoutines() {
    if (hasRoutines) GetWorld().routines.StopAll(*this);
}

void Component::Destroy() {
    if (object && !IsDestroyed()) object->Remove(this);
}

} // namespace Engine
