/*
 * Sets a computer's tank 100 away from a player's tank and checks where its fire controller points
 * the gun by itself, and that one order to fire empties one magazine and no more.
 */
#include "fixtures/BattleFieldTest.h"
#include "tank/fire/SkillWeaponLauncher.h"
#include "tank/fire/TankAIFireController.h"
#include "tank/fire/fixture/CallWatch.h"

using namespace Engine;
using namespace Client::Tank;

namespace {

class ComputerFire : public BattleFieldTest {
protected:
    ComputerFire() {
        tank = field.Place(-9999, {300, 0, 300});
        target = field.Place(1, {300, 0, 400});
        field.Run(0.2f);
        fire = tank->FireCtrl().As<TankAIFireController>();
    }
    BattleField field{{{1, 1, 2000}, {-9999, 2, 2201}}};
    Ref<GameTank> tank, target;
    Ref<TankAIFireController> fire;
};

} // namespace

TEST_F(ComputerFire, AimsAtItsTargetAndAheadWithoutOneOrAfterTheEnd) {
    const auto ahead = [&] {
        field.Run(0.1f);
        // Without a target the aim lies about 10 from the cannon, while the target is 100 away, so
        // 10.5 tells the two apart.
        return glm::distance(fire->TargetPosition(), fire->CannonTransform()->Position()) < 10.5f;
    };
    EXPECT_TRUE(ahead());
    fire->TargetTransform(target->GetObject());
    EXPECT_FALSE(ahead());
    EXPECT_LT(glm::distance(fire->TargetPosition(), target->GetObject()->Position() + kUp), 0.1f);
    field.battle->GameEnd = true;
    EXPECT_TRUE(ahead());
}

TEST_F(ComputerFire, EmptiesItsMagazineInOneSeries) {
    const float capacity = static_cast<float>(fire->MainWeapon->AmmoCapacity);
    fire->AITankContinuousFire();
    fire->AITankContinuousFire(); // begins no second series
    field.Run(2);
    // FireRate is the pause between shots in seconds: at 0.25, two seconds give 8 shots, with 2
    // more or fewer allowed.
    EXPECT_NEAR(static_cast<float>(fire->CurrentProjectileId), 2 / fire->MainWeapon->FireRate, 2);
    for (int i = 0; i < 20 && fire->MainWeapon->Ammunition() > 0; ++i)
        field.Run(1);
    field.Run(8); // loaded again, and silent
    EXPECT_EQ(static_cast<float>(fire->CurrentProjectileId), capacity);
}
