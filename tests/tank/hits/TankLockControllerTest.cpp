/*
 * Checks whom the player's tank locks and where its gun is told to aim, by crosshair, by button
 * and by missile. The tests turn a camera behind the own tank, let the world take a step and then
 * read the lock controller, the marks on the enemies and the target given to the fire controller.
 * Buttons and changes of view come in as posted notifications; target changes and the aim point's
 * colour come back the same way and are recorded by the fixture. An enemy has to be spotted before
 * he can be locked, so the helper that adds tanks spots them too.
 */
#include "tank/hits/TankLockController.h"

#include <gmock/gmock.h>

#include "engine/draw/Camera.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Screen.h"
#include "tank/hits/TankArmor.h"
#include "tank/hits/TankRadarController.h"
#include "tank/hits/fixture/HitField.h"
#include "tank/hits/fixture/TestFire.h"

using namespace Engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The player looks along z from behind his tank, over its turret.
class Locking : public HitField {
protected:
    Locking() {
        world.Together([&] {
            eye = world.Create("camera");
            eye->SetTag("MainCamera");
            eye->SetPosition({0, 4, -10});
            eye->Add<Camera>();
            lock = own->GetObject()->Add<TankLockController>();
        });
        // Far enough for the tanks below, and also the distance at which the gun aims when nothing
        // is under the crosshair. The radar takes the value over in the next line.
        own->TankObject()->Turret->OverridedProperty(TankPropertyId::ViewRange, 1000);
        own->Radar()->ApplyProperties(own->TankObject());
        NotificationCenter& center = NotificationCenter::DefaultCenter();
        // Records the name of each new target, or "none" when the target is empty.
        center.AddObserver(this, "LockTargetChanged", [this](NotificationArgs& args) {
            const auto target = args.at(0).As<Ref<Object>>();
            events.push_back(target ? target->Name() : "none");
        });
        center.AddObserver(this, "OnAimPointStateChanged",
                           [this](NotificationArgs& args) { color = args.at(0).As<Color>(); });
    }
    // The observers hold a pointer to this fixture, so they have to go before it does.
    ~Locking() override { NotificationCenter::DefaultCenter().RemoveObserver(this); }

    Ref<ShownTank> AddSeen(std::int64_t id, std::int32_t alliance, const Vector3& place) {
        const Ref<ShownTank> tank = AddTank(id, alliance, place, 2);
        tank->Spoted(true);
        return tank;
    }
    void LookAt(const Vector3& point) {
        eye->SetRotation(LookRotation(point - eye->Position()));
        // The lock follows the view in a step of the world, so turning the eye alone would leave
        // the old state to be checked.
        world.Step();
    }
    static void Post(const char* event) { NotificationCenter::DefaultCenter().PostNotification(event); }
    template <class... Args>
    static void Post(const char* event, Args... args) {
        NotificationCenter::DefaultCenter().PostNotification(event, args...);
    }
    // Empties the list, so that the next check sees later events only.
    std::vector<std::string> Events() { return std::exchange(events, {}); }

    Ref<ShownTank> own = AddTank(1, 1, {0, 0, 0});
    Ref<Object> eye;
    // Needs the own tank, so it has to stay declared after it.
    Ref<TestFire> fire = TestFire::Arm(own);
    Ref<TankLockController> lock;
    Color color{0, 0, 0, 0};

private:
    std::vector<std::string> events;
};

const Color kCyan{0, 1, 1, 1}, kRed{1, 0, 0, 1};

} // namespace

TEST_F(Locking, TheEnemyUnderTheCrosshairIsLockedUntilItLeavesHim) {
    const Ref<ShownTank> enemy = AddSeen(2, 2, {0, 0, 50});
    LookAt({0, 1, 50});
    EXPECT_EQ(lock->LockTank(), enemy);
    EXPECT_THAT(Events(), ElementsAre("tank2"));
    EXPECT_TRUE(enemy->locked && enemy->outlined && enemy->canAim);
    EXPECT_EQ(fire->TargetPosition(), lock->AimTarget()->Position());
    // The aim is at the armour, not at the middle: the tank at 50 shows its back, three units
    // nearer.
    EXPECT_NEAR(fire->TargetPosition().z, 47, 0.1f);

    LookAt({1.8f, 1, 47}); // beside the armour, within what catches the crosshair
    EXPECT_EQ(lock->LockTank(), enemy);
    // Cyan means that the lock holds but a shot from here would meet no armour.
    EXPECT_EQ(color, kCyan);
    EXPECT_FALSE(enemy->canAim);

    LookAt({9, 1, 50});
    EXPECT_FALSE(lock->LockTank());
    EXPECT_THAT(Events(), ElementsAre("none"));
    EXPECT_FALSE(enemy->locked || enemy->outlined);
    EXPECT_NEAR(glm::distance(fire->TargetPosition(), own->Center()), 1000, 5);

    LookAt({0, 1, 50});
    // The crosshair stays on him; losing sight of him is enough to end the lock.
    enemy->Spoted(false);
    world.Step();
    EXPECT_FALSE(lock->LockTank());
}

// If an enemy behind the tank were aimed at, the view would turn round to him, and the gun backwards.
TEST_F(Locking, NobodyIsAimedAtBetweenTheCameraAndTheTank) {
    // He is on the line of sight: from the eye at height 4 to the point looked at, the line passes
    // z = -5 at a height of 3.75.
    const Ref<ShownTank> behind = AddSeen(2, 2, {0, 2.5f, -5});
    LookAt({0, 1, 50});
    EXPECT_FALSE(lock->LockTank());
    EXPECT_GT(fire->TargetPosition().z, 50);
    // Seen from above, the same tank may be locked, as the camera no longer looks past the own
    // turret.
    Post("OpenRocketAim", true); // from above
    eye->SetPosition({0, 60, -5});
    LookAt({0, 2.5f, -5});
    EXPECT_EQ(lock->LockTank(), behind);
}

TEST_F(Locking, AFriendIsMarkedButNotFollowed) {
    const Ref<ShownTank> friendly = AddSeen(3, 1, {0, 0, 30});
    world.Step(); // removes his collider for the crosshair
    LookAt({0, 1, 30});
    EXPECT_EQ(lock->LockTank(), friendly);
    // The controller holds the friend as locked and marks him, but announces no target.
    EXPECT_THAT(Events(), ElementsAre("none"));
    EXPECT_TRUE(friendly->locked);
    EXPECT_EQ(color, kCyan);
}

TEST_F(Locking, TheAimPointTellsWhatAShotWouldDo) {
    const Ref<ShownTank> enemy = AddSeen(2, 2, {0, 0, 50});
    // Turned round, he shows the front with armour of 100; the back would give another colour.
    enemy->GetObject()->SetEuler({0, 180, 0});
    LookAt({0, 1, 50});
    EXPECT_EQ(color, TankArmor::CalculateColor(200, 100));
    AddBox(world, "Building", {0, 1, 30}, {4, 4, 1});
    world.Step();
    EXPECT_EQ(color, kRed);
    EXPECT_FALSE(enemy->canAim);
}

// The view looks over what the gun, which lies lower, can't fire over.
TEST_F(Locking, TheAimPointIsRedWhereSceneryStopsTheShell) {
    // The line of sight is above the banks: it passes z = 10 at a height of 3, over 2.6, and z =
    // 25 at 2.25, over 2. Whatever turns red therefore does so because of the shell's way, not the
    // view.
    const Ref<ShownTank> enemy = AddSeen(2, 2, {0, 0, 50});
    const auto gun = fire->CannonTransform()->Get<Cannon_Vertical_CS>();
    const struct {
        const char* layer;
        float z, top, speed;
        WeaponType weapon;
        bool isRed;
    } shots[] = {{"Terrain", 10, 2.6f, 250, WeaponType::Gun, true},
                 {"Terrain", 10, 1.6f, 250, WeaponType::Gun, false},
                 {"Terrain", 25, 2, 250, WeaponType::MachineGun, true},
                 {"Terrain", 25, 2, 60, WeaponType::Gun, false}, // over it, in an arc
                 {"Bridge", 10, 2.6f, 250, WeaponType::Gun, true},
                 {"VehiclePhysics", 10, 2.6f, 250, WeaponType::Gun, false},
                 {"Terrain", 10, 2.6f, 250, WeaponType::AntiTankMissile, false}};
    // Of the banks at z = 10, the one of 2.6 stops the shell and the one of 1.6 doesn't. At z = 25
    // a fast shell flies too flat for a height of 2, while one with a speed of 60 climbs over it.
    // Vehicles don't count as scenery here, and a missile isn't held to the gun's path.
    for (const auto& shot : shots) {
        // Its middle is at half its height, so it stands on the ground and ends at the given top.
        const Ref<Object> bank = AddBox(world, shot.layer, {0, shot.top / 2, shot.z}, {20, shot.top, 0.5f});
        gun->Bullet_Velocity = shot.speed;
        fire->Choose(shot.weapon);
        LookAt({0, 1, 50});
        EXPECT_EQ(color == kRed, shot.isRed) << shot.layer << " at " << shot.z << ", " << shot.speed;
        EXPECT_EQ(enemy->canAim, !shot.isRed);
        // Gone at once, or it would stand in the way of the next shot.
        bank->DestroyNow();
    }
}

TEST_F(Locking, TheButtonTakesTheNearestThatCanBeHit) {
    // The nearest of the three on the field, but behind the rock. The next is about 95 away with a
    // clear line, the last about 428, beyond the button's reach.
    const Ref<ShownTank> hidden = AddSeen(2, 2, {0, 0, 60});
    AddBox(world, "Rock", {0, 0, 30}, {8, 20, 1});
    const Ref<ShownTank> open = AddSeen(3, 2, {30, 0, 90});
    const Ref<ShownTank> far = AddSeen(4, 2, {80, 0, 420});
    AddSeen(5, 2, {10, 0, 50})->GetObject()->SetActive(false); // isn't on the field
    // Looks at nobody, so that the button has to choose by itself.
    LookAt({-20, 1, 100});
    Post("SwitchManualLockTarget");
    EXPECT_EQ(lock->ManualLockTarget(), open);
    EXPECT_TRUE(open->locked);
    Post("SwitchManualLockTarget"); // nobody else is open: the hidden one after all
    EXPECT_EQ(lock->ManualLockTarget(), hidden);
    EXPECT_FALSE(open->locked);
    // Neither can be chosen now, one unseen and the other destroyed, which leaves the one out of
    // reach.
    open->Spoted(false);
    hidden->TankObject()->SetHealth(0, 1);
    world.Step();
    EXPECT_FALSE(lock->ManualLockTarget());
    Post("SwitchManualLockTarget");
    EXPECT_FALSE(lock->ManualLockTarget()); // 400 is the farthest

    LookAt({80, 1, 420});
    ASSERT_EQ(lock->LockTank(), far);
    // The limit of 400 is for the search. Whoever is under the crosshair already is taken at a
    // greater distance too.
    Post("SwitchManualLockTarget");
    EXPECT_EQ(lock->ManualLockTarget(), far);
    EXPECT_NEAR(fire->TargetPosition().z, 420, 3.1f);
    Post("OnSinperModeChanged", true);
    EXPECT_FALSE(lock->ManualLockTarget());
}

// An enemy can be locked by the crosshair, by the button and by a missile. Each takes only its own mark away.
TEST_F(Locking, WhoIsLockedInAnyWayKeepsHisMark) {
    const Ref<ShownTank> one = AddSeen(2, 2, {0, 0, 50}), other = AddSeen(3, 2, {20, 0, 60});
    // Spells out the marks in a fixed order, so that one comparison covers both tanks.
    const auto marks = [&] {
        return std::string(one->locked ? "one " : "") + (one->outlined ? "outlined " : "") +
               (other->locked ? "other" : "");
    };
    LookAt({0, 1, 50});
    EXPECT_EQ(marks(), "one outlined ");
    Post("SwitchManualLockTarget");
    Post("OnSinperModeChanged", true); // ends that lock
    EXPECT_EQ(marks(), "one outlined ");
    Post("OnSinperModeChanged", false);
    EXPECT_EQ(marks(), "one outlined ");

    Post("SwitchManualLockTarget");
    // The first press takes the one under the crosshair, the second moves on to the other.
    Post("SwitchManualLockTarget");
    world.Step();
    ASSERT_EQ(lock->ManualLockTarget(), other);
    // The outline leaves him while the button's lock is on the other, and returns when that one is
    // destroyed.
    EXPECT_EQ(marks(), "one other") << "one is under the crosshair still";
    other->TankObject()->SetHealth(0, 1);
    world.Step();
    EXPECT_EQ(marks(), "one outlined ");

    fire->Choose(WeaponType::AntiTankMissile);
    fire->AddMissiles(1);
    LookAt({8, 1, 50}); // beside him
    EXPECT_EQ(marks(), "one ");
    fire->Choose(WeaponType::Gun); // the missile is on its way
    world.Step();
    EXPECT_EQ(marks(), "");
}

TEST_F(Locking, MissilesGoForTheNearestToTheMiddle) {
    // 10.9, 10.2 and 31 degrees off; the fourth is behind.
    const auto at = [](float degrees) {
        const float angle = degrees * kDegreesToRadians;
        // Counted from the eye at (0, 4, -10), at a distance of 100, so that the angles are those
        // seen from the camera.
        return Vector3(std::sin(angle) * 100, 4, std::cos(angle) * 100 - 10);
    };
    AddSeen(2, 2, at(10.9f));
    AddSeen(3, 2, at(-10.2f));
    AddSeen(4, 2, at(31));
    AddSeen(5, 2, {0, 0, -60});
    fire->Choose(WeaponType::AntiTankMissileAllShot);
    fire->AddMissiles(3);
    LookAt({0, 4, 100});
    // Nearest to the middle comes first: 10.2 degrees before 10.9, whatever the side. The third
    // missile gets no target, because 31 degrees is too far off.
    EXPECT_THAT(fire->MissileTargetIds, ElementsAre(3, 2));

    fire->Choose(WeaponType::AntiTankMissile);
    world.Step();
    EXPECT_EQ(lock->AimTarget()->Position(), battle->GetTank(3)->Center());
    // A lock by the button goes before the choice by angle, and the missile follows it.
    Post("SwitchManualLockTarget");
    world.Step();
    EXPECT_THAT(fire->MissileTargetIds, ElementsAre(lock->ManualLockTarget()->PlayerId()));
    Post("SwitchToSkillWeapon", Ptr<Skill>(), WeaponType::AntiTankMissileAllShot);
    EXPECT_FALSE(lock->ManualLockTarget());
}

TEST_F(Locking, TheViewFromAboveKeepsATargetNearTheAimPoint) {
    const Ref<ShownTank> enemy = AddSeen(2, 2, {0, 0, 50});
    // Its top lies at height 0, which gives the view from above ground to meet.
    AddBox(world, "Terrain", {0, -1, 50}, {200, 2, 100});
    LookAt({0, 1, 50});
    Post("OpenRocketAim", true);
    // 9 beside the enemy is near enough to keep him, 16 is not.
    LookAt({9, 0, 50});
    EXPECT_EQ(lock->LockTank(), enemy);
    LookAt({16, 0, 50});
    LookAt({16, 0, 50});
    EXPECT_FALSE(lock->LockTank());
}

TEST_F(Locking, DeathEndsBothLocks) {
    const Ref<ShownTank> enemy = AddSeen(2, 2, {0, 0, 50});
    LookAt({0, 1, 50});
    Post("SwitchManualLockTarget");
    // Drops the events of locking, so that what remains comes from the death. Two locks end, but
    // the loss is announced once.
    Events();
    own->TankObject()->SetHealth(0, 1);
    Post("OnPlayerTankDead");
    world.Step();
    EXPECT_FALSE(lock->LockTank() || lock->ManualLockTarget());
    EXPECT_FALSE(enemy->locked || enemy->outlined);
    EXPECT_THAT(Events(), ElementsAre("none"));
}
