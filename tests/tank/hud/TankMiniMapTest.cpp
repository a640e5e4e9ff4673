/*
 * Checks when a tank has a mark on the minimap, and the colour, order and size of what is drawn
 * there. The fixture sets up a canvas, a minimap and a camera and then places three tanks. The
 * tests change a tank's state by spotting, death, rebirth or respawn and read the result from the
 * icon or circle that its minimap controller holds. Where a death is played, the state of the
 * player or tank is set first and Dead is called after it, as the marks are checked right behind
 * that call.
 */
#include "battle/cameras/CameraManager.h"
#include "engine/draw/Camera.h"
#include "engine/templates/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/Minimap.h"
#include "engine/ui/Rectangle.h"
#include "fixtures/BattleFieldTest.h"
#include "foundation/events/NotificationCenter.h"
#include "session/player/PlayerData.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/hud/TankMiniMapController.h"

using namespace Engine;
using Client::Tank::GameTank;

namespace {

// The own player drives a rocket tank; -2 is on his side, 3 isn't.
class TankMarks : public BattleFieldTest {
protected:
    TankMarks() {
        PlayerData::Instance().BattleId = 101;
        const auto canvas = Template::Read("<canvas/>", "canvas")->Make(field.world);
        icons = Template::Read("<object style='minimap'/>", "map")
                    ->Make(field.world, canvas)
                    ->ChildByName("icons");
        field.AddCamera();
        own = field.Place(1, {300, 0, 300});
        ally = field.Place(-2, {330, 0, 300});
        enemy = field.Place(3, {500, 0, 500}, 0, 3);
    }
    static Ref<Image> IconOf(const Ref<GameTank>& tank) { return tank->MiniMapCtrl()->MiNiMap()->Icon(); }
    // A tank that has no icon at all counts as not shown, so this can also be asked after a death.
    static bool IsShown(const Ref<GameTank>& tank) {
        return IconOf(tank) && IconOf(tank)->GetObject()->IsActive();
    }

    // Each entry begins with a player's id and his side. The field stands before the references
    // because members are destroyed in reverse order: the references to its objects go first, then
    // the field.
    BattleField field{{{1, 1, 2601}, {-2, 1}, {3, 2}}};
    Ref<Object> icons;
    Ref<GameTank> own, ally, enemy;
};

} // namespace

TEST_F(TankMarks, ShowWhoIsSeenInTheColourOfHisSide) {
    EXPECT_TRUE(IsShown(own) && IsShown(ally));
    EXPECT_FALSE(IsShown(enemy));
    enemy->Spoted(true);
    EXPECT_TRUE(IsShown(enemy));
    EXPECT_EQ(IconOf(ally)->GetColor(), Color(0, 0.8f, 1));
    // The ally's colour is compared exactly, the enemy's just by a strong red.
    EXPECT_GT(IconOf(enemy)->GetColor().r, 0.9f);

    NotificationCenter::DefaultCenter().PostNotification("GameStart", nullptr);
    EXPECT_EQ(icons->Children().front(), IconOf(enemy)->GetObject());
    EXPECT_EQ(icons->Children().back(), IconOf(own)->GetObject());
    // A new icon has to be sorted in again: the enemy's at the front, the ally's between the two
    // others, and the own one stays last.
    for (const auto& tank : {enemy, ally}) { // back from the dead, with a new icon
        tank->MiniMapCtrl()->DestroyItem();
        tank->MiniMapCtrl()->Show(true);
        EXPECT_EQ(icons->Children().front(), IconOf(enemy)->GetObject());
        EXPECT_EQ(icons->Children().back(), IconOf(own)->GetObject());
    }
}

TEST_F(TankMarks, ShowAnEnemyWhoComesBackBeforeThePlayersEyes) {
    enemy->Spoted(true);
    enemy->Player()->Death(field.clock.UtcMilliseconds());
    enemy->Dead(0);
    EXPECT_FALSE(IsShown(enemy));
    // Spoted isn't called again after the rebirth. The sighting from before the death still holds
    // and has to bring the mark back by itself.
    enemy->Player()->Rebirth(0);
    enemy->Rebirth();
    EXPECT_TRUE(IsShown(enemy));
}

TEST_F(TankMarks, TheReachOfRocketsIsThereAgainAfterARespawn) {
    ASSERT_EQ(own->FireCtrl()->WeaponType(), WeaponType::Rocket);
    // Gives 0 when the circle is missing or hidden, so the check for more than 10 also proves that
    // there is one.
    const auto reach = [&]() -> float {
        const Ref<Image> circle = own->MiniMapCtrl()->MiNiMap()->Circle();
        return circle && circle->GetObject()->IsActive() ? Rectangle::Of(*circle->GetObject())->Width() : 0;
    };
    const float before = reach();
    EXPECT_GT(before, 10);

    own->TankObject()->AddWeapon(
        MakePtr<TankGunModule>(BaseConfigManager::Instance()->GetComponent(2601021), 100, true));
    // The second round dies with a skill weapon in hand instead of the main gun. The circle must
    // come back with the same width either way, so the chosen skill may not leave its own reach
    // behind.
    for (const bool hasChosenSkill : {false, true}) {
        if (hasChosenSkill) own->FireCtrl()->SwitchToSkillWeapon(MakePtr<Skill>(1, 260102, 1, 1));
        own->TankObject()->Destroyed = true;
        own->Dead(0);
        EXPECT_FALSE(IsShown(own));
        field.battle->Respawn(1);
        field.Place(1, {300, 0, 300});
        EXPECT_TRUE(IsShown(own));
        EXPECT_EQ(reach(), before) << hasChosenSkill;
    }
}

// The view that the camera had before makes no difference.
TEST_F(TankMarks, TheFrameHoldsWhatIsSeenFromAbove) {
    field.Frame();
    const Ref<Camera> camera = Camera::Main(field.world);
    const auto& rig = CameraManager::Instance;
    for (const float before : {12.5f, 50.0f}) {
        camera->fieldOfView = before;
        rig->OpenRocketAim(true);
        const Ref<Image> frame = camera->GetObject()->Get<MinimapItem>()->Circle();
        // The own tank's circle is twice its reach wide, which gives the map's scale. A circle of
        // 80 for a reach of 200 makes 80 / 400 = 0.2, and a camera view 100 wide then needs a
        // frame of 20.
        const float reach = own->FireCtrl()->AttackRange(),
                    scale = own->MiniMapCtrl()->MiNiMap()->Circle()->GetRectangle().Width() / (2 * reach);
        EXPECT_NEAR(frame->GetRectangle().Width(), rig->GetRocketCameraViewSize().x * scale, 0.1f) << before;
        rig->OpenRocketAim(false);
    }
}

TEST_F(TankMarks, SummonsHaveOneWhileTheyAreSeenAndThere) {
    for (const std::int32_t robot : {2701, 1801, 1901}) { // turret, bunker, drone
        const auto ours = field.Summon(robot, 1, {300, 0, 330}),
                   theirs = field.Summon(robot, 3, {500, 0, 470});
        EXPECT_TRUE(IsShown(ours)) << robot;
        EXPECT_FALSE(IsShown(theirs)) << robot;
        // The enemy's own tank is never spotted in this test, so a summon is shown for its own
        // sighting and not for that of its owner.
        theirs->Spoted(true);
        EXPECT_TRUE(IsShown(theirs)) << robot;
        theirs->GetObject()->SetActive(false); // its time is over
        EXPECT_FALSE(IsShown(theirs)) << robot;
        ours->TankObject()->SetHealth(0, 1);
        ours->Dead(0);
        EXPECT_FALSE(IsShown(ours)) << robot;
    }
}

TEST_F(TankMarks, AWreckHasNone) {
    enemy->Spoted(true);
    enemy->TankObject()->Destroyed = true;
    enemy->Dead(0);
    EXPECT_FALSE(IsShown(enemy));
    // Taking the sighting back first makes the next one a real change. A destroyed tank must stay
    // without a mark even then, unlike one that has been reborn.
    enemy->Spoted(false);
    enemy->Spoted(true); // somebody sees the wreck again
    EXPECT_FALSE(IsShown(enemy));
}
