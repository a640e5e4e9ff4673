#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/core/Value.h"
#include "foundation/timing/CycleCounter.h"

namespace Corvane::Tidewire::Common {

using TimerFunction = std::function<void(const Value& data1, const Value& data2)>;

struct NTimer {
    std::int64_t Id = 0;
    std::int64_t ExpireAt = 0;  // ms since 1970 on the server's clock
    std::int64_t Period = 0;    // ms, 0 for a timer that runs once
    std::int32_t Repeat = 1;    // runs in all; -1 runs until it is removed
    std::int32_t Triggered = 0; // runs so far, not counted when Repeat is -1
    TimerFunction Callback;
    Value Data1, Data2;
    bool FromNow = false;        // set by a delay: moves along when the server's clock is corrected
    std::int64_t WaitsSince = 0; // when a wait was set; 0 for all others
};

// The timers of the client, in milliseconds of the server's clock. Any thread sets and removes them; they
// fire on the main thread, in Check. A timer that serves something in a scene has it as its owner, and
// doesn't run once that is gone.
class TimerManager {
public:
    using Owner = Engine::Ref<Engine::Tracked>;

    static TimerManager& Instance();

    std::int64_t Now() const;

    // All return the timer's id, never 0.
    std::int64_t AddAt(std::int64_t moment, TimerFunction callback, Value data1 = {}, Value data2 = {});
    std::int64_t AddAt(Owner owner, std::int64_t moment, std::function<void()> action);
    std::int64_t AddDelay(std::int64_t delay, TimerFunction callback, Value data1, Value data2);
    std::int64_t AddDelay(std::int64_t delay, std::function<void()> action);
    std::int64_t AddDelay(Owner owner, std::int64_t delay, std::function<void()> action);
    // The first run is at the start itself; 0 starts now. Gives 0 for a period that isn't above 0.
    std::int64_t AddRepeatTimer(std::int64_t start, std::int32_t repeat, std::int64_t period,
                                TimerFunction callback, Value data1 = {}, Value data2 = {});
    std::int64_t AddTimer(NTimer timer);
    // For an answer or a connection that may never come. Only time in which frames run counts, so the phone's
    // sleep uses up nothing.
    std::int64_t AddWait(std::int64_t delay, std::function<void()> action, std::int32_t repeat = 1,
                         std::int64_t period = 0);

    bool IsTimerExist(std::int64_t id) const;
    std::optional<NTimer> GetTimer(std::int64_t id) const;
    bool Remove(std::int64_t id);
    // Replaces the timer with this id, if there still is one.
    void Restart(std::int64_t& id, Owner owner, std::int64_t delay, std::function<void()> action);
    void RemoveAll();

    // Runs what is due. What a callback adds waits for the next check. An endless timer makes up for runs
    // that it missed, but not for all those of a whole night.
    void Check();

    // To be called when the server's clock was corrected by so much.
    void MoveDelayed(std::int64_t milliseconds);

private:
    using Place = std::pair<std::int64_t, std::uint64_t>; // moment, then order of entry
    struct Live {
        NTimer timer;
        Place place;
    };

    void Enter(Live& live);
    // Moves each timer by what the function gives for it.
    template <class Shift>
    void Move(const Shift& shift);
    void LeaveOutSleep(std::int64_t since, std::int64_t now);

    mutable std::mutex Locker; // guards all below; nobody takes another lock while holding it
    CycleCounter _timerId{1, INT64_MAX};
    std::map<Place, Live*> _allTimerByExpire;
    std::unordered_map<std::int64_t, Live> _timerMap;
    std::uint64_t nextEntry = 0;
    std::int64_t checkedAt = 0;
    std::vector<NTimer> expiredTimers;
};

} // namespace Corvane::Tidewire::Common

using Corvane::Tidewire::Common::NTimer;
using Corvane::Tidewire::Common::TimerFunction;
using Corvane::Tidewire::Common::TimerManager;
