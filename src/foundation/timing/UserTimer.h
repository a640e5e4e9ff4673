#pragma once

#include <cstdint>
#include <mutex>
#include <unordered_map>

#include "foundation/timing/TimerManager.h"

namespace Corvane::Tidewire::Common {

// The timers of one owner, at most one of each kind: setting a kind again replaces it. They go with the
// object. Any thread.
class UserTimer {
public:
    UserTimer() = default;
    ~UserTimer() { Release(); }
    UserTimer(const UserTimer&) = delete;
    UserTimer& operator=(const UserTimer&) = delete;

    // Milliseconds from now.
    bool AddDelay(std::int32_t kind, std::int64_t delay, TimerFunction callback, Value data1 = {},
                  Value data2 = {});
    bool AddTimerDelay(std::int32_t kind, std::int64_t delay, TimerFunction callback, Value data1 = {},
                       Value data2 = {});
    bool AddTimerAt(std::int32_t kind, std::int64_t moment, TimerFunction callback, Value data1 = {},
                    Value data2 = {});
    // Works as in TimerManager. False, and the old timer stays, for an interval that isn't above 0.
    bool AddRepeatTimer(std::int32_t kind, std::int64_t start, std::int32_t repeat, std::int64_t interval,
                        TimerFunction callback, Value data1 = {}, Value data2 = {});

    bool IsTimerExist(std::int32_t kind) const;
    void RemoveTimerOfKind(std::int32_t kind);
    void Release();
    void Dispose() { Release(); }

private:
    template <class Add>
    bool Replace(std::int32_t kind, Add add);

    // Always taken before the timer manager's lock. Recursive, since the end of a removed callback may call
    // this object.
    mutable std::recursive_mutex lock;
    std::unordered_map<std::int32_t, std::int64_t> _allTimers;
};

} // namespace Corvane::Tidewire::Common

using Corvane::Tidewire::Common::UserTimer;
