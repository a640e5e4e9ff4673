#pragma once

#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "session/player/team/TeamData.h"
#include "ui/match/versus/BattleData.h"

namespace Client::UI::Account {

// One member of the team, and whether he plays on.
class AvatarController : public Engine::Component {
public:
    void SetTeamAvatarData(const VS::BattleData& member, TeamData::PlayerState state);
    void SetAvatarState(TeamData::PlayerState state);

private:
    Engine::Ref<Engine::Image> avatarImg, teamState;
    Engine::Ref<Engine::Text> playerNameTxt;
    std::vector<Ptr<Engine::Sprite>> stateArr; // by state: has left, plays on, hasn't decided
};

} // namespace Client::UI::Account
