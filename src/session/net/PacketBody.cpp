/*
 * Turns the value in a packet body into bytes, into text for people, and into the registry's Value
 * and back. Encode, ToText and Boxed choose by the type that the variant holds at the moment, and
 * Unboxed tries the types one after the other.
 */
#include "session/net/PacketBody.h"

#include <type_traits>

#include <google/protobuf/descriptor.h>

#include "foundation/util/Json.h"
#include "foundation/util/Protobuf.h"
#include "session/net/NetworkBitConverter.h"

namespace Corvane::Tidewire::Common::Net {

void PacketBody::Encode(std::string& bytes) const {
    // An empty body matches no branch and adds nothing.
    std::visit(
        [&]<class T>(const T& value) {
            if constexpr (std::is_same_v<T, std::string>) {
                bytes += value;
            } else if constexpr (std::is_same_v<T, Ptr<Message>>) {
                Protobuf::Serialize(*value, bytes);
            } else if constexpr (std::is_same_v<T, Ptr<const Json>>) {
                bytes += value->dump();
            } else if constexpr (std::is_same_v<T, bool>) {
                // bool needs its own branch ahead of the numbers: it is an integral type too, but
                // has no unsigned counterpart for GetBytes.
                bytes += value ? '\1' : '\0';
            } else if constexpr (std::is_integral_v<T>) {
                // A number takes the full size of its type, whatever its value: the 32-bit number
                // 1 adds 00 00 00 01.
                bytes.resize(bytes.size() + sizeof value);
                NetworkBitConverter::GetBytes(value, &*bytes.end() - sizeof value);
            }
        },
        content);
}

std::string PacketBody::ToText() const {
    return std::visit(
        []<class T>(const T& value) -> std::string {
            if constexpr (std::is_same_v<T, std::string>)
                return value;
            else if constexpr (std::is_same_v<T, Ptr<Message>>)
                return value->GetDescriptor()->name();
            else if constexpr (std::is_same_v<T, Ptr<const Json>>)
                return value->dump();
            else if constexpr (std::is_same_v<T, bool>)
                return value ? "True" : "False";
            else if constexpr (std::is_integral_v<T>)
                return std::to_string(value);
            else
                return {};
        },
        content);
}

Value PacketBody::Boxed() const {
    return std::visit(
        []<class T>(const T& value) -> Value {
            if constexpr (std::is_same_v<T, std::monostate>)
                return {};
            else
                return value;
        },
        content);
}

PacketBody PacketBody::Unboxed(const Value& value) {
    if (!value) return {};
    // A null message becomes an empty body, through the constructor of PacketBody.
    if (const auto* message = value.Find<Ptr<Message>>()) return *message;
    if (const auto* text = value.Find<std::string>()) return *text;
    if (const auto* flag = value.Find<bool>()) return *flag;
    // The width is kept, since it decides how many bytes Encode writes: two, four or eight.
    if (const auto* number = value.Find<std::int16_t>()) return *number;
    if (const auto* number = value.Find<std::int32_t>()) return *number;
    if (const auto* number = value.Find<std::int64_t>()) return *number;
    // Whatever is left has to be JSON; As refuses other types.
    return value.As<Ptr<const Json>>();
}

} // namespace Corvane::Tidewire::Common::Net
