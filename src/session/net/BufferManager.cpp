/*
 * Cuts one array, whose size is fixed at construction, into slices and lends them to operations,
 * remembering freed ones by their start offset.
 */
#include "session/net/BufferManager.h"

#include <stdexcept>

namespace Corvane::Tidewire::Common::Net {

BufferManager::BufferManager(std::size_t totalBytes, std::size_t bufferSize)
    : _mBuffer(totalBytes),
      _mBufferSize(bufferSize) {
    if (bufferSize == 0) throw std::invalid_argument("a buffer of 0 bytes");
}

bool BufferManager::SetBuffer(Operation& operation) {
    std::size_t index = _mCurrentIndex;
    if (!_mFreeIndexPool.empty()) {
        index = _mFreeIndexPool.back();
        _mFreeIndexPool.pop_back();
    } else if (_mBuffer.size() - _mCurrentIndex >= _mBufferSize) {
        // With 10 bytes and slices of 4, offsets 0 and 4 are handed out; the last 2 bytes are too
        // few and stay unused.
        _mCurrentIndex += _mBufferSize;
    } else {
        return false;
    }
    operation.Buffer = std::span(_mBuffer).subspan(index, _mBufferSize);
    return true;
}

void BufferManager::FreeBuffer(Operation& operation) {
    if (operation.Buffer.empty()) return;
    _mFreeIndexPool.push_back(static_cast<std::size_t>(operation.Buffer.data() - _mBuffer.data()));
    // With the span emptied, a second call for this operation returns early and can't pool the
    // offset twice.
    operation.Buffer = {};
}

} // namespace Corvane::Tidewire::Common::Net
