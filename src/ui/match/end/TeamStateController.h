#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/scene/Object.h"
#include "ui/match/end/AvatarController.h"
#include "ui/match/versus/BattleData.h"

namespace Client::UI::Account {

// The player's team after a battle: who plays on, who has left, who still thinks.
class TeamStateController : public Engine::Component {
public:
    // A list that is shorter than the last one leaves the other avatars as they are.
    void SetTeamStateData(const std::vector<VS::BattleData>& team);
    void FlushTeamState();

protected:
    void OnStart() override;
    void OnDestroy() override;

private:
    Engine::Ref<Engine::Object> iconObj, avatarParent; // the template, and where its copies go
    OrderedMap<std::int64_t, Engine::Ref<AvatarController>> avatarDic; // by player
    std::vector<Engine::Ref<AvatarController>> avatarList;
};

} // namespace Client::UI::Account
