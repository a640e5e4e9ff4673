#pragma once

#include <string>

#include "engine/core/Ptr.h"

namespace Corvane::Tidewire::Common::Net {

class ServiceConnection;
class ServicePacket;

// Is told what happens to a connection, mostly on socket threads and with the connection's lock held. So a
// listener only notes things or queues work, and never waits.
class ISocketListener {
public:
    virtual ~ISocketListener() = default;

    virtual void OnNetworkBroken(const Ptr<ServiceConnection>&) {} // all reconnects failed
    virtual void OnSendCallback(const Ptr<ServiceConnection>&, const Ptr<ServicePacket>&, bool /*success*/) {}
    virtual void OnException(const Ptr<ServiceConnection>&, const std::string& /*message*/) {}
    virtual void OnConnected(const Ptr<ServiceConnection>& connection, bool success,
                             const std::string& message) = 0;
    virtual void OnDisconnected(const Ptr<ServiceConnection>& connection) = 0;
    virtual void OnPacketReceived(const Ptr<ServiceConnection>& connection,
                                  const Ptr<ServicePacket>& packet) = 0;
};

} // namespace Corvane::Tidewire::Common::Net

using Corvane::Tidewire::Common::Net::ISocketListener;
