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

    void Tick(); // what burns, bleeds and heals; one may die of it
    // A hit, as the victim's simulator saw it.
    void OnHit(const Ptr<Pb::UnderAttackPacket>& report);
    // What skills do by themselves when it begins.
    void ReleaseFirstSkills();
    void UseSkill(const Fighter& asker, const Pb::UseSkillRequest& request);
    void Kill(Fighter& victim, std::int64_t attacker, Pb::DeadReason reason);
    // Back at once, for money; what he can't have is left unanswered.
    void BuyBack(Fighter& fighter);

private:
    void Rate(const Ptr<Pb::UnderAttackPacket>& report, Fighter& attacker, Fighter& victim,
              const Pb::UnderAttackPacket* other);
    // Parts that break, and whether he dies of it. The rules leave both their last point of health.
    static void BreakParts(const Fighter& victim);
    bool IsKilled(const Fighter& victim) const;
    // By his skill against deadly hits, which this uses up.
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
