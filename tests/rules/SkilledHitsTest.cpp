/*
 * Runs complete hits through BattleCalculator with the server's effect handlers and checks damage,
 * health and death against worked numbers. Each test gives one of the two tanks a skill or a buff,
 * then fires the shared report. Skills are either made up for one moment or added from the tables,
 * and buffs go to the victim. Victim, report and clock keep their state from hit to hit, so tests
 * with several cases restore health and remove buffs themselves.
 */
#include "engine/core/RandomSource.h"
#include "fixtures/RoundTanks.h"
#include "rules/SkillManager.h"
#include "rules/buffs/Buff.h"
#include "rules/skills/EffctHandler.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Whole hits with the server's skills. A plain one takes 100 of 1000, and 30 of each module in its report.
class SkilledHits : public RoundTanks {
protected:
    static constexpr std::int32_t kLastStand = 7040101; // at level 1: safe for 2 seconds
    static constexpr std::int32_t kColdRack = 7330101;
    static constexpr std::int32_t kHardShell = 200003; // at level 1: a tenth less damage below half health

    SkilledHits() {
        SkillManager::RegistAllHandlers(MakePtr<EffctHandler>());
        attacker.RequiredAnger = 100;
    }

    // Draws of 0.5 keep the damage at its plain value. The result is null when the hit does
    // nothing; the other packet is the rammed tank's own report.
    Ptr<Pb::DamagePacket> Hit(const Pb::UnderAttackPacket* other = nullptr) {
        Engine::ListedRandom middle{0.5};
        const Engine::RandomScope scope(middle);
        Pb::PbPlayerChangedList changed;
        return BattleCalculator::Get().CalculateTankDamage(report, attacker, victim, changed, other);
    }
    // Gives the player this skill in place of his others for that moment.
    static void Teach(BattlePlayer& player, EffectPos position, EffectType type, std::vector<float> numbers) {
        const Ptr<EffectPrototype> effect = MakePtr<EffectPrototype>();
        effect->Type = type;
        effect->EffectPos = position;
        // At 100 percent the roll can't stop the effect, so the fixed draws don't matter here.
        effect->Probability = 100;
        effect->Parameters.Params = std::move(numbers);
        effect->Parameters.BuffTarget = EffectTarget::Self;
        const Ptr<Skill> skill = MakePtr<Skill>(1, 9001, 1, 1);
        skill->Effects = {effect};
        // Written straight into the list of the moment, since the made-up skill needs no row in
        // the tables. Skills of other moments stay.
        player.Skills->SkillsByPos[position] = {skill};
    }
    // Gives the victim a buff as the tables write it: id, seconds, period, data.
    void GiveVictim(const std::vector<float>& buff) { victim.AddBuff(*SkillManager::CreateBuff(1, buff)); }

    BattlePlayer attacker{Record(1, 1)};
    BattlePlayer victim{Record(2, 2)};
    // Declared last because it is built from both players.
    const Ptr<Pb::UnderAttackPacket> report = Report(attacker, victim);
};

TEST_F(SkilledHits, TakeNothingFromTheInvincible) {
    GiveVictim({1503, 4, 0});
    // At 30 the usual module damage would empty the ammunition rack and blow up the tank, so the
    // buff has to stop that as well.
    victim.Tank->HullAmmobays()->Health = 30;
    for (const std::int32_t module : {35, 40})
        report->add_hit_modules(module);
    const auto expectUnhurt = [&](const char* by, const Pb::UnderAttackPacket* other = nullptr) {
        SCOPED_TRACE(by);
        EXPECT_FALSE(Hit(other));
        EXPECT_EQ(victim.Tank->Health, 1000);
        EXPECT_EQ(victim.Tank->Engine()->Health, 100);
        EXPECT_EQ(victim.Tank->LeftSuspension()->Health, 100);
        EXPECT_FALSE(victim.HitKills);
        EXPECT_THAT(victim.HitBreaks, IsEmpty());
        EXPECT_EQ(victim.DeadReason, Pb::Nomarl);
        EXPECT_EQ(attacker.Anger, 0);
    };
    expectUnhurt("a shell");
    Teach(attacker, EffectPos::AftCalcDamage, EffectType::ForceBreakModules, {35, 0});
    expectUnhurt("a skill that breaks the engine");
    // Takes the place of the skill before it, as both act at the same moment.
    Teach(attacker, EffectPos::AftCalcDamage, EffectType::ModifyDamage, {1, 50});
    expectUnhurt("a skill that adds damage");
    const Ptr<Pb::UnderAttackPacket> ramming = Report(victim, attacker);
    ramming->mutable_attack_info()->mutable_velocity()->set_x(20);
    // The report stays a collision from here on, so the hit after the buff has run out is the same
    // ramming, now with effect.
    report->set_weapon_type(static_cast<std::int32_t>(WeaponType::Collision));
    expectUnhurt("ramming", ramming.Get());

    clock.Advance(4000);
    EXPECT_TRUE(Hit(ramming.Get()));
    EXPECT_LT(victim.Tank->Health, 1000);
}

TEST_F(SkilledHits, OfASkillsWeaponGetTheirBonusOnce) {
    const Ptr<TankGunModule> launcher =
        MakePtr<TankGunModule>(BaseConfigManager::Instance()->GetComponent(gunId), 80, true);
    launcher->WeaponId = 77;
    attacker.Tank->AddWeapon(launcher);
    report->set_weapon_id(77);
    // The pair 0 and 0.2 means a ratio: 100 becomes 120. If the bonus stayed on the weapon, the
    // second hit would give 144.
    Teach(attacker, EffectPos::BefCalcDamage, EffectType::ModifyHitDamage, {0, 0.2f});
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(Hit()->damage(), 120) << i;
}

TEST_F(SkilledHits, DontKillWhomTheLastSkillsSave) {
    struct Case {
        EffectType type;
        std::vector<float> numbers;
        std::int32_t health;
        bool kills;
    };
    // The hit takes 39 of 40 and leaves 1, then the skill acts: a ratio of 0.1 raises health to
    // 100 of 1000, and adding 50 to the 1 gives 51. The case that kills reports the same 39 and 1,
    // so only HitKills tells it apart. The lasting invincibility comes last, as it would block
    // later hits.
    const Case cases[] = {
        {EffectType::ReserveHealth, {0, 0.1f}, 100, false}, {EffectType::ReserveHealth, {1, 1}, 1, false},
        {EffectType::ModifyHealth, {1, 50}, 51, false},     {EffectType::AddInvincible, {}, 1, false},
        {EffectType::AddBuff, {1003, 2, 0}, 1, true}, // of no help
        {EffectType::AddBuff, {1503, 2, 0}, 1, false}};
    for (const Case& c : cases) {
        SCOPED_TRACE(&c - cases);
        victim.Tank->Health = 40;
        Teach(victim, EffectPos::OnDecrHealth, c.type, c.numbers);
        const Ptr<Pb::DamagePacket> result = Hit();
        EXPECT_EQ(victim.HitKills, c.kills);
        ASSERT_TRUE(result);
        EXPECT_EQ(result->damage(), 39);
        EXPECT_EQ(result->health(), c.health);
    }
}

TEST_F(SkilledHits, AreChangedByTheBuffsOfTheTables) {
    report->add_hit_modules(35);
    // In the data, the second number changes the damage to the tank and the third that to modules:
    // 0.25 makes 125 of 100, and -0.5 makes 15 of 30.
    const std::pair<std::vector<float>, std::vector<std::int32_t>> cases[] = {
        {{26, 5, 0, 0, 0.25f}, {125, 30}},      // a weak side
        {{1018, 5, 0, 0, 0, -0.5f}, {100, 15}}, // water tanks
        {{1024, 5, 0, 0, -0.5f}, {50, 30}}};    // plates
    for (const auto& [buff, damages] : cases) {
        victim.Tank->Restore();
        GiveVictim(buff);
        const Ptr<Pb::DamagePacket> result = Hit();
        EXPECT_THAT(damages, ElementsAre(result->damage(), result->module_damages(0).damage())) << buff[0];
        // A buff left behind would be the first one and keep the next from acting.
        victim.RemoveBuff(static_cast<BuffId>(buff[0]), 0);
    }
}

// Only the first of a player's buffs for hits acts on a hit, and he has each buff only once.
TEST_F(SkilledHits, OfSkillsForTheWholeBattleLeaveBuffsTheirEffect) {
    Pb::PbPlayerChangedList changed;
    for (const std::int32_t skill : {kColdRack, kHardShell})
        victim.Skills->AddSkill(2, skill, 1, 0);
    SkillManager::ReleaseSkills(victim, nullptr, EffectPos::BattleBegin, &changed);
    EXPECT_EQ(victim.Tank->Engine()->GetProperty(TankPropertyId::HitChance), 60) << "of 80";
    struct Case {
        std::vector<float> buff;
        std::int32_t health, damage;
    };
    // The last case is below half of 1000, so the skill acts after the plates: 100 * 0.7 * 0.9 is
    // 63. At full health it adds nothing.
    const Case cases[] = {{{26, 5, 0, 0, 0.25f}, 1000, 125},   // a weak side
                          {{1024, 15, 0, 0, -0.3f}, 1000, 70}, // plates
                          {{1024, 15, 0, 0, -0.3f}, 400, 63}};
    for (const Case& c : cases) {
        SCOPED_TRACE(&c - cases);
        victim.Tank->Health = c.health;
        GiveVictim(c.buff);
        // The second hit shows that no change is used up or added twice. Health stays on the same
        // side of the half: 1000 falls to 875, 400 to 337.
        for (int hit = 0; hit < 2; ++hit)
            EXPECT_EQ(Hit()->damage(), c.damage);
        victim.RemoveBuff(static_cast<BuffId>(c.buff[0]), 0);
    }
}

TEST_F(SkilledHits, AreDeadlyOrNotByWhatBuffsMakeOfThem) {
    const Ptr<Skill> lastStand = victim.Skills->AddSkill(2, kLastStand, 1, 0);
    // The plain 100 would kill, but the plates cut it to 70 and leave 20, so the skill must not be
    // spent.
    victim.Tank->Health = 90;
    GiveVictim({1024, 5, 0, 0, -0.3f}); // plates
    EXPECT_EQ(Hit()->damage(), 70);
    EXPECT_EQ(lastStand->UsedTimes, 0);
    victim.RemoveBuff(BuffId::AirdropDefense, 0);

    // The reverse: 110 outlasts the plain 100 but not the 125 of the weak side, so the skill has
    // to step in.
    victim.Tank->Health = 110;
    GiveVictim({26, 5, 0, 0, 0.25f}); // a weak side
    EXPECT_EQ(Hit()->health(), 1);
    EXPECT_EQ(lastStand->UsedTimes, 1);
    EXPECT_FALSE(victim.HitKills);
}

TEST_F(SkilledHits, SpareTheAmmunitionOfWhoKeepsItCold) {
    report->add_hit_modules(40);
    // The attacker goes first because the victim keeps the skill once he has it.
    for (BattlePlayer* const player : {&attacker, &victim}) {
        player->Skills->AddSkill(2, kColdRack, 1, 0);
        victim.Tank->Restore();
        // Has to follow Restore, which would fill the rack again. The hit takes the last 30, and
        // without the victim's own skill the explosion takes all but one point.
        victim.Tank->HullAmmobays()->Health = 30;
        const bool isOwn = player == &victim;
        EXPECT_EQ(Hit()->damage(), isOwn ? 100 : 999) << "his own alone";
        EXPECT_EQ(victim.DeadReason, isOwn ? Pb::Nomarl : Pb::AmmobaysBreakdown);
    }
}

TEST_F(SkilledHits, LeaveALastStandItsSafeSeconds) {
    victim.Skills->AddSkill(2, kLastStand, 1, 0);
    // The skill cuts the damage to 39 of 40. A quarter more on top of that would be about 48 and
    // deadly.
    GiveVictim({26, 60, 0, 0, 0.25f}); // must not add to what the skill has cut
    victim.Tank->Health = 40;
    EXPECT_EQ(Hit()->health(), 1);
    EXPECT_FALSE(victim.HitKills);
    clock.Advance(1999);
    EXPECT_FALSE(Hit());
    EXPECT_FALSE(victim.HitKills);
    // The two seconds are over at exactly 2000 ms, and the used skill doesn't save him again.
    clock.Advance(1);
    EXPECT_TRUE(Hit());
    EXPECT_TRUE(victim.HitKills) << "once a battle";
}

} // namespace
