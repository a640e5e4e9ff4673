#pragma once

#include <cstdint>
#include <unordered_map>
#include <vector>

#include "engine/core/Ref.h"

namespace Client::Battle {

class Missile;

// The guided missiles in flight, by the player that each was launched at. Warnings and computer tanks ask.
class AttackingPlayerMissileCollecter {
public:
    static AttackingPlayerMissileCollecter& Instance();

    void Add(const Engine::Ref<Missile>& missile);
    void Remove(const Missile& missile); // one that isn't listed changes nothing
    // None for a player at whom nobody has launched a missile yet.
    const std::vector<Engine::Ref<Missile>>* GetAttackingMissiles(std::int64_t playerId) const;
    void Clear() { missilesDic.clear(); }

private:
    std::unordered_map<std::int64_t, std::vector<Engine::Ref<Missile>>> missilesDic;
};

} // namespace Client::Battle

using Client::Battle::AttackingPlayerMissileCollecter;
