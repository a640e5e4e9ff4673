/*
 * Applies the friend service's answers and pushes to FriendData, then posts events so that open
 * screens follow. Lists are changed before the event goes out, since its listeners may read them
 * at once. Invitations run both ways: those received leave their list when the player replies, and
 * those sent stay noted until the other player answers or the service refuses.
 */
#include "session/service/callbacks/FriendCallback.h"

#include "data/records/ErrorCode.h"
#include "session/player/FriendData.h"
#include "ui/framework/tips/KeyTips.h"

namespace Assets::Scripts::Service::Callbacks {

void FriendCallback::GetFriends(const Ptr<Pb::PbFriendData>& friends) {
    Player().FriendData->SetFriendData(OrEmpty(friends));
}

void FriendCallback::SendInvitation(const Ptr<Pb::SendInvitationResponse>& response) {
    if (Has(response)) Player().FriendData->RemoveRecommendFriend(response->player_id());
    Post("SendInvitationSuccess");
}

void FriendCallback::HandleInvitation(const Ptr<Pb::HandleInvitationResponse>& response) {
    if (!Has(response)) return;
    // Points into the response instead of at a copy, and names the response as the owner.
    const Ptr<Pb::PlayerInfo> inviter(response, response->mutable_player());
    // The invitation is settled by either reply, so it goes before the type is looked at. Only an
    // acceptance adds a friend.
    Player().FriendData->RemoveFriendInvitations(inviter->id());
    if (response->type() == Pb::Accept) {
        Player().FriendData->AddNewFriend(inviter);
        Post("UpdateLinkedPlayers");
        // Also shown when the player invites somebody who has invited him, since that accepts the invitation.
        if (IsInHall()) Client::UI::ShowTip("L186-Accept", inviter->name());
    }
    Post("HandleInvitation");
}

void FriendCallback::RemoveFriend(const Ptr<Pb::RemoveFriendResponse>& response) {
    if (!Has(response)) return;
    Player().FriendData->RemoveFriend(response->player_id());
    Post("RemoveFriendSuccess");
}

void FriendCallback::GetRecommend(const Ptr<Pb::RecommendFriendResponse>& response) {
    Player().FriendData->SetRecommendFriendList(response);
    Post("OnRecommondFriendSucess");
}

void FriendCallback::GetPlayerInfos(const Ptr<Pb::Binaries>& infos) {
    // Without an answer the stored infos stay as they are, yet the event is still posted.
    if (Has(infos)) Player().FriendData->SetFriendPlayerInfo(infos->items());
    Post("UpdateLinkedPlayers");
}

// Puts right what the lists held before the refusal. For an invitation that was sent, the note
// made by ServiceUtil::SendInvitation is taken back. A received invitation is dropped only if the
// service calls it invalid; after other errors it stays, so the player can reply again.
void FriendCallback::Refused(const std::string& command) {
    const ErrorCode::Code error = Packet->Error;
    // If that player was invited already, the invitation stands.
    if (command == "SendInvitation" && error != ErrorCode::ErrFriendAlreadyInvite) {
        if (const auto request = Request<Pb::SendInvitationRequest>())
            Player().FriendData->RemoveFriendRequestList(request->player_id());
        Post("SendInvitationSuccess"); // a screen may show that player as invited
    } else if (command == "HandleInvitation" && error == ErrorCode::ErrFriendInvalidInvite) {
        if (const auto request = Request<Pb::HandleInvitationRequest>())
            Player().FriendData->RemoveFriendInvitations(request->player_id());
        Post("HandleInvitation");
    }
}

void FriendCallback::NotifyInvitation(const Ptr<Pb::NewFriendInvitation>& invitation) {
    Player().FriendData->AddNewFriendInvitation(invitation);
    Post("FlushSocialRedDot");
}

void FriendCallback::NotifyHandleInvitation(const Ptr<Pb::NotifyHandleInvitation>& answer) {
    if (!Has(answer)) return;
    const Ptr<Pb::PlayerInfo> player(answer, answer->mutable_player());
    const bool isAccepted = answer->type() == Pb::Accept;
    if (isAccepted) {
        Player().FriendData->AddNewFriend(player);
        Post("UpdateLinkedPlayers");
    }
    if (IsInHall()) Client::UI::ShowTip(isAccepted ? "L184-Accept" : "L185-Reject", player->name());
    // Acceptance and rejection both end the wait, so the note of the sent invitation is removed
    // either way.
    Player().FriendData->RemoveFriendRequestList(player->id());
}

void FriendCallback::NotifyRemoveFriend(const Ptr<Pb::NotifyRemoveFriend>& removed) {
    if (!Has(removed)) return;
    Player().FriendData->RemoveFriend(removed->player_id());
    Post("RemoveFriendSuccess");
}

} // namespace Assets::Scripts::Service::Callbacks
