#include "foundation/util/Protobuf.h"

#include <stdexcept>

#include "foundation/util/MissingZeros.h"

namespace Corvane::Tidewire::Common {

namespace {

int Digit(char letter) {
    if (letter >= '0' && letter <= '9') return letter - '0';
    if (letter >= 'A' && letter <= 'F') return letter - 'A' + 10;
    if (letter >= 'a' && letter <= 'f') return letter - 'a' + 10;
    throw std::runtime_error("a text that is not hexadecimal");
}

} // namespace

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
    constexpr char digits[] = "0123456789ABCDEF";
    std::string text;
    for (const char byte : Serialize(message)) {
        text += digits[static_cast<unsigned char>(byte) >> 4];
        text += digits[byte & 0xF];
    }
    return text;
}

std::string Protobuf::FromHex(std::string_view text) {
    if (text.size() % 2 != 0) throw std::runtime_error("a hexadecimal text of odd length");
    std::string bytes;
    bytes.reserve(text.size() / 2);
    for (std::size_t i = 0; i < text.size(); i += 2)
        bytes += static_cast<char>(Digit(text[i]) << 4 | Digit(text[i + 1]));
    return bytes;
}

} // namespace Corvane::Tidewire::Common
