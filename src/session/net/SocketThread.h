#pragma once

#include <string>
#include <thread>

#include <asio/executor_work_guard.hpp>
#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>

namespace Corvane::Tidewire::Common::Net {

using Socket = asio::ip::tcp::socket;
using EndPoint = asio::ip::tcp::endpoint;

// "127.0.0.1:9000"; empty for an end point without port.
std::string ToText(const EndPoint& endPoint);

// A thread on which sockets finish what they were told to do.
class SocketThread {
public:
    SocketThread();
    ~SocketThread() { Stop(); }
    SocketThread(const SocketThread&) = delete;
    SocketThread& operator=(const SocketThread&) = delete;

    asio::io_context& Context() { return context; }
    // Drops the work that is still under way.
    void Stop();

    // The one that all connections of the client use.
    static SocketThread& Shared();

private:
    struct Threadless;

    asio::io_context context{1};
    asio::executor_work_guard<asio::io_context::executor_type> work;
    std::thread thread;
};

} // namespace Corvane::Tidewire::Common::Net
