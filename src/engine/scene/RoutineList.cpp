/*
 * Runs the coroutines of a world's components and wakes each one when its wait is over. Start
 * resumes a routine at once; a co_await then stores its wait through BeginWait and hands control
 * back to Resume. RunFrame, RunStep and RunDrawn walk the same list and pick the routines that are
 * due. The counters must move first: BeginFrame before RunFrame, CountSolve before RunStep.
 * Finished routines stay listed until Sweep finds no walk under way.
 */
#include "engine/scene/RoutineList.h"

#include <algorithm>
#include <stdexcept>

#include "engine/scene/Component.h"
#include "engine/scene/World.h"

namespace Engine {

bool RoutineHandle::IsDone() const { return !state || state->done; }

void Routine::promise_type::Awaiter::await_suspend(Handle handle) {
    promise_type& promise = handle.promise();
    promise.list->BeginWait(*promise.state, std::move(wait));
}

// The inner routine runs to its first wait right here, before the outer one begins to wait. It
// stands behind the outer one in the list, so when it ends within RunFrame the outer one goes on a
// frame later.
Routine::promise_type::Awaiter Routine::promise_type::await_transform(Routine other) {
    return await_transform(list->Start(*state->owner, std::move(other), state->inactive));
}

RoutineList::~RoutineList() {
    for (const auto& routine : routines)
        if (routine->handle) routine->handle.destroy();
}

RoutineHandle RoutineList::Start(Component& owner, Routine routine, WhenInactive inactive) {
    if (!routine.handle) throw std::logic_error("a routine starts only once");
    auto state = std::make_shared<RoutineState>();
    state->handle = std::exchange(routine.handle, {});
    state->owner = &owner;
    state->inactive = inactive;
    state->handle.promise().list = this;
    // State and coroutine now refer to each other; destroying the handle is what breaks the
    // circle.
    state->handle.promise().state = state;
    routines.push_back(state);
    // Holds off Sweep while the routine runs, since it may stop others in the list.
    ++walking;
    Resume(*state);
    --walking;
    Sweep();
    return RoutineHandle(state);
}

void RoutineList::Stop(RoutineState& routine) {
    // A routine that stops itself runs on to its next wait and is then swept instead of resumed.
    routine.stopped = true;
    routine.done = true;
    Sweep();
}

void RoutineList::StopAll(const Component& owner) {
    for (const auto& routine : routines)
        if (routine->owner == &owner) routine->stopped = routine->done = true;
    Sweep();
}

void RoutineList::BeginWait(RoutineState& routine, RoutineWait wait) {
    routine.wait = std::move(wait);
    switch (routine.wait.kind) {
    // With solves at 4, a wait begun in OnPhysicsStep notes 4; CountSolve makes it 5, and RunStep
    // of the same step wakes the routine.
    case RoutineWait::Kind::Step: routine.since = solves; break;
    case RoutineWait::Kind::End: routine.since = drawings; break;
    case RoutineWait::Kind::Seconds: routine.due = now + routine.wait.seconds; break;
    case RoutineWait::Kind::RealSeconds: routine.due = realNow + routine.wait.seconds; break;
    default: break;
    }
    if (routine.wait.kind != RoutineWait::Kind::Step && routine.wait.kind != RoutineWait::Kind::End)
        routine.since = frames;
}

void RoutineList::Resume(RoutineState& routine) {
    const std::shared_ptr<RoutineState> keep = routine.handle.promise().state;
    routine.running = true;
    routine.handle.resume();
    routine.running = false;
    if (!routine.handle.done()) return;
    routine.done = true;
    if (routine.handle.promise().error && !routine.stopped) {
        World::Guard(*routine.owner, "a routine",
                     [&] { std::rethrow_exception(routine.handle.promise().error); });
    }
}

template <class IsDue>
void RoutineList::RunDue(IsDue isDue) {
    ++walking;
    for (std::size_t i = 0; i < routines.size(); ++i) { // grows while routines start others
        // A copy, because a resumed routine may start others and make the vector reallocate.
        const std::shared_ptr<RoutineState> routine = routines[i];
        if (routine->done || routine->running) continue;
        // Resting doesn't stop the clock: a wait for seconds that ran out meanwhile ends in the
        // first RunFrame after the owner runs again.
        if (routine->inactive != WhenInactive::GoOn && !routine->owner->IsRunning()) {
            if (routine->inactive == WhenInactive::End) routine->stopped = routine->done = true;
            continue;
        }
        bool due = false;
        // due stays false when the condition throws, so the routine isn't resumed.
        World::Guard(*routine->owner, "a routine's condition", [&] { due = isDue(*routine); });
        if (due) Resume(*routine);
    }
    --walking;
    Sweep();
}

void RoutineList::BeginFrame(double time, double realTime) {
    now = time;
    realNow = realTime;
    ++frames;
}

void RoutineList::RunFrame() {
    RunDue([this](const RoutineState& routine) {
        if (routine.since >= frames) return false; // began to wait in this frame
        switch (routine.wait.kind) {
        case RoutineWait::Kind::Frame: return true;
        case RoutineWait::Kind::Seconds: return routine.due <= now;
        case RoutineWait::Kind::RealSeconds: return routine.due <= realNow;
        case RoutineWait::Kind::Condition: return !routine.wait.condition || routine.wait.condition();
        case RoutineWait::Kind::Routine: return routine.wait.routine.IsDone();
        default: return false;
        }
    });
}

void RoutineList::RunStep() {
    RunDue([this](const RoutineState& routine) {
        return routine.wait.kind == RoutineWait::Kind::Step && routine.since < solves;
    });
}

void RoutineList::RunDrawn() {
    // Counted before the walk, so waits begun earlier in this frame are due and those begun during
    // the walk aren't.
    ++drawings;
    RunDue([this](const RoutineState& routine) {
        return routine.wait.kind == RoutineWait::Kind::End && routine.since < drawings;
    });
}

void RoutineList::Sweep() {
    if (walking > 0) return;
    std::vector<std::shared_ptr<RoutineState>> ended;
    std::erase_if(routines, [&](const std::shared_ptr<RoutineState>& routine) {
        if (!routine->done || routine->running) return false;
        ended.push_back(routine);
        return true;
    });
    // Locals of a routine may start or stop others when they go.
    for (const auto& routine : ended) {
        const Routine::Handle handle = std::exchange(routine->handle, {});
        handle.destroy();
    }
}

} // namespace Engine
