/*
 * Runs the client's side of the channel: turns received packets into state and callbacks, and
 * tracks how far the server's clock is from this one. ProcessPackets has to be called regularly,
 * since pinging, reading and the check for silence happen there. ProcessPacket picks a handler by
 * type, and the handler's result tells whether more packets may be read in this call. A session
 * goes from Connect through OnResponseID to JoinChannel, OnJoining and OnJoined; after the join
 * request, mCanSend makes EndSend drop what is sent until the answer has come.
 */
#include "battle/channel/GameClient.h"

#include <algorithm>
#include <cstdlib>
#include <exception>
#include <utility>

#include "battle/channel/ValueFormat.h"
#include "engine/core/EngineLog.h"
#include "foundation/timing/DateTime.h"
#include "foundation/util/EnumText.h"

using Engine::EngineLog;
using Volley::Packet;
using Volley::Player;

namespace {

constexpr std::int64_t kPingInterval = 4000;     // ms
constexpr std::int64_t kLongestSilence = 30'000; // ms
constexpr std::int64_t kClockError = 500;        // ms

// A time from the server is accepted only if it still fits DateTime after conversion to ticks.
bool IsChannelTime(std::int64_t time) {
    return time >= 0 && time <= DateTime::MaxTicks / DateTime::TicksPerMillisecond;
}

template <class... Parameters, class... Arguments>
void Call(const std::function<void(Parameters...)>& function, Arguments&&... arguments) {
    if (function) function(std::forward<Arguments>(arguments)...);
}

Ptr<Player> ReadPlayer(BinaryReader& reader) {
    const Ptr<Player> player = MakePtr<Player>();
    player->id = reader.Read<std::int64_t>();
    player->name = reader.ReadString();
    return player;
}

} // namespace

// Packets that aren't listed mean nothing to a client.
GameClient::Handler GameClient::HandlerOf(Packet type) {
    static const std::map<Packet, Handler> handlers{
        {Packet::Error, &GameClient::OnChannelError},
        {Packet::Disconnect, &GameClient::OnConnectionLost},
        {Packet::ResponsePing, &GameClient::OnResponsePing},
        {Packet::ResponsePlayerLeft, &GameClient::OnPlayerLeftPacket},
        {Packet::ResponsePlayerJoined, &GameClient::OnPlayerJoinedPacket},
        {Packet::ResponseJoiningChannel, &GameClient::OnJoining},
        {Packet::ResponseJoinChannel, &GameClient::OnJoined},
        {Packet::ResponseLeaveChannel, &GameClient::OnLeft},
        {Packet::ResponseRenamePlayer, &GameClient::OnRenamed},
        {Packet::ResponseSetHost, &GameClient::OnHost},
        {Packet::ResponseLoadLevel, &GameClient::OnLevel},
        {Packet::ResponseLoadFile, &GameClient::OnFileLoaded},
        {Packet::ResponseSetChannelData, &GameClient::OnChannelData},
        {Packet::ResponseCreate, &GameClient::OnCreatePacket},
        {Packet::ResponseDestroy, &GameClient::OnDestroyPacket},
        {Packet::ForwardToAll, &GameClient::OnForwarded},
        {Packet::ForwardToAllSaved, &GameClient::OnForwarded},
        {Packet::ForwardToOthers, &GameClient::OnForwarded},
        {Packet::ForwardToOthersSaved, &GameClient::OnForwarded},
        {Packet::ForwardToHost, &GameClient::OnForwarded},
        {Packet::Broadcast, &GameClient::OnForwarded},
        {Packet::ForwardToPlayer, &GameClient::OnForwardedToPlayer},
        {Packet::ForwardByName, &GameClient::OnForwardedByName},
        {Packet::SyncPlayerData, &GameClient::OnPlayerData},
    };
    const auto found = handlers.find(type);
    return found == handlers.end() ? nullptr : found->second;
}

void GameClient::Connect(const EndPoint& external, const std::optional<EndPoint>& internal) {
    ForgetChannel();
    mTimeDifferenceTotal = mSyncTimeCount = 0; // may be another server with another clock
    mPingTime = 0;
    mTcp.Connect(external, internal);
}

void GameClient::Disconnect() {
    mTcp.Disconnect();
    ForgetChannel();
}

void GameClient::ForgetChannel() {
    // A join that was never answered would otherwise keep the next connection from sending.
    mCanSend = true;
    mIsInChannel = false;
    mData.clear();
    // Files still awaited won't come any more; their callbacks are dropped without a call.
    mLoadFiles.clear();
    players = {};
}

void GameClient::JoinChannel(std::int32_t channel, const std::string& level, const std::string& password,
                             std::int64_t lastJoinAt) {
    if (!isConnected()) return;
    BinaryWriter& writer = BeginSend(Packet::RequestJoinChannel);
    writer.Write<std::int32_t>(channel);
    writer.WriteString(password);
    writer.WriteString(level);
    writer.Write<bool>(false);           // the channel doesn't outlive its players
    writer.Write<std::uint16_t>(0xffff); // any number of players
    writer.Write<std::int64_t>(lastJoinAt);
    EndSend();
    // Must follow EndSend, which would otherwise drop the join request itself. OnJoined allows
    // sending again.
    mCanSend = false;
}

BinaryWriter& GameClient::BeginSend(Packet type) { return mBuffer.Begin(type); }

void GameClient::EndSend() {
    // The frame is ended even when it isn't sent, so the buffer isn't left with a frame half
    // written.
    const std::string_view frame = mBuffer.End();
    if (mCanSend && isConnected() && !frame.empty()) mTcp.SendTcpPacket(frame);
}

void GameClient::noDelay(bool on) {
    if (mTcp.noDelay() == on) return;
    mTcp.noDelay(on);
    BeginSend(Packet::RequestNoDelay).Write<bool>(on);
    EndSend();
}

void GameClient::ProcessPackets() {
    // Taken once, so that all packets handled in this call count as heard at the same moment.
    mMyTime = Volley::Now();
    // The difference is taken without its sign, so that a clock set back doesn't stop the pings. A
    // ping sent at 10 000 is followed by the next once the time is past 14 000 and the answer is
    // there.
    if (isConnected() && mCanPing && mCanSend && std::abs(mMyTime - mPingTime) > kPingInterval) SendPing();
    // Callbacks run inside this loop and may clear isActive, so it is asked before each packet.
    while (isActive) {
        const auto packet = mTcp.ReceivePacket();
        if (!packet) break;
        mHeardTime = mMyTime;
        if (!ProcessPacket(*packet)) break;
    }
    if (Silence() > kLongestSilence) mTcp.Disconnect();
}

std::int64_t GameClient::Silence() const {
    const bool isAwaited = isActive && isConnected() && !mCanPing;
    // Silence counts only while a ping is unanswered, from the ping or the last packet, whichever
    // is later. With a ping at 10 000 and some packet at 25 000, the connection is given up after
    // 55 000.
    return isAwaited ? mMyTime - std::max(mPingTime, mHeardTime) : 0;
}

void GameClient::SendPing() {
    mCanPing = false;
    mPingTime = mMyTime;
    BeginSend(Packet::RequestPing).Write<std::int64_t>(mMyTime);
    EndSend();
}

bool GameClient::ProcessPacket(std::string_view bytes) {
    if (bytes.empty()) return true;
    BinaryReader reader(bytes);
    const auto type = reader.Read<Packet>();
    bool goOn = true;
    try {
        // While the connection is being verified, a packet of whatever type goes to OnResponseID,
        // so no other handler runs before the server has been accepted.
        if (type == Packet::ResponseID || mTcp.stage == Volley::TcpProtocol::Stage::Verifying)
            OnResponseID(type, reader);
        else if (const auto special = packetHandlers.find(type); special != packetHandlers.end())
            special->second(type, reader);
        else if (const Handler handler = HandlerOf(type))
            goOn = (this->*handler)(reader);
        // A packet that can't be read is logged and the connection goes on; the next packet gets a
        // reader of its own.
        if (reader.Failed())
            EngineLog::Error("A packet {0} of the battle channel can't be read", EnumText(type));
    } catch (const std::exception& error) {
        EngineLog::Error("A packet {0} of the battle channel failed: {1}", EnumText(type), error.what());
    }
    return goOn;
}

void GameClient::OnResponseID(Packet type, BinaryReader& reader) {
    if (!mTcp.VerifyResponseID(type, reader)) return;
    const std::int64_t time = reader.Read<std::int64_t>();
    // The server's time is set against the middle of the round trip: asked at 1000, answered at
    // 1200 with a server time of 6100, the difference is 6100 - 1100 = 5000.
    if (IsChannelTime(time)) mTimeDifference = (2 * time - mMyTime - mTcp.requestAt) / 2;
    mCanPing = true;
    Call(onConnect, true, "");
}

bool GameClient::OnChannelError(BinaryReader& reader) {
    const std::string message(reader.ReadString());
    // Before the connection stands, an error means that connecting has failed, and onConnect
    // reports it instead of onError.
    if (mTcp.stage == Volley::TcpProtocol::Stage::Connected)
        Call(onError, message);
    else
        Call(onConnect, false, message);
    return true;
}

bool GameClient::OnConnectionLost(BinaryReader&) {
    // Kept aside because ForgetChannel clears it. The callbacks come last, so they find the
    // connection closed and the channel forgotten.
    const bool wasInChannel = mIsInChannel;
    mTcp.Close();
    ForgetChannel();
    if (wasInChannel) Call(onLeftChannel);
    Call(onDisconnect);
    return true;
}

bool GameClient::OnResponsePing(BinaryReader& reader) {
    const std::int64_t time = reader.Read<std::int64_t>();
    // With mCanPing set no ping is open, and mPingTime would belong to an exchange that is over.
    if (reader.Failed() || !IsChannelTime(time) || mCanPing) return true;
    const std::int64_t difference = (2 * time - mMyTime - mPingTime) / 2;
    // The round trip can't explain such a difference: somebody has set this device's clock.
    if (std::abs(difference - mTimeDifference) > mMyTime - mPingTime + kClockError)
        mTimeDifferenceTotal = mSyncTimeCount = 0;
    // The difference in use is the mean of the measurements since the last restart. With 5000 in
    // use and a round trip of 100, a new 8000 is off by more than 600: the old ones are dropped
    // and the mean is 8000 at once.
    mTimeDifferenceTotal += difference;
    mTimeDifference = mTimeDifferenceTotal / ++mSyncTimeCount;
    mCanPing = true;
    mPing = static_cast<std::int32_t>(mMyTime - mPingTime);
    Call(onServerPing, mPing);
    return true;
}

bool GameClient::OnPlayerLeftPacket(BinaryReader& reader) {
    const std::int64_t id = reader.Read<std::int64_t>();
    const Ptr<Player>* const found = players.Find(id);
    if (!found) return true;
    // The pointer is copied because Erase removes the entry that found points to, and the callback
    // still needs the player.
    const Ptr<Player> player = *found;
    players.Erase(id);
    Call(onPlayerLeft, player);
    return true;
}

bool GameClient::OnPlayerJoinedPacket(BinaryReader& reader) {
    const Ptr<Player> player = ReadPlayer(reader);
    player->data = Volley::ReadValue(reader);
    if (reader.Failed()) return true;
    players.Set(player->id, player);
    Call(onPlayerJoined, player);
    return true;
}

bool GameClient::OnJoining(BinaryReader& reader) {
    const std::int32_t channel = reader.Read<std::int32_t>();
    Players present;
    // The list is built aside, so a packet that breaks off leaves the known players as they were.
    // A count of zero or less gives an empty list.
    for (int left = reader.Read<std::int16_t>(); left > 0 && !reader.Failed(); --left) {
        const Ptr<Player> player = ReadPlayer(reader);
        present.Set(player->id, player);
    }
    if (reader.Failed()) return true;
    mIsInChannel = false;
    mChannelID = channel;
    players = std::move(present);
    return true;
}

bool GameClient::OnJoined(BinaryReader& reader) {
    mCanSend = true;
    mIsInChannel = reader.Read<std::uint8_t>() != 0;
    // The reason is in the packet only when the join was refused.
    const std::string reason(mIsInChannel ? "" : reader.ReadString());
    Call(onJoinChannel, mIsInChannel, reason);
    return true;
}

bool GameClient::OnLeft(BinaryReader&) {
    mChannelID = 0;
    mIsInChannel = false;
    mData.clear();
    players = {};
    Call(onLeftChannel);
    // Packets still queued wait for the next call of ProcessPackets.
    return false;
}

bool GameClient::OnRenamed(BinaryReader& reader) {
    const std::int64_t id = reader.Read<std::int64_t>();
    const std::string_view name = reader.ReadString();
    const Ptr<Player>* const found = players.Find(id);
    if (reader.Failed()) return true;
    // The own name is held in mTcp too, and is updated there even if players has no entry for this
    // id.
    if (id == mTcp.id) mTcp.name = name;
    if (!found) return true;
    // A copy keeps the player alive if the callback changes the list of players.
    const Ptr<Player> player = *found;
    const std::string before = std::exchange(player->name, std::string(name));
    Call(onRenamePlayer, player, before);
    return true;
}

bool GameClient::OnHost(BinaryReader& reader) {
    const std::int64_t host = reader.Read<std::int64_t>();
    if (reader.Failed()) return true;
    mHost = host;
    Call(onSetHost, isHosting());
    return true;
}

bool GameClient::OnForwarded(BinaryReader& reader) {
    Call(onForwardedPacket, reader);
    return true;
}

bool GameClient::OnForwardedToPlayer(BinaryReader& reader) {
    // Has to be read past, so that the callback's reader starts at the same place as for the other
    // forwarded packets.
    reader.Read<std::int64_t>(); // who sent it
    return OnForwarded(reader);
}

bool GameClient::OnForwardedByName(BinaryReader& reader) {
    reader.ReadString(); // the name of the player whom it is for
    return OnForwarded(reader);
}

bool GameClient::OnPlayerData(BinaryReader& reader) {
    const Ptr<Player>* const found = players.Find(reader.Read<std::int64_t>());
    const Value data = Volley::ReadValue(reader);
    // Data is replaced only after the whole value has been read; a broken packet leaves the
    // player's old data.
    if (!found || reader.Failed()) return true;
    const Ptr<Player> player = *found;
    player->data = data;
    Call(onPlayerSync, player);
    return true;
}

bool GameClient::OnCreatePacket(BinaryReader& reader) {
    const std::int64_t creator = reader.Read<std::int64_t>();
    const std::uint16_t index = reader.Read<std::uint16_t>();
    const std::uint32_t id = reader.Read<std::uint32_t>();
    // The reader goes along, standing just after the object's id, so the callback can read the
    // rest of the packet.
    if (!reader.Failed()) Call(onCreate, creator, index, id, reader);
    return true;
}

bool GameClient::OnDestroyPacket(BinaryReader& reader) {
    std::vector<std::uint32_t> ids;
    for (int left = reader.Read<std::uint16_t>(); left > 0 && !reader.Failed(); --left)
        ids.push_back(reader.Read<std::uint32_t>());
    if (reader.Failed()) return true;
    // Runs after the complete list has been read: a packet that breaks off destroys nothing, not
    // even the objects already listed.
    for (const std::uint32_t id : ids)
        Call(onDestroy, id);
    return true;
}

// No more packets in this frame: those that follow belong to the new level.
bool GameClient::OnLevel(BinaryReader& reader) {
    const std::string level(reader.ReadString());
    if (reader.Failed()) return true;
    Call(onLoadLevel, level);
    // During a join mIsInChannel is still false, so sending stays shut until OnJoined; within a
    // channel it is open.
    mCanSend = mIsInChannel;
    return false;
}

bool GameClient::OnFileLoaded(BinaryReader& reader) {
    const std::string name(reader.ReadString());
    const std::string content(reader.ReadBytes(reader.Read<std::uint32_t>()));
    if (reader.Failed() || mLoadFiles.empty()) return true;
    // Taken out of the queue before the call, so that the callback can itself ask for another
    // file.
    const OnFile onLoaded = std::move(mLoadFiles.front());
    mLoadFiles.pop_front();
    Call(onLoaded, name, content);
    return true;
}

bool GameClient::OnChannelData(BinaryReader& reader) {
    const std::string data(reader.ReadString());
    if (reader.Failed()) return true;
    mData = data;
    Call(onSetChannelData, mData);
    return true;
}
