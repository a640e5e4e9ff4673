#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/scene/Routine.h"

namespace Engine {

class Component;

struct RoutineState {
    Routine::Handle handle;
    Component* owner = nullptr;
    WhenInactive inactive = WhenInactive::GoOn;
    RoutineWait wait;
    std::uint64_t since = 0; // frame, step or drawn frame in which the wait began
    double due = 0;
    bool running = false;
    bool stopped = false;
    bool done = false;
};

// The routines of all components of a world.
class RoutineList {
public:
    ~RoutineList();

    RoutineHandle Start(Component& owner, Routine routine, WhenInactive inactive);
    void Stop(RoutineState& routine);
    void StopAll(const Component& owner);

    void BeginFrame(double now, double realNow);
    void RunFrame();
    void CountSolve() { ++solves; } // before the callbacks of that step
    void RunStep();
    void RunDrawn();

private:
    friend struct Routine::promise_type;
    void BeginWait(RoutineState& routine, RoutineWait wait);
    void Resume(RoutineState& routine);
    template <class IsDue>
    void RunDue(IsDue isDue);
    void Sweep();

    std::vector<std::shared_ptr<RoutineState>> routines;
    int walking = 0;
    std::uint64_t frames = 0, solves = 0, drawings = 0;
    double now = 0, realNow = 0;
};

} // namespace Engine
