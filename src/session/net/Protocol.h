#pragma once

#include <cstdint>
#include <string_view>

#include "engine/core/Ptr.h"
#include "session/net/ServiceFile.h"
#include "session/net/ServicePacket.h"

namespace Corvane::Tidewire::Common::Net {

// What the packets of one service mean. Any thread.
class Protocol {
public:
    explicit Protocol(Ptr<const ServiceFile> file) : file(std::move(file)) {}
    virtual ~Protocol() = default;

    const ServiceFile& File() const { return *file; }
    // Both throw std::invalid_argument for a command that isn't there.
    const ServiceFile::Command& Cmd(std::string_view fullName) const { return (*file)[fullName]; }
    const ServiceFile::Command& Cmd(std::uint16_t fullId) const { return (*file)[fullId]; }
    std::uint16_t GetCmdFullId(std::string_view fullName) const { return Cmd(fullName).FullId; }

    // Throws for bytes that are no packet of this service.
    Ptr<ServicePacket> Deserialize(std::string_view bytes) const {
        Ptr<ServicePacket> packet = MakePtr<ServicePacket>(*this, true);
        packet->Deserialize(bytes);
        return packet;
    }
    // Whether packets of this command are passed on unread. The game service has no such command.
    virtual bool IsTransmitPkg(std::uint16_t /*fullId*/) const { return false; }
    // The type of the body. Throws for an unknown command.
    ServiceFile::BodyClass GuessPacketType(std::uint16_t fullId, ServicePacket::MessageType type) const {
        const ServiceFile::Command& command = Cmd(fullId);
        return type == ServicePacket::MessageType::Request ? command.InputType : command.OutputType;
    }

private:
    Ptr<const ServiceFile> file;
};

} // namespace Corvane::Tidewire::Common::Net

using Corvane::Tidewire::Common::Net::Protocol;
