#include "foundation/util/Protobuf.h"

#include <memory>
#include <stdexcept>

#include <google/protobuf/descriptor.h>

namespace Corvane::Tidewire::Common {

namespace {

using google::protobuf::FieldDescriptor;
using google::protobuf::Reflection;

void SetZero(google::protobuf::Message& message, const Reflection& reflection, const FieldDescriptor* field) {
    switch (field->cpp_type()) {
    case FieldDescriptor::CPPTYPE_INT32: reflection.SetInt32(&message, field, 0); break;
    case FieldDescriptor::CPPTYPE_INT64: reflection.SetInt64(&message, field, 0); break;
    case FieldDescriptor::CPPTYPE_UINT32: reflection.SetUInt32(&message, field, 0); break;
    case FieldDescriptor::CPPTYPE_UINT64: reflection.SetUInt64(&message, field, 0); break;
    case FieldDescriptor::CPPTYPE_FLOAT: reflection.SetFloat(&message, field, 0); break;
    case FieldDescriptor::CPPTYPE_DOUBLE: reflection.SetDouble(&message, field, 0); break;
    case FieldDescriptor::CPPTYPE_BOOL: reflection.SetBool(&message, field, false); break;
    default: break; // texts, bytes and messages are written only when they hold something
    }
}

int Digit(char letter) {
    if (letter >= '0' && letter <= '9') return letter - '0';
    if (letter >= 'A' && letter <= 'F') return letter - 'A' + 10;
    if (letter >= 'a' && letter <= 'f') return letter - 'a' + 10;
    throw std::runtime_error("a text that is not hexadecimal");
}

} // namespace

void Protobuf::SetZeros(Message& message) {
    const google::protobuf::Descriptor* type = message.GetDescriptor();
    const Reflection& reflection = *message.GetReflection();
    for (int i = 0; i < type->field_count(); ++i) {
        const FieldDescriptor* field = type->field(i);
        const bool isMessage = field->cpp_type() == FieldDescriptor::CPPTYPE_MESSAGE;
        if (field->is_repeated()) {
            for (int j = 0; isMessage && j < reflection.FieldSize(message, field); ++j)
                SetZeros(*reflection.MutableRepeatedMessage(&message, field, j));
        } else if (!reflection.HasField(message, field)) {
            SetZero(message, reflection, field);
        } else if (isMessage) {
            SetZeros(*reflection.MutableMessage(&message, field));
        }
    }
}

std::string Protobuf::Serialize(const Message& message) {
    const std::unique_ptr<Message> full(message.New());
    full->CopyFrom(message);
    SetZeros(*full);
    std::string bytes;
    if (!full->SerializeToString(&bytes)) throw std::runtime_error("can't encode " + message.GetTypeName());
    return bytes;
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
