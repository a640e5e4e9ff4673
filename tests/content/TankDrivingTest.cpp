#include "fixtures/BattleField.h"
#include "fixtures/BattleFieldTest.h"
#include "fixtures/PlayersTanks.h"
#include "tank/GameTank.h"
#include "tank/drive/TankDriveEngineController.h"
#include "tank/drive/TankRoadWheel.h"

using namespace Engine;

namespace {

using TankDriving = BattleFieldTest;

// With its own wheels, weight and power.
TEST_F(TankDriving, EachTankStandsOnItsWheelsAndGoesWhereItIsSteered) {
    std::vector<std::int32_t> ids = PlayersTankIds();
    ids.push_back(2801); // the boss
    for (const std::int32_t id : ids) {
        SCOPED_TRACE(id);
        // The player's own tank has softer springs than a robot's, and stands as high.
        BattleField field({{1, 1, id}, {-2, 1, id}});
        const auto own = field.Place(1, {200, 0, 250}), tank = field.Place(-2, {300, 0, 250});
        ASSERT_TRUE(own && tank);
        field.Run(2);
        const Ref<Object> root = tank->GetObject();
        EXPECT_NEAR(own->GetObject()->Position().y, 0, 0.03f);
        EXPECT_NEAR(root->Position().y, 0, 0.03f);
        EXPECT_LT(Angle(root->Up(), kUp), 1.5f);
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
        EXPECT_GT(SignedAngle(ahead, root->Forward(), kUp), 15);
        EXPECT_LT(Angle(root->Up(), kUp), 10) << "it leans over";
    }
}

} // namespace
