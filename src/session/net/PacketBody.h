#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

#include <google/protobuf/message.h>
#include <nlohmann/json_fwd.hpp>

#include "engine/core/Ptr.h"
#include "engine/core/Value.h"

namespace Corvane::Tidewire::Common::Net {

// What may be sent as the body of a packet: a message, a text, bytes, a number, a flag, JSON or nothing.
// Boxed in the one way that packets keep it, a message of any type as a Ptr<google::protobuf::Message>.
class PacketBody {
public:
    PacketBody() = default;
    PacketBody(std::nullptr_t) {}
    template <std::derived_from<google::protobuf::Message> T>
    PacketBody(const Ptr<T>& message) {
        if (message) value = Ptr<google::protobuf::Message>(message);
    }
    PacketBody(std::string text) : value(std::move(text)) {}
    PacketBody(std::string_view text) : value(text) {}
    PacketBody(const char* text) : value(text) {}
    PacketBody(bool flag) : value(flag) {}
    PacketBody(std::int16_t number) : value(number) {}
    PacketBody(std::int32_t number) : value(number) {}
    PacketBody(std::int64_t number) : value(number) {}
    template <std::same_as<nlohmann::ordered_json> T>
    PacketBody(const T& json) : value(json) {}

    const Value& Boxed() const { return value; }

private:
    Value value;
};

} // namespace Corvane::Tidewire::Common::Net

using Corvane::Tidewire::Common::Net::PacketBody;
