#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <system_error>

#include "session/net/SocketThread.h"

namespace Volley {

// One TCP connection as a pipe of bytes, from its connect to its end. The socket thread does the work; one
// other thread owns it and never waits.
class ChannelLine : public std::enable_shared_from_this<ChannelLine> {
public:
    using EndPoint = Corvane::Tidewire::Common::Net::EndPoint;

    enum class State {
        Connecting,
        Open,
        Refused, // it never opened
        Lost,    // by the peer or the network
    };

    static std::shared_ptr<ChannelLine> Connect(const EndPoint& remote);
    ~ChannelLine() { Close(); }

    // Appends what has arrived. Nothing follows once it says Refused or Lost.
    State Take(std::string& bytes);
    std::string Failure() const; // empty when the peer has closed
    // The bytes go out in the order of the calls. Without an open line they are dropped.
    void Send(std::string_view bytes);
    void SetNoDelay(bool on);
    void Close();

private:
    using Socket = Corvane::Tidewire::Common::Net::Socket;

    explicit ChannelLine(Socket socket) : socket(std::move(socket)) {}

    // To be called with the lock held.
    void Receive();
    void Write();
    void Fail(std::error_code error);

    mutable std::mutex lock;
    Socket socket;
    State state = State::Connecting;
    std::string failure;
    std::array<char, 8192> chunk;
    std::string arrived;
    bool isReceiving = false;
    std::string waiting, sending; // sending belongs to the socket until it is through
    std::size_t sent = 0;
};

} // namespace Volley
