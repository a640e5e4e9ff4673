#pragma once

#include <cstdint>

namespace Corvane::Tidewire::Common {

// Packs seconds, a worker number and a sequence number into one number above 0. The three widths are bits, 63
// together.
class BitsAllocator {
public:
    constexpr BitsAllocator(int timestampBits, int workerIdBits, int sequenceBits)
        : _timestampBits(timestampBits),
          _workerIdBits(workerIdBits),
          _sequenceBits(sequenceBits) {}

    // Throws std::invalid_argument, naming the part that is below 0 or above its maximum.
    std::int64_t Allocate(std::int64_t deltaSeconds, std::int64_t workerId, std::int64_t sequence) const;

    int GetSignBits() const { return 1; }
    int GetTimestampBits() const { return _timestampBits; }
    int GetWorkerIdBits() const { return _workerIdBits; }
    int GetSequenceBits() const { return _sequenceBits; }
    std::int64_t GetMaxDeltaSeconds() const { return Most(_timestampBits); }
    std::int64_t GetMaxWorkerId() const { return Most(_workerIdBits); }
    std::int64_t GetMaxSequence() const { return Most(_sequenceBits); }
    int GetTimestampShift() const { return _workerIdBits + _sequenceBits; }
    int GetWorkerIdShift() const { return _sequenceBits; }

private:
    static constexpr std::int64_t Most(int bits) {
        return static_cast<std::int64_t>((std::uint64_t{1} << bits) - 1);
    }

    int _timestampBits, _workerIdBits, _sequenceBits;
};

} // namespace Corvane::Tidewire::Common
