#include "localworld/net/Door.h"

#include <stdexcept>
#include <string>
#include <system_error>

#include <asio/io_context.hpp>

namespace LocalWorld {

using asio::ip::tcp;

Door::Door(asio::io_context& context, std::uint16_t port, Welcome welcome)
    : context(context),
      port(port),
      welcome(std::move(welcome)) {
    Open();
}

void Door::Open() {
    if (acceptor) return;
    try {
        acceptor.emplace(context, tcp::endpoint(asio::ip::address_v4::loopback(), port));
    } catch (const std::system_error& error) {
        throw std::runtime_error("port " + std::to_string(port) + ": " + error.code().message());
    }
    port = acceptor->local_endpoint().port();
    Accept();
}

void Door::Accept() {
    const auto socket = std::make_shared<Socket>(context);
    acceptor->async_accept(*socket, [this, socket](std::error_code error) {
        if (error == asio::error::operation_aborted) return; // shut
        if (!error) welcome(socket);
        if (acceptor) Accept();
    });
}

} // namespace LocalWorld
