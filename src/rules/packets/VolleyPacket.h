#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "foundation/util/Protobuf.h"
#include "rules/packets/BinaryReader.h"
#include "rules/packets/BinaryWriter.h"
#include "rules/packets/TcpPlayer.h"

namespace Corvane::Ironvale::Common {

// What client and battle server say to each other about the game: a code, then what belongs to it. Most codes
// carry messages, each with its length before it.
class VolleyPacket {
public:
    // One byte on the wire. C marks what the client sends, S what the server sends, each with its content.
    enum class Packet : std::int32_t {
        CreateObjects = 0,       // S PbGameObjects
        JoinedChannel = 1,       // C int64, when he joined before, 0 for never
        Ready = 2,               // C nothing, S PlayerReadyStatus
        Start = 3,               // C nothing, S ChannelSchedule
        Respawn = 4,             // C int64, the player who is back, S PbGameObject
        Exit = 5,                // C PbPingInfo or nothing
        EndNotify = 6,           // S
        ExitNotify = 7,          // S
        BattleReportChanged = 8, // S BattleReportChanged
        SceneStateNotify = 9,    // S PbSceneState
        CaptureEnter = 10,       // C CapturePacket
        CaptureExit = 11,        // C CapturePacket
        CaptureNotify = 12,      // S PbCaptureSituation
        UnderAttack = 13,        // C UnderAttackPacket
        DamagePacketNotify = 14, // S DamagePacket
        LightTank = 15,          // not used, like all without a letter
        UseSkill = 16,           // C UseSkillRequest, S UseSkillResponse
        ControlRobot = 17,       // C int64, the robot's player id, S ControlRobot
        SyncData = 18,
        SyncControlerNotify = 19,
        ReportSeparate = 20,
        ReportEvent = 21,
        ReportAttack = 22,
        ReportDrive = 23,
        ReportPingInfo = 24,
        CreateItemObjects = 25,  // S PbItemObjects
        DestroyItemObjects = 26, // S Uints
        PickUpItem = 27,         // C uint32, the item object, int64, the player
        PlayerPointNotify = 28,  // S PbPlayerPoints
        PlayerStateChanged = 29, // S PbPlayerChangedList
        BaseEnter = 30,
        BaseExit = 31,
        CreateNpc = 32,              // S PbBaseInitialization
        SyncInput = 33,              // C S PbSyncInputs
        SyncState = 34,              // C S PbSyncDatas
        EnterExitBuilderEvent = 35,  // C PbEnterExitBuilder
        EnterExitBuilderReport = 36, // S PbBaseApertureSwitch
        ReportState = 37,            // C TankStatusRequest
        SendBattleExpression = 39,   // C S SendBattleExpressionRequest
        Buyback = 40,                // C S nothing
        _ = 60,
        Custom = 61, // the packet type of the channel that carries all of these
    };

    static constexpr std::size_t MaxObjectSize = 32'767;

    // Each object is a message, bytes as they are, or nullptr for nothing. False, a line in the log and a
    // failed writer for an object above MaxObjectSize.
    template <class... Objects>
    static bool Send(BinaryWriter& writer, const Objects&... objects) {
        return (WriteObject(writer, ToBytes(objects)) && ...);
    }
    template <class... Objects>
    static bool Send(BinaryWriter& writer, Packet code, const Objects&... objects) {
        writer.Write<std::uint8_t>(static_cast<std::uint8_t>(code));
        return Send(writer, objects...);
    }
    // Sends a whole packet to one end of a connection: the code, then what "write" writes, or these objects.
    static void Send(Volley::TcpPlayer& player, Packet code,
                     const std::function<void(BinaryWriter& writer)>& write);
    template <class... Objects>
        requires(!std::invocable<const Objects&, BinaryWriter&> && ...)
    static void Send(Volley::TcpPlayer& player, Packet code, const Objects&... objects) {
        Send(player, code, [&](BinaryWriter& writer) { Send(writer, objects...); });
    }

    static std::string ToBytes(const google::protobuf::Message& message) {
        return Protobuf::Serialize(message);
    }
    static std::string_view ToBytes(std::string_view bytes) { return bytes; }
    static std::string_view ToBytes(std::nullptr_t) { return {}; }

    // The next object. Throws std::runtime_error when it is cut off, no such message, or holds a number that
    // isn't finite.
    template <class T>
    static Ptr<T> ReceiveProto(BinaryReader& reader) {
        const Ptr<T> message = Protobuf::Deserialize<T>(ReadObject(reader));
        CheckNumbers(*message);
        return message;
    }

private:
    static bool WriteObject(BinaryWriter& writer, std::string_view bytes);
    static std::string_view ReadObject(BinaryReader& reader);
    static void CheckNumbers(const google::protobuf::Message& message);
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::VolleyPacket;
