/*
 * Sets up small battles, gives a tank the weapon of a skill and measures what leaves it: times,
 * distances, barrel angles and targets, mostly read from the arguments of watched calls. Shots
 * start either at the fire controller or through effects, the handler of reported skills, whose
 * input Numbers packs. After that the field has to run, since volleys, turning barrels and reloads
 * take time. The last tests cover swapping the main weapon and shortening a reload.
 */
#include <gmock/gmock.h>

#include "battle/buffs/ClientEffctHandler.h"
#include "battle/buffs/ClientEffectCondHandler.h"
#include "data/records/ErrorCode.h"
#include "fixtures/BattleFieldTest.h"
#include "tank/fire/SkillWeaponCannon.h"
#include "tank/fire/SkillWeaponLauncher.h"
#include "tank/fire/TankAIFireController.h"
#include "tank/fire/fixture/CallWatch.h"
#include "tank/hits/TankLockController.h"

using namespace Engine;
using namespace Client::Tank;
using testing::ElementsAre;

namespace {

using Id = TankPropertyId;

class SkillWeapons : public BattleFieldTest {
protected:
    // A tank whose skill weapon is chosen.
    Ref<GameTank> Equip(BattleField& field, std::int32_t skill, std::int32_t weapon) {
        const auto tank = field.Place(1, {300, 0, 300});
        field.Run(1);
        tank->TankObject()->AddWeapon(
            MakePtr<TankGunModule>(BaseConfigManager::Instance()->GetComponent(weapon), 100, true));
        tank->FireCtrl()->SwitchToSkillWeapon(MakePtr<Skill>(1, skill, 1, 1));
        return tank;
    }
    // Both lists get the same numbers. DParams has to be filled first, since the move into Params
    // leaves nothing to copy.
    static EffectParams Numbers(std::vector<float> numbers) {
        EffectParams parameters;
        parameters.DParams.assign(numbers.begin(), numbers.end());
        parameters.Params = std::move(numbers);
        return parameters;
    }

    Client::Battle::ClientEffctHandler effects;
};

} // namespace

TEST_F(SkillWeapons, RocketsLeaveInPairsUntilTheirTankIsLost) {
    BattleField field({{1, 1, 2601}});
    const auto tank = Equip(field, 260101, 2601011);
    std::vector<double> times;
    CallWatch watch;
    watch.On("Client.Tank.LauncherBase", "LaunchProjectile",
             [&](void*, void* const*) { times.push_back(field.world.Time()); });
    const double start = field.world.Time();
    effects.LaunchWeapon(*tank->Player(), Numbers({2601011}));
    field.Run(0.6f); // a quarter of a second between two pairs
    ASSERT_EQ(times.size(), 6);
    // i / 2 is a whole-number division, so shots 0 to 5 are expected at 0, 0, 0.25, 0.25, 0.5 and
    // 0.5 seconds; 0.07 allows for the length of a time step.
    for (std::size_t i = 0; i < times.size(); ++i)
        EXPECT_NEAR(times[i] - start, 0.25 * static_cast<double>(i / 2), 0.07);
    tank->TankObject()->SetHealth(0, 0);
    field.Run(2);
    EXPECT_EQ(times.size(), 6);

    tank->TankObject()->SetHealth(tank->TankObject()->MaxHealth(), 0);
    tank->TankObject()->Destroyed = false;
    effects.LaunchWeapon(*tank->Player(), Numbers({2601011}));
    field.Run(3);
    // The second launch gives 12 shots, six pairs, and not just the six that the interrupted
    // volley still owed.
    EXPECT_EQ(times.size(), 6 + 12) << "the next volley is a whole one";
}

TEST_F(SkillWeapons, ABallisticMissileLandsNoNearerThanItCan) {
    BattleField field({{1, 1, 2502}});
    const auto tank = Equip(field, 250201, 2502011);
    tank->FireCtrl()->CannonSkillWeapon()->BulletVel = 100;
    field.Run(5);
    float distance = 0;
    CallWatch watch;
    watch.On("Client.Battle.VLCreater", "CreateBallisticMissile", [&](void*, void* const* arguments) {
        // Measured from where the missile starts to the point it is sent to. The target is set 60
        // ahead, but with the barrel raised by 30 degrees the missile is sent 110.46 away.
        distance = glm::distance(Argument<Vector3>(arguments, 0), Argument<Vector3>(arguments, 7));
    });
    const auto gun = tank->FireCtrl()->CannonSkillWeapon();
    gun->GetObject()->SetEuler({-30, 0, 0});
    tank->FireCtrl()->TargetPosition(gun->WeaponPoint()->Position() + Vector3(0, 0, 60));
    tank->FireCtrl()->FireSkillWeapon(2502011);
    EXPECT_NEAR(distance, 110.46f, 0.1f);
}

TEST_F(SkillWeapons, AnAntiTankMissileIsRaisedWithTheDistance) {
    BattleField field({{1, 1, 2000}, {2, 2, 2000}});
    const auto tank = Equip(field, 200001, 303501);
    const auto barrel = tank->GetObject()->GetInChildren<SkillWeaponCannon>();
    const auto target = field.Place(2, {300, 0, 350});
    tank->Get<TankLockController>()->SetEnabled(false); // it would choose other targets
    tank->FireCtrl()->MissileTargetIds = {2};
    // The high turning speed lets the barrel reach its angle within the 0.2 seconds of each case,
    // and the kinematic target stays where it is put.
    barrel->Speed_Mag = 1000;
    target->Rigid()->SetKinematic(true);
    for (const auto& [distance, angle] : {std::pair(50.0f, 17.5f), {150.0f, 35.0f}}) {
        // Puts the target's centre, not its origin, at the wanted distance from the barrel.
        target->GetObject()->SetPosition(barrel->GetObject()->Position() + Vector3(0, 0, distance) +
                                         target->GetObject()->Position() - target->Center());
        field.Run(0.2f);
        // A raised barrel has a negative x angle. DeltaAngle folds a value such as 342.5 into
        // -17.5, and the minus sign makes it 17.5. Three times the distance gives only twice the
        // angle, 35.
        EXPECT_NEAR(-DeltaAngle(0, barrel->GetObject()->Euler().x), angle, 0.5f) << distance;
    }
}

TEST_F(SkillWeapons, TheBossHasAGuidedMissileAndMachineGunsAroundIt) {
    BattleField field({{1, 1, 2000}, {2, 2, 2000}});
    const auto enemy = field.Place(1, {300, 0, 340});
    const auto boss = field.Summon(2801, 2, {300, 0, 300});
    field.Run(1);
    const auto fire = boss->FireCtrl().As<TankAIFireController>();
    std::vector<std::int32_t> shots;
    std::int64_t chased = 0;
    CallWatch watch;
    watch.On("Client.Battle.VLCreater", "CreateProjectile",
             [&](void*, void* const* arguments) { shots.push_back(Argument<std::int32_t>(arguments, 5)); });
    watch.On("Client.Battle.VLCreater", "CreateMissile",
             [&](void*, void* const* arguments) { chased = Argument<std::int64_t>(arguments, 8); });

    fire->MissileTargetIds = {1};
    fire->SwitchToSkillWeapon(fire->GetMainActiveSkill());
    fire->FireSkillWeapon(2801011);
    EXPECT_EQ(chased, 1);
    field.Run(0.1f);
    // After its one missile the controller is back at the main weapon without being told to
    // switch.
    EXPECT_TRUE(fire->IsMainWeapon());

    fire->SpecifiedTargetSkillWeaponTarget({enemy}, WeaponType::MachineGun);
    fire->SwitchToSkillWeapon(fire->GetSecondaryActiveSkill());
    fire->FireSkillWeapon(2801021);
    field.Run(2);
    const auto before = shots.size();
    // The Each matcher would also accept an empty list, so the number of shots is checked as well.
    EXPECT_GT(before, 10u);
    EXPECT_THAT(shots, testing::Each(2801021));
    fire->UnsetSkillWeaponTarget(WeaponType::MachineGun);
    field.Run(1);
    // Taking the target away stops guns that made more than ten shots in two seconds; up to two
    // more may still follow.
    EXPECT_LE(shots.size(), before + 2);
}

// --- what the client does when the battle server reports a skill

TEST_F(SkillWeapons, AReportedSkillSwapsTheMainWeaponAndBack) {
    BattleField field({{1, 1, 2003}});
    const auto tank = Equip(field, 200303, 2003031);
    EXPECT_FALSE(effects.ChangeMainWeapon(*tank->Player(), Numbers({77})));
    EXPECT_TRUE(effects.ChangeMainWeapon(*tank->Player(), Numbers({2003031})));
    EXPECT_TRUE(tank->FireCtrl()->MainWeapon->IsSecondary());
    // The report names the same weapon both times, so it works as a toggle: handling one report
    // twice would undo the swap.
    EXPECT_TRUE(effects.ChangeMainWeapon(*tank->Player(), Numbers({2003031})));
    EXPECT_FALSE(tank->FireCtrl()->MainWeapon->IsSecondary());
}

TEST_F(SkillWeapons, AGunCanBeLoadedQuickerOnlyWhileItIsLoaded) {
    Client::Battle::ClientEffectCondHandler conditions;
    {
        // The inner block ends this battle before the next one is set up.
        BattleField field({{1, 1, 2101}}); // loads shell by shell
        const auto tank = field.Place(1, {300, 0, 300});
        field.Run(1);
        EXPECT_FALSE(conditions.CheckCondition_9(*tank->Player(), {}));
        ASSERT_TRUE(tank->FireCtrl()->MainWeapon->Fire());
        EXPECT_TRUE(conditions.CheckCondition_9(*tank->Player(), {}));
    }
    BattleField field({{1, 1, 2000}});
    const auto tank = field.Place(1, {300, 0, 300});
    field.battle->GameStart = true;
    field.Run(1);
    // Cleared because the refusal in the block above may have left a code; what is found below
    // must come from the next call.
    conditions.ErrCode = 0;
    EXPECT_FALSE(conditions.CheckCondition_9(*tank->Player(), {}));
    EXPECT_EQ(conditions.ErrCode, ErrorCode::ErrSkillNotLoading);
    const auto& gun = tank->FireCtrl()->MainWeapon;
    ASSERT_TRUE(gun->Fire());
    EXPECT_TRUE(conditions.CheckCondition_9(*tank->Player(), {}));
    const float rest = gun->RestReloadTime();
    effects.ImmediateLoading(*tank->Player(), Numbers({2}));
    EXPECT_NEAR(gun->RestReloadTime(), rest - 2, 0.01f);

    const auto barrel = tank->GetObject()->GetInChildren<Cannon_Vertical_CS>();
    const float before = barrel->Accuracy;
    effects.Sniper(*tank->Player(), Numbers({0, -0.2f})); // a fifth less
    EXPECT_NEAR(barrel->Accuracy, before * 0.8f, 0.001f);
}
