/*
 * Defines the static Instance through which the battle is reached.
 */
#include "battle/BattleManager.h"

namespace Client::Battle {

Engine::Ref<BattleManager> BattleManager::Instance;

} // namespace Client::Battle
