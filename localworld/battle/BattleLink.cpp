/*
 * Turns the byte stream of a socket into packets and back. Reading is a chain: each finished read
 * appends to `received`, hands on the packets that are complete and starts the next read. Writing
 * is a second chain over the queue `sent`. Pending operations hold a shared pointer to the link,
 * so it has to be owned by one before Start, and Start has to run before packets can be delivered.
 */
#include "localworld/battle/BattleLink.h"

#include <cstring>
#include <utility>

#include <asio/post.hpp>
#include <asio/write.hpp>

#include "engine/core/EngineLog.h"

namespace LocalWorld {

void BattleLink::Start(OnPacket packetHandler, OnClosed closedHandler) {
    onPacket = std::move(packetHandler);
    onClosed = std::move(closedHandler);
    Receive();
}

void BattleLink::Receive() {
    socket->async_read_some(asio::buffer(chunk),
                            [self = shared_from_this()](std::error_code error, std::size_t count) {
                                if (self->isClosed) return;
                                if (error) return self->Drop();
                                if (!self->isLost) self->received.append(self->chunk, count);
                                if (!self->CutPackets()) return self->Drop();
                                if (!self->isClosed) self->Receive();
                            });
}

bool BattleLink::CutPackets() {
    std::size_t begin = 0;
    while (!isClosed && received.size() - begin >= sizeof(std::uint32_t)) {
        std::uint32_t length = 0;
        std::memcpy(&length, received.data() + begin, sizeof length);
        // Checked before the rest of the packet is awaited, so that a senseless length can't make
        // `received` grow without limit.
        if (length > longestPacket) {
            Engine::EngineLog::Error("A client of a battle sends a packet of {0} bytes", length);
            return false;
        }
        const std::size_t end = begin + sizeof length + length;
        // With 10 bytes received and a first length of 3, `end` is 7. The packet is handed on, the
        // other 3 bytes are too few for a length and wait for the next read.
        if (received.size() < end) break;
        const std::string_view packet(received.data() + begin + sizeof length, length);
        if (!packet.empty()) onPacket(*this, packet);
        begin = end;
    }
    // Only now, because the handler's packet is a view into this buffer.
    received.erase(0, begin);
    return true;
}

void BattleLink::Send(std::string_view packet) {
    if (isClosed || isLost) return;
    if (waiting + packet.size() > mostWaiting) {
        Engine::EngineLog::Error("A client of a battle doesn't take what it is sent");
        return Drop();
    }
    const auto length = static_cast<std::uint32_t>(packet.size());
    std::string& bytes = sent.emplace_back(reinterpret_cast<const char*>(&length), sizeof length);
    bytes += packet;
    waiting += bytes.size();
    // With more than one entry a write is already under way, and its callback goes on with the
    // queue. Two writes at once would mix their bytes.
    if (sent.size() == 1) Write();
}

void BattleLink::Write() {
    asio::async_write(*socket, asio::buffer(sent.front()),
                      [self = shared_from_this()](std::error_code error, std::size_t) {
                          if (error) return self->Drop();
                          self->waiting -= self->sent.front().size();
                          self->sent.pop_front();
                          if (!self->sent.empty()) return self->Write();
                          // Close leaves the socket open while something is queued, so the last
                          // write has to close it.
                          if (self->isClosed) self->socket->close(error);
                      });
}

void BattleLink::NoDelay(bool value) {
    std::error_code ignored; // it may be gone already
    socket->set_option(asio::ip::tcp::no_delay(value), ignored);
}

void BattleLink::Close() {
    isClosed = true;
    std::error_code ignored;
    if (sent.empty()) socket->close(ignored);
}

void BattleLink::Drop() {
    if (isLost || std::exchange(isClosed, true)) return; // a lost connection doesn't notice its end either
    std::error_code ignored;
    socket->close(ignored);
    // Posted, so that the handler can't change the caller's lists in the middle of a Send.
    asio::post(socket->get_executor(), [self = shared_from_this()] { self->onClosed(*self); });
}

} // namespace LocalWorld
