/*
 * Lets summoned drop marks, turrets, drones and bunkers act in a simulated battle. Summon puts one
 * on the field for a master, Run lets time pass, and a watch on the launcher records each shot's
 * start in shots and its direction in ways. A fourth argument to Summon names who simulates the
 * summon, and a fifth reuses the id of one that is there already. Most tests clear shots before a
 * stretch of time, so that only new ones count.
 */
#include <gmock/gmock.h>

#include "battle/channel/VLObject.h"
#include "battle/objects/GameDropMark.h"
#include "data/config/ConfigManager.h"
#include "engine/physics/BoxCollider.h"
#include "fixtures/BattleFieldTest.h"
#include "fixtures/TestTank.h"
#include "tank/drive/DriveControlInput.h"
#include "tank/drive/DriveEngineBaseController.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/fire/fixture/CallWatch.h"

using namespace Engine;
using Client::Tank::GameTank;
using testing::Each;
using testing::IsEmpty;

namespace {

constexpr std::int32_t kDropMark = 1701, kBunker = 1801, kDrone = 1901, kTurret = 2701;

// The own player and two enemies; this client simulates everybody.
class Summons : public BattleFieldTest {
protected:
    Summons() {
        field.battle->GameStart = true;
        watch.On("Client.Tank.LauncherBase", "LaunchProjectile", [this](void*, void* const* arguments) {
            shots.push_back(Argument<Vector3>(arguments, 0));
            // The second argument is a rotation; applied to the forward vector it gives the
            // direction of flight, which the tests can compare by its parts.
            ways.push_back(Argument<Quaternion>(arguments, 1) * kForward);
        });
    }
    // Player 1 is alone on side 1, players 2 and 3 are together on side 2.
    BattleField field{{{1, 1, 2000}, {2, 2, 2001}, {3, 2, 2001}}};
    Ref<GameTank> own = field.Place(1, {300, 0, 300});
    CallWatch watch;
    std::vector<Vector3> shots, ways;
};

} // namespace

// --- a drop mark

TEST_F(Summons, ADropMarkIsHitOnceFromAboveASecondLater) {
    const auto mark = field.Summon(kDropMark, 1, {300, 0, 350});
    const float width = mark->GetObject()->ChildByName("Circle")->LocalScale().x;
    // Both lines together tie the accuracy to the radius: an explosion radius of 9 would need an
    // accuracy of 3, and the circle would be 18 wide.
    EXPECT_FLOAT_EQ(width, 6 * mark->TankObject()->MainWeapon()->GetProperty(TankPropertyId::Accuracy));
    EXPECT_FLOAT_EQ(width, 2 * mark->TankObject()->MainWeapon()->GetProperty(TankPropertyId::ExplosionRadius))
        << "who stands in the circle is hit";
    // Nothing after 0.8 seconds and one shot after 1.2, so it falls about one second after the
    // summoning.
    field.Run(0.8f);
    EXPECT_THAT(shots, IsEmpty());
    field.Run(0.4f);
    ASSERT_EQ(shots.size(), 1u);
    // The shot starts high above the mark, so heights are left out; the direction may be off the
    // vertical by less than 3 degrees.
    EXPECT_LT(glm::distance(Vector3(shots[0].x, 0, shots[0].z), {300, 0, 350}), 0.1f);
    EXPECT_LT(ways[0].y, -0.999f);

    // The same mark is handed to simulator 2 and back to 1. Neither change may start its second
    // anew.
    field.Summon(kDropMark, 1, {300, 0, 350}, 2, mark->PlayerId());
    field.Summon(kDropMark, 1, {300, 0, 350}, 1, mark->PlayerId());
    field.Run(3);
    EXPECT_EQ(shots.size(), 1u) << "it has another simulator, not another shot";
}

TEST_F(Summons, ADropMarkWarnsEverybodyInTheColourOfItsSide) {
    const auto circle = [](const Ref<GameTank>& mark) {
        return mark->GetObject()->ChildByName("Circle")->Get<MeshRenderer>();
    };
    const auto colour = [&](const Ref<GameTank>& mark) {
        return circle(mark)->OwnMaterial().GetColor("_Color");
    };
    const auto ours = field.Summon(kDropMark, 1, {300, 0, 350}),
               theirs = field.Summon(kDropMark, 2, {350, 0, 350});
    EXPECT_EQ(colour(ours), ours.As<Client::Battle::GameDropMark>()->teamColor);
    EXPECT_EQ(colour(theirs), theirs.As<Client::Battle::GameDropMark>()->enemyColor);
    field.Run(0.5f);
    EXPECT_TRUE(circle(ours)->IsEnabled() && circle(theirs)->IsEnabled()) << "nobody spots a mark";
}

// --- a turret

TEST_F(Summons, ATurretShootsTheNearestEnemyUntilItsMasterHitsAnother) {
    // From the turret at (310, 0, 300) the near one is about 51 away and the far one about 58.
    const auto near = field.Place(2, {300, 0, 350}), far = field.Place(3, {340, 0, 350});
    const auto sentry = field.Summon(kTurret, 1, {310, 0, 300});
    field.Run(3);
    EXPECT_EQ(sentry->FireCtrl()->TargetTransform(), near->GetObject());
    EXPECT_FALSE(shots.empty());
    // The master's own target goes before the nearest one, and the turret has to change over
    // within a tenth of a second.
    own->FireCtrl()->UnderAttackTransform = far->GetObject();
    field.Run(0.1f);
    EXPECT_EQ(sentry->FireCtrl()->TargetTransform(), far->GetObject());
    field.Run(2);
    ASSERT_FALSE(ways.empty());
    // Towards the far tank x is about 0.51, towards the near one about -0.2, so this tells them
    // apart.
    EXPECT_GT(ways.back().x, 0.3f);

    // It shoots at a wreck as long as that lies there.
    own->FireCtrl()->UnderAttackTransform = nullptr;
    far->TankObject()->SetHealth(0, 1);
    // Now this one is about 64 away and the wreck, at 58, is the nearest. They stand on different
    // sides of the turret, so the sign of x shows which is shot at.
    near->Rigid()->SetPosition({270, 1, 350});
    // Lets the turret turn for 1.5 seconds, then waits up to 10 more for a fresh shot. Its
    // direction is the last entry in ways, which isn't cleared.
    const auto aimsRight = [&] {
        field.Run(1.5f);
        shots.clear();
        for (int i = 0; i < 20 && shots.empty(); ++i) // its magazine may just be empty
            field.Run(0.5f);
        return ways.back().x > 0;
    };
    EXPECT_TRUE(aimsRight());
    far->GetObject()->SetActive(false);
    EXPECT_FALSE(aimsRight());

    // Too far away: it aims, and waits.
    sentry->FireCtrl()->MainWeapon->AttackRange = 40;
    // The enemy is still 64 away, beyond the range of 40. Shots from before the change get a
    // second to leave, then the list is cleared.
    field.Run(1);
    shots.clear();
    field.Run(2);
    EXPECT_THAT(shots, IsEmpty());
}

TEST_F(Summons, ATurretHoldsItsFireWhileAFriendStandsBeforeIt) {
    field.Place(2, {310, 0, 350});
    // Right on the line from the turret at z 300 to the enemy at z 350; later it moves 20 to the
    // side and clears it.
    own->GetObject()->SetPosition({310, 0, 320});
    field.Summon(kTurret, 1, {310, 0, 300});
    field.Run(3);
    EXPECT_THAT(shots, IsEmpty());
    own->GetObject()->SetPosition({330, 0, 320});
    field.Run(1);
    EXPECT_FALSE(shots.empty());
}

TEST_F(Summons, ATurretWaitsForAnEnemyWhomOnlyItsMasterSees) {
    field.Place(2, {310, 0, 350});
    const auto wall = AddBox(field.world, "Building", {310, 3, 340}, {4, 6, 1});
    const auto sentry = field.Summon(kTurret, 1, {310, 0, 300});
    field.Run(3);
    // Makes sure that the turret counts the enemy as seen, so that its silence comes from the wall
    // in its own line of fire.
    ASSERT_TRUE(field.battle->IsPlayerCanSeeObject(sentry->PlayerId(), 2));
    EXPECT_THAT(shots, IsEmpty());
    wall->SetActive(false);
    field.Run(1);
    EXPECT_FALSE(shots.empty());
}

TEST_F(Summons, ATurretWithoutAMasterFightsOnAndTheEndSilencesIt) {
    const auto enemy = field.Place(2, {300, 0, 350});
    const auto sentry = field.Summon(kTurret, 1, {310, 0, 300});
    field.Run(1);
    own->GetObject()->DestroyNow();
    const auto other = field.Place(1, {330, 0, 300}); // somebody on its side has to see the enemy
    // Shots fired while the master was there must not count.
    shots.clear();
    field.Run(2);
    EXPECT_FALSE(shots.empty());

    field.battle->GameEnd = true;
    shots.clear();
    field.Run(1);
    EXPECT_THAT(shots, IsEmpty());
    const auto& fire = *sentry->FireCtrl();
    // After the end it aims at a point 10 straight ahead of its cannon instead of at the enemy.
    EXPECT_LT(glm::distance(fire.TargetPosition(),
                            fire.CannonTransform()->Position() + sentry->GetObject()->Forward() * 10.0f),
              0.1f);
}

TEST_F(Summons, ATurretIsFiredOnlyByWhoSimulatesIt) {
    const auto enemy = field.Place(2, {300, 0, 350});
    // Simulated by player 3, it may not shoot here. Summoned again under the same id, it changes
    // its simulator and begins to fire.
    const auto sentry = field.Summon(kTurret, 1, {310, 0, 300}, 3);
    field.Run(3);
    EXPECT_THAT(shots, IsEmpty());
    field.Summon(kTurret, 1, {310, 0, 300}, 0, sentry->PlayerId());
    field.Run(3);
    EXPECT_FALSE(shots.empty());
}

// --- a drone

TEST_F(Summons, ADroneHoversOverItsMasterAndCannotBeHitAtFirst) {
    const auto eye = field.Summon(kDrone, 1, {300, 3, 300});
    const auto on = [&] {
        std::vector<bool> enabled;
        for (const auto& collider : eye->GetObject()->GetAllInChildren<Collider>(true))
            enabled.push_back(collider->IsEnabled());
        return enabled;
    };
    EXPECT_THAT(on(), Each(false));
    field.Run(1.2f);
    EXPECT_THAT(on(), Each(true));
    // A drone isn't listed among the tanks, so code that goes through them doesn't meet it.
    EXPECT_EQ(std::ranges::count(field.battle->AllTanks(), eye), 0);

    // On level ground it flies at its own height above the height of the scene's centre.
    const float height =
        eye->TankObject()->GetProperty(TankPropertyId::FlyingHeight) +
        ConfigManager::Instance()->GetScene(field.battle->BattlePrototype->SceneId)->Center.y();
    own->Rigid()->SetPosition({250, 1, 270});
    field.Run(12);
    const Vector3 place = eye->GetObject()->Position(), below = own->GetObject()->Position();
    EXPECT_NEAR(place.y, height, 0.1f);
    EXPECT_LT(glm::distance(Vector3(place.x, 0, place.z), Vector3(below.x, 0, below.z)), 0.1f);

    // A drone that didn't rise with the ground would press its master into a hill.
    constexpr float kHill = 20;
    // The hill reaches from 0 to 20 and the master is set down just above it. The drone's height
    // is now reckoned from the hilltop, not from the scene's centre.
    AddBox(field.world, "Terrain", {250, kHill / 2, 320}, {40, kHill, 40});
    own->Rigid()->SetPosition({250, kHill + 1, 320});
    field.Run(12);
    const Vector3 above = eye->GetObject()->Position();
    EXPECT_NEAR(own->GetObject()->Position().y, kHill, 0.5f);
    EXPECT_NEAR(above.y, kHill + eye->TankObject()->GetProperty(TankPropertyId::FlyingHeight), 0.5f);

    // Without its master it stays where it was last.
    own->GetObject()->DestroyNow();
    field.Run(1);
    EXPECT_LT(glm::distance(eye->GetObject()->Position(), above), 0.1f);
}

TEST_F(Summons, ADroneLooksOutForItsMaster) {
    for (const std::int32_t battle : {101, 301}) { // a storm, where everybody is on his own
        BattleField here({{1, 1}, {2, 2}, {3, 3}}, battle);
        here.battle->GameStart = true;
        here.Place(1, {300, 0, 300});
        const auto enemy = here.Place(2, {300, 0, 350});
        // The wall is 200 wide and 6 high and hides the enemy from the player's tank, so only
        // something above can spot it.
        AddBox(here.world, "Building", {300, 3, 325}, {200, 6, 1});
        here.Run(1.5f);
        EXPECT_FALSE(enemy->Spoted()) << battle;
        // Player 3 is on a side of his own in both battles, so what his drone sees must not be
        // shown to player 1.
        here.Summon(kDrone, 3, {300, 3, 300});
        here.Run(3);
        EXPECT_FALSE(enemy->Spoted()) << battle << ": another one's";
        here.Summon(kDrone, 1, {300, 3, 300});
        here.Run(12);
        EXPECT_TRUE(enemy->Spoted()) << battle;
    }
}

// --- a bunker

TEST_F(Summons, ABunkerStandsInTheWayOnceNobodyStandsInIt) {
    // It is dug right before its master, while an enemy's nose is in its place.
    const auto enemy = field.Place(2, {297, 0, 330}, 90);
    // The centre is 0.6 lengths before the bunker and half a length reaches forward, so a gap of a
    // tenth remains. A tank 10 long would stand at z 321 with its nose at 326.
    own->GetObject()->SetPosition({300, 0, 327 - 0.6f * own->Length()});
    const auto walls = field.Summon(kBunker, 1, {300, 0, 327});
    field.Run(1);
    EXPECT_FALSE(walls->PhysicsCollider()->IsEnabled());
    // The enemy looks east and drives off to x above 310; only then may the walls become solid.
    enemy->Engine()->SetValues(0, 1);
    field.Run(4);
    EXPECT_GT(enemy->GetObject()->Position().x, 310);
    EXPECT_TRUE(walls->PhysicsCollider()->IsEnabled());
    // Otherwise the player's input could overwrite the values given to the engine in the next
    // line.
    own->Get<DriveControlInput>()->InputEnabled = false; // the test drives
    own->Engine()->SetValues(0, 1);
    field.Run(2);
    EXPECT_LT(own->GetObject()->Position().z, 325) << "it stops its master, too";

    const auto other = field.Place(3, {400, 0, 330}, 90);
    const auto ruins = field.Summon(kBunker, 1, {400, 0, 327});
    field.Run(0.5f);
    // Destroyed while a tank still stands in it. When that tank leaves, the walls must not become
    // solid after all.
    ruins->TankObject()->SetHealth(0, 1);
    ruins->Dead(0);
    other->Rigid()->SetPosition({400, 1, 400});
    field.Run(1);
    EXPECT_FALSE(ruins->PhysicsCollider()->IsEnabled()) << "one drives over its ruins";
}

// Elsewhere it would protect nobody.
TEST_F(Summons, ABunkerIsDugWhereItsMasterWantsItThoughATankStandsThere) {
    const auto enemy = field.Place(2, {300, 0, 330}, 180);
    // Kinematic, so that physics doesn't push it back up out of its low position.
    enemy->Rigid()->SetKinematic(true);
    enemy->GetObject()->SetPosition({300, -0.3f, 330}); // its nose is low, as on a hill
    const auto walls = field.Summon(kBunker, 1, {300, 0, 327});
    // Height counts here too, so the bunker may be neither moved aside nor set on top of the tank.
    EXPECT_LT(glm::distance(walls->GetObject()->Position(), {300, 0, 327}), 0.1f);
}

// --- their end

TEST_F(Summons, ABunkerLiesInRuinsBeforeItGoes) {
    const auto walls = field.Summon(kBunker, 1, {300, 0, 330});
    const auto shows = [&](const char* part) {
        return walls->GetObject()->ChildByName(part)->Get<MeshRenderer>()->IsEnabled();
    };
    field.Run(0.5f);
    EXPECT_TRUE(shows("MeshNormal"));
    walls->TankObject()->SetHealth(0, 1);
    walls->Dead(0);
    field.Run(1);
    EXPECT_TRUE(shows("MeshBroken"));
    EXPECT_FALSE(shows("MeshNormal"));
    // The ruins show one second after the end and are gone at most five seconds after it.
    field.Run(4);
    EXPECT_FALSE(walls->GetObject()->IsActive());

    // Nobody sees this one until it is destroyed.
    const auto hidden = field.Summon(kBunker, 2, {300, 0, 500});
    const auto seen = [&](const char* part) {
        return hidden->GetObject()->ChildByName(part)->Get<MeshRenderer>()->IsEnabled();
    };
    field.Run(0.2f);
    hidden->TankObject()->SetHealth(0, 1);
    // Hidden before it is destroyed, so the change to the broken mesh happens unseen. When it is
    // spotted later, the ruins have to appear and not the whole bunker.
    hidden->Spoted(false);
    hidden->Dead(0);
    EXPECT_FALSE(seen("MeshNormal") || seen("MeshBroken"));
    hidden->Spoted(true);
    EXPECT_TRUE(seen("MeshBroken") && !seen("MeshNormal"));
}
