#pragma once

#include <cstdint>

#include "rules/packets/BinaryWriter.h"

namespace Volley {

// Somebody at the other end of a connection, to whom packets are written one after another.
class TcpPlayer {
public:
    virtual ~TcpPlayer() = default;

    // The packet is written between these two calls. Nothing goes out when the writer has failed.
    virtual BinaryWriter& BeginSend(std::uint8_t type) = 0;
    virtual void EndSend() = 0;
};

} // namespace Volley
