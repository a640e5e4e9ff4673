/*
 * Moves bytes between a TCP socket and two pairs of hands: completion handlers on the socket
 * thread, and the owner's calls. Both work on the same state and buffers under one lock. Received
 * bytes go from chunk to arrived, where Take fetches them; bytes to send gather in waiting and
 * move to sending when the socket is free. Each handler holds a shared pointer, so the line
 * outlives its pending work, and checks the state first, since the line may have been closed
 * meanwhile.
 */
#include "battle/channel/ChannelLine.h"

#include <utility>

#include <asio/buffer.hpp>
#include <netinet/tcp.h>
#include <sys/socket.h>

#include "battle/channel/Packet.h"

namespace Volley {

using Corvane::Tidewire::Common::Net::SocketThread;

namespace {

// When so many bytes wait for the owner, no more are read. Any frame fits in.
constexpr std::size_t kMostArrived = 2 * static_cast<std::size_t>(kLongestFrame);

constexpr unsigned kMostSilence = 20'000; // ms that sent data may go without an acknowledgement

} // namespace

std::shared_ptr<ChannelLine> ChannelLine::Connect(const EndPoint& remote) {
    const std::shared_ptr<ChannelLine> line(new ChannelLine(Socket(SocketThread::Shared().Context())));
    std::lock_guard guard(line->lock);
    line->socket.async_connect(remote, [line](std::error_code error) {
        std::lock_guard guard(line->lock);
        // Close has already made the state Lost if it came first; a late success must not open the
        // line again.
        if (line->state != State::Connecting) return;
        if (error) return line->Fail(error);
        line->state = State::Open;
        // A phone isn't told when it has left its network, and would wait for many minutes without this.
        ::setsockopt(line->socket.native_handle(), IPPROTO_TCP, TCP_USER_TIMEOUT, &kMostSilence,
                     sizeof kMostSilence);
        line->Receive();
    });
    return line;
}

ChannelLine::State ChannelLine::Take(std::string& bytes) {
    std::lock_guard guard(lock);
    if (bytes.empty())
        bytes.swap(arrived); // the memory of both is used again
    else
        bytes += arrived;
    arrived.clear();
    // Reading stops once arrived has reached kMostArrived. Now that it is empty, reading starts
    // again, but not beside a read that is still under way, as both would fill chunk.
    if (state == State::Open && !isReceiving) Receive();
    return state;
}

std::string ChannelLine::Failure() const {
    std::lock_guard guard(lock);
    return failure;
}

void ChannelLine::Send(std::string_view bytes) {
    std::lock_guard guard(lock);
    if (state != State::Open) return;
    waiting += bytes;
    // If a send is under way, its handler calls Write again and finds these bytes in waiting.
    if (sending.empty()) Write();
}

void ChannelLine::SetNoDelay(bool on) {
    std::lock_guard guard(lock);
    std::error_code ignored; // a failure only costs time
    socket.set_option(asio::ip::tcp::no_delay(on), ignored);
}

void ChannelLine::Close() {
    std::lock_guard guard(lock);
    // A line that was Refused stays so. Closing again does no harm, which the destructor relies
    // on.
    if (state == State::Connecting || state == State::Open) state = State::Lost;
    std::error_code ignored;
    socket.shutdown(Socket::shutdown_both, ignored);
    socket.close(ignored);
}

void ChannelLine::Receive() {
    isReceiving = true;
    socket.async_read_some(asio::buffer(chunk),
                           [line = shared_from_this()](std::error_code error, std::size_t size) {
                               std::lock_guard guard(line->lock);
                               line->isReceiving = false;
                               if (line->state != State::Open) return;
                               if (error) return line->Fail(error);
                               line->arrived.append(line->chunk.data(), size);
                               if (line->arrived.size() < kMostArrived) line->Receive();
                           });
}

// One send at a time; what comes meanwhile goes out together.
void ChannelLine::Write() {
    if (sent == sending.size()) {
        sending.clear();
        sending.swap(waiting);
        sent = 0;
        // An empty sending is the sign by which Send knows that it has to start the next write.
        if (sending.empty()) return;
    }
    // The socket may take just a part: of 1000 bytes it takes 600, sent becomes 600, and the next
    // call offers the other 400. Until then sending must not change, as the socket reads from its
    // memory.
    socket.async_write_some(asio::buffer(sending.data() + sent, sending.size() - sent),
                            [line = shared_from_this()](std::error_code error, std::size_t size) {
                                std::lock_guard guard(line->lock);
                                if (line->state != State::Open) return;
                                if (error) return line->Fail(error);
                                line->sent += size;
                                line->Write();
                            });
}

void ChannelLine::Fail(std::error_code error) {
    state = state == State::Connecting ? State::Refused : State::Lost;
    // When the peer closes in the ordinary way, the failure text stays empty.
    if (error != asio::error::eof) failure = error.message();
    std::error_code ignored;
    socket.close(ignored);
}

} // namespace Volley
