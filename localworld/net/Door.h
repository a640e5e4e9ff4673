#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>

#include <asio/ip/tcp.hpp>

namespace LocalWorld {

// Where clients of one service come in: a port of this machine. Used on the thread of its context.
class Door {
public:
    using Socket = asio::ip::tcp::socket;
    using Welcome = std::function<void(std::shared_ptr<Socket> socket)>;

    // Open at once. Port 0 takes a free one; throws std::runtime_error when the port is taken.
    Door(asio::io_context& context, std::uint16_t port, Welcome welcome);

    std::uint16_t Port() const { return place.local_endpoint().port(); }

    // While it is shut, connects are refused. The port stays the same, and nobody else gets it.
    void Shut() { acceptor.reset(); }
    void Open();

private:
    void Accept();

    asio::io_context& context;
    Socket place; // bound to the port as long as the door stands
    Welcome welcome;
    std::optional<asio::ip::tcp::acceptor> acceptor;
};

} // namespace LocalWorld
