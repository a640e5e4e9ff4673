/*
 * Runs one entry in a list of players, either a recommended player who can be asked or an
 * invitation that can be answered. One of the two Set methods must come first: it stores the
 * player and the callbacks, and the command handlers then use them. The callbacks do the sending,
 * so this class decides only whether to call them and what to show afterwards.
 */
#include "ui/social/friend/RequestIconController.h"

#include "engine/core/Format.h"
#include "engine/ui/Phrases.h"
#include "foundation/util/Protobuf.h"
#include "session/player/FriendData.h"
#include "session/player/PlayerData.h"
#include "ui/framework/Commands.h"
#include "ui/framework/tips/KeyTips.h"

using Engine::Phrases;

namespace Client::UI::Friend {

namespace {

// Tells the player when his list of friends is full.
bool IsRoomForFriend() {
    // The tip is a side effect of the check, so call it only in reply to a click.
    const FriendData& friends = *PlayerData::Instance().FriendData;
    if (friends.FriendCnt() < friends.maxFriendCnt()) return true;
    ShowTip("L140-MaxFriend");
    return false;
}

std::string BattleTimes(std::int32_t count) {
    return Engine::Format(Phrases::Get("L139-BattleTimes"), count);
}

// An unlisted source gives an empty text, and the presenter then hides that line. For a combat,
// data holds the number of battles.
std::string WhereFrom(const Pb::InvitationSource& source) {
    switch (source.source()) {
    case Pb::Team: return Phrases::Get("L158-Team");
    case Pb::Group: return Phrases::Get("L157-Group");
    case Pb::Combat: return BattleTimes(source.data());
    default: return {};
    }
}

} // namespace

void RequestIconController::SetRecommendData(const Pb::PbRecommendFriend& recommended, const Ask& ask,
                                             const ShowMenu& showMenu) {
    playerInfo = Protobuf::Deserialize<Pb::PlayerInfo>(recommended.player());
    PlayerData::Instance().SetCups(*playerInfo);
    recommondFunc = ask;
    playerInfoFunc = showMenu;
    Presenter().Show(*playerInfo, BattleTimes(recommended.battle_count()), true);
    // Has to follow Show, which resets the button to its unasked state.
    if (PlayerData::Instance().FriendData->IsAddInRequest(playerInfo->id())) Presenter().ShowAsked();
}

void RequestIconController::SetInvitationData(const Pb::FriendInvitation& invitation, const Answer& answer,
                                              const ShowMenu& showMenu) {
    const PlayerData& player = PlayerData::Instance();
    // The invitation is used only for the id and the source; the player's details come from
    // FriendData.
    playerInfo = player.FriendData->GetFriendInvitation(invitation.player_id());
    player.SetCups(*playerInfo);
    sourceType = invitation.source().source();
    RequestFunc = answer;
    playerInfoFunc = showMenu;
    Presenter().Show(*playerInfo, WhereFrom(invitation.source()), false);
}

void RequestIconController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<RequestIconController> commands{
        {"playerInfo", &RequestIconController::OnPlayerInfo},
        {"Request", &RequestIconController::OnRequest},
        {"Accept", &RequestIconController::OnAccept},
        {"Refuse", &RequestIconController::OnRefuse},
    };
    commands.Run(*this, command, args);
}

void RequestIconController::OnRequest() {
    // The order matters: with a full list nothing is sent, and the button changes only if the
    // callback reports that the message went out.
    if (IsRoomForFriend() && recommondFunc(*playerInfo, sourceType)) Presenter().ShowAsked();
}

void RequestIconController::OnAccept() {
    // Needs the callback from SetInvitationData, as calling an empty std::function throws.
    if (IsRoomForFriend()) RequestFunc(*playerInfo, Pb::Accept);
}

// Refusing adds no friend, so it works with a full list too.
void RequestIconController::OnRefuse() { RequestFunc(*playerInfo, Pb::Reject); }

void RequestIconController::OnPlayerInfo(Engine::Ref<Engine::Object> clickPoint) {
    playerInfoFunc(*playerInfo, clickPoint->Position());
}

} // namespace Client::UI::Friend
