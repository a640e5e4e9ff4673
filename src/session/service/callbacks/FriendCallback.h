/*
 * Declares the handlers that keep the friend lists in step with the service. Answers to the
 * player's own commands come first; the Notify methods take changes that the service pushes
 * unasked.
 */
#pragma once

#include "proto/common.pb.h"
#include "proto/friend.pb.h"
#include "session/service/callbacks/HandlerBase.h"

namespace Assets::Scripts::Service::Callbacks {

// Answers and pushes of the service "Friend".
class FriendCallback : public HandlerBase {
public:
    void GetFriends(const Ptr<Pb::PbFriendData>& friends);
    void SendInvitation(const Ptr<Pb::SendInvitationResponse>& response);
    void HandleInvitation(const Ptr<Pb::HandleInvitationResponse>& response);
    void RemoveFriend(const Ptr<Pb::RemoveFriendResponse>& response);
    void GetRecommend(const Ptr<Pb::RecommendFriendResponse>& response);
    void GetPlayerInfos(const Ptr<Pb::Binaries>& infos);
    // Acts on refused invitations and refused replies to them; for other commands it changes
    // nothing.
    void Refused(const std::string& command) override;

    void NotifyInvitation(const Ptr<Pb::NewFriendInvitation>& invitation);
    void NotifyHandleInvitation(const Ptr<Pb::NotifyHandleInvitation>& answer); // to the player's invitation
    void NotifyRemoveFriend(const Ptr<Pb::NotifyRemoveFriend>& removed);
};

} // namespace Assets::Scripts::Service::Callbacks
