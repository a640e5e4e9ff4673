/*
 * Checks how guns are laid: the angle that a shell needs, how turret and barrel move towards a
 * point, how wide the cone of fire is and how the aim of other clients' tanks is followed. The
 * fixture gives the gun its properties; the tests then call Aim and a counted number of Steps and
 * compare with angles or with flights they work out themselves. Most expected numbers follow from
 * the properties set in the constructor.
 */
#include "session/player/PlayerData.h"
#include "tank/fire/Ballistics.h"
#include "tank/fire/fixture/FireField.h"

using namespace Engine;
using namespace Client::Tank;

namespace {

using Id = TankPropertyId;

class Aiming : public FireField {
protected:
    Aiming() {
        SetGun({{Id::GunType, 1},
                {Id::TraverseSpeed, 20},
                {Id::ShellSpeed, 250},
                {Id::MaxElevationArc, 20},
                {Id::MinElevationArc, -8},
                {Id::MaxRearArc, 15},
                {Id::MinRearArc, -2},
                {Id::Accuracy, 0.3f},
                {Id::AimTime, 2},
                {Id::MovementShotDispersion, 0.05f},
                {Id::RotationShotDispersion, 0.1f},
                {Id::FireShotDispersion, 3}});
    }
    // Where the barrel points, in degrees: to the right, and up.
    float Yaw() const { return DeltaAngle(0, gun->GetObject()->Euler().y); }
    // A positive turn about x lowers the barrel, hence the minus. DeltaAngle brings angles to the
    // range around 0: an Euler x of 350 is -10, so the pitch is 10.
    float Pitch() const { return -DeltaAngle(0, gun->GetObject()->Euler().x); }
    // The yaw is counted from the world's forward, not from where the gun points, and the distance
    // is horizontal. The height is relative to the gun.
    Vector3 At(float yaw, float distance, float height = 0) const {
        return gun->GetObject()->Position() + AngleAxis(yaw, kUp) * Vector3(0, height, distance);
    }
};

} // namespace

// Expects the tangent of the angle. For 250, 9.8 and 1000 it is (62500 - sqrt(62500² - 9800²)) /
// 9800 = 0.0789; the steep shot takes the plus sign. The last argument, 1, is what comes back when
// there is no solution, as for 60, 156.8 and 100, where 3600² is less than 15680².
TEST(Ballistics, GivesTheAngleOfTheFlatterOrTheSteeperShot) {
    const struct {
        float speed, gravity, distance, height;
        bool steep;
        float tangent;
    } shots[] = {{250, -9.8f, 1000, 0, false, 0.078888f},
                 {250, -9.8f, 1000, 20, false, 0.099171f},
                 {60, -156.8f, 15, 0, true, 2.68939f},
                 {60, -156.8f, 100, 0, true, 1}, // out of reach
                 {60, -156.8f, 0, 0, true, 1},
                 {250, -9.8f, 0, -30, false, 1}, // right below
                 {0, -9.8f, 100, 0, false, 1}};
    for (const auto& shot : shots)
        EXPECT_NEAR(LaunchAngle({5, 2, 7}, {5, 2 + shot.height, 7 + shot.distance}, shot.speed, shot.gravity,
                                shot.steep, 1),
                    shot.tangent, 1e-5f * shot.tangent)
            << shot.distance << " " << shot.height;
}

TEST_F(Aiming, ATurretTurnsAtItsSpeedAndIsReadyAStepAfterItHasClosedTheGap) {
    Aim(At(0, 5000));
    Steps(5);
    Aim(At(30.8f, 5000)); // 0.6 degrees a step
    Steps(50);
    EXPECT_NEAR(Yaw(), 30, 0.1f);
    // Readiness goes by the gap found when a step begins. Step 50 began 1.4 degrees off and step
    // 51 begins 0.8 off, which is near enough.
    EXPECT_FALSE(turret->Is_Ready); // it was 1.4 degrees off before this step
    Steps(1);
    EXPECT_TRUE(turret->Is_Ready);
    Steps(1);
    EXPECT_NEAR(Yaw(), 30.8f, 0.1f);

    // From 30.8 it is 159.2 degrees to the right and 200.8 to the left, so ten steps of 0.6 add 6.
    Aim(At(-170, 5000)); // the shorter way
    Steps(10);
    EXPECT_NEAR(Yaw(), 36.8f, 0.1f);

    turret->IsBreakdown = true;
    Steps(10);
    EXPECT_NEAR(Yaw(), 36.8f, 0.1f);
}

TEST_F(Aiming, AGunStaysWithinItsLimitsWhichAreOthersToTheRear) {
    const struct {
        float yaw, height, pitch;
        bool below;
    } targets[] = {{0, 10, 6.16f, false},
                   {0, 80, 20, false},
                   {0, -40, -8, true},
                   {180, 80, 15, false},
                   {180, -40, -2, true}};
    for (const auto& target : targets) {
        Aim(At(target.yaw, 100, target.height));
        // Half a turn takes 300 steps at 0.6 degrees, so 400 also cover the swing to the rear.
        Steps(400);
        EXPECT_NEAR(Pitch(), target.pitch, 0.05f) << target.yaw << " " << target.height;
        EXPECT_EQ(gun->DownUnreachable, target.below);
    }
}

TEST_F(Aiming, WhatLiesRightAboveOrBelowLeavesTheGunSound) {
    // The first two points leave no horizontal direction to turn to, and 1e30 squared is beyond a
    // float. One NaN kept in the rotation would spoil each later step, so the gun has to aim
    // normally afterwards.
    for (const Vector3& point : {At(0, 0, 50), At(0, 0, -50), Vector3(NAN), Vector3(1e30f)}) {
        Aim(point);
        Steps(5);
        EXPECT_TRUE(IsFinite(gun->GetObject()->Rotation()));
        EXPECT_TRUE(IsFinite(gun->GetFireRotation()));
    }
    Aim(At(10, 100));
    Steps(100);
    EXPECT_NEAR(Yaw(), 10, 0.1f);
}

// Where a shell comes down is where it was aimed, whatever its weapon.
TEST_F(Aiming, AShotAtRestGoesThroughTheAimedPoint) {
    gun->IsHoldAccuracy = true;
    for (const auto& [type, gravity] : {std::pair(1.0f, -9.8f), {2.0f, -4.9f}, {3.0f, -39.2f}}) {
        SetGun({{Id::GunType, type},
                {Id::ShellSpeed, 100},
                {Id::AttackRange, 200},
                {Id::Accuracy, 0},
                {Id::MaxElevationArc, 60}});
        const Vector3 target = At(20, 120, -1.5f);
        Aim(target);
        Steps(300);
        Vector3 place = launcher->WeaponPoint()->Position(),
                speed = gun->GetFireRotation() * kForward * 100.0f;
        // Follows the shell in steps of a millisecond until it falls through the height of the
        // target. While it still rises the loop goes on, so a steep shot isn't ended early.
        while (place.y > target.y || speed.y > 0) {
            speed.y += gravity * 0.001f;
            place += speed * 0.001f;
        }
        EXPECT_LT(glm::distance(place, target), 0.5f) << "weapon " << type;
    }
}

// Also where the gun can't be lowered enough, and where a hill rises before what it can't reach.
TEST_F(Aiming, ThePlayerIsToldWhereAShotComesDown) {
    gun->IsHoldAccuracy = true;
    // The first target lies about 27 degrees down. The second is 400 away, but 100² / 39.2 gives a
    // range of only 255 on level ground.
    const struct {
        float type, speed, gravity, rise; // degrees
        Vector3 target;
    } shots[] = {{1, 100, -9.8f, -10, At(0, 60, -30)}, {3, 100, -39.2f, 8, At(0, 400, 60)}};
    for (const auto& shot : shots) {
        const Ref<Object> hill = AddBox(world, "Terrain", {0, -3, 0}, {100, 2, 2000}, {-shot.rise, 0, 0});
        SetGun({{Id::GunType, shot.type},
                {Id::ShellSpeed, shot.speed},
                {Id::AttackRange, 200},
                {Id::Accuracy, 0},
                {Id::MaxElevationArc, 60}});
        Aim(shot.target);
        Steps(400);
        Vector3 place = gun->GetObject()->Position(), speed = gun->GetObject()->Forward() * shot.speed;
        std::optional<RayHit> ground;
        while (!ground && place.y > -1000) {
            speed.y += shot.gravity * 0.01f;
            const Vector3 way = speed * 0.01f;
            // The ray covers the whole way of this step, so the shell can't pass through the hill
            // between two places.
            ground = world.Part<Physics>().Ray(place, way, glm::length(way), Layers::Mask({"Terrain"}),
                                               Triggers::Ignore);
            place += way;
        }
        ASSERT_TRUE(ground) << shot.type;
        EXPECT_LT(glm::distance(gun->GetAimPosition(), ground->point), 2) << shot.type;
        // Gone at once, or the next shot could come down on this hill.
        hill->DestroyNow();
    }
}

TEST_F(Aiming, TheConeWidensAtOnceAndNarrowsSteadily) {
    Aim(At(0, 200));
    Steps(200);
    EXPECT_FLOAT_EQ(gun->CurrentAccuracy(), 0.3f);

    Aim(At(170, 200)); // the turret isn't ready
    tank->Rigid()->SetVelocity({0, 0, 10});
    tank->Rigid()->SetAngularVelocity({0, 0.5f, 0});
    Steps(2);
    EXPECT_NEAR(gun->CurrentAccuracy(), 1.365f, 0.02f);

    tank->Rigid()->SetVelocity(Vector3(0));
    tank->Rigid()->SetAngularVelocity(Vector3(0));
    // Aims where the gun already points, so that the turret is ready and nothing widens the cone
    // any more.
    Aim(At(Yaw(), 200));
    Steps(3);
    const float before = gun->CurrentAccuracy();
    Steps(50);
    EXPECT_NEAR(gun->CurrentAccuracy(), before - 0.5f, 0.01f); // 0.01 a step
    // From at most 1.365 the 113 steps would lead below 0.3; the cone must stop at the accuracy of
    // the gun.
    Steps(60);
    EXPECT_FLOAT_EQ(gun->CurrentAccuracy(), 0.3f);

    gun->OnCannonFire();
    Steps(1);
    // A shot widens the cone to 0.3 * (1 + 3) = 1.2.
    EXPECT_NEAR(gun->CurrentAccuracy(), 1.2f, 0.01f);
}

TEST_F(Aiming, TheAimOfAnotherClientsTankFollowsItsRecords) {
    const Ref<ShownTank> other = AddTank(2, 2, {50, 0, 0}, 2);
    const Ref<TankBaseFireController> remote = other->GetObject()->Add<TankBaseFireController>();
    const std::int64_t now = OnlineManager::ServerNowTimestamp();
    remote->SetRemoteTargetPosition({0, 0, 100}, now - 1000);
    remote->SetRemoteTargetPosition({10, 0, 100}, now); // 10 a second to the right
    // A hundred steps let the aim settle. That it then rests at 11 shows that it is led by a fixed
    // tenth of a second and doesn't run on while no record comes.
    Steps(100);
    EXPECT_NEAR(remote->TargetPosition().x, 11, 0.1f);  // where it will be in a tenth of a second
    remote->SetRemoteTargetPosition({20, 0, 100}, now); // the same moment: taken as it is
    remote->SetRemoteTargetPosition({NAN, 0, 0}, now + 1000);
    Steps(100);
    EXPECT_NEAR(remote->TargetPosition().x, 20, 0.1f);
}

// A faster aim is a look elsewhere, and two records right behind each other don't tell how the aim moves.
TEST_F(Aiming, OnlyWhatMovesLikeATankIsFollowedFurther) {
    const Ref<ShownTank> other = AddTank(2, 2, {50, 0, 0}, 2);
    const Ref<TankBaseFireController> remote = other->GetObject()->Add<TankBaseFireController>();
    const std::int64_t now = OnlineManager::ServerNowTimestamp();
    // The first look would be more than 8000 a second. The second, 0.1 in 3 milliseconds, would be
    // 33 a second and lead the aim 3.3 too far. In the third the later call carries the earlier
    // time, and its position still counts.
    const struct {
        Vector3 before, after;
        std::int64_t milliseconds;
    } looks[] = {
        {{0, 0, 1000}, {0, 0, 12}, 120}, {{0, 0, 50}, {0.1f, 0, 50}, 3}, {{0, 0, 50}, {0.1f, 0, 50}, -3}};
    for (const auto& look : looks) {
        remote->SetRemoteTargetPosition(look.before, now - look.milliseconds);
        remote->SetRemoteTargetPosition(look.after, now);
        Steps(100);
        EXPECT_LT(glm::distance(remote->TargetPosition(), look.after), 0.2f) << look.milliseconds;
    }
}
