#pragma once

#include <cstdint>

namespace Tidewire::Common::Net {

// What the client and the game service mean by the error number of a packet. The service has more of its own.
enum ErrorCodes : std::uint16_t {
    Ok = 0,
    CommonError = 1,
    InvaildCmd = 3,
    InvaildPkgLen = 4,
    InvaildToken = 5,
    IsNotAuthed = 6,
    PkgReadFailed = 16,  // also given by the client to a packet whose body it can't read
    RequestTimeout = 17, // given by the client to a request that nobody answered
    RuntimeException = 18,
    NotFindPkgHandler = 19,
};

} // namespace Tidewire::Common::Net
