/*
 * Checks what the buff handlers do to a tank: change properties, repair modules, take or give
 * health and anger, and alter the damage of a hit. Most tests go through AddBuff and RemoveBuff on
 * a player, so they see the effect and its end. Periodic buffs and those that act on hits are
 * tested by calling their handler directly with chosen times. The values come in a plain list of
 * floats whose layout depends on the buff, and a list that is too short must have no effect.
 */
#include "fixtures/BattleRecords.h"
#include "fixtures/SmallBattle.h"
#include "rules/buffs/BuffIdAttribute.h"
#include "rules/buffs/HealthBuffs.h"

using testing::ElementsAre;

namespace {

using Id = TankPropertyId;

class BuffRules : public SmallBattle {
protected:
    // The turret is reached through its own pointer, the other parts by their module number.
    float Property(std::int32_t part, std::int32_t id) const {
        return part == 33 ? one.Tank->Turret->GetProperty(id)
                          : one.Tank->GetModule(static_cast<ModuleType>(part))->GetProperty(id);
    }
    // Runs one periodic update, late by so many ms.
    void Update(BuffId id, std::vector<float> data, std::int64_t late = 0) {
        Pb::PbBuff buff = MakeBuff(id, std::move(data));
        buff.set_update_at(5000);
        // The handler is started before it is updated, as in play. The damage is kept in the buff,
        // which ends with this function, so it is copied out.
        Buff active(buff, &one);
        active.Handler()->OnStart(active, 4000);
        active.Handler()->OnUpdate(active, 5000 + late);
        damage = active.Damage;
    }

    int damage = 0;
};

// The properties start at 100. One tank serves all cases, so a buff that left something behind
// would also spoil the cases after it.
TEST_F(BuffRules, ChangePropertiesWhileTheBuffLasts) {
    struct Change {
        std::int32_t part, id;
        float value; // of 100
    };
    struct Case {
        int id;
        // Many lists hold pairs of a kind and an amount. Kind 0 adds a share (-0.1 makes 90), kind
        // 1 adds the amount itself (5 makes 105), and kind 2 replaces the value (300 makes 300).
        // Other lists hold bare shares, and some start with the number of a part.
        std::vector<float> data;
        std::vector<Change> changes;
    };
    constexpr int kTank = 30, kTurret = 33, kGun = 34, kEngine = 35, kLeft = 44, kRight = 45;
    // Three pairs, one for each property in hidden, with different amounts so that a mix-up would
    // show.
    const std::vector<float> camouflage = {1, 1, 1, 2, 1, 3};
    const std::vector<Change> hidden = {{kTank, Id::StillInvisibility, 101},
                                        {kTank, Id::MovingInvisibility, 102},
                                        {kTank, Id::FirePenaltyInvisibility, 103}};
    for (const Case& c : {
             Case{9, {30, 4, 0, -0.5F}, {{kTank, Id::SpeedLimit, 50}}},
             Case{23, {0, -0.1F, 1, 7}, {{kTurret, Id::ViewRange, 90}, {kGun, Id::Accuracy, 107}}},
             Case{25, camouflage, hidden}, Case{1013, camouflage, hidden}, Case{1015, camouflage, hidden},
             Case{1004, {0.1F, 0.2F, 0.3F}, {{kGun, 52, 110}, {kGun, 53, 120}, {kGun, 54, 130}}},
             Case{1005, {1, 5}, {{kGun, Id::ShellDamage, 105}}},
             Case{1006,
                  {0.2F, 0.1F, 0.15F},
                  {{kEngine, 36, 120}, {kLeft, 5, 110}, {kRight, 5, 110}, {kTank, 4, 115}}},
             Case{1007, {-0.1F, 0.2F}, {{kGun, Id::AimTime, 90}, {kGun, Id::Accuracy, 120}}},
             Case{1009, {0, -0.1F}, {{kGun, Id::ReloadTime, 90}}},
             Case{1011, {1, 5}, {{kGun, Id::ExplosionRadius, 105}}},
             Case{1012, {0.1F, 0.2F}, {{kGun, Id::ShellSpeed, 110}, {kGun, Id::ShellDamage, 120}}},
             Case{1014, {2, 300}, {{kTurret, Id::ViewRange, 300}}}, // an override ends too
             Case{1017, {1, 5}, {{kGun, Id::AngerCoefficient, 105}}},
             Case{1500, {0.1F, 0.2F}, {{kGun, Id::ShellSpeed, 110}, {kGun, Id::Accuracy, 120}}},
             Case{1501, {1, 5}, {{kGun, 18, 105}, {kGun, 19, 105}, {kGun, 20, 105}}},
             Case{1502, {0.1F, 0.2F}, {{kGun, Id::ShellDamage, 110}, {kGun, Id::HitChance, 120}}},
             Case{1504, {33, 1, 5}, {{kTurret, Id::TraverseSpeed, 105}}},
             Case{1504, {31, 1, 5}, {{kTurret, Id::TraverseSpeed, 100}}},
             Case{1505, {1, 5}, {{kLeft, Id::RepaireSpeed, 105}, {kRight, Id::RepaireSpeed, 105}}},
             Case{1506, {1, 5, 0, 0.1F}, {{kTank, Id::SpeedLimit, 105}, {kTank, Id::AccelerationTime, 110}}},
             Case{1507, {1, 5}, {{kGun, Id::Accuracy, 105}}}, Case{1510, {1, 5}, {{kGun, Id::Accuracy, 105}}},
             Case{1508, {1, 5, 0, 0.1F}, {{kGun, Id::ReloadTime, 105}, {kGun, Id::FireRate, 110}}},
             Case{1509, {1, 5, 0, 0.1F}, {{kTank, Id::SpeedLimit, 105}, {kTank, Id::StillInvisibility, 110}}},
             // A part that it doesn't have, then the engine, then half a change.
             Case{1511, {99, 4, 1, 5, 35, 36, 2, 7, 35, 5, 1}, {{kEngine, 36, 7}, {kEngine, 5, 100}}},
             Case{1022, {35, 36, 1}, {{kEngine, 36, 100}}},
             Case{1508, {1, 5}, {{kGun, Id::ReloadTime, 100}}}, // too short
         }) {
        SCOPED_TRACE(c.id);
        const auto id = static_cast<BuffId>(c.id);
        // Even a buff whose values are too few is accepted; it just changes nothing.
        EXPECT_TRUE(one.AddBuff(MakeBuff(id, c.data)));
        for (const Change& change : c.changes)
            EXPECT_FLOAT_EQ(Property(change.part, change.id), change.value)
                << change.part << " " << change.id;
        one.RemoveBuff(id, 0);
        for (const Change& change : c.changes)
            EXPECT_FLOAT_EQ(Property(change.part, change.id), 100) << change.part << " " << change.id;
    }
}

// The module stays broken while the buff lasts and gets its full 100 points back when the buff
// goes. Buffs 1 and 9 both repair module 44, and 2 and 10 both repair 45.
TEST_F(BuffRules, RepairWhatWasBrokenWhenItEnds) {
    for (const auto& [id, module] :
         {std::pair(1, 44), {2, 45}, {3, 34}, {4, 35}, {6, 41}, {7, 42}, {8, 43}, {9, 44}, {10, 45}}) {
        BaseObject& broken = *one.Tank->GetModule(static_cast<ModuleType>(module));
        broken.SetHealth(0, 1);
        one.AddBuff(MakeBuff(static_cast<BuffId>(id), {}));
        EXPECT_TRUE(broken.Destroyed);
        one.RemoveBuff(static_cast<BuffId>(id), 2);
        EXPECT_FALSE(broken.Destroyed) << id;
        EXPECT_EQ(broken.Health, 100);
    }
    // Ammunition is the exception: the end of its buff repairs nothing.
    one.Tank->HullAmmobays()->SetHealth(0, 1);
    one.AddBuff(MakeBuff(BuffId::DebuffAmmobaysBreakdown, {}));
    one.RemoveBuff(BuffId::DebuffAmmobaysBreakdown, 2);
    EXPECT_TRUE(one.Tank->HullAmmobays()->Destroyed);
}

// The values are the damage and the period. An update that is 2100 ms late also covers the periods
// due at 6000 and 7000, so 3 * 20 = 60 are taken. From a health of 40 only 39 go, as the last
// point stays. A period of 0 counts once, and without a period nothing happens.
TEST_F(BuffRules, TakeHealthForEveryPeriod) {
    struct Case {
        int health;
        std::vector<float> data;
        std::int64_t late;
        int damage;
    };
    for (const Case& c :
         {Case{1000, {20, 1000}, 0, 20}, Case{1000, {20, 1000}, 2100, 60}, Case{40, {20, 1000}, 2100, 39},
          Case{1000, {20, 0}, 2100, 20}, Case{1000, {20}, 0, 0}}) {
        one.Tank->Health = c.health;
        Update(BuffId::DebuffFire, c.data, c.late);
        EXPECT_EQ(damage, c.damage) << c.health << " " << c.late;
        EXPECT_EQ(one.Tank->Health, c.health - c.damage);
    }
    // Having the skill doesn't help while it isn't used: of 50 points 49 are still lost, and of 80
    // points 79. Only the active buff below brings the damage to 0.
    one.Skills->Invincibleskill = Teach(one, EffectPos::OnClick, EffectType::AddInvincible, {});
    for (const int health : {50, 80}) { // less than is taken, and just that
        one.Tank->Health = health;
        Update(BuffId::DebuffBloodLoss, {80, 1000});
        EXPECT_EQ(damage, health - 1);
    }
    one.Tank->Health = 50;
    one.AddBuff(MakeBuff(BuffId::BuffInvincible, {}));
    Update(BuffId::DebuffFire, {20, 1000});
    EXPECT_EQ(damage, 0);
}

// A share counts from the prototype's health: 0.1 * 1234 = 123, so 100 becomes 223. The limit is
// the tank's own 1000. Fractions are dropped for each period, since three times 50.7 gives 150 and
// not 152.
TEST_F(BuffRules, HealByTheirOwnAmount) {
    const Ptr<TankModulePrototype> prototype = MakePtr<TankModulePrototype>();
    prototype->AddProperty(Id::Health, 1234);
    one.Tank->Prototype = prototype;
    for (const auto& [data, late, health] : {std::tuple(std::vector<float>{0, 0.1F, 2000}, 0, 223),
                                             {{1, 50.7F, 1000}, 0, 150},
                                             {{1, 50.7F, 1000}, 2000, 250},
                                             {{1, 5000, 1000}, 0, 1000},
                                             {{1, 50}, 0, 100}}) {
        one.Tank->Health = 100;
        Update(BuffId::BuffIncrHealth, data, late);
        EXPECT_EQ(one.Tank->Health, health);
    }
    // Two tanks heal at once, by one handler.
    one.Tank->Health = two.Tank->Health = 100;
    // Both are started before either is updated. An amount kept in the common handler would be
    // overwritten by the second start, and the first tank would heal by 70 as well.
    Buff first(MakeBuff(BuffId::BuffRestoreHealth, {1, 10, 0}), &one);
    Buff second(MakeBuff(BuffId::BuffRestoreHealth, {1, 70, 0}), &two);
    for (Buff* const buff : {&first, &second})
        buff->Handler()->OnStart(*buff, 0);
    for (Buff* const buff : {&first, &second})
        buff->Handler()->OnUpdate(*buff, 0);
    EXPECT_EQ(one.Tank->Health, 110);
    EXPECT_EQ(two.Tank->Health, 170);
}

// The one part number 32 reaches both suspensions. Their health rises along with its maximum, 100
// * 1.5 = 150, and the end of the buff takes nothing back.
TEST_F(BuffRules, StrengthenModulesForGood) {
    one.AddBuff(MakeBuff(BuffId::BeginBuffIncrModuleHealth, {0, 0.5F, 32}));
    one.RemoveBuff(BuffId::BeginBuffIncrModuleHealth, 1);
    for (const auto& side : {one.Tank->LeftSuspension(), one.Tank->RightSuspension()}) {
        EXPECT_EQ(side->MaxHealth(), 150);
        EXPECT_EQ(side->Health, 150);
    }
}

// The effects add up on the same hit. First 100 loses 30 percent; then part 0 halves the damage of
// both modules, to 20 and 5; then the engine alone gets 3 more.
TEST_F(BuffRules, ChangeTheDamageOfHits) {
    const auto act = [&](BuffId id, std::vector<float> data) {
        Buff buff(MakeBuff(id, std::move(data)), &one);
        return buff.Handler()->OnEffect(buff, 0);
    };
    EXPECT_FALSE(act(BuffId::AirdropDefense, {0, -0.3F})) << "there is no hit";
    Hit(two, one);
    one.UnderDamage->set_damage(100);
    for (const auto& [module, damage] : {std::pair(35, 40), {44, 10}}) {
        Pb::PbModuleDamage& entry = *one.UnderDamage->add_module_damages();
        entry.set_module(module);
        entry.set_damage(damage);
    }
    EXPECT_TRUE(act(BuffId::AirdropDefense, {0, -0.3F}));
    EXPECT_EQ(one.UnderDamage->damage(), 70);
    EXPECT_TRUE(act(BuffId::BuffWaterProtect, {0, 0, -0.5F}));
    EXPECT_TRUE(act(BuffId::BuffWaterProtect, {35, 1, 3}));
    EXPECT_EQ(one.UnderDamage->module_damages(0).damage(), 23);
    EXPECT_EQ(one.UnderDamage->module_damages(1).damage(), 5);
    EXPECT_FALSE(act(BuffId::AirdropDefense, {0}));
    // Now the other tank is hit, so the buff's owner has nothing to act on.
    Hit(one, two);
    EXPECT_FALSE(act(BuffId::AirdropDefense, {0, -0.3F})) << "the hit is on somebody else";
}

// Buffs 3 and 22 are ended while 21 and 1004 stay, so invincibility clears some debuffs and not
// the whole list. 1503 is the invincibility itself.
TEST_F(BuffRules, EndDebuffsOfTheInvincible) {
    for (const int id : {3, 21, 22, 1004})
        one.AddBuff(MakeBuff(static_cast<BuffId>(id), {}));
    one.AddBuff(MakeBuff(BuffId::BuffInvincible, {}));
    std::vector<int> left;
    for (const auto& [id, buff] : one.HitBuffs())
        left.push_back(static_cast<int>(id));
    EXPECT_THAT(left, ElementsAre(21, 1004, 1503));
}

TEST_F(BuffRules, GiveAngerAsLongAsTheDroneLives) {
    constexpr std::int32_t kDrone = 1901;
    one.SlaveNpcs.push_back(MakePtr<BattlePlayer>(PlayerRecord(3, 1, kDrone)));
    // A manager of its own, so the test can hand it the times and needs no timer.
    BuffManager buffs(&one);
    Pb::PbBuff buff = MakeBuff(BuffId::BuffDrone, {3, 1000});
    buff.set_update_at(1'001'000);
    buffs.AddBuff(buff);
    buffs.OnUpdate(1'001'100);
    EXPECT_EQ(one.Anger, 3);
    // The next 3 points would be due at 1'002'000. With the drone gone they aren't given, and the
    // buff ends itself.
    one.SlaveNpcs[0]->Tank->SetHealth(0, 1);
    buffs.OnUpdate(1'002'100);
    EXPECT_EQ(one.Anger, 3);
    EXPECT_FALSE(buffs.HasBuff());
}

// The effect belongs to the mounted gun and not to the one that was in place when the buff began.
// A swap has to take it off the first gun and put it on the second, and the end of the buff must
// restore the second.
TEST_F(BuffRules, HoldForTheGunThatIsInUse) {
    const Ptr<TankGunModule> first = one.Tank->GetWeapon(1), second = one.Tank->GetWeapon(2);
    const std::pair<BuffId, std::vector<float>> cases[] = {
        {BuffId::BuffAccelerate, {0, -0.25f, 0, 0}},
        {BuffId::BuffIncrLoadingSpeed, {0, -0.25f}},
        {BuffId::BuffChangeProperty, {34, Id::ReloadTime, 0, -0.25f}}};
    for (const auto& [id, data] : cases) {
        SCOPED_TRACE(static_cast<int>(id));
        one.AddBuff(MakeBuff(id, data));
        EXPECT_EQ(first->GetProperty(Id::ReloadTime), 75);
        one.Tank->MountGun(second);
        EXPECT_EQ(first->GetProperty(Id::ReloadTime), 100);
        EXPECT_EQ(second->GetProperty(Id::ReloadTime), 75);
        one.RemoveBuff(id, 0);
        EXPECT_EQ(second->GetProperty(Id::ReloadTime), 100);
        // The next case starts with the first gun again.
        one.Tank->MountGun(first);
    }
}

// The buff is added for the first gun and ends while the second is in place. The first must be
// repaired all the same. The second is repaired only if it is broken as well; with 40 points it
// keeps them.
TEST_F(BuffRules, RepairAGunThatWasSwappedAwayBroken) {
    const Ptr<TankGunModule> first = one.Tank->GetWeapon(1), second = one.Tank->GetWeapon(2);
    for (const std::int32_t secondHealth : {40, 0}) {
        // The round before left the second gun in place.
        one.Tank->AddModule(first);
        first->SetHealth(0, 0);
        one.AddBuff(MakeBuff(BuffId::DebuffGunbreakdown, {}));
        one.Tank->AddModule(second);
        second->SetHealth(secondHealth, 0);
        one.RemoveBuff(BuffId::DebuffGunbreakdown, 0);
        EXPECT_EQ(first->Health, 100);
        EXPECT_EQ(second->Health, secondHealth == 0 ? 100 : 40) << "the one buff stands for both broken guns";
    }
    // The first gun breaks while it isn't mounted. A rebirth has to bring it back as the main
    // weapon, and whole.
    first->SetHealth(0, 0);
    one.Rebirth(0);
    EXPECT_EQ(one.Tank->MainWeapon(), first);
    EXPECT_FALSE(first->Destroyed);
}

} // namespace
