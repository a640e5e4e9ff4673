#pragma once

#include <cstdint>
#include <string_view>

#include "session/net/ServiceConnection.h"

namespace LocalWorld {

// One connection of a client. Used on the service's thread.
class Visitor {
public:
    explicit Visitor(Ptr<ServiceConnection> connection) : connection(std::move(connection)) {}

    // 0 until the client has logged in.
    std::int64_t PlayerId() const { return playerId; }
    void Enter(std::int64_t player) { playerId = player; }

    void Push(std::string_view command, const PacketBody& body) {
        connection->Notify(command, body, true, playerId);
    }
    const Ptr<ServiceConnection>& Connection() const { return connection; }

private:
    Ptr<ServiceConnection> connection;
    std::int64_t playerId = 0;
};

} // namespace LocalWorld
