#pragma once

#include <cstdint>

#include "engine/core/Ptr.h"
#include "engine/core/Ref.h"
#include "engine/scene/Component.h"
#include "rules/BattlePlayer.h"

namespace Client::Battle {

// The battle that runs in the battle's scene. There is none elsewhere.
class BattleManager : public Engine::Component {
public:
    static Engine::Ref<BattleManager> Instance;

    Ptr<BattlePlayer> GetPlayerData(std::int64_t playerId) const; // logs, and none, for an unknown id
    std::int64_t GetNpcMasterId(std::int64_t npcId) const;        // 0 for a player that has none
    std::int64_t PlayerAlliacne() const;                          // the side of the own player

    void EndBattle(); // once; the second call changes nothing

    bool GameEnd = false;
};

} // namespace Client::Battle
