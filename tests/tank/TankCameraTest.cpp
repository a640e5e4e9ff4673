/*
 * Checks the camera's view through the sight together with what hangs on it: the skill that
 * steadies the gun, the end of the view on death or respawn, and how far down the camera may look.
 * The sight is opened and closed by the notification "OnSnierButtonClicked", and the effects are
 * read from the tank's weapon and from the shared CameraManager after the field has run on.
 */
#include <cmath>
#include <gmock/gmock.h>

#include "battle/cameras/CameraManager.h"
#include "fixtures/BattleFieldTest.h"
#include "foundation/events/NotificationCenter.h"
#include "tank/TankCameraController.h"
#include "tank/fire/Cannon_Vertical_CS.h"
#include "tank/fire/TankBaseFireController.h"

using Client::Tank::GameTank;
using Engine::Ref;

namespace {

constexpr std::int32_t kSharpEye = 7140101;

class TankCamera : public BattleFieldTest {
protected:
    TankCamera() {
        field.AddCamera();
        // The skill is given before the tank is placed, so the tank is set up for a player who has
        // it.
        field.battle->Players().At(1)->Skills->AddSkill(2, kSharpEye, 1, 0);
        tank = field.Place(1, {300, 0, 300});
        field.Run(0.2f);
        NotificationCenter::DefaultCenter().AddObserver(
            this, "RemovePassivitySkill", NotificatonHandlerN([this](auto& args) {
                // The comparison adds 1 or 0, so the end of another skill isn't counted.
                ended += args.at(0).template As<std::int32_t>() == kSharpEye;
            }));
    }
    // The handler holds this fixture's pointer and the center outlives the fixture.
    ~TankCamera() override { NotificationCenter::DefaultCenter().RemoveObserver(this); }

    void Look(bool through) {
        NotificationCenter::DefaultCenter().PostNotification("OnSnierButtonClicked", through);
        field.Frame();
    }
    float Spread() const { return tank->TankObject()->MainWeapon()->GetProperty(TankPropertyId::Accuracy); }

    // Declared before the tank, so it is built first and destroyed last.
    BattleField field{{{1, 1}, {2, 2}}};
    Ref<GameTank> tank;
    int ended = 0;
};

class LastDeath : public BattleFieldTest {};

} // namespace

TEST_F(TankCamera, ASharpEyeSteadiesTheGunInTheSightOnly) {
    const float before = Spread();
    Look(true);
    const float steady = Spread();
    EXPECT_LT(steady, 0.9f * before);
    // Opening an open sight must not steady the gun a second time, hence the exact comparison.
    Look(true);
    EXPECT_EQ(Spread(), steady);
    Look(false);
    // Likewise a second closing must not end the skill again, or the count below would be 2.
    Look(false);
    EXPECT_FLOAT_EQ(Spread(), before);
    EXPECT_EQ(ended, 1);
}

TEST_F(TankCamera, ARespawnEndsTheViewThroughTheSight) {
    const float before = Spread();
    Look(true);
    tank->TankObject()->SetHealth(0, 0);
    // The sight is still open when the tank dies, and the test doesn't close it.
    tank->Dead(0);
    field.Run(5);
    field.battle->Respawn(1);
    field.Place(1, {300, 0, 300});
    field.Frame();
    EXPECT_FALSE(tank->CameraController()->IsSniper());
    EXPECT_FLOAT_EQ(Spread(), before);
    EXPECT_EQ(ended, 1);
}

// A storm has no respawn, with which the fire buttons would close the sight.
TEST_F(LastDeath, ShowsTheWreckFromOutside) {
    for (const std::int32_t id : {2000, 2601}) { // a gun, and rockets, which are aimed from above
        SCOPED_TRACE(id);
        BattleField field({{1, 1, id}, {2, 2}}, 301);
        field.AddCamera();
        const Ref<GameTank> tank = field.Place(1, {300, 0, 300});
        field.Run(0.2f);
        tank->CameraController()->AttachCamera(); // which the flight over the field does otherwise
        field.Run(1);
        const CameraManager& rig = *CameraManager::Instance;
        const auto distance = [&] {
            return glm::distance(rig.MainCamera()->GetObject()->Position(), tank->Center());
        };
        const float before = distance();
        NotificationCenter::DefaultCenter().PostNotification("OnSnierButtonClicked", true);
        field.Run(1);
        // The distance may shrink or grow, depending on the weapon, so just the size of the change
        // counts.
        EXPECT_GT(std::abs(distance() - before), 5);
        tank->TankObject()->SetHealth(0, 0);
        tank->Dead(Pb::Nomarl);
        field.Run(1);
        EXPECT_NEAR(distance(), before, 3);
        EXPECT_FALSE(tank->CameraController()->IsSniper() || rig.RocketAim());
    }
}

TEST_F(TankCamera, LooksDownAsFarAsTheGunOfTheTankThatItFollows) {
    const auto other = field.Place(2, {340, 0, 300});
    other->FireCtrl()->CannonTransform()->Get<Client::Tank::Cannon_Vertical_CS>()->AngleRange = {-20, 40};
    field.Run(0.1f);
    const auto lowest = [](const GameTank& followed) {
        followed.CameraController()->AttachCamera();
        CameraManager& rig = *CameraManager::Instance;
        rig.SetVerticalRange(true);
        // The point lies 100 below and 10 ahead, about 84 degrees down, so what comes out is the
        // camera's limit.
        rig.LookAtTargetOnce(rig.GetObject()->Position() + Engine::Vector3(0, -100, 10), true);
        // Turns an angle such as 350 into -10, so the comparisons work on either side of level.
        return Engine::DeltaAngle(0, rig.GetObject()->Euler().x);
    };
    EXPECT_LT(lowest(*tank), 20);
    EXPECT_GT(lowest(*other), 35);
}
