#pragma once

#include <cstdint>
#include <iterator>
#include <string>

#include "data/config/RecordLists.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ptr.h"
#include "proto/team.pb.h"

enum class TeamInvitedType : std::int32_t { None = 0, Invited = 1, Apply = 2 };

// The player's team and every invitation and application, in both directions. Main thread only.
class TeamData {
public:
    // Whether a member wants to queue again after a battle.
    enum class PlayerState : std::int32_t { Exit = 0, TryAgin = 1, Wait = 2 };

    const RecordList<Pb::PbTeamMember>& teamMembers() const { return pbTeamMembers; } // the leader first
    Ptr<Pb::PbTeamMember> LeaderMember() const;
    bool IsLeader() const;
    // 0 outside a team.
    std::int64_t TeamId() const { return pbTeam ? pbTeam->id() : 0; }
    std::int32_t BattleId() const { return pbTeam ? pbTeam->battle_id() : 0; }
    void BattleId(std::int32_t value);
    std::int32_t ModelSlotId() const { return pbTeam ? pbTeam->model_slot_id() : 0; }
    void ModelSlotId(std::int32_t value);
    std::int32_t MaxTeamNumber() const { return pbTeam ? pbTeam->max_member_count() : 0; }
    bool IsFull() const { return std::ssize(pbTeamMembers) >= MaxTeamNumber(); } // true outside a team
    std::int32_t BossMapId() const; // the easiest of the maps that the members have reached

    const RecordList<Pb::PbPlayerProfile>& PlayerProfiles() const { return playerProfiles; }
    const RecordList<Pb::PbPlayerProfile>& InvitaList() const { return invitaList; }
    const RecordList<Pb::PbPlayerProfile>& InvilistList() const { return playerProfileList; }
    const RecordList<Pb::PbPlayerProfile>& ApplyList() const { return applyList; }
    Ptr<Pb::PbTeamMember> GetPbTeamMember(std::int64_t playerId) const;
    bool IsReady() const; // the player himself
    bool MemberState(std::int64_t playerId) const;
    PlayerState GetPlayerState(std::int64_t playerId) const;
    std::int32_t GetPlayerProfileSeat(std::int64_t playerId) const; // -1 for somebody who isn't invited
    Ptr<Pb::PbPlayerProfile> GetPbPlayerProfile(std::int64_t playerId) const;
    bool CheckInciteIdIsInclude(std::int64_t playerId) const {
        return GetPbPlayerProfile(playerId) != nullptr;
    }
    bool CheckIsIncludeId(std::int64_t playerId) const;
    bool ModelSlotIsDelock(std::int32_t modeSlotId) const;

    bool isQueued = false; // the team waits for a battle; a member may still be on his way to the hall

    void JoinedTeam(const Ptr<Pb::PbTeam>& team);
    void AddNewMember(const Ptr<Pb::PbTeamMember>& member);
    void MemberLeave(std::int64_t playerId);
    void TeamDismissed();
    void MemberChanged(const Ptr<Pb::PbTeamMember>& member);
    void ModleChanged(const Pb::PbTeamModle& modle);
    void SetMemberStatus(std::int64_t playerId, bool ready);
    void ResetMemberState();
    void SetPlayerState(std::int64_t playerId, PlayerState state);
    void ClearPlayerState() { playerStateDic.Clear(); }

    void NewInvitation(const Ptr<Pb::PbTeamInvitation>& invitation);
    void AddNewTeamApplication(const Ptr<Pb::PbTeamApplication>& application);
    void RemoveInvitation(std::int64_t playerId);
    void RemoveTeamApplication(std::int64_t playerId);
    void InvitationFailed(const Pb::TeamInvitationFailed& failed);
    void TeamApplicationFailed(const Pb::TeamApplicatonFailed& failed);
    void ClearInvitation() { invitaList.clear(); }
    void ClearTeamApplication() { playerProfiles.clear(); }
    void ClearAppList(bool isClear);

    void AddInvilistId(const Ptr<Pb::PbPlayerProfile>& profile, std::int32_t seat);
    void RemoveInvilistId(std::int64_t playerId);
    void RemoveAllInvilist();
    void AddApplyId(const Ptr<Pb::PbPlayerProfile>& profile);
    bool RemoveApplyId(std::int64_t playerId);
    void RemoveAllApplyId() { applyList.clear(); }
    void ForgetRequests(); // in both directions: nobody answers them any more

private:
    void SetPlayerJoinedTeamData(std::int64_t teamId, std::int32_t memberCount, std::int32_t maxMemberCount);
    void ChangeTeamModel(); // the player has just become the leader
    void EnterTeamInvited(const Ptr<Pb::PbPlayerProfile>& profile, TeamInvitedType kind);

    RecordList<Pb::PbTeamMember> pbTeamMembers;
    Ptr<Pb::PbTeam> pbTeam;                         // none outside a team; its member list isn't kept current
    RecordList<Pb::PbPlayerProfile> playerProfiles; // players who want to join
    RecordList<Pb::PbPlayerProfile> invitaList;     // players who have invited him
    RecordList<Pb::PbPlayerProfile> playerProfileList; // players whom he has invited
    OrderedMap<std::int64_t, std::int32_t> inviteDic;  // their seats in the team panel, by player
    RecordList<Pb::PbPlayerProfile> applyList;         // players whose teams he wants to join
    OrderedMap<std::int64_t, PlayerState> playerStateDic;
};
