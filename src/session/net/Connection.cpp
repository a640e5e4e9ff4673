/*
 * Carries packets over one asio socket as two chains of callbacks. Outgoing packets wait in
 * SendPacketQueue; Send encodes one into sending, and Write and OnWritten take turns until its
 * last byte is out, then SendNext picks another. Incoming bytes go from Receive through OnReceived
 * into assembly, which cuts them into packets for the derived class. Start lets both begin once
 * the socket is connected, and Stop ends them and clears their state. The mutex is recursive, so a
 * callback that runs under it may call back into the connection.
 */
#include "session/net/Connection.h"

#include <stdexcept>

#include "engine/core/Format.h"
#include "foundation/logging/Log.h"

namespace Corvane::Tidewire::Common::Net {

Connection::Connection(std::shared_ptr<Socket> socket) : socket(std::move(socket)) {
    if (!this->socket) throw std::invalid_argument("Create connection instance error, Listener is null!");
    alias = Engine::Format("remote:{0}|local:{1}", "", "");
}

void Connection::Start() {
    std::lock_guard guard(locker);
    if (!socket) return;
    connectAt = Moment::clock::now();
    std::error_code ignored; // if the connection is lost already, the first receive fails
    remote = socket->remote_endpoint(ignored);
    local = socket->local_endpoint(ignored);
    alias = Engine::Format("remote:{0}|local:{1}", ToText(remote), ToText(local));
    socket->set_option(asio::ip::tcp::no_delay(true), ignored);
    started = true;
    // The answer that opened the last session may have been handled after the connection was lost.
    authed = false;
    // Authed sets this back to 0, so it counts the connects in a row that led to no session: three
    // starts without Authed give 3.
    ++startsSinceAuthed;
    // A new connect counts as life too. So a request made before it doesn't take the new
    // connection for a dead one.
    ++signsOfLife;
    Receive();
}

void Connection::Close() {
    std::lock_guard guard(locker);
    Stop();
}

void Connection::SetSocket(std::shared_ptr<Socket> next) {
    std::lock_guard guard(locker);
    socket = std::move(next);
}

void Connection::DropSocket() {
    std::lock_guard guard(locker);
    // A connection that is already running keeps its socket; only Stop may take that away.
    if (started) return;
    socket = nullptr;
}

bool Connection::HasSocket() const {
    std::lock_guard guard(locker);
    return socket != nullptr;
}

bool Connection::IsConnected() const {
    std::lock_guard guard(locker);
    return started;
}

bool Connection::IsAuthed() const {
    std::lock_guard guard(locker);
    return authed;
}

std::int32_t Connection::StartsSinceAuthed() const {
    std::lock_guard guard(locker);
    return startsSinceAuthed;
}

Connection::Moment Connection::ConnectAt() const {
    std::lock_guard guard(locker);
    return connectAt;
}

Connection::Moment Connection::LastReceiveAt() const {
    std::lock_guard guard(locker);
    return lastReceiveAt;
}

std::uint64_t Connection::SignsOfLife() const {
    std::lock_guard guard(locker);
    return signsOfLife;
}

std::string Connection::RemoteEndPoint() const {
    std::lock_guard guard(locker);
    return ToText(remote);
}

std::string Connection::Alias() const {
    std::lock_guard guard(locker);
    return alias;
}

void Connection::SetAlias(std::string text) {
    std::lock_guard guard(locker);
    alias = std::move(text);
}

// True means that the packet was taken, not that its bytes are out. One that can't be encoded is
// dropped after that.
bool Connection::SendAsync(const Ptr<ServicePacket>& packet) {
    std::lock_guard guard(locker);
    if (!started) return false;
    SendPacketQueue.push_back({packet, false});
    // Goes round again only after a packet that couldn't be encoded. While another packet is being
    // written nothing happens here, and OnWritten goes on with the queue.
    while (!CurSendpacket && !SendPacketQueue.empty()) {
        const Ptr<ServicePacket> next = SendPacketQueue.front().packet;
        SendPacketQueue.pop_front();
        if (Send(next, "{0} {1}")) break;
    }
    return true;
}

bool Connection::SendFirst(const Ptr<ServicePacket>& packet) {
    std::lock_guard guard(locker);
    if (!started) return false;
    // Finds the first packet that isn't marked as first, so urgent packets keep their own order:
    // with the queue F1, a, b the new F2 gives F1, F2, a, b.
    const auto place = std::ranges::find(SendPacketQueue, false, &Waiting::first);
    SendPacketQueue.insert(place, {packet, true});
    SendNext();
    return true;
}

void Connection::EnqueueSendPacket(const Ptr<ServicePacket>& packet) {
    std::lock_guard guard(locker);
    SendPacketQueue.push_back({packet, false});
}

void Connection::RemoveFromQueue(const Ptr<ServicePacket>& packet) {
    std::lock_guard guard(locker);
    // Reaches only packets that still wait. The one being written has left the queue already and
    // goes out whole.
    std::erase_if(SendPacketQueue, [&](const Waiting& waiting) { return waiting.packet == packet; });
}

void Connection::Authed() {
    std::lock_guard guard(locker);
    authed = true;
    startsSinceAuthed = 0;
    SendNext();
}

void Connection::SendNext() {
    // One write at a time, because sending holds the bytes of a single packet. Before Authed the
    // loop stops at the first packet that isn't marked as first.
    while (started && !CurSendpacket && !SendPacketQueue.empty() &&
           (authed || SendPacketQueue.front().first)) {
        const Ptr<ServicePacket> next = SendPacketQueue.front().packet;
        SendPacketQueue.pop_front();
        Send(next, "{0} {1} From Pool");
    }
}

// CurSendpacket is set only after the encoding worked, so after a failure the caller can take the
// next packet at once. No OnSent follows for the dropped one.
bool Connection::Send(const Ptr<ServicePacket>& packet, const char* logFormat) {
    try {
        packet->Serialize(sending);
        logger->InfoFormat(logFormat, alias, packet->ToString());
    } catch (const std::exception& error) {
        logger->InfoFormat("{0} {1} Exception:{2}", alias, packet->Id, error.what());
        return false;
    }
    CurSendpacket = packet;
    sent = 0;
    Write();
    return true;
}

// Writes one piece at a time: asio's async_write would use the socket for the next one without the lock.
void Connection::Write() {
    // self keeps the connection alive until the handler has run. mine tells whether the handler
    // still belongs to the current socket: after a close or a reconnect a late result is ignored.
    socket->async_write_some(
        asio::buffer(sending.data() + sent, sending.size() - sent),
        [this, self = shared_from_this(), mine = socket](std::error_code error, std::size_t size) {
            std::lock_guard guard(locker);
            if (socket == mine) OnWritten(error, size);
        });
}

void Connection::OnWritten(std::error_code error, std::size_t size) {
    if (error) {
        OnSent(CurSendpacket, false);
        Fail(error.message());
        return;
    }
    // A write may take only part of the bytes. Of 10000 bytes the first may take 6000; then sent
    // is 6000 and Write offers the other 4000.
    sent += size;
    if (sent < sending.size()) {
        Write();
        return;
    }
    OnSent(std::exchange(CurSendpacket, nullptr), true);
    // Gives back the memory of a big packet.
    if (sending.capacity() > TempBuffer.size()) std::string().swap(sending);
    // OnSent may have closed the connection; SendNext checks started and then does nothing.
    SendNext();
}

void Connection::Receive() {
    socket->async_read_some(asio::buffer(TempBuffer), [this, self = shared_from_this(), mine = socket](
                                                          std::error_code error, std::size_t size) {
        std::lock_guard guard(locker);
        if (socket == mine) OnReceived(error, size);
    });
}

void Connection::OnReceived(std::error_code error, std::size_t size) {
    // The other side ended the stream in the normal way, so OnFailure isn't called, but the
    // connection still counts as lost.
    if (error == asio::error::eof) {
        Stop();
        OnLost();
        return;
    }
    if (error) {
        Fail(error.message());
        return;
    }
    lastReceiveAt = Moment::clock::now();
    ++signsOfLife;
    // Stop empties socket, so comparing with this copy shows whether a callback ended the
    // connection in between.
    const std::shared_ptr<Socket> mine = socket;
    try {
        assembly.Add({TempBuffer.data(), size}, [&](std::string_view packet) {
            OnPacketReceived(packet);
            return socket == mine; // OnPacketReceived may have closed the connection
        });
    } catch (const std::exception& failure) {
        Fail(failure.what());
    }
    // The next read begins only now because packets may be views into TempBuffer, which it
    // overwrites. After a failure socket is empty and the chain ends here.
    if (socket == mine) Receive();
}

void Connection::Stop() {
    // The check makes OnStopped come once for each socket, even if a listener closes the
    // connection while Fail is already ending it. The fields below are cleared without a socket
    // too.
    if (socket) {
        std::error_code ignored;
        socket->shutdown(Socket::shutdown_both, ignored);
        socket->close(ignored);
        socket = nullptr;
        started = false;
        OnStopped();
    }
    authed = false;
    CurSendpacket = nullptr;
    SendPacketQueue.clear();
    ReceivedQueue.clear();
    assembly.Clear();
}

void Connection::Fail(const std::string& message) {
    // The listener hears the reason while the socket is still there. OnLost comes last, when the
    // connection is ready for a new socket.
    OnFailure(message);
    Stop();
    OnLost();
}

} // namespace Corvane::Tidewire::Common::Net
