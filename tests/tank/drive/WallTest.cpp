/*
 * Holds the stick for some seconds while a tank meets a wall, a narrowing gap or a pillar, and
 * then checks where it got to or how it moves. The test's parameter is a tank id, which goes into
 * the seat of player 1, so a failure points to one tank.
 */
#include <cmath>

#include "engine/draw/Camera.h"
#include "engine/physics/CapsuleCollider.h"
#include "engine/ui/TouchInput.h"
#include "fixtures/BattleFieldTest.h"
#include "fixtures/PlayersTanks.h"
#include "fixtures/TestTank.h"
#include "tank/drive/TankDriveEngineController.h"

using namespace Client::Tank;
using namespace Engine;

namespace {

// Each tank that players have, before a wall.
class Walls : public BattleFieldTest, public testing::WithParamInterface<std::int32_t> {};

INSTANTIATE_TEST_SUITE_P(Tanks, Walls, testing::ValuesIn(PlayersTankIds()));

} // namespace

TEST_P(Walls, LeadAlongThemWhoKeepsPushingTheStick) {
    for (const float angle : {10.0f, 30.0f, 45.0f, 60.0f}) { // between his way and the wall
        BattleField field({{1, 1, GetParam()}});
        const Ref<Object> eye = field.world.Create("Eye");
        eye->SetTag("MainCamera");
        eye->Add<Camera>();
        const Ref<GameTank> tank = field.Place(1, {300, 0, 100});
        AddBox(field.world, "Building", {300, 3, 112}, {4, 6, 200}, {0, angle, 0});
        const Vector3 along = AngleAxis(angle, kUp) * kForward;
        field.world.Part<TouchInput>().SetAxis("JVertical", 1);
        field.Run(6);
        // The dot product counts speed along the wall alone and with its sign, so a tank that
        // slides the wrong way fails.
        EXPECT_GT(glm::dot(tank->Rigid()->Velocity(), along), 0.8f * tank->Engine()->MaxSpeed()) << angle;
    }
}

// The player drives on until he is caught between two walls, and then pushes the stick to the side.
TEST_P(Walls, LetOutWhoTurnsAwayInAGapTooNarrowForHim) {
    BattleField field({{1, 1, GetParam()}});
    const Ref<Object> eye = field.world.Create("Eye");
    eye->SetTag("MainCamera");
    eye->Add<Camera>();
    const Ref<GameTank> tank = field.Place(1, {300, 0, 100});
    // At their middle the walls leave about 2 * (2.6 - 1) = 3.2 units, and as they are turned by
    // 10 degrees towards each other, the gap narrows further ahead.
    for (const float side : {-1.0f, 1.0f})
        AddBox(field.world, "Building", {300 + side * 2.6f, 3, 115}, {2, 6, 10}, {0, side * -10, 0});
    field.world.Part<TouchInput>().SetAxis("JVertical", 1);
    field.Run(9);
    // If he weren't stuck first, getting out would prove nothing.
    ASSERT_LT(glm::length(tank->Rigid()->Velocity()), 0.3f);
    field.world.Part<TouchInput>().SetAxis("JVertical", 0);
    field.world.Part<TouchInput>().SetAxis("JHorizontal", 1);
    field.Run(8);
    // Eight seconds of full stick to the side must leave the hull facing +x, not spinning on.
    EXPECT_GT(tank->GetObject()->Forward().x, 0.8f);
}

TEST_P(Walls, LetGoPastWhoMeetsAPillarAslant) {
    // The pillar's radius is 1.5, so its edge stays 0.1 or 1.1 units off the tank's middle line.
    for (const float beside : {-2.6f, -1.6f, 1.6f, 2.6f}) {
        BattleField field({{1, 1, GetParam()}});
        const Ref<Object> eye = field.world.Create("Eye");
        eye->SetTag("MainCamera");
        eye->Add<Camera>();
        const Ref<GameTank> tank = field.Place(1, {300, 0, 100});
        const Ref<Object> pillar = field.world.Create("Pillar");
        pillar->SetLayer(Layers::Number("Building"));
        pillar->SetPosition({300 + beside, 3, 115});
        const auto shape = pillar->Add<CapsuleCollider>();
        shape->SetRadius(1.5f);
        shape->SetHeight(12);
        field.world.Part<TouchInput>().SetAxis("JVertical", 1);
        field.Run(9);
        EXPECT_GT(tank->GetObject()->Position().z, 125) << beside;
    }
}
