#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "session/net/PacketBody.h"

namespace Corvane::Tidewire::Common::Net {

class Protocol;

// One packet between the client and the game service: 19 bytes of header, then a body that may be deflated.
// A request and its response carry the same user and packet id; a notify expects no answer.
class ServicePacket {
public:
    enum class BodyType : std::uint8_t { None, Binary, Integer, String, Json, Protobuf, Boolean, Invalid };
    enum class MessageType : std::uint8_t { Request = 8, Response = 16, Notify = 24 };
    enum Flag : std::uint8_t { BodyTypeBits = 7, MessageTypeBits = 56, CompressBit = 64 };

    static constexpr std::int32_t HeadLenLen = 4;
    static constexpr std::int32_t BaseHeadLen = 19;
    static constexpr std::size_t CompressThreshold = 1024; // longer bodies are deflated

    // The protocol must outlive the packet.
    ServicePacket(const Protocol& protocol, bool compress) : _protocol(&protocol), _compress(compress) {}

    // The bytes to send. Throws for a body that can't be encoded or is too long.
    std::string Serialize() const;
    // The same, written into "bytes" in place of its old content, so that its memory is used again.
    void Serialize(std::string& bytes) const;
    // Reads one whole packet. A body that can't be read is logged and left out, and the packet then carries
    // the error PkgReadFailed, so that a request still gets its answer. Throws std::runtime_error for bytes
    // that are no packet at all.
    void Deserialize(std::string_view bytes);

    bool HasError() const { return Error != 0; }
    bool Response() const { return MType == MessageType::Response; }
    std::string BodyDesc() const { return Body.ToText(); }
    // For the log: never what the body holds, since tokens and passwords pass here.
    std::string ToString() const;

    std::int64_t UserId = 0;
    std::uint16_t Id = 0;
    std::uint16_t Cmd = 0; // service in the high byte, command in the low one
    std::uint16_t Error = 0;
    BodyType BType = BodyType::Invalid;
    MessageType MType = MessageType::Request;
    PacketBody Body;
    std::optional<std::string> TotalSegmentReq; // all bytes of a packet that is passed on unread
    std::optional<std::string> BodyBuffer;      // when set, sent as it is instead of the body
    bool BodyCompress = false;                  // BodyBuffer is deflated

private:
    void DeserializeBody(std::string_view bytes);
    void ReadFailed();

    const Protocol* _protocol;
    bool _compress;
};

} // namespace Corvane::Tidewire::Common::Net

using Corvane::Tidewire::Common::Net::ServicePacket;
