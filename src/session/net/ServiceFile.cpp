#include "session/net/ServiceFile.h"

#include <charconv>
#include <stdexcept>

#include <google/protobuf/descriptor.h>
#include <pugixml.hpp>

#include "engine/core/Format.h"
#include "engine/core/Text.h"
#include "foundation/logging/Log.h"
#include "foundation/util/Numbers.h"
#include "foundation/util/Util.h"

namespace Corvane::Tidewire::Common::Net {

namespace {

template <class T>
T ToNumber(const std::string& text, int base) {
    T number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number, base);
    if (error != std::errc() || end != text.data() + text.size() || text.empty())
        throw std::invalid_argument("'" + text + "' is no such number");
    return number;
}

std::int64_t GetTimeout(const XmlConfig& element) {
    const auto found = element.Attrs.find("timeout");
    return found == element.Attrs.end() ? ServiceFile::InvalidTimeout
                                        : ToNumber<std::int64_t>(found->second, 10);
}

std::int64_t FirstGiven(std::initializer_list<std::int64_t> timeouts) {
    for (const std::int64_t timeout : timeouts)
        if (timeout != ServiceFile::InvalidTimeout) return timeout;
    return ServiceFile::DefaultTimeout;
}

} // namespace

ServiceFile::ServiceFile(const std::string& xmlFile) : _xmlFile(xmlFile) {
    const pugi::xml_document document = Util::LoadXmlConfig(xmlFile);
    try {
        Read(document.document_element());
    } catch (const std::exception& error) {
        throw std::runtime_error(xmlFile + ": " + error.what());
    }
}

void ServiceFile::Read(const pugi::xml_node& root) {
    XmlConfig settings;
    settings.Read(root);
    if (const auto found = settings.Attrs.find("namespaces"); found != settings.Attrs.end())
        for (const std::string_view name : Split(found->second, '|'))
            namespaces.emplace_back(Engine::Trimmed(name));
    const std::int64_t timeout = GetTimeout(settings);
    for (const pugi::xml_node& element : root.children("service")) {
        Service service = ReadService(element);
        const std::uint8_t id = service.Id;
        if (services.Contains(id)) {
            logger->WarnFormat("duplicate command {0:X2}/{1}", id, service.Name);
            continue;
        }
        services.Set(id, std::move(service));
        Enter(services.At(id), timeout);
    }
}

ServiceFile::Service ServiceFile::ReadService(const pugi::xml_node& element) const {
    Service service;
    service.Read(element);
    service.Id = ToNumber<std::uint8_t>(service["id"], 16);
    service.Name = service["name"];
    service.Timeout = GetTimeout(service);
    for (const pugi::xml_node& child : element.children("command")) {
        Command command;
        command.Read(child);
        command.Id = ToNumber<std::uint8_t>(command["id"], 16);
        command.Name = command["name"];
        command.InputType = FindType(command["input"]);
        command.OutputType = FindType(command["output"]);
        command.Timeout = GetTimeout(command);
        const std::uint8_t id = command.Id;
        if (!service.Commands.Add(id, std::move(command)))
            logger->WarnFormat("duplicate command {0:X2}/{1}", service.Id, service.Name);
    }
    return service;
}

ServiceFile::BodyClass ServiceFile::FindType(std::string_view name) const {
    using BodyType = ServicePacket::BodyType;
    static const std::unordered_map<std::string_view, BodyType> plain = {
        {"string", BodyType::String}, {"bytes", BodyType::Binary},  {"int16", BodyType::Integer},
        {"int32", BodyType::Integer}, {"int64", BodyType::Integer}, {"bool", BodyType::Boolean},
        {"json", BodyType::Json}};
    const std::string type(Engine::Trimmed(name));
    if (type.empty()) return {};
    if (const auto found = plain.find(type); found != plain.end()) return {found->second, nullptr};
    const google::protobuf::DescriptorPool* pool = google::protobuf::DescriptorPool::generated_pool();
    const google::protobuf::Descriptor* message = pool->FindMessageTypeByName(type);
    for (std::size_t i = 0; !message && i < namespaces.size(); ++i)
        message = pool->FindMessageTypeByName(namespaces[i] + "." + type);
    if (!message) return {};
    return {BodyType::Protobuf, google::protobuf::MessageFactory::generated_factory()->GetPrototype(message)};
}

void ServiceFile::Enter(Service& service, std::int64_t timeout) {
    for (auto& [id, command] : service.Commands) {
        command.ServiceId = service.Id;
        command.ServiceName = service.Name;
        command.FullId = static_cast<std::uint16_t>(service.Id << 8 | id);
        command.FullName = service.Name + "." + command.Name;
        command.FullInfo = Engine::Format("[{0:X4}]{1}", command.FullId, command.FullName);
        command.Timeout = FirstGiven({command.Timeout, service.Timeout, timeout});
        if (commandsByName.contains(command.FullName)) continue;
        commandsByName.emplace(command.FullName, &command);
        command.Index = commands.size();
        commands.push_back(&command);
        if (commandsById.size() <= command.FullId) commandsById.resize(command.FullId + 1);
        commandsById[command.FullId] = &command;
    }
}

const ServiceFile::Command& ServiceFile::operator[](std::string_view fullName) const {
    const auto found = commandsByName.find(fullName);
    if (found == commandsByName.end())
        throw std::invalid_argument(
            Engine::Format("unknown command with name {0} in file {1}", fullName, _xmlFile));
    return *found->second;
}

const ServiceFile::Command& ServiceFile::operator[](std::uint16_t fullId) const {
    if (fullId < commandsById.size() && commandsById[fullId]) return *commandsById[fullId];
    throw std::invalid_argument(
        Engine::Format("unknown command with id 0X{0:X4} in file {1}", fullId, _xmlFile));
}

} // namespace Corvane::Tidewire::Common::Net
