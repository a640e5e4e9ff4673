#pragma once

#include <array>
#include <chrono>
#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <system_error>

#include "engine/core/Ptr.h"
#include "foundation/timing/CycleCounter.h"
#include "session/net/PacketAssembly.h"
#include "session/net/ServicePacket.h"
#include "session/net/SocketThread.h"

namespace Corvane::Tidewire::Common::Net {

// One TCP connection that carries packets. It sends them one after the other, and holds queued ones back
// until the session is authenticated. Any thread may call it. All its work happens under its lock, calls of
// the listener too, so the listener isn't called any more once Close has returned.
class Connection : public std::enable_shared_from_this<Connection> {
public:
    using Moment = std::chrono::system_clock::time_point;

    virtual ~Connection() = default;
    Connection(const Connection&) = delete;
    Connection& operator=(const Connection&) = delete;

    // Begins to receive on a connected socket.
    void Start();
    // Closes the connection until it gets a new socket. Packets that are still queued are lost.
    virtual void Close();
    // The old socket must be gone. A lost connection goes on with the new one and keeps its state.
    void SetSocket(std::shared_ptr<Socket> socket);
    void DropSocket(); // after a failed connect; no event follows

    // False only without a connected socket. A packet waits behind those that were handed over before it.
    bool SendAsync(const Ptr<ServicePacket>& packet);
    // Sends ahead of all others, and before the session is authenticated: for the request that opens it.
    bool SendFirst(const Ptr<ServicePacket>& packet);
    // The packet waits until Authed is called.
    void EnqueueSendPacket(const Ptr<ServicePacket>& packet);
    void Authed();

    bool HasSocket() const;
    bool IsConnected() const; // has a socket that is receiving
    bool IsAuthed() const;
    std::int32_t StartsSinceAuthed() const; // successful connects since a session was last authenticated
    Moment ConnectAt() const;               // of the last Start
    Moment LastReceiveAt() const;           // of the last bytes, a whole packet or not
    std::uint64_t SignsOfLife() const;      // grows with every Start and whenever something comes
    std::string RemoteEndPoint() const;
    std::string Alias() const; // begins every line in the log
    void SetAlias(std::string alias);
    // Each call gives the next packet id.
    std::uint16_t CurrentPkgId() { return static_cast<std::uint16_t>(_counter.Next()); }

    std::int64_t Id = 0;        // the user id of packets that are given none; set before any is made
    bool IsLocalSocket = false; // this side opened it

protected:
    explicit Connection(std::shared_ptr<Socket> socket);

    // Called with the lock held. OnStopped comes when the socket is gone, and OnLost after it, unless the
    // owner closed the connection.
    virtual void OnPacketReceived(std::string_view bytes) = 0;
    virtual void OnSent(const Ptr<ServicePacket>& packet, bool success) = 0;
    virtual void OnFailure(const std::string& message) = 0;
    virtual void OnStopped() = 0;
    virtual void OnLost() = 0;

    // Removes a packet that hasn't been sent yet.
    void RemoveFromQueue(const Ptr<ServicePacket>& packet);
    // Ends the connection as lost.
    void Fail(const std::string& message);

    mutable std::recursive_mutex locker;
    // For derived connections that hold received packets back; cleared when the connection ends.
    std::deque<Ptr<ServicePacket>> ReceivedQueue;

private:
    struct Waiting {
        Ptr<ServicePacket> packet;
        bool first; // doesn't wait for the authentication
    };

    void Receive();
    void OnReceived(std::error_code error, std::size_t size);
    void SendNext();
    // False for a packet that can't be encoded: it is dropped.
    bool Send(const Ptr<ServicePacket>& packet, const char* logFormat);
    void Write();
    void OnWritten(std::error_code error, std::size_t size);
    void Stop();

    std::shared_ptr<Socket> socket;
    bool started = false;
    bool authed = false;
    std::int32_t startsSinceAuthed = 0;
    Moment connectAt, lastReceiveAt;
    std::uint64_t signsOfLife = 0;
    EndPoint remote, local;
    std::string alias;
    CycleCounter _counter{1, UINT16_MAX};
    std::deque<Waiting> SendPacketQueue;
    Ptr<ServicePacket> CurSendpacket;
    std::string sending; // the bytes of CurSendpacket
    std::size_t sent = 0;
    PacketAssembly assembly;
    std::array<char, 8192> TempBuffer;
};

} // namespace Corvane::Tidewire::Common::Net
