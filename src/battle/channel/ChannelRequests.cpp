/*
 * Writes requests into the client's one buffer, each between a BeginSend and its EndSend, with the
 * fields in the order in which they are written. EndSend drops the frame when there is no
 * connection or a join is unanswered, so most methods here don't check for that themselves.
 */
#include <utility>

#include "battle/channel/GameClient.h"
#include "battle/channel/ValueFormat.h"

// What GameClient can ask of the server beyond a battle.

using Volley::Packet;

void GameClient::LeaveChannel() {
    BeginSend(Packet::RequestLeaveChannel);
    EndSend();
}

void GameClient::CloseChannel() {
    BeginSend(Packet::RequestCloseChannel);
    EndSend();
}

void GameClient::SetPlayerLimit(std::uint16_t limit) {
    BeginSend(Packet::RequestSetPlayerLimit).Write<std::uint16_t>(limit);
    EndSend();
}

void GameClient::SetHost(std::int64_t player) {
    BeginSend(Packet::RequestSetHost).Write<std::int64_t>(player);
    EndSend();
}

void GameClient::SetTimeout(std::int32_t seconds) {
    BeginSend(Packet::RequestSetTimeout).Write<std::int32_t>(seconds);
    EndSend();
}

void GameClient::LoadLevel(const std::string& level) {
    BeginSend(Packet::RequestLoadLevel).WriteString(level);
    EndSend();
}

void GameClient::LoadFile(const std::string& name, OnFile onLoaded) {
    if (!isConnected() || isJoining()) return; // no answer would come
    BeginSend(Packet::RequestLoadFile).WriteString(name);
    EndSend();
    // Answers are matched by order alone: OnFileLoaded gives each to the oldest callback. One
    // queued without its request would take the answer meant for the next.
    mLoadFiles.push_back(std::move(onLoaded));
}

void GameClient::SaveFile(const std::string& name, std::string_view content) {
    BinaryWriter& writer = BeginSend(Packet::RequestSaveFile);
    writer.WriteString(name);
    // The length goes ahead of the raw bytes and counts bytes, not characters.
    writer.Write<std::int32_t>(static_cast<std::int32_t>(content.size()));
    writer.WriteBytes(content);
    EndSend();
}

void GameClient::DeleteFile(const std::string& name) {
    BeginSend(Packet::RequestDeleteFile).WriteString(name);
    EndSend();
}

void GameClient::playerName(const std::string& name) {
    if (!isConnected()) {
        // Offline the name is just kept. When connected, it changes once the server's answer
        // reaches OnRenamed.
        mTcp.name = name;
        return;
    }
    BeginSend(Packet::RequestSetName).WriteString(name);
    EndSend();
}

void GameClient::SyncPlayerData() {
    BinaryWriter& writer = BeginSend(Packet::SyncPlayerData);
    writer.Write<std::int64_t>(mTcp.id);
    Volley::WriteValue(writer, mTcp.data);
    EndSend();
}

const Volley::Player* GameClient::GetPlayer(std::int64_t id) const {
    // The own player is found without a connection too; others are known just while it lasts.
    if (id == mTcp.id) return &mTcp;
    const Ptr<Volley::Player>* const found = isConnected() ? players.Find(id) : nullptr;
    return found ? found->Get() : nullptr;
}
