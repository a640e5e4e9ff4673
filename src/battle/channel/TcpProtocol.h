#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "battle/channel/ChannelLine.h"
#include "battle/channel/Packet.h"
#include "battle/channel/PacketStream.h"
#include "battle/channel/PacketWriter.h"
#include "battle/channel/Player.h"
#include "rules/packets/BinaryReader.h"
#include "rules/packets/TcpPlayer.h"

namespace Volley {

// The connection of the channel: introduces the player and cuts what arrives into packets. It is also the
// client's own player. Main thread only.
class TcpProtocol : public Player, public TcpPlayer {
public:
    enum class Stage { NotConnected, Connecting, Verifying, Connected };

    TcpProtocol() = default;
    ~TcpProtocol() override;
    TcpProtocol(const TcpProtocol&) = delete;
    TcpProtocol& operator=(const TcpProtocol&) = delete;

    using EndPoint = ChannelLine::EndPoint;

    // Drops an earlier connection without a word. Of two addresses the internal one is tried first when this
    // device is in its network, else last.
    void Connect(const EndPoint& external, const std::optional<EndPoint>& internal = std::nullopt);
    // Drops what has arrived. Where there was a connection, a last packet says that it is gone.
    void Disconnect();
    void Close(); // the same without that packet

    // The next packet, from its type on; good until the next call. What went wrong on this side comes as a
    // packet too, behind all that arrived before: Error, and Disconnect when a connection was lost.
    std::optional<std::string_view> ReceivePacket();
    // A whole frame. Dropped while there is no connection.
    void SendTcpPacket(std::string_view frame);
    BinaryWriter& BeginSend(std::uint8_t type) override;
    void EndSend() override;

    // The answer to the introduction. False, and the connection closed, when the server isn't ours.
    bool VerifyResponseID(Packet type, BinaryReader& reader);

    bool isConnected() const { return stage == Stage::Connected && line; }
    bool isTryingToConnect() const; // up to the answer to the introduction
    bool noDelay() const { return mNoDelay; }
    void noDelay(bool on);

    Stage stage = Stage::NotConnected;
    std::int64_t requestAt = 0; // when the player was introduced, on the channel's clock

private:
    void ConnectToTcpEndPoint(const EndPoint& remote);
    bool ConnectToFallback(); // false when there is none
    void Introduce();
    void Lose(ChannelLine::State state);
    void CloseLine();
    void Report(Packet type, std::string_view message = {});

    std::shared_ptr<ChannelLine> line;
    std::optional<EndPoint> mFallback;
    std::int64_t connectAt = 0;
    PacketStream received;
    std::deque<std::string> local; // packets that were made here
    std::string current;           // the one of them that was returned last
    PacketWriter written;
    bool mNoDelay = false;
};

} // namespace Volley
