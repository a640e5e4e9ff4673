/*
 * Keeps a loopback port with one socket that is bound but doesn't listen, while the acceptor binds
 * the same port and takes connects only as long as the door is open.
 */
#include "localworld/net/Door.h"

#include <stdexcept>
#include <string>
#include <system_error>

#include <asio/io_context.hpp>

namespace LocalWorld {

using asio::ip::tcp;

Door::Door(asio::io_context& context, std::uint16_t port, Welcome welcome)
    : context(context),
      place(context, tcp::v4()),
      welcome(std::move(welcome)) {
    place.set_option(tcp::socket::reuse_address(true)); // the acceptor binds it as well
    try {
        place.bind({asio::ip::address_v4::loopback(), port});
        Open();
    } catch (const std::system_error& error) {
        throw std::runtime_error("port " + std::to_string(port) + ": " + error.code().message());
    }
}

void Door::Open() {
    if (acceptor) return;
    // The endpoint is read back from the bound socket, so after port 0 the acceptor gets the port
    // that the system chose, and the same one at each reopening.
    acceptor.emplace(context, place.local_endpoint());
    Accept();
}

void Door::Accept() {
    const auto socket = std::make_shared<Socket>(context);
    acceptor->async_accept(*socket, [this, socket](std::error_code error) {
        if (error == asio::error::operation_aborted || !acceptor) return; // shut
        if (!error) welcome(socket);
        // The welcome may have shut the door, and then there is no acceptor left to go on with.
        if (acceptor) Accept();
    });
}

} // namespace LocalWorld
