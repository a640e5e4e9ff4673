#pragma once

#include <cstdint>
#include <mutex>

namespace Corvane::Tidewire::Common {

// Counts from min to max and then starts again. Any thread.
class CycleCounter {
public:
    CycleCounter(std::int64_t min, std::int64_t max) : _min(min), _max(max), _current(min) {}

    std::int64_t Next() {
        std::lock_guard guard(lock);
        const std::int64_t number = _current;
        _current = _current >= _max ? _min : _current + 1;
        return number;
    }
    void Reset() {
        std::lock_guard guard(lock);
        _current = _min;
    }

private:
    std::mutex lock;
    std::int64_t _min, _max, _current;
};

} // namespace Corvane::Tidewire::Common

using Corvane::Tidewire::Common::CycleCounter;
