#include "foundation/net/UidGenerator.h"

#include <stdexcept>

#include "engine/core/Clock.h"
#include "engine/core/Format.h"

namespace Corvane::Tidewire::Common {

std::int64_t BitsAllocator::Allocate(std::int64_t deltaSeconds, std::int64_t workerId,
                                     std::int64_t sequence) const {
    const auto check = [](const char* name, std::int64_t value, std::int64_t most) {
        if (value >= 0 && value <= most) return;
        throw std::invalid_argument(
            Engine::Format("{0} must be between 0 (inclusive) and {1} (exclusive).", name, most));
    };
    check("deltaSeconds", deltaSeconds, GetMaxDeltaSeconds());
    check("workerId", workerId, GetMaxWorkerId());
    check("sequence", sequence, GetMaxSequence());
    return deltaSeconds << GetTimestampShift() | workerId << GetWorkerIdShift() | sequence;
}

std::int64_t UidGenerator::Uid() {
    const std::int64_t seconds = (Engine::Clock::Current().UtcMilliseconds() - _startTime) / 1000;
    const std::int64_t uid = Bits.Allocate(seconds, _workerId, _sequence);
    _sequence = _sequence < Bits.GetMaxSequence() ? _sequence + 1 : 0;
    return uid;
}

} // namespace Corvane::Tidewire::Common
