/*
 * Turns the members of a battle report into the entries that the screens list. TeamOf takes the
 * own team's id from OwnTeamId, picks the members who carry it and converts them with EntryOf.
 */
#include "ui/match/end/ReportEntries.h"

#include "session/player/PlayerData.h"
#include "session/player/team/TeamData.h"

namespace Client::UI::Account {

VS::BattleData EntryOf(const Pb::PbBattleMember& member) {
    return {.playerId = member.player_id(),
            .allience = member.alliance(),
            .playerName = member.player_name(),
            .isRobot = member.is_robot(),
            .tankId = member.tank_id(),
            .tankLv = member.tank_level(),
            .tankCups = member.cups(),
            .starNum = member.devote_point(),
            .playerAvatar = member.player_avatar(),
            .teamRole = member.team_role()};
}

std::int64_t OwnTeamId() {
    const PlayerData& player = PlayerData::Instance();
    return player.Info()->has_joined_team() ? player.TeamData->TeamId() : 0;
}

std::vector<VS::BattleData> TeamOf(const Pb::PbBattleReport& report) {
    std::vector<VS::BattleData> team;
    const std::int64_t own = OwnTeamId();
    // Without this, a player outside a team would be matched with the members whose team_id is 0.
    if (own == 0) return team;
    // Report order is kept: for own team 7 and members of teams 7, 0, 7, the first and third are
    // returned.
    for (const Pb::PbBattleMember& member : report.channel().members())
        if (member.team_id() == own) team.push_back(EntryOf(member));
    return team;
}

} // namespace Client::UI::Account
