#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "battle/channel/PacketWriter.h"
#include "battle/channel/TcpProtocol.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ptr.h"

// The client's end of the battle channel: keeps the connection alive, measures the server's clock, knows who
// else is there, and hands out what arrives. Main thread only.
class GameClient {
public:
    // The reader stands behind the packet's type.
    using OnPacket = std::function<void(Volley::Packet type, BinaryReader& reader)>;
    using Players = OrderedMap<std::int64_t, Ptr<Volley::Player>>;

    using EndPoint = Volley::ChannelLine::EndPoint;
    using OnFile = std::function<void(const std::string& name, const std::string& content)>;

    // To be called once a frame. A packet whose handling fails is logged, and the next one is handled.
    void ProcessPackets();
    // Handles one packet, given from its type on. False ends the packets of this frame.
    bool ProcessPacket(std::string_view bytes);

    // For the two addresses see TcpProtocol.
    void Connect(const EndPoint& external, const std::optional<EndPoint>& internal = std::nullopt);
    void Disconnect();
    // Packets that are sent before the server has answered are dropped.
    void JoinChannel(std::int32_t channel, const std::string& level, const std::string& password,
                     std::int64_t lastJoinAt);

    // Requests that no battle needs (ChannelRequests.cpp). Without a connection they are dropped, too.
    void LeaveChannel();
    void CloseChannel();
    void SetPlayerLimit(std::uint16_t limit);
    void SetHost(std::int64_t player);
    void SetTimeout(std::int32_t seconds);
    void LoadLevel(const std::string& level); // for everybody in the channel
    void LoadFile(const std::string& name, OnFile onLoaded);
    void SaveFile(const std::string& name, std::string_view content);
    void DeleteFile(const std::string& name);
    // While connected the name changes when the server says so.
    void playerName(const std::string& name);
    void playerData(const Value& data) { mTcp.data = data; }
    void SyncPlayerData(); // tells the others

    // The packet is written between these two calls. It is dropped without a connection, during a join, and
    // when the writer has failed.
    BinaryWriter& BeginSend(Volley::Packet type);
    void EndSend();

    bool isConnected() const { return mTcp.isConnected(); }
    bool isTryingToConnect() const { return mTcp.isTryingToConnect(); }
    bool isInChannel() const { return mIsInChannel && isConnected(); }
    bool isJoining() const { return !mCanSend; }
    bool isHosting() const { return !isInChannel() || mHost == mTcp.id; }
    std::int64_t hostID() const { return isConnected() ? mHost : mTcp.id; }
    std::int32_t channelID() const { return mChannelID; }
    std::int32_t ping() const { return isConnected() ? mPing : 0; } // ms
    // How long an answer is overdue in ms: where a phone loses its signal, nobody closes the line.
    std::int64_t Silence() const;
    std::int64_t TimeDifference() const { return mTimeDifference; } // ms, the server's clock minus this one
    std::int64_t serverTime() const { return Volley::Now() + mTimeDifference; }
    const Players& OtherPlayers() const { return players; }
    const Volley::Player* GetPlayer(std::int64_t id) const; // also the client's own; none for an unknown id
    const std::string& channelData() const { return mData; }
    void noDelay(bool on);

    std::map<Volley::Packet, OnPacket> packetHandlers; // these come before the handlers of this class
    std::function<void(std::int32_t ping)> onServerPing;
    std::function<void(bool success, const std::string& message)> onConnect, onJoinChannel;
    std::function<void()> onDisconnect, onLeftChannel;
    std::function<void(const std::string& message)> onError;
    std::function<void(const std::string& level)> onLoadLevel;
    std::function<void(const std::string& data)> onSetChannelData;
    std::function<void(bool isHosting)> onSetHost;
    std::function<void(const Ptr<Volley::Player>& player)> onPlayerJoined, onPlayerLeft, onPlayerSync;
    std::function<void(const Ptr<Volley::Player>& player, const std::string& before)> onRenamePlayer;
    std::function<void(BinaryReader& reader)> onForwardedPacket;
    std::function<void(std::int64_t creator, std::uint16_t index, std::uint32_t id, BinaryReader& reader)>
        onCreate;
    std::function<void(std::uint32_t id)> onDestroy;

    bool isActive = true; // while it isn't, packets wait

    Volley::TcpProtocol mTcp;

private:
    // Each handler reads its whole packet before it changes anything: a packet that is cut off does nothing.
    using Handler = bool (GameClient::*)(BinaryReader& reader);
    static Handler HandlerOf(Volley::Packet type);

    void ForgetChannel();
    void SendPing();
    void OnResponseID(Volley::Packet type, BinaryReader& reader);
    bool OnChannelError(BinaryReader& reader);
    bool OnConnectionLost(BinaryReader& reader);
    bool OnResponsePing(BinaryReader& reader);
    bool OnPlayerLeftPacket(BinaryReader& reader);
    bool OnPlayerJoinedPacket(BinaryReader& reader);
    bool OnJoining(BinaryReader& reader);
    bool OnJoined(BinaryReader& reader);
    bool OnLeft(BinaryReader& reader);
    bool OnRenamed(BinaryReader& reader);
    bool OnHost(BinaryReader& reader);
    bool OnForwarded(BinaryReader& reader);
    bool OnForwardedToPlayer(BinaryReader& reader);
    bool OnForwardedByName(BinaryReader& reader);
    bool OnPlayerData(BinaryReader& reader);
    bool OnLevel(BinaryReader& reader);
    bool OnFileLoaded(BinaryReader& reader);
    bool OnChannelData(BinaryReader& reader);
    bool OnCreatePacket(BinaryReader& reader);
    bool OnDestroyPacket(BinaryReader& reader);

    Players players;
    std::string mData;
    std::deque<OnFile> mLoadFiles; // in the order in which they were asked for
    std::int64_t mHost = 0;
    std::int32_t mChannelID = 0;
    std::int64_t mTimeDifference = 0, mTimeDifferenceTotal = 0, mSyncTimeCount = 0;
    std::int64_t mMyTime = 0;    // on the channel's clock, when this frame began
    std::int64_t mPingTime = 0;  // when the last ping went out, on the same clock
    std::int64_t mHeardTime = 0; // when the last packet came, on the same clock
    std::int32_t mPing = 0;
    bool mCanPing = false; // no ping is under way
    bool mIsInChannel = false;
    bool mCanSend = true; // not while a join waits for its answer
    Volley::PacketWriter mBuffer;
};
