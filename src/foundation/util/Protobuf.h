#pragma once

#include <string>
#include <string_view>

#include <google/protobuf/message.h>

#include "engine/core/Ptr.h"

namespace Corvane::Tidewire::Common {

// The one place that turns messages into bytes and back. Peers expect every number and flag on the wire, also
// when it is zero, so unset ones are written too, in parts of the message as well. Any thread.
class Protobuf {
public:
    using Message = google::protobuf::Message;

    // For callers that want an object; all of them behave alike.
    static Protobuf& Instance();

    static std::string Serialize(const Message& message);
    // Appends to the bytes.
    static void Serialize(const Message& message, std::string& bytes);

    // Throws std::runtime_error for bytes that are no such message.
    static void Deserialize(std::string_view bytes, Message& message);
    template <class T>
    static Ptr<T> Deserialize(std::string_view bytes) {
        Ptr<T> message = MakePtr<T>();
        Deserialize(bytes, *message);
        return message;
    }

    // Upper-case hexadecimal text, as preferences and databases keep messages.
    static std::string SerializeToHexString(const Message& message);
    template <class T>
    static Ptr<T> DeserializeFromHexString(std::string_view text) {
        return Deserialize<T>(FromHex(text));
    }

private:
    static std::string FromHex(std::string_view text);
};

} // namespace Corvane::Tidewire::Common

using Corvane::Tidewire::Common::Protobuf;
