/*
 * Maps each kind to the id of a timer that TimerManager holds and runs. The Add methods go through
 * Replace, which removes the old timer of the kind and notes the new id under one lock. An id
 * stays in the map after its timer has run out, so only the manager can tell whether the timer
 * still exists.
 */
#include "foundation/timing/UserTimer.h"

#include "engine/core/Text.h"
#include "foundation/logging/Log.h"

namespace Corvane::Tidewire::Common {

template <class Add>
bool UserTimer::Replace(std::int32_t kind, Add add) {
    // Held over both steps, or two threads setting one kind could leave a timer running that no
    // entry names.
    std::lock_guard guard(lock);
    RemoveTimerOfKind(kind);
    _allTimers[kind] = add(TimerManager::Instance());
    return true;
}

bool UserTimer::AddDelay(std::int32_t kind, std::int64_t delay, TimerFunction callback, Value data1,
                         Value data2) {
    return Replace(kind, [&](TimerManager& timers) {
        return timers.AddDelay(delay, std::move(callback), std::move(data1), std::move(data2));
    });
}

bool UserTimer::AddTimerDelay(std::int32_t kind, std::int64_t delay, TimerFunction callback, Value data1,
                              Value data2) {
    return AddDelay(kind, delay, std::move(callback), std::move(data1), std::move(data2));
}

bool UserTimer::AddTimerAt(std::int32_t kind, std::int64_t moment, TimerFunction callback, Value data1,
                           Value data2) {
    return Replace(kind, [&](TimerManager& timers) {
        return timers.AddAt(moment, std::move(callback), std::move(data1), std::move(data2));
    });
}

bool UserTimer::AddRepeatTimer(std::int32_t kind, std::int64_t start, std::int32_t repeat,
                               std::int64_t interval, TimerFunction callback, Value data1, Value data2) {
    // Checked before Replace, which would already have removed the old timer by the time the
    // manager refused the interval.
    if (interval <= 0) {
        logger->ErrorFormat("AddRepeatTimer interval = {2}, kind={0}, timercb={1}", kind,
                            Engine::TypeName(callback.target_type()), interval);
        return false;
    }
    return Replace(kind, [&](TimerManager& timers) {
        return timers.AddRepeatTimer(start, repeat, interval, std::move(callback), std::move(data1),
                                     std::move(data2));
    });
}

bool UserTimer::IsTimerExist(std::int32_t kind) const {
    std::lock_guard guard(lock);
    const auto found = _allTimers.find(kind);
    return found != _allTimers.end() && TimerManager::Instance().IsTimerExist(found->second);
}

void UserTimer::RemoveTimerOfKind(std::int32_t kind) {
    std::lock_guard guard(lock);
    const auto found = _allTimers.find(kind);
    if (found == _allTimers.end()) return;
    const std::int64_t id = found->second;
    // The entry goes first: Remove destroys the callback, and that may call this object and change
    // the map.
    _allTimers.erase(found);
    TimerManager::Instance().Remove(id);
}

void UserTimer::Release() {
    std::lock_guard guard(lock);
    std::unordered_map<std::int32_t, std::int64_t> released;
    // Swapped out, so that a destroyed callback that calls this object can't disturb the loop.
    released.swap(_allTimers);
    for (const auto& [kind, id] : released)
        TimerManager::Instance().Remove(id);
}

} // namespace Corvane::Tidewire::Common
