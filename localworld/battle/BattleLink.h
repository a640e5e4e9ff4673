#pragma once

#include <cstddef>
#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "localworld/net/Door.h"

namespace LocalWorld {

// The connection to one client of a battle. On the wire each packet has its length before it. Used on the
// thread of its socket; lives until it is closed and nobody holds it any more.
class BattleLink : public std::enable_shared_from_this<BattleLink> {
public:
    // A client that sends a longer packet than any real one is disconnected, and so is one that doesn't take
    // what it is sent.
    static constexpr std::size_t longestPacket = 1 << 16;
    static constexpr std::size_t mostWaiting = 1 << 22;

    using OnPacket = std::function<void(BattleLink& link, std::string_view packet)>;
    using OnClosed = std::function<void(BattleLink& link)>;

    explicit BattleLink(std::shared_ptr<Door::Socket> socket) : socket(std::move(socket)) {}

    void Start(OnPacket onPacket, OnClosed onClosed);
    void Send(std::string_view packet);
    void NoDelay(bool value);
    // Takes no more packets, but what was sent before still goes out. OnClosed isn't called.
    void Close();
    void Lose() { isLost = true; } // it stays open, but nothing gets through any more

private:
    void Receive();
    bool CutPackets(); // false for a packet that is too long
    void Write();
    void Drop(); // the other side is gone or sends nonsense; OnClosed is called a little later

    std::shared_ptr<Door::Socket> socket;
    OnPacket onPacket;
    OnClosed onClosed;
    bool isClosed = false, isLost = false;
    char chunk[8192] = {};
    std::string received;         // not yet cut into packets
    std::deque<std::string> sent; // the first one is on its way
    std::size_t waiting = 0;      // bytes in `sent`
};

} // namespace LocalWorld
