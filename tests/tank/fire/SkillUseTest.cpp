/*
 * Uses skills through the fire controller of player 1's tank and checks what is asked of the
 * battle server and which tips the player gets. Two watched calls fill the lists asked and tips.
 * Use empties asked each time, while tips adds up over a test, so its size at the end is the
 * number of refusals the player was told of. UseSkill still returns 0 when a target is missing;
 * too little anger gives another value.
 */
#include <gmock/gmock.h>

#include "engine/draw/Camera.h"
#include "rules/SkillManager.h"
#include "tank/fire/fixture/FireField.h"
#include "tank/hits/TankLockController.h"

using namespace Engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Asked {
    std::int32_t skill;
    std::vector<std::int64_t> parameters;
    bool operator==(const Asked&) const = default;
};
// GoogleTest finds this function by argument-dependent lookup, so it has to stay in the namespace
// of Asked.
void PrintTo(const Asked& asked, std::ostream* out) {
    *out << asked.skill << ": " << testing::PrintToString(asked.parameters);
}

// The skills of all tanks, ready for use in that of player 1. Tank 2 stands in sight, tank 3 behind a house.
class SkillUse : public FireField {
protected:
    SkillUse() {
        // The house stands at x 50, z 50, halfway between the origin and tank 3 at 100, 100, and
        // leaves the line to tank 2 at 0, 60 free.
        AddBox(world, "Building", {50, 5, 50}, {20, 20, 2});
        for (const auto& [id, place] : {std::pair(2, Vector3(0, 0, 60)), {3, {100, 0, 100}}})
            AddTank(id, 2, place);
        const auto missiles = MakePtr<TankGunModule>(
            tank->TankObject()->MainWeapon()->Prototype.As<TankComponentPrototype>(), 100, true);
        missiles->WeaponId = 2201011;
        missiles->OverridedProperty(TankPropertyId::GunType, 14);
        tank->TankObject()->AddWeapon(missiles);
        watch.On("Client.Battle.BattleManager", "ReleaseSkillReq", [this](void*, void* const* arguments) {
            asked.push_back(
                {Argument<std::int32_t>(arguments, 1), Argument<std::vector<std::int64_t>>(arguments, 2)});
        });
        watch.On("Client.UI.Battle.BattleTipsManager", "AddBattleTipsInQuene",
                 [this](void*, void* const* arguments) {
                     tips.push_back(Argument<std::vector<Value>>(arguments, 1).at(0).As<std::string>());
                 });
    }
    // Anger is filled up before each use, so that a lack of it holds no skill back. The 0 expected
    // here doesn't mean that a request went out: that shows in the returned list, which is empty
    // when the skill found no target.
    std::vector<Asked> Use(std::int32_t id) {
        const Ptr<Skill> skill = MakePtr<Skill>(1, id, 1, 1);
        tank->Player()->SetAnger(100);
        EXPECT_EQ(fire->UseSkill(skill), 0);
        return std::exchange(asked, {});
    }

    void MakeInvincible(const GameTank& other) const {
        Pb::PbBuff buff;
        buff.set_id(static_cast<int>(BuffId::BuffInvincible));
        buff.set_expired_at(clock.UtcMilliseconds() + 10'000);
        other.Player()->AddBuff(buff);
    }

    CallWatch watch;
    std::vector<Asked> asked;
    std::vector<std::string> tips;
};

} // namespace

TEST_F(SkillUse, EachKindOfSkillTellsTheServerWhatItNeeds) {
    const std::int64_t first = tank->TankObject()->InitMainWeaponId;
    EXPECT_THAT(Use(200001), ElementsAre(Asked{200001, {}}));
    EXPECT_THAT(Use(200302), ElementsAre(Asked{200302, {2}})); // dazzles whom it sees
    EXPECT_THAT(Use(200303), ElementsAre(Asked{200303, {2003031}}));
    const auto second = MakePtr<TankGunModule>(
        tank->TankObject()->MainWeapon()->Prototype.As<TankComponentPrototype>(), 100, true);
    second->WeaponId = 2003031;
    // The mounted gun decides which id is sent: with 2003031 mounted, the same skill asks for the
    // first gun instead.
    tank->TankObject()->AddModule(second);
    EXPECT_THAT(Use(200303), ElementsAre(Asked{200303, {first}})); // back to the first gun
    EXPECT_THAT(Use(210101), ElementsAre(Asked{210101, {0, 220, 0, 0, 0, 0}}));
    EXPECT_THAT(tips, IsEmpty());
}

TEST_F(SkillUse, ASkillWithoutATargetIsNotAskedForAndThePlayerHearsWhy) {
    EXPECT_THAT(Use(220101), IsEmpty());
    fire->MissileTargetIds = {2};
    EXPECT_THAT(Use(220101), ElementsAre(Asked{220101, {}}));

    tank->GetObject()->Add<TankLockController>();
    EXPECT_THAT(Use(230302), IsEmpty());
    // This wall at z 30 hides tank 2 at z 60, so nobody is left in sight to be dazzled.
    AddBox(world, "Building", {0, 5, 30}, {20, 20, 2});
    EXPECT_THAT(Use(200302), IsEmpty());

    Pb::PbBuff dazzled;
    dazzled.set_id(static_cast<int>(BuffId::DebuffLaserBlinding));
    dazzled.set_expired_at(clock.UtcMilliseconds() + 10'000);
    tank->Player()->AddBuff(dazzled);
    EXPECT_THAT(Use(200001), IsEmpty());
    EXPECT_EQ(tips.size(), 4);
}

TEST_F(SkillUse, NobodyIsDazzledInVain) {
    tank->Player()->Skills->AddSkill(1, 200302, 1, 2);
    const Ref<GameTank> enemy = battle->GetTank(2);
    const auto dazzled = [&] { return !Use(200302).empty(); };
    EXPECT_TRUE(dazzled());
    enemy->Player()->IsNpc = true; // a boss
    EXPECT_FALSE(dazzled());
    enemy->Player()->IsNpc = false;

    // The reach of the skill ends somewhere between 199 and 202.
    enemy->GetObject()->SetPosition({0, 0, 199});
    EXPECT_TRUE(dazzled());
    enemy->GetObject()->SetPosition({0, 0, 202});
    EXPECT_FALSE(dazzled());
    enemy->GetObject()->SetPosition({0, 0, 60});

    MakeInvincible(*enemy);
    EXPECT_FALSE(dazzled());
    enemy->Player()->RemoveBuff(BuffId::BuffInvincible, 0);
    EXPECT_TRUE(dazzled());
    enemy->TankObject()->SetHealth(0, 0);
    EXPECT_FALSE(dazzled());
    // One tip for each refusal: the boss, the distance, the invincible and the destroyed enemy.
    EXPECT_THAT(tips, testing::SizeIs(4));
}

TEST_F(SkillUse, AWeakSideIsLookedForAtEnemiesWhoHaveOne) {
    const Ref<Object> eye = world.Create("camera");
    const Ref<ShownTank> friendly = AddTank(4, 1, {0, 0, 30});
    world.Together([&] {
        eye->SetTag("MainCamera");
        eye->SetPosition({0, 4, -10});
        eye->Add<Camera>();
        tank->GetObject()->Add<TankLockController>();
    });
    // Bound by reference, so it follows the lock as the camera turns; a copy would keep showing
    // the state from before the first look.
    const auto& locked = tank->Get<TankLockController>()->LockTank();
    const auto lookAt = [&](const Ref<GameTank>& other) {
        other.As<ShownTank>()->Spoted(true);
        eye->SetRotation(LookRotation(other->Center() - eye->Position()));
        world.Step();
        EXPECT_EQ(locked, other);
    };
    lookAt(friendly);
    EXPECT_THAT(Use(230302), IsEmpty());
    // Both tanks stand straight ahead of the camera, at z 30 and z 60, so the nearer one is put
    // away before the enemy is looked at.
    friendly->GetObject()->SetActive(false);
    const Ref<GameTank> enemy = battle->GetTank(2);
    lookAt(enemy);
    EXPECT_THAT(Use(230302), ElementsAre(Asked{230302, {2}}));
    MakeInvincible(*enemy);
    EXPECT_THAT(Use(230302), IsEmpty());
    EXPECT_THAT(tips, testing::SizeIs(2));
}

TEST_F(SkillUse, WhatTheRulesRefuseIsNotAskedFor) {
    // This doesn't go through Use, which would fill the anger up and expect a 0.
    const Ptr<Skill> skill = MakePtr<Skill>(1, 200001, 1, 1);
    tank->Player()->SetAnger(0);
    EXPECT_NE(fire->UseSkill(skill), 0);
    EXPECT_THAT(asked, IsEmpty());
}
