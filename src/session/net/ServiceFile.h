#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "foundation/util/XmlConfig.h"
#include "session/net/ServicePacket.h"

namespace Corvane::Tidewire::Common::Net {

// The commands of the game service: their numbers and names, what their requests and responses carry, and how
// long an answer may take. Read once from a file of the configuration folder, the same from then on.
class ServiceFile {
public:
    static constexpr std::int64_t DefaultTimeout = 12000; // ms
    static constexpr std::int64_t InvalidTimeout = -1;    // none given

    // The type of a body: a message, or one of the plain types. Empty when there is no body.
    struct BodyClass {
        ServicePacket::BodyType kind = ServicePacket::BodyType::None;
        const google::protobuf::Message* model = nullptr; // an empty message of this type

        explicit operator bool() const { return kind != ServicePacket::BodyType::None; }
        friend bool operator==(const BodyClass&, const BodyClass&) = default;
    };

    struct Command : XmlConfig {
        std::uint8_t Id = 0;
        std::string Name;
        BodyClass InputType;
        BodyClass OutputType; // of responses and pushes
        std::uint8_t ServiceId = 0;
        std::string ServiceName;
        std::uint16_t FullId = 0;
        std::string FullName;                  // "Player.Login"
        std::string FullInfo;                  // "[0A01]Player.Login"
        std::int64_t Timeout = InvalidTimeout; // ms
        std::size_t Index = 0;                 // in Commands()

        bool NeedResponse() const { return static_cast<bool>(OutputType); }
    };
    struct Service : XmlConfig {
        std::uint8_t Id = 0;
        std::string Name;
        OrderedMap<std::uint8_t, Command> Commands;
        std::int64_t Timeout = InvalidTimeout;
    };

    // Throws std::runtime_error, naming the file, when it is missing, no XML or lacks something.
    explicit ServiceFile(const std::string& xmlFile);

    const OrderedMap<std::uint8_t, Service>& Services() const { return services; }
    // In the order of the file.
    const std::vector<const Command*>& Commands() const { return commands; }

    // Throw std::invalid_argument for a command that isn't there.
    const Command& operator[](std::string_view fullName) const;
    const Command& operator[](std::uint16_t fullId) const;

private:
    void Read(const pugi::xml_node& root);
    Service ReadService(const pugi::xml_node& element) const;
    // A name that is unknown gives no type.
    BodyClass FindType(std::string_view name) const;
    void Enter(Service& service, std::int64_t timeout);

    const std::string _xmlFile;
    std::vector<std::string> namespaces; // tried before a type name, in this order
    OrderedMap<std::uint8_t, Service> services;
    std::vector<const Command*> commands;
    std::vector<const Command*> commandsById; // indexed by number, none in the gaps: every packet looks here
    std::unordered_map<std::string_view, const Command*> commandsByName;
};

} // namespace Corvane::Tidewire::Common::Net

using Corvane::Tidewire::Common::Net::ServiceFile;
