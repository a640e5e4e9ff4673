#include "rules/packets/VolleyPacket.h"

#include <stdexcept>

#include "foundation/logging/Log.h"

namespace Corvane::Ironvale::Common {

namespace {

const LateLogger logger("DEF ");

} // namespace

bool VolleyPacket::WriteObject(BinaryWriter& writer, std::string_view bytes) {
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
    if (size < 0) reader.Fail();
    const std::string_view bytes = reader.ReadBytes(static_cast<std::size_t>(size));
    if (reader.Failed()) throw std::runtime_error("a battle packet ends inside an object");
    return bytes;
}

} // namespace Corvane::Ironvale::Common
