/*
 * Plays a short fight between two players through the real calculator, timers and skills, and
 * compares every message with numbers worked out by hand. A first hit triggers a skill on each
 * side and starts a fire, the timers let it burn out, the attacker releases a skill, and a second
 * hit shows its effect. Each step builds on the health, anger and clock of the one before, so the
 * steps can't be reordered. Listed random draws make the results exact.
 */
#include "engine/core/RandomSource.h"
#include "fixtures/Messages.h"
#include "fixtures/RoundTanks.h"
#include "foundation/timing/TimerManager.h"
#include "rules/SkillManager.h"
#include "rules/buffs/Buff.h"
#include "rules/skills/EffctHandler.h"

namespace {

using Fight = RoundTanks;

// Adds the skill at level 1 to the record. This has to happen before a BattlePlayer is built from
// the record, as the test below does.
void Learn(Pb::PbBattlePlayer& record, std::int32_t skillId) {
    Pb::TankSkill& skill = *record.mutable_tank()->mutable_player_tank()->add_skills();
    skill.set_skill_id(skillId);
    skill.set_level(1);
}

TEST_F(Fight, OfTwoComesOutAsWorkedOutByHand) {
    // The skills act during the hit, so their handlers have to be there first.
    SkillManager::RegistAllHandlers(MakePtr<EffctHandler>());
    Pb::PbBattlePlayer attackerRecord = Record(1, 1), victimRecord = Record(2, 2);
    Learn(attackerRecord, 9001);
    Learn(attackerRecord, 9003);
    Learn(victimRecord, 9002);
    BattlePlayer attacker(attackerRecord), victim(victimRecord);
    EXPECT_EQ(attacker.RequiredAnger, 20);
    BattleCalculator& calculator = BattleCalculator::Get();

    const Ptr<Pb::UnderAttackPacket> report = Report(attacker, victim);
    report->mutable_attack_info()->set_incidence_angle(60);
    report->add_hit_modules(35);
    report->add_hit_modules(41);

    // Armour 191.78 of 200, so it goes through. 100 * 1.2 * 1.05 = 126 gives 126 / 1000 * 100 * 2 anger. 15
    // less for the victim's skill. Engine 30 * 0.9, the fuel is missed. Chance of a fire (30 + 10) * 0.5.
    Engine::ListedRandom draws{0.99, 0.75, 0.5, 0.25, 0.6, 0.99, 0.15};
    const Engine::RandomScope scope(draws);
    Pb::PbPlayerChangedList changed;
    // The damage is 126 - 15 = 111. Anger is counted before those 15 go: 25.2 becomes 26, while
    // 111 would give only 23.
    ExpectMessage(*calculator.CalculateTankDamage(report, attacker, victim, changed), R"(
        attack_player_id: 1 under_attack_player_id: 2 weapon_type: 1 component: 31 breakdown_type: 1
        module_damages { module: 35 damage: 27 health: 73 }
        damage: 111 health: 889 at: 1000000 anger: 26
        buffs { id: 22 created_at: 1000000 update_at: 1001000 expired_at: 1005000 producer: 1 data: [20, 1000] })");
    ExpectMessage(changed, R"(
        players { player_id: 1 changed_buffs {} changed_tank { health: 1000 }
                  released_skills { skill_id: 9001 effect_ids: 91 } }
        players { player_id: 2 changed_buffs {} changed_tank { health: 889 }
                  released_skills { skill_id: 9002 effect_ids: 92 } })");

    // He burns at 1,001,200, 1,002,100, 1,003,000 and 1,004,200; at 1,005,100 the fire ends after a last 20.
    std::vector<std::pair<std::int64_t, std::int32_t>> burns;
    victim.OnBuffDamage = [&](BattlePlayer&, const Ptr<Buff>& buff) {
        burns.emplace_back(clock.UtcMilliseconds(), buff->Damage);
    };
    // Twenty steps of 300 lead the clock to 1,006,000, the time that the later messages carry.
    for (int i = 0; i < 20; ++i) {
        TimerManager::Instance().Check();
        clock.Advance(300);
    }
    using Burn = std::pair<std::int64_t, std::int32_t>;
    EXPECT_THAT(burns, testing::ElementsAre(Burn(1'001'200, 20), Burn(1'002'100, 20), Burn(1'003'000, 20),
                                            Burn(1'004'200, 20), Burn(1'005'100, 20)));
    // Five burns of 20 take 889 down to 789.
    EXPECT_EQ(victim.Tank->Health, 789);
    EXPECT_FALSE(victim.GetBuff(BuffId::DebuffFire));

    // His anger is enough for the skill that adds half of the damage.
    attacker.CleanChangedInfo();
    EXPECT_EQ(SkillManager::PlayerReleaseSkill(attacker, 9003, clock.UtcMilliseconds(), {}), 0);
    // All of the anger is spent, not just the 20 required, which would leave some over.
    EXPECT_EQ(attacker.Anger, 0);
    ExpectMessage(*attacker.GetChangedInfo(), R"(
        player_id: 1 changed_tank { health: 1000 } released_skills { skill_id: 9003 effect_ids: 93 }
        changed_buffs { buffs { player_id: 1 add_buff { id: 1005 created_at: 1006000 expired_at: 1016000
                                                        producer: 1 data: [0, 0.5] } } })");

    // (100 + 50 + 20) * 1.05 is rounded to 179 before the 15 go.
    report->clear_hit_modules();
    // Without hit modules three draws are enough. The new scope covers the first one until it
    // ends.
    Engine::ListedRandom fewer{0, 0.75, 0};
    const Engine::RandomScope second(fewer);
    // The shares of both skills are added before the factor. Health is 789 - 164 = 625, and anger
    // again comes from the 179: 35.8 becomes 36.
    ExpectMessage(*calculator.CalculateTankDamage(report, attacker, victim, changed), R"(
        attack_player_id: 1 under_attack_player_id: 2 weapon_type: 1 component: 31 breakdown_type: 1
        damage: 164 health: 625 at: 1006000 anger: 36)");
}

} // namespace
