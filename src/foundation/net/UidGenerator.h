#pragma once

#include <cstdint>

#include "foundation/net/BitsAllocator.h"

namespace Corvane::Tidewire::Common {

// Unique numbers: seconds since an epoch, the worker that makes them, a sequence. Unique as long as one
// worker makes fewer than 524288 in a second. One thread for each generator.
class UidGenerator {
public:
    static constexpr std::int64_t Epoch = 1'551'398'400'000; // 2019-03-01

    // The epoch is in milliseconds since 1970 UTC.
    explicit UidGenerator(std::int32_t workerId, std::int64_t startTime = Epoch)
        : _startTime(startTime),
          _workerId(workerId) {}

    // By the phone's clock. Throws std::invalid_argument for a worker number above 8191.
    std::int64_t Uid();
    std::int64_t GetDeltaSeconds(std::int64_t uid) const { return uid >> Bits.GetTimestampShift(); }

    static constexpr BitsAllocator Bits{31, 13, 19};

private:
    std::int64_t _startTime;
    std::int32_t _workerId;
    std::int32_t _sequence = 0;
};

} // namespace Corvane::Tidewire::Common

using Corvane::Tidewire::Common::UidGenerator;
