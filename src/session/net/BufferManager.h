#pragma once

#include <cstddef>
#include <span>
#include <vector>

namespace Corvane::Tidewire::Common::Net {

// A pool of equal slices of one large array, for peers with many sockets. The client's one connection has a
// buffer of its own. One thread at a time.
class BufferManager {
public:
    // A receive or a send that works on a slice.
    struct Operation {
        std::span<char> Buffer;
    };

    // Throws std::invalid_argument for slices without size.
    BufferManager(std::size_t totalBytes, std::size_t bufferSize);

    // Gives the operation the slice that was freed last, else a new one. False when none is left.
    bool SetBuffer(Operation& operation);
    // Takes back the slice that SetBuffer gave the operation, if it has one.
    void FreeBuffer(Operation& operation);

private:
    std::vector<char> _mBuffer;
    std::vector<std::size_t> _mFreeIndexPool;
    std::size_t _mCurrentIndex = 0; // of the first slice that was never handed out
    std::size_t _mBufferSize;
};

} // namespace Corvane::Tidewire::Common::Net
