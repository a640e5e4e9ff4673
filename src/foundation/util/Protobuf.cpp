#include "foundation/util/Protobuf.h"

#include <stdexcept>

#include "foundation/util/MissingZeros.h"
#include "foundation/util/StringUtils.h"

namespace Corvane::Tidewire::Common {

Protobuf& Protobuf::Instance() {
    static Protobuf shared;
    return shared;
}

std::string Protobuf::Serialize(const Message& message) {
    std::string bytes;
    Serialize(message, bytes);
    return bytes;
}

void Protobuf::Serialize(const Message& message, std::string& bytes) {
    thread_local std::string scratch;
    thread_local MissingZeros zeros;
    const std::size_t size = message.ByteSizeLong();
    if (size > INT32_MAX) throw std::runtime_error("can't encode " + message.GetTypeName());
    if (scratch.size() < size + MissingZeros::Slack) scratch.resize(size + MissingZeros::Slack);
    message.SerializeWithCachedSizesToArray(reinterpret_cast<std::uint8_t*>(scratch.data()));
    const std::size_t more = zeros.Find(*message.GetDescriptor(), scratch.data(), scratch.data() + size);
    bytes.reserve(bytes.size() + size + more);
    zeros.Fill(bytes);
}

void Protobuf::Deserialize(std::string_view bytes, Message& message) {
    if (bytes.size() > INT32_MAX || !message.ParseFromArray(bytes.data(), static_cast<int>(bytes.size())))
        throw std::runtime_error("these bytes are no " + message.GetTypeName());
}

std::string Protobuf::SerializeToHexString(const Message& message) {
    return StringUtils::ByteToHexStr(Serialize(message));
}

std::string Protobuf::FromHex(std::string_view text) {
    try {
        return StringUtils::StrToHexByte(text);
    } catch (const std::invalid_argument& error) {
        throw std::runtime_error(error.what());
    }
}

} // namespace Corvane::Tidewire::Common
