#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "session/net/ServiceConnection.h"

namespace Corvane::Tidewire::Common::Net {

// Opens the connection to the game service and opens it again when it is lost: at a fixed interval, a fixed
// number of times, then it reports that the network is broken. A connection that is lost before its session
// is authenticated counts as one more try that failed. Main thread only; what socket threads find out reaches
// it through the timers.
class ServiceClient : public std::enable_shared_from_this<ServiceClient> {
public:
    // The listener must stay until Disconnect.
    ServiceClient(Ptr<const Protocol> protocol, ISocketListener* listener)
        : protocol(std::move(protocol)),
          SocketListener(listener) {}

    void Connect(const EndPoint& remote);
    // Closes the connection for good.
    void Disconnect();

    bool Connected() const { return Connection && Connection->IsConnected(); }

    std::int64_t ReconnectInterval = 2000; // ms; below 1 nothing is tried again
    std::int32_t RetryTimes = 60;          // below 1: without end
    // Made by the first Connect, the same after every reconnect, none after Disconnect.
    Ptr<ServiceConnection> Connection;

private:
    void Open();
    void OnConnectDone(const std::shared_ptr<Socket>& socket, std::error_code error);
    void Reconnect();
    void KeepTrying(std::int64_t pause); // until it is connected or has used up its tries
    void RemoveTimers();

    EndPoint _remote;
    Ptr<const Protocol> protocol;
    ISocketListener* SocketListener;
    std::shared_ptr<Socket> connecting;
    std::int64_t _reconnectTimerId = 0;
    std::int64_t _networkBrokenTimerId = 0;
};

} // namespace Corvane::Tidewire::Common::Net

using Corvane::Tidewire::Common::Net::ServiceClient;
