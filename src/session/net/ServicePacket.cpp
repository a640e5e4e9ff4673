#include "session/net/ServicePacket.h"

#include <stdexcept>

#include "engine/core/Format.h"
#include "foundation/logging/Log.h"
#include "foundation/util/Json.h"
#include "foundation/util/Protobuf.h"
#include "foundation/util/Util.h"
#include "session/net/ErrorCodes.h"
#include "session/net/NetworkBitConverter.h"
#include "session/net/PacketAssembly.h"
#include "session/net/Protocol.h"

namespace Corvane::Tidewire::Common::Net {

namespace {

using Message = google::protobuf::Message;

constexpr const char* kBodyTypeNames[] = {"None", "Binary",   "Integer", "String",
                                          "Json", "Protobuf", "Boolean", "Invalid"};

const char* NameOf(ServicePacket::MessageType type) {
    switch (type) {
    case ServicePacket::MessageType::Request: return "Request";
    case ServicePacket::MessageType::Response: return "Response";
    case ServicePacket::MessageType::Notify: return "Notify";
    }
    return "?";
}

} // namespace

std::string ServicePacket::Serialize() const {
    std::string bytes;
    Serialize(bytes);
    return bytes;
}

void ServicePacket::Serialize(std::string& bytes) const {
    if (TotalSegmentReq) {
        bytes = *TotalSegmentReq;
        return;
    }
    bytes.resize(BaseHeadLen);
    bool deflated = BodyCompress;
    if (BodyBuffer) {
        bytes += *BodyBuffer;
    } else {
        Body.Encode(bytes);
        const std::size_t size = bytes.size() - BaseHeadLen;
        // A body that is too large for the peer to inflate is sent as it is.
        deflated = _compress && size > CompressThreshold && size <= Util::MostInflated;
        if (deflated)
            bytes.replace(BaseHeadLen, bytes.npos,
                          Util::CompressBytes(std::string_view(bytes).substr(BaseHeadLen)));
    }
    if (bytes.size() > PacketAssembly::PacketMaxLen)
        throw std::length_error("a packet of " + std::to_string(bytes.size()) + " bytes");
    char* const head = bytes.data();
    NetworkBitConverter::GetBytes(static_cast<std::int32_t>(bytes.size()), head);
    NetworkBitConverter::GetBytes(UserId, head + 4);
    NetworkBitConverter::GetBytes(Id, head + 12);
    NetworkBitConverter::GetBytes(Cmd, head + 14);
    NetworkBitConverter::GetBytes(Error, head + 16);
    head[18] =
        static_cast<char>(static_cast<int>(MType) | static_cast<int>(BType) | (deflated ? CompressBit : 0));
}

void ServicePacket::Deserialize(std::string_view bytes) {
    if (bytes.size() < BaseHeadLen)
        throw std::runtime_error("a packet of " + std::to_string(bytes.size()) + " bytes");
    UserId = NetworkBitConverter::To<std::int64_t>(bytes.data() + 4);
    Id = NetworkBitConverter::To<std::uint16_t>(bytes.data() + 12);
    Cmd = NetworkBitConverter::To<std::uint16_t>(bytes.data() + 14);
    Error = NetworkBitConverter::To<std::uint16_t>(bytes.data() + 16);
    const int flags = static_cast<unsigned char>(bytes[18]);
    BType = static_cast<BodyType>(flags & BodyTypeBits);
    MType = static_cast<MessageType>(flags & MessageTypeBits);
    if (_protocol->IsTransmitPkg(Cmd)) {
        TotalSegmentReq = bytes;
        return;
    }
    bytes.remove_prefix(BaseHeadLen);
    if (!(flags & CompressBit)) {
        DeserializeBody(bytes);
        return;
    }
    try {
        DeserializeBody(Util::DecompressBytes(bytes));
    } catch (const std::exception& error) {
        logger->InfoFormat("{0} decompress error", ToString());
        logger->InfoFormat("{0}", error.what());
        ReadFailed();
    }
}

void ServicePacket::DeserializeBody(std::string_view bytes) {
    if (bytes.empty()) return;
    switch (BType) {
    case BodyType::None: return;
    case BodyType::Binary:
    case BodyType::String: Body = std::string(bytes); return;
    case BodyType::Boolean: Body = bytes[0] != 0; return;
    case BodyType::Integer:
        if (bytes.size() == sizeof(std::int64_t))
            Body = NetworkBitConverter::To<std::int64_t>(bytes.data());
        else if (bytes.size() == sizeof(std::int32_t))
            Body = NetworkBitConverter::To<std::int32_t>(bytes.data());
        else if (bytes.size() == sizeof(std::int16_t))
            Body = NetworkBitConverter::To<std::int16_t>(bytes.data());
        else {
            logger->ErrorFormat("invaild Integer type!");
            ReadFailed();
        }
        return;
    case BodyType::Json:
    case BodyType::Protobuf:
        try {
            if (BType == BodyType::Json) {
                const Ptr<const Json> json = MakePtr<Json>(ReadForeignJson(bytes));
                if (json->is_discarded()) throw std::runtime_error("these bytes are no JSON");
                Body = json;
                return;
            }
            const Message* model = _protocol->GuessPacketType(Cmd, MType).model;
            if (!model) throw std::runtime_error("the command has no such message");
            Ptr<Message> message(std::shared_ptr<Message>(model->New()));
            Protobuf::Deserialize(bytes, *message);
            Body = std::move(message);
        } catch (const std::exception& error) {
            logger->ErrorFormat("deserialize into {0} failed: {1}", Cmd, error.what());
            ReadFailed();
        }
        return;
    case BodyType::Invalid: break;
    }
    throw std::runtime_error("invalid service packet body type");
}

// Sets an error, since the answer would pass for an empty one without it.
void ServicePacket::ReadFailed() {
    Body = {};
    if (Error == ::Tidewire::Common::Net::Ok) Error = ::Tidewire::Common::Net::PkgReadFailed;
}

std::string ServicePacket::ToString() const {
    std::string body;
    if (Body.Find<Ptr<Message>>())
        body = Body.ToText();
    else if (Body)
        body = kBodyTypeNames[static_cast<int>(BType)];
    return Engine::Format("[{0}] {1}({2}) U:({3}) E:{4} B:({5})", NameOf(MType), _protocol->Cmd(Cmd).FullInfo,
                          Id, UserId, Error, body);
}

} // namespace Corvane::Tidewire::Common::Net
