/*
 * Keeps timers in a table by id and in a queue sorted by moment, and runs those that are due. The
 * Add methods build an NTimer and hand it to AddTimer, which files it in both; the queue points
 * into the table, so the two must change together under the lock. Check takes due timers out under
 * the lock, files repeating ones again, and calls the callbacks after letting go of it, so a
 * callback may add or remove timers. MoveDelayed and LeaveOutSleep shift moments when the clock
 * jumps or frames stop.
 */
#include "foundation/timing/TimerManager.h"

#include <algorithm>

#include "engine/core/EngineLog.h"
#include "engine/core/Sandbox.h"
#include "engine/core/Text.h"
#include "foundation/logging/Log.h"
#include "foundation/timing/Date.h"

namespace Corvane::Tidewire::Common {

namespace {

constexpr std::int64_t kLongestFrame = 250; // ms; of a longer frame only this much counts for waits
constexpr std::int64_t kMostMissed = 1000;  // how many missed runs an endless timer makes up for

// The owner is looked at when the timer fires, not when it is set; a timer whose owner is gone
// still comes due and then does nothing.
TimerFunction WhileAlive(TimerManager::Owner owner, std::function<void()> action) {
    return [owner = std::move(owner), action = std::move(action)](const Value&, const Value&) {
        if (owner) action();
    };
}

} // namespace

TimerManager& TimerManager::Instance() {
    static TimerManager* instance = new TimerManager; // timers may be removed after main has ended
    return Engine::Sandbox::Own(*instance);
}

std::int64_t TimerManager::Now() const { return Date::NowTimestamp(); }

// FromNow stays false here, so MoveDelayed leaves the moment as it is.
std::int64_t TimerManager::AddAt(std::int64_t moment, TimerFunction callback, Value data1, Value data2) {
    return AddTimer(
        {_timerId.Next(), moment, 0, 1, 0, std::move(callback), std::move(data1), std::move(data2)});
}

std::int64_t TimerManager::AddAt(Owner owner, std::int64_t moment, std::function<void()> action) {
    return AddAt(moment, WhileAlive(std::move(owner), std::move(action)));
}

std::int64_t TimerManager::AddDelay(std::int64_t delay, TimerFunction callback, Value data1, Value data2) {
    return AddTimer({_timerId.Next(), Now() + delay, 0, 1, 0, std::move(callback), std::move(data1),
                     std::move(data2), true});
}

std::int64_t TimerManager::AddDelay(std::int64_t delay, std::function<void()> action) {
    return AddDelay(delay, [action = std::move(action)](const Value&, const Value&) { action(); }, {}, {});
}

std::int64_t TimerManager::AddDelay(Owner owner, std::int64_t delay, std::function<void()> action) {
    return AddDelay(delay, WhileAlive(std::move(owner), std::move(action)), {}, {});
}

std::int64_t TimerManager::AddRepeatTimer(std::int64_t start, std::int32_t repeat, std::int64_t period,
                                          TimerFunction callback, Value data1, Value data2) {
    if (period <= 0) {
        // A check would never get past an endless timer with such a period.
        logger->ErrorFormat("AddRepeatTimer interval = {2}, repeat={0}, timercb={1}", repeat,
                            Engine::TypeName(callback.target_type()), period);
        return 0;
    }
    return AddTimer({_timerId.Next(), start == 0 ? Now() : start, period, repeat, 0, std::move(callback),
                     std::move(data1), std::move(data2), start == 0});
}

std::int64_t TimerManager::AddWait(std::int64_t delay, std::function<void()> action, std::int32_t repeat,
                                   std::int64_t period) {
    // Read once, so that the expiry and WaitsSince count from the same instant.
    const std::int64_t now = Now();
    return AddTimer({_timerId.Next(),
                     now + delay,
                     period,
                     repeat,
                     0,
                     [action = std::move(action)](const Value&, const Value&) { action(); },
                     {},
                     {},
                     true,
                     now});
}

std::int64_t TimerManager::AddTimer(NTimer timer) {
    std::lock_guard guard(Locker);
    const std::int64_t id = timer.Id;
    Live& live = _timerMap[id];
    // A new entry still has Id 0. A matching id means that a timer is being replaced, and its old
    // place must leave the queue, or the queue would hold it twice.
    if (live.timer.Id == id) _allTimerByExpire.erase(live.place);
    live.timer = std::move(timer);
    Enter(live);
    return id;
}

// The caller holds the lock and has taken any old place out of the queue. The rising entry number
// keeps places unique and lets timers of the same moment fire in the order in which they entered.
void TimerManager::Enter(Live& live) {
    live.place = {live.timer.ExpireAt, nextEntry++};
    _allTimerByExpire.emplace(live.place, &live);
}

bool TimerManager::IsTimerExist(std::int64_t id) const {
    std::lock_guard guard(Locker);
    return _timerMap.contains(id);
}

std::optional<NTimer> TimerManager::GetTimer(std::int64_t id) const {
    std::lock_guard guard(Locker);
    const auto found = _timerMap.find(id);
    return found == _timerMap.end() ? std::nullopt : std::optional(found->second.timer);
}

bool TimerManager::Remove(std::int64_t id) {
    // The timer's callback is destroyed after the lock is released.
    std::unordered_map<std::int64_t, Live>::node_type removed;
    // Declared after the node, so the guard goes first: a destroyed callback may call this
    // manager, and one thread can't take the mutex twice.
    std::lock_guard guard(Locker);
    const auto found = _timerMap.find(id);
    if (found == _timerMap.end()) return false;
    _allTimerByExpire.erase(found->second.place);
    removed = _timerMap.extract(found);
    return true;
}

void TimerManager::Restart(std::int64_t& id, Owner owner, std::int64_t delay, std::function<void()> action) {
    Remove(id);
    id = AddDelay(std::move(owner), delay, std::move(action));
}

void TimerManager::RemoveAll() {
    std::unordered_map<std::int64_t, Live> removed;
    std::lock_guard guard(Locker);
    _allTimerByExpire.clear();
    removed.swap(_timerMap);
}

void TimerManager::Check() {
    std::vector<NTimer> due;
    {
        std::lock_guard guard(Locker);
        const std::int64_t now = Now();
        const std::int64_t last = std::exchange(checkedAt, now);
        if (_allTimerByExpire.empty()) return;
        // Must come before the loop, or waits would run out through the sleep itself.
        if (last != 0 && now - last > kLongestFrame) LeaveOutSleep(last, now);
        due.swap(expiredTimers); // its memory is used again
        while (!_allTimerByExpire.empty() && _allTimerByExpire.begin()->first.first <= now) {
            Live& live = *_allTimerByExpire.begin()->second;
            _allTimerByExpire.erase(_allTimerByExpire.begin());
            NTimer& timer = live.timer;
            if (timer.Repeat != -1 && ++timer.Triggered == timer.Repeat) {
                due.push_back(std::move(timer));
                // Gone from the table before its last callback runs, so IsTimerExist is already
                // false inside it.
                _timerMap.erase(due.back().Id);
                continue;
            }
            due.push_back(timer);
            if (timer.Repeat < 1) {
                // Of an endless timer's missed runs the oldest are skipped. With Period 100 and
                // 250000 ms of lateness, missed is 2500, so ExpireAt jumps 1500 periods, and this
                // check runs it 1001 times: the run in hand and 1000 more.
                const std::int64_t missed = (now - timer.ExpireAt) / timer.Period;
                timer.ExpireAt += std::max(missed - kMostMissed, std::int64_t{0}) * timer.Period;
            }
            timer.ExpireAt += timer.Period;
            Enter(live);
        }
    }
    // These are copies, so removing a timer here doesn't stop a run that was already collected. A
    // std::exception is logged, and the rest still run.
    for (NTimer& timer : due) {
        try {
            timer.Callback(timer.Data1, timer.Data2);
        } catch (const std::exception& error) {
            Engine::EngineLog::Error("timeout callback exception {0}", error.what());
        }
    }
    // Callbacks are destroyed before the lock is taken again; only the empty vector with its
    // memory goes back.
    due.clear();
    std::lock_guard guard(Locker);
    expiredTimers.swap(due);
}

void TimerManager::MoveDelayed(std::int64_t milliseconds) {
    std::lock_guard guard(Locker);
    // Moves too, or the next check would take the jump for a sleep. With the clock put 5000 ahead,
    // a delay that had 2000 left still has 2000 left.
    if (checkedAt != 0) checkedAt += milliseconds;
    Move([=](NTimer& timer) {
        if (timer.WaitsSince != 0) timer.WaitsSince += milliseconds;
        return timer.FromNow ? milliseconds : 0;
    });
}

void TimerManager::LeaveOutSleep(std::int64_t since, std::int64_t now) {
    Move([=](const NTimer& timer) {
        if (timer.WaitsSince == 0) return std::int64_t{0};
        // The wait may have been set after the sleep.
        const std::int64_t begin = std::max(since, timer.WaitsSince);
        // With the last check at 10000 and now at 70000, a wait set at 4000 to end at 12000 moves
        // by 70000 - 10000 - 250 = 59750 to 71750: of the 2000 it had left, only 250 are used up.
        return std::max(now - begin - kLongestFrame, std::int64_t{0});
    });
}

template <class Shift>
void TimerManager::Move(const Shift& shift) {
    // The moment is part of the key, so the queue is built anew. Entry numbers stay as they are.
    // The caller holds the lock.
    std::map<Place, Live*> moved;
    for (auto& [place, live] : _allTimerByExpire) {
        const std::int64_t by = shift(live->timer);
        live->timer.ExpireAt += by;
        live->place.first += by;
        moved.emplace(live->place, live);
    }
    _allTimerByExpire.swap(moved);
}

} // namespace Corvane::Tidewire::Common
