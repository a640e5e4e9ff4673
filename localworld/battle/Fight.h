#pragma once

#include <cstdint>
#include <functional>

#include "localworld/battle/BattleMode.h"
#include "localworld/battle/Drops.h"
#include "rules/hits/CollisionManager.h"

namespace LocalWorld {

// Hits, skills, deaths, and the way back: what a battle server decides.
class Fight {
public:
    Fight(BattleField& field, BattleMode& mode, Drops& drops) : field(field), mode(mode), drops(drops) {}

    void Tick(); // fires, blood loss and repairs; a tank may die of the first two
    // A hit, as the victim's simulator saw it.
    void OnHit(const Ptr<Pb::UnderAttackPacket>& report);
    // Releases the skills that work by themselves from the beginning of the battle.
    void ReleaseFirstSkills();
    void UseSkill(const Fighter& asker, const Pb::UseSkillRequest& request);
    void Kill(Fighter& victim, std::int64_t attacker, Pb::DeadReason reason);
    // The player comes back at once, for credits. Nothing happens when he can't have that.
    void BuyBack(Fighter& fighter);

private:
    void Rate(const Ptr<Pb::UnderAttackPacket>& report, Fighter& attacker, Fighter& victim,
              const Pb::UnderAttackPacket* other);
    // The rules leave the last point of health to a tank that the hit kills and to the parts that it breaks.
    // BreakParts takes it from the parts.
    static void BreakParts(const Fighter& victim);
    bool IsKilled(const Fighter& victim) const;
    // Whether his skill against deadly hits saves him; that uses it up.
    bool IsSavedFrom(BuffId deadly, BattlePlayer& player) const;
    void TellHealth();
    void Summon(Fighter& master, const Pb::UseSkillRequest& request, const Pb::ReleasedSkill& released);
    void Respawn(Fighter& fighter);

    BattleField& field;
    BattleMode& mode;
    Drops& drops;
    CollisionManager collisions;
    std::int64_t toldHealthAt = 0;
};

} // namespace LocalWorld
