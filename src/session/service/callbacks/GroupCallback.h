/*
 * Declares the handler for group traffic. An answer arrives in the method named like its command,
 * a message that the server sends by itself in one of the Notify methods, and a failed command in
 * Refused. HandlerBase provides the player's data, the request behind an answer and the posting of
 * events.
 */
#pragma once

#include "proto/common.pb.h"
#include "proto/group.pb.h"
#include "session/service/callbacks/HandlerBase.h"

namespace Assets::Scripts::Service::Callbacks {

// Answers and pushes of the service "Group". Where an answer does nothing, a push brings the change.
class GroupCallback : public HandlerBase {
public:
    void GetRecommendGroups(const Ptr<Pb::PbGroupAbstracts>& groups);
    void SeachGroupByName(const Ptr<Pb::PbGroupAbstracts>& groups);
    void GetGroupApplyList(const Ptr<Pb::Longs>& groupIds);
    void GetGroupDetail(const Ptr<Pb::PbGroup>& group);
    void CreateGroup(const Ptr<Pb::PbGroup>& group);
    // The answer carries no group data; the new values are read from the request.
    void UpdateGroup(const Ptr<Pb::SimpleResponse>& response);
    void UpdateGroupName(const Ptr<Pb::SimpleResponse>& response);
    // Only success needs no work here: a failed application is ended in Refused.
    void ApplyJoinGroup(const Ptr<Pb::SimpleResponse>&) {}
    void HandleGroupApply(const Ptr<Pb::SimpleResponse>&) {}
    void KickGroupMember(const Ptr<Pb::SimpleResponse>&) {}
    void AppointGroupMember(const Ptr<Pb::SimpleResponse>&) {}
    void SendGroupNotice(const Ptr<Pb::SimpleResponse>&) {}
    void QuitGroup(const Ptr<Pb::SimpleResponse>& response);
    void GetGroupNotices(const Ptr<Pb::PbGroupNotices>& notices);
    void GetGroupProfile(const Ptr<Pb::PbGroupProfile>& profile);
    // Gets the bare command name, such as "GetGroupDetail"; the error itself is read from Packet.
    void Refused(const std::string& command) override;

    void NotifyJoinedGroupOk(const Ptr<Pb::PbPlayerGroup>& group);
    void NotifyGroupApplyRefuse(const Ptr<Pb::PbPlayerGroup>& group);
    void NotifyNewNotices(const Ptr<Pb::PbGroupNotices>& notices);
    void NotifyMemberChanged(const Ptr<Pb::PbGroupMemberChanged>& changed);
    void NotifyGroupChanged(const Ptr<Pb::PbGroupInfo>& info);

    // The player leads this group from now on.
    void SetPlayerGroupData(const Pb::PbGroup& group);

private:
    void EndApplication(std::int64_t groupId); // the group won't take him
};

} // namespace Assets::Scripts::Service::Callbacks
