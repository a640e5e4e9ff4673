/*
 * Runs the effects of skills one at a time against a small battle and checks whom and what they
 * change. Act builds the parameters, looks up the handler by effect type and passes on whether the
 * effect took. Many effects need a hit first, because Hit sets up who attacks whom and the report
 * in UnderDamage that they change. Several tests compare that report with the state of the player,
 * since the clients are told the one and the battle goes on with the other. Handlers and
 * calculator are shared, so the fixture sets both anew for each test.
 */
#include "rules/skills/EffctHandler.h"

#include "engine/core/RandomSource.h"
#include "fixtures/SmallBattle.h"
#include "rules/hits/BattleCalculator.h"

using testing::ElementsAre;

namespace {

using Id = TankPropertyId;
using Parameters = std::vector<std::int64_t>;

class Effects : public SmallBattle {
protected:
    Effects() {
        SkillManager::RegistAllHandlers(MakePtr<EffctHandler>());
        // Get returns a reference to the shared calculator, so this assignment drops whatever an
        // earlier test had set in it.
        BattleCalculator::Get() = BattleCalculator(); // the plain defaults
    }

    // The numbers mean something else for each effect type. Where a mode stands before an amount,
    // 0 takes the amount as a share and 1 as a plain number. The chosen values carry what the
    // player picked, such as target ids or a weapon.
    static bool Act(EffectType type, BattlePlayer& player, std::vector<float> numbers, Parameters chosen = {},
                    EffectTarget target = EffectTarget::Self) {
        EffectParams parameters;
        parameters.Params = std::move(numbers);
        parameters.TargetParams = std::move(chosen);
        parameters.BuffTarget = target;
        return SkillManager::GetEffectHandler(type)(player, parameters);
    }
    // The ids come in the order in which the player holds his buffs, which the tests below expect
    // to be the order of arrival, not of the numbers.
    static std::vector<int> BuffsOf(const BattlePlayer& player) {
        std::vector<int> ids;
        for (const auto& [id, buff] : player.HitBuffs())
            ids.push_back(static_cast<int>(id));
        return ids;
    }
    // The damage to the modules of player two.
    std::map<int, int> ModuleDamages() const {
        std::map<int, int> damages;
        for (const Pb::PbModuleDamage& entry : two.UnderDamage->module_damages())
            damages[entry.module()] = entry.damage();
        return damages;
    }
    void DamageModules(const std::map<int, int>& damages) const {
        // Without clearing, the entries of the case before would stay in the report and be counted
        // again.
        two.UnderDamage->clear_module_damages();
        for (const auto& [module, damage] : damages) {
            Pb::PbModuleDamage& entry = *two.UnderDamage->add_module_damages();
            entry.set_module(module);
            entry.set_damage(damage);
        }
    }
};

TEST_F(Effects, ChangeTheDamageOfAHit) {
    struct Case {
        EffectType type;
        std::vector<float> numbers;
        int before, after;
        bool took;
    };
    // A share of -0.3 leaves 70 of 100, and -500 stops at 0 instead of healing. The limit effect
    // takes 50 from 200 but leaves a damage of 50 alone and reports false. Invincibility cuts 5000
    // down to 999, so that one of 1000 health is left.
    for (const Case& c : {Case{EffectType::ModifyDamage, {0, -0.3F}, 100, 70, true},
                          Case{EffectType::ModifyDamage, {1, -500}, 100, 0, true},
                          Case{EffectType::ModifyMaxDamage, {50}, 200, 150, true},
                          Case{EffectType::ModifyMaxDamage, {50}, 50, 50, false},
                          Case{EffectType::AddInvincible, {}, 5000, 999, true},
                          Case{EffectType::ViolentCollision, {0.5F, 9}, 100, 150, true}}) {
        Hit(one, two);
        BattleCalculator::SetHitDamage(two, c.before);
        EXPECT_EQ(Act(c.type, two, c.numbers), c.took);
        EXPECT_EQ(two.UnderDamage->damage(), c.after);
        // Once the ammunition is the reason of death, the two effects that modify damage must
        // refuse to act.
        two.DeadReason = Pb::AmmobaysBreakdown;
        if (c.type == EffectType::ModifyDamage || c.type == EffectType::ModifyMaxDamage) {
            EXPECT_FALSE(Act(c.type, two, c.numbers));
        }
    }
    // This goes on with the hit of the last case, now from the attacker's side, where the second
    // number counts. The 0.1 is taken from the first 100 and not from the 150 reached since, so
    // the sum is 160 and not 165.
    Act(EffectType::ViolentCollision, one, {9, 0.1F});
    EXPECT_EQ(two.UnderDamage->damage(), 160);
}

TEST_F(Effects, ChangeHealthAndProperties) {
    // The reserve is 0.1 of 1000. With 101 the tank is above it and nothing happens, with 20 it is
    // filled up to 100.
    one.Tank->Health = 101;
    EXPECT_FALSE(Act(EffectType::ReserveHealth, one, {0, 0.1F}));
    one.Tank->Health = 20;
    EXPECT_TRUE(Act(EffectType::ReserveHealth, one, {0, 0.1F}));
    EXPECT_EQ(one.Tank->Health, 100);
    Act(EffectType::ModifyHealth, one, {1, 50});
    EXPECT_EQ(one.Tank->Health, 150);
    // The larger maximum also gives its gain as health: a tenth of 1000 turns 150 into 250.
    Act(EffectType::ModifyMaxHealth, one, {0, 0.1F});
    EXPECT_EQ(one.Tank->Health, 250);
    EXPECT_FLOAT_EQ(one.Tank->GetProperty(Id::Durability), 110);

    // Module 32 stands for both suspensions, so both rise to 150. Module 44 is the left one alone,
    // which then loses 30.
    Act(EffectType::ModifyModuleMaxHealth, one, {32, 0, 0.5F});
    Act(EffectType::ModifyModuleHealth, one, {44, 1, -30});
    EXPECT_EQ(one.Tank->LeftSuspension()->Health, 120);
    EXPECT_EQ(one.Tank->RightSuspension()->Health, 150);
    EXPECT_THROW(Act(EffectType::ModifyModuleHealth, one, {99, 1, 1}), NoneError);

    // The first number selects whose property changes, 2 being the enemy, and an enemy exists only
    // once there is a hit. The others are the module, the property, the mode and the amount.
    EXPECT_THROW(Act(EffectType::ModifyProperty, one, {2, 35, 36, 1, 5}), NoneError) << "there is no enemy";
    Hit(one, two);
    Act(EffectType::ModifyProperty, one, {2, 35, 36, 1, 5});
    Act(EffectType::ModifyHitProperty, one, {1, 35, 36, 1, 7});
    // These three run for the victim but change the gun of the attacker, as the checks on the gun
    // of player one show.
    Act(EffectType::ModifyHitPentration, two, {1, 1});
    Act(EffectType::ModifyHitDamage, two, {1, 2});
    Act(EffectType::ModifyHitModuleDamage, two, {1, 3});
    const Ptr<TankGunModule> gun = one.Tank->MainWeapon();
    EXPECT_EQ(two.Tank->Engine()->GetProperty(Id::Power), 105);
    EXPECT_EQ(one.Tank->Engine()->GetProperty(Id::Power), 107);
    EXPECT_EQ(gun->GetShellPenetration(), 101);
    EXPECT_EQ(gun->GetShellDamage(), 102);
    EXPECT_EQ(gun->GetShellModuleDamage(), 103);
    // Changes made for a hit must not outlast it, so power and shell damage are back at 100.
    one.Tank->ClearHitProperties();
    EXPECT_EQ(one.Tank->Engine()->GetProperty(Id::Power), 100);
    EXPECT_EQ(gun->GetShellDamage(), 100);
}

TEST_F(Effects, GiveBuffsToWhomTheyAreFor) {
    Join(3, 1); // 20 from one
    Join(4, 2); // 30 from one
    Hit(one, two);
    // Lets player one give a fire and returns the ids of those who got it. It takes the fire away
    // from everybody again, so the next call starts without any.
    const auto given = [&](EffectTarget target, std::vector<float> numbers, Parameters chosen = {}) {
        EXPECT_TRUE(Act(EffectType::AddBuff, one, std::move(numbers), std::move(chosen), target));
        std::vector<int> ids;
        for (const auto& player : players) {
            if (const Ptr<Buff> buff = player->GetBuff(BuffId::DebuffFire)) {
                ids.push_back(static_cast<int>(player->PlayerId()));
                // The 1 in the numbers is a period in seconds. It comes out as 1000 behind the
                // damage of 7.
                EXPECT_THAT(buff->Data(), ElementsAre(7, 1000));
            }
            player->RemoveBuff(BuffId::DebuffFire, 0);
        }
        return ids;
    };
    const std::vector<float> fire = {22, 5, 1, 7};
    // The range effects expect a radius before the damage, here 20.
    const std::vector<float> near = {22, 5, 1, 20, 7};
    EXPECT_THAT(given(EffectTarget::Self, fire), ElementsAre(1));
    EXPECT_THAT(given(EffectTarget::Enemy, fire), ElementsAre(2));
    EXPECT_THAT(given(EffectTarget::FriendlyTroop, fire), ElementsAre(3));
    EXPECT_THAT(given(EffectTarget::LockEnemy, fire, {4}), ElementsAre(4));
    // Of the chosen players 1 is no enemy and 4 is 30 away, which leaves 2.
    EXPECT_THAT(given(EffectTarget::RangeEnemy, near, {1, 2, 4}), ElementsAre(2));
    EXPECT_THAT(given(EffectTarget::RangeEnemy, near), ElementsAre());
    // Friends in range include the player himself, and player 3 at exactly 20 still counts.
    // FriendlyTroop above leaves the player out.
    EXPECT_THAT(given(EffectTarget::RangeFriendly, near), ElementsAre(1, 3));
    EXPECT_THAT(given(EffectTarget::All, fire), ElementsAre());
    // Without a fourth number there is no radius to read.
    EXPECT_THROW(Act(EffectType::AddBuff, one, {22, 5, 1}, {}, EffectTarget::RangeFriendly),
                 std::out_of_range);
    // One for each buff given above: five calls reached one player and one call reached two. The
    // calls that reached nobody or threw add nothing.
    EXPECT_EQ(one.GetChangedInfo()->changed_buffs().buffs_size(), 7);

    // Each burns by times of his own.
    Act(EffectType::AddBuff, one, near, {}, EffectTarget::RangeFriendly);
    // Moving the time of one player's fire must leave the other's alone, which fails if both share
    // one buff object.
    one.GetBuff(BuffId::DebuffFire)->SetUpdateAt(5);
    EXPECT_EQ(players[2]->GetBuff(BuffId::DebuffFire)->UpdateAt(), 1'001'000);
}

TEST_F(Effects, GiveNoDebuffToTheInvincible) {
    two.AddBuff(MakeBuff(BuffId::BuffInvincible, {}));
    // The refused debuff must not be recorded as a change either, since the record is what the
    // clients act on.
    Act(EffectType::AddBuff, one, {24, 5, 0}, {2}, EffectTarget::LockEnemy);
    EXPECT_FALSE(one.GetChangedInfo()) << "the clients would stun him";
    // Buff 1003 is no debuff, so invincibility doesn't keep it out.
    Act(EffectType::AddBuff, two, {1003, 5, 0});
    EXPECT_THAT(BuffsOf(two), ElementsAre(1503, 1003));
}

TEST_F(Effects, TakeBuffsAwayAgain) {
    for (const int id : {1, 3, 22, 1004})
        one.AddBuff(MakeBuff(static_cast<BuffId>(id), {}));
    // The number names one debuff to repair, and a second try finds nothing. With 0 every debuff
    // goes, here 1 and 3, while the buff 1004 stays.
    EXPECT_TRUE(Act(EffectType::RepairModules, one, {22}));
    EXPECT_FALSE(Act(EffectType::RepairModules, one, {22}));
    EXPECT_TRUE(Act(EffectType::RepairModules, one, {0}));
    EXPECT_THAT(BuffsOf(one), ElementsAre(1004));
    // The chosen value switches the buff on with 1 and off with 0. Without it the effect doesn't
    // act.
    EXPECT_FALSE(Act(EffectType::ModifyBuff, one, {1003, 9, 0}));
    EXPECT_TRUE(Act(EffectType::ModifyBuff, one, {1003, 9, 0}, {1}));
    EXPECT_THAT(BuffsOf(one), ElementsAre(1004, 1003));
    EXPECT_TRUE(Act(EffectType::ModifyBuff, one, {1003, 9, 0}, {0}));
    EXPECT_FALSE(Act(EffectType::ModifyBuff, one, {77, 9, 0}, {1}));
    EXPECT_THAT(BuffsOf(one), ElementsAre(1004));
}

TEST_F(Effects, FightFire) {
    EXPECT_FALSE(Act(EffectType::OutFire, one, {}));
    Hit(one, two);
    const Pb::PbBuff fire = two.CreateFireDebuBuff(1, 1'000'000);
    *two.UnderDamage->add_buffs() = fire;
    // The fire now exists twice, in the report and on the player, and the effects have to change
    // both.
    two.AddBuff(fire);
    EXPECT_FALSE(Act(EffectType::ModifyFireEffect, one, {-0.5F, 1}));
    EXPECT_TRUE(Act(EffectType::ModifyFireEffect, two, {-0.5F, 1}));
    // The clients are told the same as what happens here.
    for (const Pb::PbBuff& buff : {two.GetBuff(BuffId::DebuffFire)->GetPbBuff(), two.UnderDamage->buffs(0)}) {
        // The first number changes the damage and the second the duration: 20 * (1 - 0.5) is 10,
        // and 5 seconds * (1 + 1) are 10.
        EXPECT_EQ(buff.data(0), 10);
        EXPECT_EQ(buff.expired_at(), 1'010'000);
    }
    EXPECT_TRUE(Act(EffectType::OutFire, two, {}));
    EXPECT_EQ(two.UnderDamage->buffs_size(), 0);
    EXPECT_FALSE(two.BuffExist(BuffId::DebuffFire));
}

TEST_F(Effects, BreakModulesOfTheVictim) {
    using Damages = std::map<int, int>;
    struct Case {
        EffectType type;
        std::vector<float> numbers;
        bool took;
        Damages damages; // of 10 on gun and hull ammunition
    };
    Pb::UnderAttackPacket& report = Hit(one, two);
    // An amount of 0 breaks the module, which shows as 100, while 5 is added to the 10 already
    // there. BreakModules needs a module that was hit, and 35 wasn't. ForceBreakModules adds it to
    // the report, but not the unknown 99.
    const std::vector<Case> cases = {
        {EffectType::BreakModules, {0, 0}, true, {{34, 100}, {40, 10}}},
        {EffectType::BreakModules, {34, 5}, true, {{34, 15}, {40, 10}}},
        {EffectType::BreakModules, {35, 0}, false, {{34, 10}, {40, 10}}},
        {EffectType::ForceBreakModules, {35, 0}, true, {{34, 10}, {35, 100}, {40, 10}}},
        {EffectType::ForceBreakModules, {99, 0}, false, {{34, 10}, {40, 10}}},
    };
    for (const Case& c : cases) {
        DamageModules({{34, 10}, {40, 10}});
        EXPECT_EQ(Act(c.type, one, c.numbers), c.took);
        EXPECT_EQ(ModuleDamages(), c.damages);
    }
    // These effects belong to the attacker, so the victim can't use them on his own hit.
    EXPECT_FALSE(Act(EffectType::ForceBreakModules, two, {34, 0}));

    // Far from its middle little of a blast is left, but it never breaks what it should only damage.
    one.Tank->MainWeapon()->UsingShellType = ShellType::RangeShell;
    EXPECT_FALSE(Act(EffectType::BreakModules, one, {34, 5}));
    report.mutable_attack_info()->set_distance(95); // of 100
    DamageModules({{34, 10}});
    EXPECT_TRUE(Act(EffectType::BreakModules, one, {34, 5}));
    // At 95 of 100 less than one point remains of the 5. Rounded down it must not be passed on as
    // 0, because 0 means a complete break in the cases above.
    EXPECT_EQ(ModuleDamages(), (Damages{{34, 10}}));

    two.Alliance = one.Alliance;
    EXPECT_FALSE(Act(EffectType::BreakModules, one, {34, 5}));
}

TEST_F(Effects, SaveTheTankFromItsAmmunition) {
    // A fixed draw takes the place of chance while the scope lives, so the outcome of this hit is
    // the same in every run.
    Engine::ListedRandom draws{0.5};
    const Engine::RandomScope scope(draws);
    const Ptr<Pb::UnderAttackPacket> report = MakePtr<Pb::UnderAttackPacket>(Hit(one, two));
    report->mutable_attack_info()->set_component(33);
    report->mutable_attack_info()->set_armor_direction(static_cast<std::int32_t>(ArmorDirection::Front));
    report->add_hit_modules(46);
    // With defense and armour at 1 the shell is sure to go through and reach the ammunition,
    // module 46.
    two.Tank->OverridedProperty(Id::KineticShellDefense, 1);
    two.Tank->Turret->OverridedProperty(Id::FrontArmor, 1);
    Pb::PbPlayerChangedList changed;
    BattleCalculator& calculator = BattleCalculator::Get();

    const Ptr<Skill> skill = Teach(two, EffectPos::AftCalcDamage, EffectType::StopAmmobaysBreakdown, {});
    const Ptr<Pb::DamagePacket> result = calculator.CalculateTankDamage(report, one, two, changed);
    // The next lines read the result, so the test has to stop here if there is none.
    ASSERT_TRUE(result);
    EXPECT_EQ(skill->UsedTimes, 1);
    EXPECT_EQ(result->damage(), 50) << "the shell's half, not the whole tank";
    EXPECT_EQ(two.Tank->Health, 950);
    EXPECT_EQ(two.DeadReason, Pb::Nomarl);
    // The ammunition is left with 1 instead of 0, so it doesn't count as broken and the tank lives
    // on.
    EXPECT_EQ(two.Tank->TurretAmmobays()->Health, 1);
}

TEST_F(Effects, TurnBrokenSuspensionsIntoLostWheels) {
    Hit(one, two);
    for (const int id : {1, 2, 24}) {
        *two.UnderDamage->add_buffs() = MakeBuff(static_cast<BuffId>(id), {});
        // The player gets the entry just added to the report, so both lists begin alike.
        two.AddBuff(two.UnderDamage->buffs(two.UnderDamage->buffs_size() - 1));
    }
    EXPECT_FALSE(Act(EffectType::SwitchWheelBreakdown, one, {0, -0.2F}));
    EXPECT_TRUE(Act(EffectType::SwitchWheelBreakdown, two, {0, -0.2F}));
    // Debuffs 1 and 2 give way to 9 and 10, which come behind the 24 that this effect doesn't
    // touch.
    EXPECT_THAT(BuffsOf(two), ElementsAre(24, 9, 10));
    // Each lost wheel takes 0.2 of the base of 100. The shares add up to 40, they don't multiply,
    // which would leave 64.
    EXPECT_FLOAT_EQ(two.Tank->GetProperty(Id::SpeedLimit), 60);
    EXPECT_EQ(two.GetBuff(BuffId::DebuffLeftWheelBreakdown)->ExpiredAt(), 1'100'000);
    std::vector<int> told;
    for (const Pb::PbBuff& buff : two.UnderDamage->buffs())
        told.push_back(buff.id());
    EXPECT_THAT(told, ElementsAre(24, 9, 10));
}

TEST_F(Effects, SwitchTheMainWeaponAndBack) {
    // The weapon comes from the chosen value. Without one, or with a weapon 3 that the tank lacks,
    // nothing is switched.
    EXPECT_FALSE(Act(EffectType::ChangeMainWeapon, one, {9}));
    EXPECT_FALSE(Act(EffectType::ChangeMainWeapon, one, {9}, {3}));
    EXPECT_TRUE(Act(EffectType::ChangeMainWeapon, one, {9}, {2}));
    EXPECT_TRUE(BuffsOf(one).empty());
    // Weapon 2 is already in use, but the call still succeeds and now adds buff 1003, because its
    // numbers name one. Switching back to weapon 1 takes the buff away.
    EXPECT_TRUE(Act(EffectType::ChangeMainWeapon, one, {9, 1003, -1, 0}, {2}));
    EXPECT_EQ(one.Tank->MainWeapon()->WeaponId, 2);
    EXPECT_THAT(BuffsOf(one), ElementsAre(1003));
    EXPECT_TRUE(Act(EffectType::ChangeMainWeapon, one, {9, 1003, -1, 0}, {1}));
    EXPECT_EQ(one.Tank->MainWeapon()->WeaponId, 1);
    EXPECT_TRUE(BuffsOf(one).empty());
}

} // namespace
