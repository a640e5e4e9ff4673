#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <utility>

namespace Engine {

class RoutineList;

// What a named call or a routine does while its object is inactive.
enum class WhenInactive { GoOn, Rest, End };

struct RoutineState;

// Tells whether a started routine still runs; empty handles count as done.
class RoutineHandle {
public:
    RoutineHandle() = default;
    explicit RoutineHandle(std::shared_ptr<RoutineState> state) : state(std::move(state)) {}
    bool IsDone() const;

private:
    friend class RoutineList;
    friend class Component;
    std::shared_ptr<RoutineState> state;
};

// What a routine waits for.
struct NextFrame {};
struct NextStep {};   // until after the next physics step's solve
struct EndOfFrame {}; // until the frame has been drawn
struct Seconds {
    float seconds;
};
// Regardless of the time scale.
struct RealSeconds {
    float seconds;
};
// Asked once a frame. A condition that holds copies ([x], not [&x]) needs a name before it is awaited: GCC 12
// destroys what a lambda written inside the co_await has copied twice.
struct Until {
    std::function<bool()> condition;
};

// A coroutine that runs over many frames: co_await one of the waits above, a RoutineHandle or another Routine
// (which then runs as a part of this one's component).
class Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    Routine(Routine&& other) noexcept : handle(std::exchange(other.handle, {})) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(handle, other.handle);
        return *this;
    }
    ~Routine() {
        if (handle) handle.destroy();
    }

private:
    friend class RoutineList;
    explicit Routine(Handle handle) : handle(handle) {}
    Handle handle;
};

struct RoutineWait {
    enum class Kind { Frame, Step, End, Seconds, RealSeconds, Condition, Routine };
    Kind kind = Kind::Frame;
    float seconds = 0;
    std::function<bool()> condition;
    RoutineHandle routine;
};

struct Routine::promise_type {
    RoutineList* list = nullptr;
    std::shared_ptr<RoutineState> state;
    std::exception_ptr error;

    struct Awaiter {
        RoutineWait wait;
        bool await_ready() const noexcept { return false; }
        void await_suspend(Handle handle);
        void await_resume() const noexcept {}
    };

    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }

    Awaiter await_transform(NextFrame) { return {{RoutineWait::Kind::Frame, 0, {}, {}}}; }
    Awaiter await_transform(NextStep) { return {{RoutineWait::Kind::Step, 0, {}, {}}}; }
    Awaiter await_transform(EndOfFrame) { return {{RoutineWait::Kind::End, 0, {}, {}}}; }
    Awaiter await_transform(Seconds s) { return {{RoutineWait::Kind::Seconds, s.seconds, {}, {}}}; }
    Awaiter await_transform(RealSeconds s) { return {{RoutineWait::Kind::RealSeconds, s.seconds, {}, {}}}; }
    Awaiter await_transform(Until u) {
        return {{RoutineWait::Kind::Condition, 0, std::move(u.condition), {}}};
    }
    Awaiter await_transform(RoutineHandle other) {
        return {{RoutineWait::Kind::Routine, 0, {}, std::move(other)}};
    }
    Awaiter await_transform(Routine other);
};

} // namespace Engine
