/*
 * Declares the handlers for everything that the service tells about teams: answers to the player's
 * commands first, then pushes, whose names begin with Notify. An answer is matched with the
 * request that caused it, so many of the parameters go unread. Both groups change the same team
 * and chat data, and a push may arrive before the answer that belongs to it.
 */
#pragma once

#include "proto/common.pb.h"
#include "proto/team.pb.h"
#include "session/service/callbacks/HandlerBase.h"

namespace Assets::Scripts::Service::Callbacks {

// Answers and pushes of the service "Team". Empty methods are needed too: without them, errors of their
// commands would be ignored.
class TeamCallback : public HandlerBase {
public:
    void Create(const Ptr<Pb::PbTeam>& team);
    void SendInvitation(const Ptr<Pb::SimpleResponse>& response);
    // The response may be null here and in CancelApplicaton, since Refused calls both to clear up
    // after an error.
    void CancelInvitation(const Ptr<Pb::SimpleResponse>& response);
    void RefuseInvitation(const Ptr<Pb::SimpleResponse>&) {}
    void AgreeInvitation(const Ptr<Pb::PbTeam>& team);
    void KickMember(const Ptr<Pb::SimpleResponse>& response);
    void Leave(const Ptr<Pb::SimpleResponse>& response);
    void SetStatus(const Ptr<Pb::SimpleResponse>& response);
    void ChangeModel(const Ptr<Pb::SimpleResponse>& response);
    void ApplyJoin(const Ptr<Pb::SimpleResponse>& response);
    void HandleApplicaton(const Ptr<Pb::SimpleResponse>&) {}
    void CancelApplicaton(const Ptr<Pb::SimpleResponse>& response);
    void ContinueQueue(const Ptr<Pb::SimpleResponse>& response);
    void GetTeam(const Ptr<Pb::PbTeam>& team);
    void Refused(const std::string& command) override;

    void NotifyNewInvitation(const Ptr<Pb::PbTeamInvitation>& invitation);
    void NotifyInvitationFailed(const Ptr<Pb::TeamInvitationFailed>& failed);
    void NotifyMemberJoined(const Ptr<Pb::PbTeamMember>& member);
    void NotifyJoinedTeamOk(const Ptr<Pb::PbTeam>& team);
    void NotifyMemberLeaved(const Ptr<Pb::PbInt64>& playerId);
    void NotifyMemberChanged(const Ptr<Pb::PbTeamMember>& member);
    // The id may be null, as it is when Refused finds that the team no longer exists.
    void NotifyTeamDismissed(const Ptr<Pb::PbInt64>& playerId);
    void NotifyMemberKicked(const Ptr<Pb::PbInt64>& playerId);
    void NotifyModleChanged(const Ptr<Pb::PbTeamModle>& modle);
    void NotifyNewApplicaton(const Ptr<Pb::PbTeamApplication>& application);
    void NotifyApplicatonFailed(const Ptr<Pb::TeamApplicatonFailed>& failed);
    void NotifyApplicatonCancelled(const Ptr<Pb::PbInt64>& playerId);
    void NotifyQueue(const Ptr<Pb::NotifyTeamQueue>& queue); // the team was put into the queue
    void NotifyDequeue(const Ptr<Pb::PbInt64>& playerId);    // this member has taken it out again
    void NotifyContinueQueue(const Ptr<Pb::PbPlayerStatus>& status);

private:
    // Shared by AgreeInvitation and GetTeam, which both bring a whole team.
    void JoinedTeam(const Ptr<Pb::PbTeam>& team);
    // Serves ContinueQueue with the player's own id and NotifyContinueQueue with the id from the
    // push.
    void SetContinue(std::int64_t playerId, std::int32_t status);
};

} // namespace Assets::Scripts::Service::Callbacks
