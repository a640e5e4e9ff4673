#include "battle/session/BattleManager.h"

#include "engine/core/EngineLog.h"

namespace Client::Battle {

Engine::Ref<BattleManager> BattleManager::Instance;

Ptr<BattlePlayer> BattleManager::GetPlayerData(std::int64_t playerId) const {
    Engine::EngineLog::Normal("No battle player {0}", playerId);
    return nullptr;
}

std::int64_t BattleManager::GetNpcMasterId(std::int64_t npcId) const {
    Engine::EngineLog::Normal("No master of {0}", npcId);
    return 0;
}

std::int64_t BattleManager::PlayerAlliacne() const {
    Engine::EngineLog::Normal("No side of the own player");
    return 0;
}

void BattleManager::EndBattle() { GameEnd = true; }

} // namespace Client::Battle
