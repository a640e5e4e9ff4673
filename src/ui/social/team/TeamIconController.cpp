/*
 * Works out how the player stands to one online person and turns that into a button.
 * SetTeamIconData stores the person and the callback, then derives teamType and isCanClick from
 * the team data and hands both to the presenter. A later "request" reads these stored values and
 * tests nothing anew, so changed team lists count only after SetTeamIconData runs again.
 */
#include "ui/social/team/TeamIconController.h"

#include "session/player/PlayerData.h"
#include "session/player/chat/ChatData.h"
#include "session/player/team/TeamData.h"

namespace Client::UI::Team {

namespace {

// Invite has no case of its own and takes the default label.
const char* LabelOf(TeamType type) {
    switch (type) {
    case TeamType::ReadyInvite: return "L391-Request";
    case TeamType::RequestJoin: return "L350-Join";
    case TeamType::ReadyJoin: return "L392-Apply";
    case TeamType::AlreadyFull:
    case TeamType::ReadyTeam: return "L348-ReadyTeam";
    default: return "L349-Request";
    }
}

bool IsFull(const Pb::PbPlayerTeam& team) { return team.member_count() >= team.max_member_count(); }

} // namespace

void TeamIconController::SetTeamIconData(const Ptr<Pb::PlayerInfo>& player, const BackFunc& callback) {
    playerInfo = player;
    backFunc = callback;
    Presenter().ShowPlayer(*player);
    CheckTeamType();
    Presenter().ShowButton(LabelOf(teamType), isCanClick);
}

// The first match wins. The three direct matches leave the button off; only CheckBothTeams can
// turn it on.
void TeamIconController::CheckTeamType() {
    const TeamData& team = *PlayerData::Instance().TeamData;
    const std::int64_t id = playerInfo->id();
    isCanClick = false;
    if (team.GetPbTeamMember(id))
        teamType = TeamType::ReadyTeam;
    else if (team.CheckIsIncludeId(id))
        teamType = TeamType::ReadyJoin;
    else if (team.CheckInciteIdIsInclude(id))
        teamType = TeamType::ReadyInvite;
    else
        CheckBothTeams();
}

void TeamIconController::CheckBothTeams() {
    const Pb::PlayerInfo& own = *PlayerData::Instance().Info();
    const bool isWithoutTeam = !playerInfo->has_joined_team();
    if (isWithoutTeam) {
        teamType = TeamType::Invite;
        // The player's own record has only the size that the team had when he joined.
        const TeamData& team = *PlayerData::Instance().TeamData;
        isCanClick = team.teamMembers().empty() || !team.IsFull();
    } else if (IsFull(playerInfo->joined_team())) {
        teamType = TeamType::AlreadyFull;
    } else {
        // When both have a team the label is still Invite, but the click stays off.
        teamType = own.has_joined_team() ? TeamType::Invite : TeamType::RequestJoin;
        isCanClick = !own.has_joined_team();
    }
    // Comes last because it depends on teamType, and it can only take the click away.
    if (IsForbidden(isWithoutTeam)) isCanClick = false;
}

bool TeamIconController::IsForbidden(bool isWithoutTeam) const {
    const PlayerData& player = PlayerData::Instance();
    const TeamData& team = *player.TeamData;
    const std::size_t invited = team.InvilistList().size();
    // Open invitations count as taken seats: two members and one invitation make 3 and forbid, one
    // and one make 2 and pass.
    return (teamType == TeamType::RequestJoin && invited > 0) || team.teamMembers().size() + invited > 2 ||
           !team.ApplyList().empty() || (isWithoutTeam && team.LeaderMember() && !team.IsLeader()) ||
           !player.ChatData->IsCanOperation();
}

void TeamIconController::ProcessUserInput(const std::string& command, Arguments&) {
    if (command == "request" && isCanClick && backFunc) backFunc(playerInfo, teamType);
}

} // namespace Client::UI::Team
