/*
 * Switches the mark off for a player outside the team, and otherwise picks its sprite by comparing
 * him with the leader.
 */
#include "ui/battle/panels/TeamMark.h"

#include "engine/scene/Object.h"
#include "session/player/PlayerData.h"
#include "session/player/team/TeamData.h"

namespace Client::UI::Battle {

bool TeamMark::Show(const Engine::Ref<Engine::Image>& image, const std::vector<Ptr<Engine::Sprite>>& sprites,
                    std::int64_t playerId) {
    const TeamData& team = *PlayerData::Instance().TeamData;
    const bool isMember =
        PlayerData::Instance().Info()->has_joined_team() && team.GetPbTeamMember(playerId) != nullptr;
    image->GetObject()->SetActive(isMember);
    if (!isMember) return false;
    const Ptr<Pb::PbTeamMember> leader = team.LeaderMember();
    // While the team has no leader, its members all get sprite 1. A list too short for the index
    // makes at() throw.
    image->SetSprite(sprites.at(leader && leader->id() == playerId ? 0 : 1));
    image->SetNativeSize();
    return true;
}

} // namespace Client::UI::Battle
