/*
 * Keeps a list of missiles for each targeted player, filled by Add and thinned out by Remove.
 */
#include "battle/projectiles/AttackingPlayerMissileCollecter.h"

#include "battle/projectiles/Missile.h"
#include "engine/core/Sandbox.h"

namespace Client::Battle {

AttackingPlayerMissileCollecter& AttackingPlayerMissileCollecter::Instance() {
    static AttackingPlayerMissileCollecter instance;
    return Engine::Sandbox::Own(instance);
}

void AttackingPlayerMissileCollecter::Add(const Engine::Ref<Missile>& missile) {
    missilesDic[missile->TargetPlayerId].push_back(missile);
}

void AttackingPlayerMissileCollecter::Remove(const Missile& missile) {
    // Searches all lists, not just that of the present target, and drops emptied references on the
    // way.
    for (auto& [target, missiles] : missilesDic) // the missile may have another target by now
        std::erase_if(missiles, [&](const auto& each) { return !each || each.Get() == &missile; });
}

// The pointer leads into the map, so Clear invalidates it. A list whose missiles are gone remains,
// so the result can be empty without being null.
const std::vector<Engine::Ref<Missile>>*
AttackingPlayerMissileCollecter::GetAttackingMissiles(std::int64_t playerId) const {
    const auto found = missilesDic.find(playerId);
    return found == missilesDic.end() ? nullptr : &found->second;
}

} // namespace Client::Battle
