#pragma once

#include <string>

#include "engine/core/Ptr.h"
#include "session/net/ServiceConnection.h"
#include "session/net/ServicePacket.h"

namespace Corvane::Tidewire::Common::Net {

// Base of the classes that handle the responses and pushes of one service. "PlayerCallback" takes those of
// the service "Player", each in the method named like the command, found by the class registry:
//
//     void Login(const Pb::LoginResponse& response);  // gets an empty message when there is no body
//     void GetTeam(const Ptr<Pb::PbTeam>& team);      // gets none when there is no body
//
// Bodies that are no messages come as const std::string& (text and bytes) or std::int64_t. One object of each
// class serves a client manager.
class CallbackBase {
public:
    virtual ~CallbackBase() = default;

    virtual void Reset(const Ptr<ServiceConnection>& connection, const Ptr<ServicePacket>& packet,
                       const Ptr<ServicePacket>& request) {
        Connection = connection;
        Packet = packet;
        RequestPacket = request;
    }
    // Called in place of the command's method when the service refuses the request or doesn't answer it.
    // Packet has the error; the player is told of it anyway.
    virtual void Refused(const std::string& /*command*/) {}

protected:
    Ptr<ServiceConnection> Connection;
    Ptr<ServicePacket> Packet;
    Ptr<ServicePacket> RequestPacket; // the request that Packet answers; none for a push
};

} // namespace Corvane::Tidewire::Common::Net

using Corvane::Tidewire::Common::Net::CallbackBase;
