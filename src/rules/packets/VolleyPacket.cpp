/*
 * Frames the game's packets inside one packet type of the channel. Send writes the code and lets a
 * callback add the content; WriteObject and ReadObject put a length of two bytes before an object
 * and take it off again. Received messages then pass through CheckNumbers, which searches them for
 * floats that aren't finite.
 */
#include "rules/packets/VolleyPacket.h"

#include <cmath>
#include <stdexcept>
#include <vector>

#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>

#include "foundation/logging/Log.h"

namespace Corvane::Ironvale::Common {

void VolleyPacket::Send(Volley::TcpPlayer& player, Packet code,
                        const std::function<void(BinaryWriter& writer)>& write) {
    // The channel sees only Custom; the code of the game is the first byte of the content.
    BinaryWriter& writer = player.BeginSend(static_cast<std::uint8_t>(Packet::Custom));
    writer.Write<std::uint8_t>(static_cast<std::uint8_t>(code));
    // An empty function is allowed and leaves a packet with nothing but its code.
    if (write) write(writer);
    player.EndSend();
}

bool VolleyPacket::WriteObject(BinaryWriter& writer, std::string_view bytes) {
    // Checked before anything of the object is written, because the length goes out as a signed
    // 16-bit number: 40,000 would turn negative.
    if (bytes.size() > MaxObjectSize) {
        logger->ErrorFormat("A battle packet isn't sent: {0} bytes are more than an object can have",
                            bytes.size());
        writer.Fail();
        return false;
    }
    writer.Write<std::int16_t>(static_cast<std::int16_t>(bytes.size()));
    writer.WriteBytes(bytes);
    return true;
}

std::string_view VolleyPacket::ReadObject(BinaryReader& reader) {
    const std::int16_t size = reader.Read<std::int16_t>();
    // As a std::size_t, -1 would become the largest size there is, so the reader is failed before
    // the cast.
    if (size < 0) reader.Fail();
    const std::string_view bytes = reader.ReadBytes(static_cast<std::size_t>(size));
    if (reader.Failed()) throw std::runtime_error("a battle packet ends inside an object");
    return bytes;
}

// Calls itself for messages inside the message, and for the single elements of repeated fields, so
// a bad float is found at whatever depth it sits.
void VolleyPacket::CheckNumbers(const google::protobuf::Message& message) {
    using google::protobuf::FieldDescriptor;
    const google::protobuf::Reflection& content = *message.GetReflection();
    std::vector<const FieldDescriptor*> fields;
    content.ListFields(message, &fields); // those that are set
    for (const FieldDescriptor* field : fields) {
        const bool isFloat = field->cpp_type() == FieldDescriptor::CPPTYPE_FLOAT;
        if (!isFloat && field->cpp_type() != FieldDescriptor::CPPTYPE_MESSAGE) continue;
        const int count = field->is_repeated() ? content.FieldSize(message, field) : 1;
        for (int i = 0; i < count; ++i) {
            if (!isFloat)
                CheckNumbers(field->is_repeated() ? content.GetRepeatedMessage(message, field, i)
                                                  : content.GetMessage(message, field));
            else if (!std::isfinite(field->is_repeated() ? content.GetRepeatedFloat(message, field, i)
                                                         : content.GetFloat(message, field)))
                throw std::runtime_error("a number in " + field->full_name() + " isn't finite");
        }
    }
}

} // namespace Corvane::Ironvale::Common
