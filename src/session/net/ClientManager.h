#pragma once

#include <deque>
#include <functional>
#include <mutex>
#include <string>

#include "session/net/ClientDispatcher.h"
#include "session/net/ISocketListener.h"
#include "session/net/ServiceClient.h"

namespace Corvane::Tidewire::Common::Net {

// Each of these functions may be none. All run on the main thread.
struct ClientEvents {
    std::function<void(bool success, const std::string& message)> OnConnected;
    std::function<void()> OnDisconnected;                   // lost or closed
    std::function<void()> OnNetworkBrokened;                // all reconnects failed
    std::function<void(const Ptr<ServicePacket>&)> OnError; // an error that its request doesn't handle itself
    std::function<void(const Ptr<ServicePacket>&)> OnBeforeInvokeHandler; // just before a response is handled
};

// The game-service connection as the session holds it: one for each login. Socket threads queue what happens,
// and the main thread runs it in the same order, a few a frame so that a burst of pushes doesn't stall it.
class ClientManager : public ISocketListener {
public:
    explicit ClientManager(Ptr<const Protocol> protocol,
                           const std::type_info& handlers = typeid(CallbackBase));
    ~ClientManager() override;

    void Connect(const EndPoint& remote) { Client->Connect(remote); }
    // Closes the connection for good. OnDisconnected still follows, with the next ProcessPackets.
    void Disconnect() { Client->Disconnect(); }
    bool IsConnected() const { return Client->Connected(); }
    // None before the first Connect and after Disconnect.
    Ptr<ServiceConnection> Connection() const { return Client->Connection; }

    // To be called once a frame.
    void ProcessPackets();
    // Any thread may call this.
    void QueueAction(std::function<void()> action);

    Ptr<ServiceClient> Client;
    ClientEvents Events;
    int MaxProcPacketsEachFrame = 10;

    void OnNetworkBroken(const Ptr<ServiceConnection>& connection) override;
    void OnConnected(const Ptr<ServiceConnection>& connection, bool success,
                     const std::string& message) override;
    void OnDisconnected(const Ptr<ServiceConnection>& connection) override;
    void OnPacketReceived(const Ptr<ServiceConnection>& connection,
                          const Ptr<ServicePacket>& packet) override;

private:
    ClientDispatcher dispatcher;
    std::mutex locker; // never held while an action runs
    std::deque<std::function<void()>> _todos;
};

} // namespace Corvane::Tidewire::Common::Net

using Corvane::Tidewire::Common::Net::ClientManager;
