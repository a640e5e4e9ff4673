/*
 * Drives the fire controller, its launcher and the aiming line through network messages,
 * notifications and direct calls, and checks the shots, the calls caught by a watch, the logged
 * events and the pose of gun and turret. Property lists given to the gun add to those set before,
 * so later steps of a test still rest on earlier values. Reading the event log also empties it, so
 * a test may read it once just to clear it before the step it checks.
 */
#include <gmock/gmock.h>

#include "battle/field/SummonCirclePosRot.h"
#include "engine/physics/MeshCollider.h"
#include "tank/drive/TankDriveEngineController.h"
#include "tank/fire/LaunchArcRenderer.h"
#include "tank/fire/TankAmmobayBreakdownController.h"
#include "tank/fire/fixture/FireField.h"
#include "tank/hits/TankArmor.h"
#include "ui/helpers/ClientExtensions.h"

using namespace Engine;
using testing::Each;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using Id = TankPropertyId;

class FireControl : public FireField {
protected:
    // Wraps one value as the notification's argument. If none is given, an empty value is still
    // sent.
    static void Post(const char* event, const Value& argument = {}) {
        NotificationArgs args{argument};
        NotificationCenter::DefaultCenter().PostNotification(event, args);
    }
};

} // namespace

// --- shots of other clients

TEST_F(FireControl, ShotsOfOtherClientsAreMadeWhenTheyMakeSense) {
    const std::int64_t player = 1, owner = 9;
    const Vector3 place{1, 2, 3};
    const auto shoot = [&](std::int64_t who, std::int32_t weapon, const Vector3& from, const Quaternion& turn,
                           float speed, std::int32_t barrel) {
        // Shots add up over the test, so each call measures its own difference.
        const int before = Shots();
        tank->tno()->Execute(66, std::vector<Value>{who, weapon, from, turn, speed, owner, barrel, 4});
        return Shots() - before;
    };
    EXPECT_EQ(shoot(player, gunId, place, kNoRotation, 250, 0), 1);
    EXPECT_EQ(shoot(player, gunId, place, kNoRotation, 250, -7), 1); // any barrel will do
    EXPECT_EQ(shoot(player, gunId, place, kNoRotation, 250, 1 << 30), 1);
    EXPECT_EQ(shoot(5, gunId, place, kNoRotation, 250, 0), 0); // in another one's name
    EXPECT_EQ(shoot(player, 5, place, kNoRotation, 250, 0), 0);
    // From here the numbers themselves are unusable: a place of NaN, a rotation of zero length,
    // which can't be normalised, and an infinite speed. None of them may make a shot.
    EXPECT_EQ(shoot(player, gunId, Vector3(NAN), kNoRotation, 250, 0), 0);
    EXPECT_EQ(shoot(player, gunId, place, Quaternion(0, 0, 0, 0), 250, 0), 0);
    EXPECT_EQ(shoot(player, gunId, place, kNoRotation, INFINITY, 0), 0);

    const auto missile = [&](const Vector3& aim) {
        const int before = Shots();
        tank->tno()->Execute(
            70, std::vector<Value>{player, gunId, place, kNoRotation, 60.0f, owner, 0, 5, aim, 2L});
        return Shots() - before;
    };
    EXPECT_EQ(missile({0, 0, 50}), 1);
    EXPECT_EQ(missile({0, INFINITY, 50}), 0);
}

TEST_F(FireControl, AMissileGunFiresAtTheFirstTargetOrAtNobody) {
    SetGun({{Id::GunType, 2}, {Id::AmmoCapacity, 5}, {Id::LoadingType, 1}, {Id::LaunchType, 1}});
    std::vector<std::int64_t> targets;
    CallWatch watch;
    watch.On("Client.Tank.TankBaseFireController", "SendCreateMissile",
             [&](void*, void* const* arguments) { targets.push_back(Argument<std::int64_t>(arguments, 9)); });
    // With no target ids the missile still goes out, carrying 1, the first value expected below.
    // The next launch takes 2 from the head of the list, and index 1 gives 3. Index 2 is past the
    // end and sends nothing.
    launcher->LaunchWeapon(0);
    fire->MissileTargetIds = {2, 3};
    launcher->LaunchWeapon(0);
    launcher->LaunchMissile(Vector3(0), kNoRotation, 0, 1);
    launcher->LaunchMissile(Vector3(0), kNoRotation, 0, 2); // there is no third
    EXPECT_THAT(targets, ElementsAre(1, 2, 3));
    EXPECT_EQ(fire->MissileWeaponCount(), 1);
}

// --- a rocket's reach

TEST_F(FireControl, ARocketGunRisesNoHigherThanItsReachNeeds) {
    SetGun({{Id::GunType, 3}, {Id::ShellSpeed, 100}, {Id::AttackRange, 220}, {Id::MaxElevationArc, 50}});
    const float highest = -gun->AngleRange.x * kDegreesToRadians;
    // The reach of a shot is v² * sin(2a) / g. With v = 100 and g = 39.2, a reach of 220 needs
    // sin(2a) = 0.862, so a is about 29.8 degrees, well below the 50 the gun allows. Upward angles
    // are negative in AngleRange.
    EXPECT_NEAR(10'000 * std::sin(2 * highest) / 39.2f, 220, 0.1f);
    EXPECT_FLOAT_EQ(fire->AttackRange(), 220);
    SetGun({{Id::AttackRange, 300}}); // beyond what it can do
    // A reach of 300 would need a sine of 1.18, which no angle has, so the gun stops at 45
    // degrees, where it shoots farthest: 10'000 / 39.2, about 255.
    EXPECT_FLOAT_EQ(gun->AngleRange.x, -45);
    SetGun({{Id::GunType, 1}});
    // This type of gun is reckoned with 9.8 instead of 39.2, so the speed of 100, still set from
    // above, reaches about 1020.
    EXPECT_NEAR(fire->AttackRange(), 10'000 / 9.8f, 0.1f);
}

TEST_F(FireControl, TheHullTurnsAwayFromUnderRocketsWhileNobodySteers) {
    SetGun({{Id::GunType, 3},
            {Id::ShellSpeed, 100},
            {Id::AttackRange, 220},
            {Id::MaxElevationArc, 50},
            {Id::MinElevationArc, 10},
            {Id::TraverseSpeed, 40}});
    const auto drive = tank->GetObject()->Add<TankDriveEngineController>();
    // This point is about 68 degrees to the right of the front (the arctangent of 50 / 20), and
    // the -1 expected below turns the hull the other way.
    Aim({50, 0, 20});
    std::vector<float> turns;
    CallWatch watch;
    watch.On("Client.Tank.TankDriveEngineController", "UnsafeSetInputValues",
             [&](void*, void* const* arguments) { turns.push_back(Argument<float>(arguments, 0)); });
    watch.On("Client.Tank.TankDriveEngineController", "SetValues", [](void*, void* const*) {}); // no sticks
    Run(2);
    // Each also holds for an empty list, so that the hull turned at all has to be checked
    // separately.
    ASSERT_FALSE(turns.empty());
    EXPECT_THAT(turns, Each(-1)); // the turret is to the right
    turns.clear();
    drive->NoInput = false;
    Run(0.2f);
    EXPECT_THAT(turns, IsEmpty());

    // This gun can be lowered further over the front, so the hull mustn't turn its back to the enemy.
    drive->NoInput = true;
    SetGun({{Id::MinElevationArc, 0}, {Id::MinRearArc, 5}});
    Aim({50, -10, 20});
    Run(0.2f);
    EXPECT_THAT(turns, IsEmpty());
    // Nearly straight behind, about 174 degrees to the right. Now the front has to come round to
    // the target, hence the opposite sign.
    Aim({5, 0, -50});
    Run(5);
    EXPECT_THAT(turns, Each(1));
    EXPECT_FALSE(turns.empty());
}

// --- buttons

TEST_F(FireControl, ASkillWeaponIsChosenFirstAndTheFireButtonLeavesIt) {
    // Built from the main gun's prototype and then made to pass for the missile: the weapon number
    // ties it to the skill, which the assertion below confirms, and type 6 is what the controller
    // reports as an anti-tank missile.
    const auto missile = MakePtr<TankGunModule>(
        tank->TankObject()->MainWeapon()->Prototype.As<TankComponentPrototype>(), 100, true);
    missile->WeaponId = 303501;
    missile->OverridedProperty(Id::GunType, 6);
    tank->TankObject()->AddWeapon(missile);
    const Ptr<Skill> skill = MakePtr<Skill>(1, 200001, 1, 1);
    ASSERT_EQ(ClientExtensions::GetSkillWeaponId(*skill), 303501);

    int requests = 0;
    CallWatch watch;
    watch.On("Client.Tank.TankBaseFireController", "UseSkill", [&](void*, void* const*) { ++requests; });
    Post("OnWeaponSkillButtonClicked", skill);
    EXPECT_EQ(fire->CurrentWeaponType(), WeaponType::AntiTankMissile);
    EXPECT_EQ(requests, 0);
    Post("OnWeaponSkillButtonClicked", skill);
    EXPECT_EQ(requests, 1);

    Happened();
    Post("OnFireButtonClicked");
    EXPECT_THAT(Happened(), ElementsAre("ResetToMainWeapon"));
    EXPECT_TRUE(fire->IsMainWeapon());
    EXPECT_EQ(Shots(), 0);
}

TEST_F(FireControl, ASummonIsPlacedFirstAndAShotCallsItOff) {
    const Ptr<Skill> turretSkill = MakePtr<Skill>(1, 220102, 1, 2), drone = MakePtr<Skill>(1, 210101, 1, 1);
    std::vector<std::vector<std::int64_t>> places;
    CallWatch watch;
    watch.On("Client.Tank.TankBaseFireController", "UseSkill", [&](void*, void* const* arguments) {
        places.push_back(fire->CalculateSummonPosRotDataByType(
            ClientExtensions::GetSummonType(*Argument<Ptr<Skill>>(arguments, 0))));
    });
    Post("OnSummonSkillButtonClicked", turretSkill);
    EXPECT_THAT(Happened(), ElementsAre("PrepareSummonSkill true ?"));
    Post("OnFireButtonClicked");
    EXPECT_THAT(Happened(), testing::Contains("PrepareSummonSkill false"));
    EXPECT_THAT(places, IsEmpty());
    Post("OnSummonSkillButtonClicked", turretSkill);
    Happened();
    Post("BattleEnd");
    EXPECT_THAT(Happened(), testing::Contains("PrepareSummonSkill false"));

    SummonCirclePosRot::Pos = {4.35f, -0.5f, 7};
    SummonCirclePosRot::Rot = {0, 1.239f, 0};
    Post("OnSummonSkillButtonClicked", turretSkill);
    Post("OnSummonSkillButtonClicked", turretSkill);
    Post("OnSummonSkillButtonClicked", drone); // above the tank: no need to ask
    // Places are given in hundredths, cut off rather than rounded: 1.239 becomes 123. The two
    // presses for the turret make one entry, since the first one just prepares it. The drone needs
    // a single press and goes 2.2 above the tank, whatever the circle says.
    EXPECT_THAT(places, ElementsAre(ElementsAre(435, -50, 700, 0, 123, 0), ElementsAre(0, 220, 0, 0, 0, 0)));
}

// --- the end of a turret

TEST_F(FireControl, AnExplosionThrowsTheTurretOffAndARespawnBringsItBack) {
    // The armour hangs on the turret and has a collider of its own. It is inactive while the
    // turret is off, when the turret carries a collider itself, and the return has to undo both.
    const Ref<Object> armor = world.Create("Armor", turret->GetObject());
    armor->SetLayer(Layers::Number("ArmorSurface"));
    armor->Add<MeshRenderer>()->mesh = Mesh::Find("box");
    armor->Add<MeshCollider>()->SetMesh(Mesh::Find("box"));
    armor->Add<TankArmor>();
    const auto explosion = tank->GetObject()->Add<TankAmmobayBreakdownController>();
    Run(0.2f);
    const auto height = [&] { return turret->GetObject()->Position().y; };
    EXPECT_NEAR(height(), 2, 0.01f);

    tank->TankObject()->SetHealth(0, 0);
    explosion->PlayAnimation();
    Run(0.5f);
    EXPECT_GT(height(), 4);
    EXPECT_FALSE(armor->IsActive());
    EXPECT_TRUE(turret->GetObject()->Get<MeshCollider>());

    tank->TankObject()->SetHealth(100, 0);
    explosion->Revert();
    Run(0.5f);
    EXPECT_NEAR(height(), 2, 0.01f);
    EXPECT_TRUE(armor->IsActive());
    EXPECT_FALSE(turret->GetObject()->Get<Collider>());
    Aim({100, 2, 0});
    Run(5);
    EXPECT_NEAR(turret->GetObject()->LocalEuler().y, 90, 1); // it turns again
}

// --- the aiming line

TEST_F(FireControl, ARocketsLineIsRedWhenSomethingStandsInItsWay) {
    const Ref<Object> holder = world.Create("Arc");
    const auto line = holder->Add<LineRenderer>();
    const auto arc = holder->Add<LaunchArcRenderer>();
    const Vector3 start{0, 2, 0}, end{0, 2, 200};
    // Solves 200 = v² * sin(2a) / g for the flatter of its two angles: sin(2a) is 0.784, so a is
    // about 25.8 degrees.
    const float angle = std::asin(200 * 39.2f / 10'000) / 2 * kRadiansToDegrees;
    arc->RenderArc(start, end, 100, -39.2f, -angle);
    EXPECT_THAT(line->points, IsEmpty()); // nobody aims rockets

    Post("OpenRocketAim", true);
    arc->RenderArc(start, end, 100, -39.2f, -angle);
    ASSERT_EQ(line->points.size(), 101);
    // Point 50 of 0 to 100 is the top of the arc, a quarter of the distance times the tangent
    // above the start: 2 + 50 * 0.484, about 26.2. Point 99 is still about 0.96 above the end,
    // hence the tolerance of 1.
    EXPECT_NEAR(line->points[50].y, 2 + 50 * std::tan(angle * kDegreesToRadians), 0.1f);
    EXPECT_NEAR(line->points[99].y, 2, 1);
    EXPECT_EQ(line->startColor, (Color{0, 1, 0, 1}));
    // The rock reaches up to 30, higher than the arc's top at 26.2, so the line can't pass over
    // it.
    AddBox(world, "Rock", {0, 15, 100}, {4, 30, 1});
    arc->RenderArc(start, end, 100, -39.2f, -angle);
    EXPECT_EQ(line->startColor, (Color{1, 0, 0, 1}));

    // A mortar shoots over the rock. It is put away when the tank is lost.
    NotificationCenter::DefaultCenter().PostNotification("SwitchToSkillWeapon", nullptr, WeaponType::Mortar);
    arc->RenderArc(start, end, 100, -39.2f, -angle);
    EXPECT_EQ(line->startColor, (Color{0, 1, 0, 1}));
    Post("OnPlayerTankDead");
    arc->RenderArc(start, end, 100, -39.2f, -angle);
    EXPECT_EQ(line->startColor, (Color{1, 0, 0, 1}));

    Post("OpenRocketAim", false);
    EXPECT_FALSE(line->IsEnabled());
    // A straight line needs just its two ends, and drawing it switches the renderer on again
    // although the rocket aim is closed.
    arc->RenderBeeline(start, end, {1, 0, 0, 1});
    EXPECT_TRUE(line->IsEnabled());
    EXPECT_EQ(line->points.size(), 2);
    Post("BattleEnd"); // the line would cross the picture of the winners
    EXPECT_FALSE(line->IsEnabled());
}
