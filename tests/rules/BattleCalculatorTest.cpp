/*
 * Plays hits through the damage calculator and checks what comes out: damage to the tank and its
 * modules, buffs, kills, anger, or no packet at all. A test edits the players and the report that
 * the fixture holds, then Resolve runs the calculator on listed random numbers, so the draws and
 * their order decide the outcome. Changes stay in place from one Resolve to the next within a
 * test; some tests build on that, others undo it. The last two tests do without the fixture and
 * cover broken damage options and the pairing of the two reports of a collision.
 */
#include "rules/hits/BattleCalculator.h"

#include "engine/core/EngineLog.h"
#include "engine/core/RandomSource.h"
#include "fixtures/RoundTanks.h"
#include "rules/hits/CollisionManager.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The attacker belongs to alliance 1 and the victim to alliance 2, so a hit is an enemy's until a
// test makes the alliances equal. Players and report are new for each test, the calculator is the
// one shared instance.
class Hits : public RoundTanks {
protected:
    // Random numbers go from 0 to 1. Where one decides on a spread, 0.5 leaves the listed value as it is.
    Ptr<Pb::DamagePacket> Resolve(std::initializer_list<double> draws,
                                  const Pb::UnderAttackPacket* other = nullptr) {
        // The numbers are handed out in the order listed, so a draw added or moved in the
        // calculator shifts the later ones to other decisions.
        Engine::ListedRandom random(draws);
        const Engine::RandomScope scope(random);
        Pb::PbPlayerChangedList changed;
        return calculator.CalculateTankDamage(report, attacker, victim, changed, other);
    }
    Pb::AttackInfo& Info() { return *report->mutable_attack_info(); }
    TankGunModule& Gun() { return *attacker.Tank->MainWeapon(); }

    BattleCalculator& calculator = BattleCalculator::Get();
    BattlePlayer attacker{Record(1, 1)};
    BattlePlayer victim{Record(2, 2)};
    // Stands after both players because it is built from them and members are initialised in the
    // order of their declaration.
    const Ptr<Pb::UnderAttackPacket> report = Report(attacker, victim);
};

// At 60 degrees the armour counts as 100 * 1.1 / cos(55°) = 191.78, the angle being taken five
// degrees smaller. At 89.5 degrees that would still be far below a million, so grazing is a limit
// of its own.
TEST_F(Hits, GoThroughDependingOnArmourAndAngle) {
    struct Case {
        float penetration, angle, jumpbombRatio;
        double draw;
        Pb::BreakdownType result;
    };
    // Penetration 159 allows ricochets because 191.78 / 159 = 1.206 is above 1.2. A ratio of 90
    // lifts the chance by 0.9 percent, enough for the draw of 0.128; at 100 a shell ricochets even
    // if it could go through and the draw is 0.99.
    const Case cases[] = {
        {1'000'000, 89.5f, 0, 0, Pb::NoBreakdown},                                         // only grazes
        {1'000'000, 89.4f, 0, 0, Pb::Breakdwon},   {191.7f, 60, 0, 0.99, Pb::NoBreakdown}, // against 191.78
        {191.9f, 60, 0, 0, Pb::Breakdwon}, // ricochets begin where armour is 1.2 times as strong
        {159, 60, 0, 0.12, Pb::JumpBomb},  // up to 12 percent
        {159, 60, 0, 0.13, Pb::NoBreakdown},       {159, 60, 90, 0.128, Pb::JumpBomb}, // up to 12.9
        {1'000'000, 60, 100, 0.99, Pb::JumpBomb},
    };
    for (const Case& test : cases) {
        Engine::ListedRandom random{test.draw};
        const Engine::RandomScope scope(random);
        Gun().SetHitProperty(TankPropertyId::ShellPenetration, test.penetration);
        // Set for each case, as the gun is shared and a ratio of 90 would carry over.
        Gun().SetHitProperty(TankPropertyId::JumpbombRatio, test.jumpbombRatio);
        EXPECT_EQ(
            calculator.CalcPentration(*victim.Tank->Hull, 1.1f, Gun(), ArmorDirection::Front, test.angle),
            test.result)
            << test.penetration << " at " << test.angle;
    }
}

// A kinetic shell of 100 fails against 100 * 1.1 = 110, while a squash head of 100 gets through,
// since that defence doesn't count for it. Blast loses penetration and damage with the distance:
// at 5 the factor is 0.5, so 200 just reaches 100, but 199 gives 99.5 and only 25 damage. At 90
// the factor is at its floor of 0.2, which makes 20 damage and 6 to each module.
TEST_F(Hits, OfEachShellDoWhatTheirKindDoes) {
    struct Case {
        const char* name;
        ShellType shell;
        float penetration, distance;
        std::int32_t breakdown, damage;
        std::vector<std::int32_t> modules; // damage to the left suspension and the engine, both in the report
    };
    // Hull armour 100, defence 1.1 against kinetic shells; damage 100, to modules 30, blast 10.
    const Case cases[] = {
        {"kinetic", ShellType::KineticShell, 200, 0, 1, 100, {30, 30}},
        {"kinetic outside", ShellType::KineticShell, 100, 0, 0, 25, {}},
        {"explosive outside", ShellType::ExplosiveShell, 90, 0, 0, 40, {}},
        {"blast", ShellType::RangeShell, 200, 0, 1, 100, {30, 30}},
        {"blast nearby", ShellType::RangeShell, 200, 5, 1, 50, {15, 15}},
        {"blast outside", ShellType::RangeShell, 199, 5, 0, 25, {15}}, // what lies inside is safe
        {"blast far away", ShellType::RangeShell, 1000, 90, 1, 20, {6, 6}},
        {"squash head", ShellType::HESHShell, 100, 0, 1, 100, {30, 30}},
        {"squash head outside", ShellType::HESHShell, 50, 0, 0, 50, {15, 15}},
        {"another", static_cast<ShellType>(9), 200, 0, 0, 0, {}},
    };
    // The damage entries follow the order of the report, so the suspension comes first in the
    // expected lists.
    report->add_hit_modules(44);
    report->add_hit_modules(35);
    for (const Case& test : cases) {
        SCOPED_TRACE(test.name);
        // The cases share one tank; without this, 30 points a hit would wear its modules down to
        // the cap at their last point.
        victim.Tank->Restore();
        Load(attacker, test.shell);
        Gun().OverridedProperty(TankPropertyId::ShellPenetration, test.penetration);
        Info().set_distance(test.distance);
        const Ptr<Pb::DamagePacket> result = Resolve({0.5});
        // No damage means no packet, as for the unknown shell kind, so the rest of the loop has to
        // be skipped.
        ASSERT_EQ(result != nullptr, test.damage > 0);
        if (!result) continue;
        EXPECT_EQ(result->breakdown_type(), test.breakdown);
        EXPECT_EQ(result->damage(), test.damage);
        std::vector<std::int32_t> modules;
        for (const Pb::PbModuleDamage& entry : result->module_damages())
            modules.push_back(entry.damage());
        EXPECT_EQ(modules, test.modules);
    }
    // An ally's hit does a tenth of the damage.
    victim.Alliance = 1;
    Load(attacker, ShellType::KineticShell);
    EXPECT_EQ(Resolve({0.5})->damage(), 10);
}

// Damage is cut so that one point stays: 100 against 40 becomes 39, and 30 against the engine's 10
// becomes 9. That the hit was deadly, or broke the module, is told by HitKills and HitBreaks.
TEST_F(Hits, LeaveTheLastPointAndSayWhatWasTaken) {
    victim.Tank->Health = 40;
    report->add_hit_modules(35);
    victim.Tank->Engine()->Health = 10;
    const Ptr<Pb::DamagePacket> result = Resolve({0.5});
    EXPECT_EQ(result->damage(), 39);
    EXPECT_EQ(result->health(), 1);
    EXPECT_EQ(result->module_damages(0).damage(), 9);
    EXPECT_EQ(result->module_damages(0).health(), 1);
    EXPECT_TRUE(victim.HitKills);
    EXPECT_THAT(victim.HitBreaks, ElementsAre(ModuleType::Engine));

    // Here 101 - 100 and 31 - 30 leave one point without any cut, so a health of 1 alone doesn't
    // mean a kill. It also shows that both notes are made anew for each hit.
    victim.Tank->Health = 101;
    victim.Tank->Engine()->Health = 31;
    EXPECT_EQ(Resolve({0.5})->health(), 1);
    EXPECT_FALSE(victim.HitKills);
    EXPECT_THAT(victim.HitBreaks, IsEmpty());
}

// Nothing is left to take, but the packet must still come, unlike for a hit without effect.
TEST_F(Hits, OnTheLastPointTakeNothingAndKill) {
    victim.Tank->Health = 1;
    const Ptr<Pb::DamagePacket> result = Resolve({0.5});
    ASSERT_TRUE(result) << "the server would never hear of it";
    EXPECT_EQ(result->damage(), 0);
    EXPECT_TRUE(victim.HitKills);
}

TEST_F(Hits, OnAmmunitionThatBreaksTakeTheWholeTank) {
    // Just the 30 points that a module hit takes, so the ammunition breaks. The tank of 1000 then
    // loses all but its last point. The ammunition has to come before the engine in the report, or
    // the engine's entry would be counted too.
    victim.Tank->HullAmmobays()->Health = 30;
    for (const std::int32_t module : {40, 35})
        report->add_hit_modules(module);
    const Ptr<Pb::DamagePacket> result = Resolve({0.5});
    EXPECT_EQ(result->damage(), 999);
    EXPECT_EQ(result->module_damages_size(), 1); // nothing after it counts
    EXPECT_EQ(victim.DeadReason, Pb::AmmobaysBreakdown);
}

TEST_F(Hits, WithoutEffectLeaveNothingBehind) {
    Load(attacker, ShellType::RangeShell);
    report->clear_attack_info();
    report->add_hit_modules(35);
    // Has to exist before Resolve, as it catches what is logged during its lifetime. The text is
    // compared as the calculator writes it, odd spelling included.
    const Engine::LogCapture log;
    EXPECT_FALSE(Resolve({0.5}));
    EXPECT_TRUE(log.Contains("use weapType：1 hit atkee:2 report range damage invalild"));
    EXPECT_FALSE(attacker.Atkee || victim.Atker || victim.UnderAttack);

    report->set_weapon_id(5); // a gun that he hasn't got
    EXPECT_FALSE(Resolve({0.5}));
    report->set_weapon_id(gunId);
    Load(attacker, ShellType::KineticShell);
    // Info() creates the attack info again after it was cleared above, so the unknown component is
    // what remains wrong.
    Info().set_component(77);
    EXPECT_FALSE(Resolve({0.5}));
}

// The chance of fire is 20 percent, and a draw must lie below it: 0.199 burns, 0.2 doesn't. A
// blast at distance 5 halves it to 10 percent. A stun grenade has to hit directly, whereas a pulse
// also stuns from a distance of 1.
TEST_F(Hits, SetTanksOnFireAndStunThem) {
    struct Case {
        const char* name;
        WeaponType weapon;
        ShellType shell;
        float distance;
        std::int32_t module;
        double roll; // of the fire
        std::vector<std::int32_t> buffs;
    };
    // The chance is (30 + 10) * 0.5 percent; the module is always hit.
    const Case cases[] = {
        {"fire", WeaponType::Gun, ShellType::KineticShell, 0, 35, 0.199, {22}},
        {"no luck", WeaponType::Gun, ShellType::KineticShell, 0, 35, 0.2, {}},
        {"nothing that burns", WeaponType::Gun, ShellType::KineticShell, 0, 44, 0, {}},
        {"blast", WeaponType::Rocket, ShellType::RangeShell, 5, 35, 0.099, {22}},
        {"blast, no luck", WeaponType::Rocket, ShellType::RangeShell, 5, 35, 0.1, {}},
        {"stunned", WeaponType::StunGrenades, ShellType::RangeShell, 0, 44, 0, {24}},
        {"near a grenade", WeaponType::StunGrenades, ShellType::RangeShell, 1, 44, 0, {}},
        {"near a pulse", WeaponType::EMP, ShellType::RangeShell, 1, 44, 0, {24}},
    };
    Gun().OverridedProperty(TankPropertyId::ShellPenetration, 1000);
    for (const Case& test : cases) {
        SCOPED_TRACE(test.name);
        // Takes the victim through death and back, so that a buff of the case before can't satisfy
        // the BuffExist check.
        victim.Rebirth(0);
        victim.Death(0);
        victim.Rebirth(0);
        report->set_weapon_type(static_cast<std::int32_t>(test.weapon));
        Load(attacker, test.shell);
        Info().set_distance(test.distance);
        report->clear_hit_modules();
        report->add_hit_modules(test.module);
        // The draws are for the spread, the hit on the module, its spread and the fire.
        const Ptr<Pb::DamagePacket> result = Resolve({0.5, 0.5, 0.5, test.roll});
        std::vector<std::int32_t> buffs;
        for (const Pb::PbBuff& buff : result->buffs()) {
            buffs.push_back(buff.id());
            EXPECT_TRUE(victim.BuffExist(static_cast<BuffId>(buff.id())));
            // An exact comparison works because the fixture's clock moves only when told to. Fire
            // lasts 5 seconds, a stun 3.
            EXPECT_EQ(buff.expired_at(), clock.UtcMilliseconds() + (buff.id() == 22 ? 5000 : 3000));
        }
        EXPECT_EQ(buffs, test.buffs);
    }
}

// A mate's shell takes a tenth: 10 from the tank and 3 from a module. That would break ammunition
// with 2 points, yet the tank isn't blown up and the engine after it is still counted.
TEST_F(Hits, OfMatesNeitherStunThemNorBlowThemUp) {
    victim.Alliance = attacker.Alliance;
    victim.Tank->HullAmmobays()->Health = 2; // of the 3 that a mate's shell takes
    for (const std::int32_t module : {40, 35})
        report->add_hit_modules(module);
    // The draws are for the spread, the hit and the spread of each module, and the fire, which mates may
    // light.
    const Ptr<Pb::DamagePacket> result = Resolve({0.5, 0.5, 0.5, 0.5, 0.5, 0});
    EXPECT_EQ(result->damage(), 10);
    EXPECT_EQ(result->module_damages_size(), 2);
    EXPECT_EQ(victim.DeadReason, Pb::Nomarl);
    ASSERT_EQ(result->buffs_size(), 1);
    EXPECT_EQ(result->buffs(0).id(), 22);

    Load(attacker, ShellType::RangeShell);
    report->clear_hit_modules();
    for (const WeaponType weapon : {WeaponType::StunGrenades, WeaponType::EMP}) {
        report->set_weapon_type(static_cast<std::int32_t>(weapon));
        EXPECT_THAT(Resolve({0.5})->buffs(), IsEmpty());
    }
}

// Without a component the hull takes nothing, and the draw of 0.9 spares the track. The stun alone
// is reason enough for a packet.
TEST_F(Hits, ThatOnlyStunAreTold) {
    report->set_weapon_type(static_cast<std::int32_t>(WeaponType::StunGrenades));
    Load(attacker, ShellType::RangeShell);
    Info().clear_component();
    report->add_hit_modules(44);
    const Ptr<Pb::DamagePacket> result = Resolve({0.9}); // the track holds
    ASSERT_TRUE(result);
    EXPECT_EQ(result->damage(), 0);
    ASSERT_EQ(result->buffs_size(), 1);
    EXPECT_EQ(result->buffs(0).id(), 24);
}

TEST_F(Hits, ByRammingWeighBothTanks) {
    report->set_weapon_type(static_cast<std::int32_t>(WeaponType::Collision));
    Pb::UnderAttackPacket other;
    // The other report describes the same crash from the attacker's side, so this is the side of
    // the attacker's tank that was struck.
    other.mutable_attack_info()->set_armor_direction(static_cast<std::int32_t>(ArmorDirection::Back));
    const auto ram = [&](float speed) {
        other.mutable_attack_info()->mutable_velocity()->set_x(speed);
        // With the victim standing still, the speed of the crash is the other's alone.
        Info().mutable_velocity()->set_x(0);
        const Ptr<Pb::DamagePacket> result = Resolve({0.5}, &other);
        std::vector<std::int32_t> damages{result->damage()};
        for (const Pb::PbModuleDamage& entry : result->module_damages())
            damages.push_back(entry.damage());
        return damages;
    };
    // Back 25 against front 100: a fifth of weight 16, so 20 * sqrt(3.2) / 2 and sqrt(20 * 3.2) / 1.5.
    EXPECT_THAT(ram(20), ElementsAre(18, 5, 5));
    // By the formula this would still do 1.9 * sqrt(3.2) / 2 = 1.7, so slow crashes are cut off by
    // a limit. The entries remain, with zeros.
    EXPECT_THAT(ram(1.9f), ElementsAre(0, 0, 0));
    // The share of the weight is 25 / (25 + 100). With both armours at 0 the divisor would be 0
    // too, and the result has to be no damage.
    attacker.Tank->Hull->OverridedProperty(TankPropertyId::BackArmor, 0);
    victim.Tank->Hull->OverridedProperty(TankPropertyId::FrontArmor, 0);
    EXPECT_THAT(ram(20), ElementsAre(0, 0, 0));
    EXPECT_FALSE(Resolve({0.5})); // without the other report
}

// The first hit, by the other side, is the one that UnderHitTimes counts; neither a mate's shell
// nor a crash adds to it.
TEST_F(Hits, OnBuildingsCountFromTheOtherSideOnly) {
    victim.Tank->TankPrototype = BaseConfigManager::Instance()->GetTank(2901);
    ASSERT_TRUE(victim.IsBuilder());
    EXPECT_TRUE(Resolve({0.5}));
    attacker.Alliance = 2;
    EXPECT_FALSE(Resolve({0.5}));
    attacker.Alliance = 1;
    report->set_weapon_type(static_cast<std::int32_t>(WeaponType::Collision));
    EXPECT_FALSE(Resolve({0.5}));
    EXPECT_EQ(victim.Tank->UnderHitTimes, 1);
}

// The packet carries running totals, anger() for the attacker and other_params for the victim. The
// attacker's goes from 20 to 40 with the second hit, while the victim starts at 20.
TEST_F(Hits, MakeAngry) {
    attacker.RequiredAnger = 50;
    EXPECT_EQ(Resolve({0.5})->anger(), 20); // 100 of 1000, twice
    victim.RequiredAnger = 50;
    victim.AddBuff([&] {
        Pb::PbBuff buff;
        buff.set_id(static_cast<std::int32_t>(BuffId::BuffAddAngerSpeed));
        buff.set_expired_at(-1);
        return buff;
    }());
    const Ptr<Pb::DamagePacket> result = Resolve({0.5});
    EXPECT_EQ(result->anger(), 40);
    EXPECT_THAT(result->other_params(), ElementsAre(20));
    // Each side's anger counts by itself: the attacker's may be full, and an NPC has none.
    attacker.Anger = 50;
    EXPECT_THAT(Resolve({0.5})->other_params(), ElementsAre(40));
    EXPECT_EQ(attacker.Anger, 50);
    // Both start from zero again, so the 20 below is the gain of one hit and the attacker's 0
    // shows that he got none.
    victim.Anger = attacker.Anger = 0;
    attacker.IsNpc = true;
    EXPECT_THAT(Resolve({0.5})->other_params(), ElementsAre(20));
    EXPECT_EQ(attacker.Anger, 0);
}

// The factor is 1 - distance / radius, but not below a floor: 1 - 9 / 10 = 0.1 becomes 0.2. A
// calculator of its own, without Init, has no such floor at 0.1. A radius that can't be divided
// by, or a distance that is no number, also gives the floor.
TEST_F(Hits, LoseForceWithTheDistance) {
    EXPECT_EQ(calculator.GetRangeFactor(0, 10), 1);
    EXPECT_EQ(calculator.GetRangeFactor(5, 10), 0.5f);
    EXPECT_EQ(calculator.GetRangeFactor(9, 10), 0.2f);
    EXPECT_FLOAT_EQ(BattleCalculator().GetRangeFactor(9, 10), 0.1f);
    for (const float radius : {0.0f, -1.0f, std::nanf("")})
        EXPECT_EQ(calculator.GetRangeFactor(0, radius), 0.2f);
    EXPECT_EQ(calculator.GetRangeFactor(std::nanf(""), 10), 0.2f);
}

// Each option in turn has one value too few. Init must log that and throw instead of going on with
// half the parameters.
TEST(DamageOptions, ThatAreBrokenStopTheStart) {
    GameTables tables;
    for (const char* change : {"keyname = 'collision_damage_params'", "keyname = 'kinetic_damage_params'"}) {
        tables.Change(std::string("UPDATE common_string_options SET value = '[2]' WHERE ") + change);
        tables.Load();
        const Engine::LogCapture log;
        EXPECT_THROW(BattleCalculator().Init(), std::exception);
        EXPECT_TRUE(log.Contains("Init Battle Calculator:"));
        // Finds the row by its broken value, so in the next round the other option is the only
        // broken one.
        tables.Change("UPDATE common_string_options SET value = '[2, 10]' WHERE value = '[2]'");
    }
}

// A report waits for its mirror image, with attacker and victim swapped. Both players must match,
// so reports that share just one of them don't pair.
TEST(Collisions, ArePairedWithinTheirTime) {
    const auto report = [](std::int64_t attacker, std::int64_t victim) {
        const Ptr<Pb::UnderAttackPacket> made = MakePtr<Pb::UnderAttackPacket>();
        made->set_attack_player_id(attacker);
        made->set_under_attack_player_id(victim);
        return made;
    };
    CollisionManager manager;
    const auto first = report(2, 1), second = report(1, 2);
    EXPECT_FALSE(manager.GetCachedPkg(first, 1000));
    EXPECT_FALSE(manager.GetCachedPkg(report(2, 1), 1000)); // the same direction
    EXPECT_FALSE(manager.GetCachedPkg(report(1, 3), 1000)); // somebody else's
    EXPECT_FALSE(manager.GetCachedPkg(report(3, 2), 1000));
    // 1500 ms after the first report is still in time. It is the very first object that comes
    // back, so the second report in the same direction hasn't replaced it.
    EXPECT_EQ(manager.GetCachedPkg(second, 2500), first);
    EXPECT_FALSE(manager.GetCachedPkg(second, 2501)); // the other one is too old by now
    EXPECT_EQ(manager.GetCachedPkg(first, 2600), second);
    // Asked again at the same moment, nothing is found: a report is used up once it has been
    // paired.
    EXPECT_FALSE(manager.GetCachedPkg(first, 2600));
}

} // namespace
