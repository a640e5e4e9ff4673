/*
 * Knocks on a door with real loopback sockets to check that, once shut, it takes no visitors yet
 * keeps its port from others.
 */
#include "localworld/net/Door.h"

#include <array>

#include <asio/io_context.hpp>

using asio::ip::tcp;

// Other programs look for a free port all the time.
TEST(Door, KeepsItsPortWhileItIsShut) {
    asio::io_context context;
    LocalWorld::Door door(context, 0, [](const auto&) {});
    const tcp::endpoint place(asio::ip::address_v4::loopback(), door.Port());
    door.Shut();
    tcp::socket visitor(context), other(context, tcp::v4());
    asio::error_code error;
    visitor.connect(place, error);
    EXPECT_EQ(error, asio::error::connection_refused);
    other.bind(place, error);
    EXPECT_EQ(error, asio::error::address_in_use);
    door.Open();
    // A failed connect leaves the socket in no certain state, so it is closed and the next connect
    // opens it afresh.
    visitor.close();
    EXPECT_NO_THROW(visitor.connect(place));
}

// A client that has connected by then may still be turned away.
TEST(Door, LetsNobodyInOnceItIsShut) {
    asio::io_context context;
    int visitors = 0;
    LocalWorld::Door door(context, 0, [&](const auto&) { ++visitors; });
    std::array<tcp::socket, 2> sockets{tcp::socket(context), tcp::socket(context)};
    for (tcp::socket& socket : sockets)
        socket.connect({asio::ip::address_v4::loopback(), door.Port()});
    // Both clients are connected before any handler has run. This stops at the first visitor, so
    // the second is still waiting when the door shuts.
    while (visitors == 0)
        context.run_one();
    door.Shut();
    context.poll();
    EXPECT_EQ(visitors, 1);
}
