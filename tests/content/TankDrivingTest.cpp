/*
 * Puts tanks of each kind on a battle field and lets the physics run, to check that they stand
 * level, drive straight, turn and aren't tipped over by their guns. Both tests steer through the
 * engine controller and advance the field themselves, then read the hull's position and lean. A
 * new field for each case keeps one tank's run from touching the next.
 */
#include <algorithm>

#include "fixtures/BattleField.h"
#include "fixtures/BattleFieldTest.h"
#include "fixtures/PlayersTanks.h"
#include "tank/GameTank.h"
#include "tank/drive/TankDriveEngineController.h"
#include "tank/drive/TankRoadWheel.h"
#include "tank/fire/TankBaseFireController.h"

using namespace Engine;

namespace {

using TankDriving = BattleFieldTest;

// Each tank drives with its own wheels, weight and power.
TEST_F(TankDriving, EachTankStandsOnItsWheelsAndGoesWhereItIsSteered) {
    std::vector<std::int32_t> ids = PlayersTankIds();
    ids.push_back(2801); // the boss
    for (const std::int32_t id : ids) {
        SCOPED_TRACE(id);
        // The player's own tank has softer springs than a robot's, and stands as high.
        BattleField field({{1, 1, id}, {-2, 1, id}});
        const auto own = field.Place(1, {200, 0, 250}), tank = field.Place(-2, {300, 0, 250});
        ASSERT_TRUE(own && tank);
        // Lets both tanks settle on their springs before heights and wheels are measured.
        field.Run(2);
        const Ref<Object> root = tank->GetObject();
        EXPECT_NEAR(own->GetObject()->Position().y, 0, 0.03f);
        EXPECT_NEAR(root->Position().y, 0, 0.03f);
        EXPECT_LT(Angle(root->Up(), kUp), 1.5f);
        // Works both ways: a wheel in use has to touch the ground, and one that is switched off
        // must not.
        for (const auto& wheel : root->GetAllInChildren<TankRoadWheel>())
            EXPECT_EQ(wheel->IsGrounded(), wheel->WheelEnabled()) << wheel->GetObject()->Path();

        const Vector3 ahead = root->Forward(); // the Harrow has aimed with its hull
        tank->Engine()->SetValues(0, 1);
        field.Run(4);
        const float speed = glm::length(tank->Rigid()->Velocity());
        EXPECT_GT(speed, tank->Engine()->MaxSpeed() * 0.6f);
        EXPECT_LT(Angle(root->Forward(), ahead), 3) << "and keeps straight on";

        tank->Engine()->SetValues(0.7f, 0.7f);
        field.Run(2);
        // Measured from the heading before the first drive, so the drift allowed there, below 3
        // degrees, is part of it. Positive is the side that a positive first value steers to.
        EXPECT_GT(SignedAngle(ahead, root->Forward(), kUp), 15);
        EXPECT_LT(Angle(root->Up(), kUp), 10) << "it leans over";
    }
}

// The tank fires to its side as fast as it can, with each of its guns: standing, driving and in a turn.
TEST_F(TankDriving, NoTankIsTippedOverByItsOwnGun) {
    for (const std::int32_t id : PlayersTankIds())
        for (const std::int32_t level : {1, 11, 21}) {
            SCOPED_TRACE(std::to_string(id) + " of level " + std::to_string(level));
            // Three equal tanks, 150 apart, cover the three cases in one run: the first stands,
            // the second drives straight on, the third turns.
            BattleField field({{1, 1}, {-2, 1, id, level}, {-3, 1, id, level}, {-4, 1, id, level}});
            const Ref<GameTank> tanks[] = {field.Place(-2, {100, 0, 100}), field.Place(-3, {250, 0, 100}),
                                           field.Place(-4, {400, 0, 100})};
            tanks[1]->Engine()->SetValues(0, 1);
            tanks[2]->Engine()->SetValues(0.7f, 0.7f);
            field.battle->GameStart = true;
            float lean = 0;
            for (int frame = 0; frame < 9 * kFramesPerSecond; ++frame) {
                for (const Ref<GameTank>& tank : tanks) {
                    const Object& hull = *tank->GetObject();
                    // Set anew in each frame, because the hulls move and turn. The target stays 80
                    // to the right of the hull, so the recoil pushes across it.
                    tank->FireCtrl()->TargetPosition(hull.Position() + hull.Right() * 80.0f + kUp);
                    // The first 3 seconds are for aiming and gathering speed; the remaining 6 are
                    // for firing.
                    if (frame > 3 * kFramesPerSecond) tank->FireCtrl()->Fire();
                    // One maximum for all three tanks, from the first frame on, so a lean before
                    // the first shot counts as well.
                    lean = std::max(lean, Angle(hull.Up(), kUp));
                }
                field.Frame();
            }
            // Without this, a gun that never fired would pass the check of the lean.
            for (const Ref<GameTank>& tank : tanks)
                EXPECT_GT(tank->FireCtrl()->CurrentProjectileId, 0);
            EXPECT_LT(lean, 12);
        }
}

} // namespace
