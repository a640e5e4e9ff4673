#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <variant>

#include <google/protobuf/message.h>
#include <nlohmann/json_fwd.hpp>

#include "engine/core/Ptr.h"
#include "engine/core/Value.h"

namespace Corvane::Tidewire::Common::Net {

// What a packet carries: a message, a text, bytes (a std::string too), a number, a flag, JSON or nothing.
class PacketBody {
public:
    using Message = google::protobuf::Message;
    using Json = nlohmann::ordered_json;

    PacketBody() = default;
    PacketBody(std::nullptr_t) {}
    template <std::derived_from<Message> T>
    PacketBody(const Ptr<T>& message) {
        if (message) content = Ptr<Message>(message);
    }
    PacketBody(std::string text) : content(std::move(text)) {}
    PacketBody(std::string_view text) : content(std::string(text)) {}
    PacketBody(const char* text) : content(std::string(text)) {}
    PacketBody(bool flag) : content(flag) {}
    PacketBody(std::int16_t number) : content(number) {}
    PacketBody(std::int32_t number) : content(number) {}
    PacketBody(std::int64_t number) : content(number) {}
    PacketBody(const Ptr<const Json>& json) : content(json) {}

    // Assigns a message without building a second body, since every packet is filled this way.
    template <class P>
        requires std::derived_from<typename std::remove_cvref_t<P>::element_type, Message>
    PacketBody& operator=(P&& message) {
        if (message)
            content.emplace<Ptr<Message>>(std::forward<P>(message));
        else
            content = {};
        return *this;
    }

    explicit operator bool() const { return content.index() != 0; }
    // None when the body is of another type.
    template <class T>
    const T* Find() const {
        return std::get_if<T>(&content);
    }
    // The message; none when the body has none, or one of another type.
    template <std::derived_from<Message> T>
    Ptr<T> As() const {
        const auto* message = Find<Ptr<Message>>();
        return message ? message->template As<T>() : nullptr;
    }

    // Appends the body as it is sent, but not deflated.
    void Encode(std::string& bytes) const;
    // A text or number as text, a message by the name of its type, empty for nothing.
    std::string ToText() const;
    // For calls through the class registry.
    Value Boxed() const;
    // Throws std::invalid_argument for what no packet can carry.
    static PacketBody Unboxed(const Value& value);

private:
    std::variant<std::monostate, Ptr<Message>, std::string, bool, std::int16_t, std::int32_t, std::int64_t,
                 Ptr<const Json>>
        content;
};

} // namespace Corvane::Tidewire::Common::Net

using Corvane::Tidewire::Common::Net::PacketBody;
