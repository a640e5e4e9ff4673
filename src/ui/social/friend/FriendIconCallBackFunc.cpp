/*
 * Opens the menu that fits a clicked player: his own, a stranger's, a friend's or a group
 * member's. Each click handler works out the place, treats the player's own id separately, and
 * hands the menu a callback for each button. For a group member the id is also remembered, and
 * kick, promote and demote look the member up again when they are chosen.
 */
#include "ui/social/friend/FriendIconCallBackFunc.h"

#include <string>

#include "engine/core/Sandbox.h"
#include "engine/ui/Phrases.h"
#include "proto/friend.pb.h"
#include "proto/group.pb.h"
#include "session/player/FriendData.h"
#include "session/player/PlayerData.h"
#include "session/player/group/GroupData.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/FormatLiteral.h"
#include "ui/framework/tips/ConfirmPanelController.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/social/friend/OperationUIController.h"
#include "ui/social/group/GroupOffice.h"

using Client::UI::ArmyGroup::GroupOffice;
using Engine::Object;
using Engine::Ref;
using Menu = Client::UI::Friend::OperationUIController;

namespace Client::UI::Friend {

FriendIconCallBackFunc& FriendIconCallBackFunc::Instance() {
    // A static local is created at the first call and stays in place, so the menu callbacks can
    // capture its address.
    static FriendIconCallBackFunc instance;
    return Engine::Sandbox::Own(instance);
}

Engine::Vector3 FriendIconCallBackFunc::MenuPlace(const Engine::Vector3& clickPoint) {
    return clickPoint + Engine::Vector3(0, 0.3f, 0);
}

void FriendIconCallBackFunc::OnFullServiceIconClick(std::int64_t playerId, const Ref<Object>& clickPoint) {
    const Engine::Vector3 place = MenuPlace(clickPoint->Position());
    if (playerId == PlayerData::OwnId())
        Menu::ShowOperationPlayerInfo(place, ShowCard(playerId));
    else
        Menu::ShowOperationAddFriend(place, playerId);
}

void FriendIconCallBackFunc::OnFriendIconClick(std::int64_t playerId, const Ref<Object>& clickPoint) {
    const Engine::Vector3 place = MenuPlace(clickPoint->Position());
    if (playerId == PlayerData::OwnId())
        Menu::ShowOperationPlayerInfo(place, ShowCard(playerId));
    else
        Menu::ShowOperationUIPosition(place, ShowCard(playerId), nullptr,
                                      [this, playerId] { RemoveFriend(playerId); });
    // The second text belongs to the action passed last above, which is removal here and demotion
    // in ShowMemberMenu.
    Menu::SetOperationUIBtnText("L148-SendRequest", "L149-Delete", "L255-Leave");
}

void FriendIconCallBackFunc::RemoveFriend(std::int64_t playerId) {
    const Ptr<Pb::PlayerInfo> player = PlayerData::Instance().FriendData->GetPlayerInfoByPlayerId(playerId);
    // Someone who is no longer in the friend data gets no question, and nothing is sent.
    if (!player) return;
    // The request goes out only from the confirm callback, which holds just the id and so doesn't
    // depend on the record looked up here.
    ConfirmPanelController::ShowWithoutWorning(
        "L191-RemoveFriend", FormatLiteral(Engine::Phrases::Get("L190-RemoveFriendDes"), player->name()),
        "L204-Delete", [playerId] { ServiceUtil::SendRemoveFriend(playerId); });
}

void FriendIconCallBackFunc::OnGroupIconClick(std::int64_t playerId, const Ref<Object>& clickPoint) {
    const Engine::Vector3 place = MenuPlace(clickPoint->Position());
    if (playerId == PlayerData::OwnId()) {
        Menu::ShowOperationPlayerInfo(place, ShowCard(playerId));
        return;
    }
    const Ptr<Pb::PlayerInfo> target = PlayerData::Instance().GroupData->GetPlayerInfobyId(playerId);
    // Leaves before the id is stored, so an unknown player opens no menu and doesn't replace the
    // remembered member.
    if (!target) return;
    // The office callbacks below carry no id of their own; they find the member through this
    // field.
    operatePlayerId = playerId;

    MemberActions actions;
    // Without the right to appoint, all three actions stay empty, and ShowMemberMenu passes them
    // on like that.
    if (GroupOffice::CanAppoint(*target)) {
        actions.promote = [this] { OnPromotionClick(); };
        actions.kick = [this] { OnKickClick(); };
        // A member with the role Pb::Member gets no demotion, while promotion and kicking are
        // still offered.
        if (target->joined_group().role() != Pb::Member) actions.demote = [this] { OnDemotionClick(); };
    }
    ShowMemberMenu(place, playerId, actions);
}

void FriendIconCallBackFunc::ShowMemberMenu(const Engine::Vector3& place, std::int64_t playerId,
                                            const MemberActions& actions) {
    std::string label;
    // Also fills in the label for the first text, so it has to run before the texts are set. Any
    // answer but NotFriend means that the player can't be asked.
    const bool canAsk = ClientUtil::GetSendFriendType(playerId, label) == SendFriendType::NotFriend;
    Menu::ShowOperationUIPosition(
        place, ShowCard(playerId),
        [playerId, canAsk] {
            // Uses the answer from when the menu was opened. The button is also greyed below, but
            // this test is what keeps a click from sending an invitation.
            if (canAsk) ServiceUtil::SendInvitation(playerId, Pb::Group);
        },
        actions.demote, actions.promote, actions.kick);
    Menu::SetOperationUIBtnText(label, "L256-Demotion", "L255-Leave");
    Menu::SetOperationUIBtnGray(!canAsk);
}

Ptr<Pb::PlayerInfo> FriendIconCallBackFunc::Target() const {
    // Looked up at each use, so the action works with the member's present record, or with none if
    // he has left the group data.
    return PlayerData::Instance().GroupData->GetPlayerInfobyId(operatePlayerId);
}

void FriendIconCallBackFunc::OnKickClick() {
    if (const Ptr<Pb::PlayerInfo> target = Target()) GroupOffice::Kick(*target);
}

void FriendIconCallBackFunc::OnPromotionClick() {
    if (const Ptr<Pb::PlayerInfo> target = Target()) GroupOffice::Promote(*target);
}

void FriendIconCallBackFunc::OnDemotionClick() {
    if (const Ptr<Pb::PlayerInfo> target = Target()) GroupOffice::Demote(*target);
}

std::function<void()> FriendIconCallBackFunc::ShowCard(std::int64_t playerId) {
    // Captures the id by value, because the callback runs after the click handler has returned.
    return [playerId] { ServiceUtil::RequestFriendInfo(playerId); };
}

} // namespace Client::UI::Friend
