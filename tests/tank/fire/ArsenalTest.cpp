/*
 * Fires guns from the game's tables on a simulated battlefield and judges them by the damage
 * reports they send and the projectiles they make. A stand holds two tanks set apart along z and a
 * hook on outgoing packets that collects the reports. Running it aims the gun again, advances a
 * frame and answers new reports, so a hit makes its round trip to the server within the test.
 * Where no report is expected, the projectile counter shows that a shot was made at all. Two tests
 * look elsewhere: at a turret thrown off and at the components left in the world.
 */
#include <gmock/gmock.h>

#include "battle/projectiles/ProjectileBase.h"
#include "fixtures/BattleFieldTest.h"
#include "fixtures/PlayersTanks.h"
#include "fixtures/TestTank.h"
#include "foundation/timing/TimerManager.h"
#include "proto/battle_event.pb.h"
#include "tank/fire/SecondaryCannonFire.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/fire/fixture/CallWatch.h"

using namespace Engine;
using Client::Battle::ProjectileBase;
using Client::Tank::GameTank;
using Client::Tank::TankBaseFireController;

namespace {

// The tanks of the game with the tables' guns, and what their shots report.
class Arsenal : public BattleFieldTest {
protected:
    // The hook set in the constructor captures this, so a stand must stay where it was built and
    // can't be copied or moved. The field is declared before the tanks because the initialiser
    // list places them on it.
    struct Stand {
        explicit Stand(std::int32_t tankId, std::int32_t level = 1, float distance = 60)
            : field({{1, 1, tankId, level}, {2, 2, 2001}}),
              own(field.Place(1, {300, 0, 200})),
              target(field.Place(2, {300, 0, 200 + distance}, 90)) {
            watch.On(
                "Client.Battle.BattleManager", "SendCustomPacket",
                [this](void*, void* const* arguments) {
                    // For any other kind of packet the cast gives null and the packet is skipped.
                    if (const auto* report = dynamic_cast<const Pb::UnderAttackPacket*>(
                            &Argument<google::protobuf::Message>(arguments, 1)))
                        reports.push_back(*report);
                },
                1);
            field.battle->GameStart = true;
            own->FireCtrl()->MissileTargetIds = {2};
            Run(10);
        }
        void Run(float seconds) { // with the gun on the target
            // Rounding makes Run(1.0f / kFramesPerSecond) exactly one frame, which the tests that
            // go frame by frame rely on. Truncation could make it none.
            for (int i = 0; i < std::lround(seconds * kFramesPerSecond); ++i) {
                Aim();
                field.Frame();
                TimerManager::Instance().Check();
                // The index stays valid if handling an answer adds reports, where growth of the
                // vector would invalidate an iterator. It is kept between runs, so a report is
                // answered once.
                for (; answered < reports.size(); ++answered)
                    Answer(reports[answered]);
            }
        }
        // The weapon of a skill, ready to fire at the target.
        void Choose(std::int32_t skill, std::int32_t weapon) {
            own->TankObject()->AddWeapon(
                MakePtr<TankGunModule>(BaseConfigManager::Instance()->GetComponent(weapon), 100, true));
            own->FireCtrl()->SwitchToSkillWeapon(MakePtr<Skill>(1, skill, 1, 1));
            Run(8);
            Aim(); // not where the lock has left it
        }
        void Aim() { own->FireCtrl()->TargetPosition(own->FireCtrl()->GetPredictionPosition(*target)); }
        // Answers a report as the battle server does.
        static void Answer(const Pb::UnderAttackPacket& report) {
            const auto packet = MakePtr<Pb::DamagePacket>();
            packet->set_attack_player_id(report.attack_player_id());
            packet->set_launcher_id(report.launcher_id());
            packet->set_breakdown_type(Pb::Breakdwon);
            NotificationCenter::DefaultCenter().PostNotification("ProjectileHitTank", packet);
        }
        static void Press() { NotificationCenter::DefaultCenter().PostNotification("OnFireButtonClicked"); }
        // Counts components rather than objects, so an object that stays but gathers components is
        // noticed too.
        int Objects() const {
            int count = 0;
            for (const auto& root : field.world.Roots())
                count += static_cast<int>(root->GetAllInChildren<Component>(true).size());
            return count;
        }

        BattleField field;
        CallWatch watch;
        std::vector<Pb::UnderAttackPacket> reports;
        std::size_t answered = 0;
        Ref<GameTank> own, target;
    };
};

// The defaults describe an ordinary main gun, so the table below names just the exceptions, and an
// entry may stop early: Spindle changes the type and keeps one shot at 60.
struct Gun {
    WeaponType type = WeaponType::Gun;
    int shots = 1; // of the first magazine at one press, or as long as it is held
    float distance = 60;
};
const std::map<std::string, Gun> unusualGuns{{"Spindle", {WeaponType::MachineGun}},
                                             {"Bellows", {WeaponType::Rocket, 12, 120}},
                                             {"Quiver", {WeaponType::GunshotMissile, 1, 120}}};

class MainGun : public Arsenal, public testing::WithParamInterface<PlayersTank> {};

} // namespace

INSTANTIATE_TEST_SUITE_P(Tanks, MainGun, testing::ValuesIn(PlayersTanks()),
                         [](const auto& info) { return info.param.key; });

TEST_P(MainGun, HitsWhatItIsAimedAt) {
    const auto unusual = unusualGuns.find(GetParam().key);
    const Gun gun = unusual == unusualGuns.end() ? Gun() : unusual->second;
    Stand stand(GetParam().id, 1, gun.distance);
    ASSERT_TRUE(stand.own && stand.own->FireCtrl()->MainWeapon);
    EXPECT_EQ(stand.own->FireCtrl()->WeaponType(), gun.type);
    const int before = stand.own->FireCtrl()->CurrentProjectileId;
    stand.Press();
    stand.Run(6);
    EXPECT_EQ(stand.own->FireCtrl()->CurrentProjectileId - before, gun.shots);
    // The loop below would pass on an empty list without checking anything.
    ASSERT_FALSE(stand.reports.empty());
    for (const auto& report : stand.reports) {
        EXPECT_EQ(report.under_attack_player_id(), 2);
        EXPECT_EQ(report.attack_player_id(), 1);
        EXPECT_EQ(report.weapon_type(), static_cast<int>(gun.type));
    }
}

// The gun's barrel is longer than the wall is thick. The wall stands ahead of the tank or beside it.
TEST_P(MainGun, DoesNotReachThroughAWall) {
    const auto unusual = unusualGuns.find(GetParam().key);
    for (const bool isBeside : {false, true}) {
        Stand stand(GetParam().id, 1, unusual == unusualGuns.end() ? 60 : unusual->second.distance);
        // Turned by 90 degrees, the tank has its side to the target, so half its width, not half
        // its length, lies between its middle and the wall. The run that follows gives the gun
        // time to swing back to the target.
        if (isBeside) stand.field.Place(1, {300, 0, 200}, 90);
        stand.Run(10);
        const Vector3 size = stand.own->PhysicsCollider()->Size();
        const Ref<Object> wall = stand.field.world.Create("wall");
        wall->SetLayer(Layers::Number("Building"));
        wall->Add<BoxCollider>()->SetSize({40, 20, 0.5f});
        // The wall is 0.5 thick, so its near face is 0.25 away from the hull: for a hull 6 long
        // the wall's middle is at 203.5 and its faces are at 203.25 and 203.75. It goes up after
        // the gun has been aimed.
        wall->SetPosition({300, 0, 200.5f + (isBeside ? size.x : size.z) / 2});
        const int before = stand.own->FireCtrl()->CurrentProjectileId;
        stand.Press();
        stand.Run(6);
        // A gun that never fired would leave no reports either, so the counter has to rise.
        EXPECT_GT(stand.own->FireCtrl()->CurrentProjectileId, before) << isBeside;
        EXPECT_EQ(stand.reports.size(), 0) << isBeside;
    }
}

namespace {

struct SkillGun {
    const char* name;
    std::int32_t tank, skill, weapon;
    WeaponType type;
    int shots = 1;
    float distance = 90;
};
// GoogleTest finds this by argument-dependent lookup, so it must stay in the namespace of the
// struct. Without it a failing case would be printed as raw bytes.
void PrintTo(const SkillGun& gun, std::ostream* out) { *out << gun.name; }

class SkillWeapon : public Arsenal, public testing::WithParamInterface<SkillGun> {};

} // namespace

// GoogleTest needs these suffixes to be unique and made of letters, digits or underscores. The
// name tells the two guns of tank 2601 apart where the tank's number couldn't.
INSTANTIATE_TEST_SUITE_P(
    Tanks, SkillWeapon,
    testing::Values(SkillGun{"Javelin", 2000, 200001, 303501, WeaponType::AntiTankMissile},
                    SkillGun{"Mortar", 2001, 200102, 2001021, WeaponType::Mortar},
                    SkillGun{"Pulse", 2101, 210103, 2101031, WeaponType::EMP},
                    SkillGun{"Swarm", 2201, 220101, 2201011, WeaponType::AntiTankMissileAllShot, 1},
                    SkillGun{"Needle", 2303, 230301, 2303011, WeaponType::DepletedUraniumAmmunition},
                    SkillGun{"Comet", 2502, 250201, 2502011, WeaponType::BallisticMissile, 1, 250},
                    SkillGun{"Hail", 2601, 260101, 2601011, WeaponType::Rocket, 12, 120},
                    SkillGun{"Stunner", 2601, 260102, 2601021, WeaponType::StunGrenades}),
    [](const auto& info) { return info.param.name; });

TEST_P(SkillWeapon, HitsWhatTheTankAimsAt) {
    const SkillGun& gun = GetParam();
    Stand stand(gun.tank, 1, gun.distance);
    const auto fire = stand.own->FireCtrl();
    stand.Choose(gun.skill, gun.weapon);
    EXPECT_EQ(fire->CurrentWeaponType(), gun.type);
    const int before = fire->CurrentProjectileId;
    fire->FireSkillWeapon(gun.weapon);
    stand.Run(10);
    EXPECT_EQ(fire->CurrentProjectileId - before, gun.shots);
    EXPECT_TRUE(fire->IsMainWeapon()); // again
    ASSERT_FALSE(stand.reports.empty());
    for (const auto& report : stand.reports) {
        EXPECT_EQ(report.under_attack_player_id(), 2);
        // The weapon's number rules out a hit by the main gun.
        EXPECT_EQ(report.weapon_id(), gun.weapon);
        EXPECT_EQ(report.weapon_type(), static_cast<int>(gun.type));
    }
}

TEST_F(Arsenal, AStunGrenadeHitsFromASideSlope) {
    for (const float lean : {-15.0f, 15.0f}) {
        Stand stand(2601, 1, 90);
        // The box is rolled about z. Above its middle the top lies at about y 1.07 (-1 + 2 / cos
        // 15), so the tank, placed at 2, drops a little and settles on the tilt while the weapon
        // is chosen.
        AddBox(stand.field.world, "Terrain", {300, -1, 200}, {20, 4, 20}, {0, 0, lean});
        stand.field.Place(1, {300, 2, 200});
        stand.Choose(260102, 2601021);
        // An Euler angle may read 345 where -15 is meant. DeltaAngle folds it into -180 to 180
        // before the size is taken.
        EXPECT_GT(std::abs(DeltaAngle(0, stand.own->GetObject()->Euler().z)), 10);
        stand.own->FireCtrl()->FireSkillWeapon(2601021);
        stand.Run(4);
        ASSERT_FALSE(stand.reports.empty()) << lean;
        EXPECT_EQ(stand.reports[0].attack_info().distance(), 0) << lean << ": nearby it stuns nobody";
    }
}

TEST_F(Arsenal, DecoysThrowMissilesOffFromAnyDistance) {
    struct Launcher {
        std::int32_t tank, skill, weapon;
    };
    for (const Launcher& launcher : {Launcher{2000, 200001, 303501}, {2201, 220101, 2201011}})
        for (const float distance : {60.0f, 80.0f, 90.0f, 95.0f, 100.0f, 105.0f, 110.0f, 130.0f, 180.0f}) {
            Stand stand(launcher.tank, 1, distance);
            Pb::PbBuff decoys;
            decoys.set_id(static_cast<int>(BuffId::BuffDisturbMissile));
            // These 100 seconds outlast the 17 that follow, 8 in Choose and 9 after the shot, so
            // the decoys can't expire during the flight.
            decoys.set_expired_at(stand.field.clock.UtcMilliseconds() + 100'000);
            decoys.add_data(60);
            stand.target->Player()->AddBuff(decoys);
            stand.Choose(launcher.skill, launcher.weapon);
            const int before = stand.own->FireCtrl()->CurrentProjectileId;
            stand.own->FireCtrl()->FireSkillWeapon(launcher.weapon);
            stand.Run(9);
            EXPECT_EQ(stand.own->FireCtrl()->CurrentProjectileId, before + 1);
            EXPECT_TRUE(stand.reports.empty()) << launcher.weapon << " from " << distance;
        }
}

TEST_F(Arsenal, TheSecondGunOfALanternFiresFromItsOwnMuzzle) {
    Stand stand(2003);
    const auto squash =
        MakePtr<TankGunModule>(BaseConfigManager::Instance()->GetComponent(2003031), 100, true);
    const auto fury = [](const TankGunModule& gun) {
        return gun.GetProperty(TankPropertyId::AngerCoefficient);
    };
    EXPECT_EQ(fury(*squash), fury(*stand.own->TankObject()->MainWeapon()));
    stand.own->TankObject()->AddWeapon(squash);
    stand.own->TankObject()->AddModule(squash);
    stand.own->FireCtrl()->SwitchMainWeapon();
    EXPECT_TRUE(stand.own->FireCtrl()->MainWeapon->IsSecondary());
    EXPECT_EQ(stand.own->FireCtrl()->MainWeapon->WeaponPoint()->Name(), "[v-weapon]");
    stand.own->FireCtrl()->ResetGun();
    stand.Press();
    stand.Run(1);
    ASSERT_FALSE(stand.reports.empty());
    EXPECT_EQ(stand.reports[0].weapon_id(), 2003031);
}

TEST_F(Arsenal, ADeathByAmmunitionThrowsTheTurretOffUntilTheRespawn) {
    // The turret of a rocket tank is thrown with less force.
    for (const auto& [kind, rise] : {std::pair(2000, 3.0f), {2601, 0.8f}}) {
        Stand stand(kind);
        const auto turret = stand.own->FireCtrl()->TurretTransform();
        // Measured from the tank's own position, so a hull that moves up or down doesn't pass for
        // a thrown turret.
        const auto height = [&] { return turret->Position().y - stand.own->GetObject()->Position().y; };
        const float mounted = height();
        stand.own->TankObject()->SetHealth(0, 0);
        stand.own->Dead(Pb::AmmobaysBreakdown);
        float highest = 0;
        // Sampled on each frame, as the peak could fall between coarser looks.
        for (int i = 0; i < 60; ++i) {
            stand.Run(1.0f / kFramesPerSecond);
            highest = std::max(highest, height());
        }
        EXPECT_GT(highest, mounted + rise) << kind;
        EXPECT_GT(turret->Position().y, -0.5f) << kind; // it comes down on the ground

        stand.own->TankObject()->Restore();
        stand.field.Place(1, {300, 0, 150});
        stand.Run(2);
        EXPECT_NEAR(height(), mounted, 0.1f) << kind;
        EXPECT_NEAR(turret->LocalPosition().y, 0, 0.001f);
        EXPECT_TRUE(stand.own->FireCtrl()->MainWeapon->Fire());
    }
}

TEST_F(Arsenal, AThousandShotsLeaveAsManyObjectsAsAHundred) {
    Stand stand(2201);
    const int others = stand.Objects();
    const auto& gun = stand.own->FireCtrl()->MainWeapon;
    // The counter, not the number of presses, ends the loop, because a press while the gun isn't
    // ready adds no shot. An empty magazine is refilled at once to skip the loading time. The last
    // six seconds let shells in flight finish before the count.
    const auto shoot = [&](int shots) {
        const int last = stand.own->FireCtrl()->CurrentProjectileId + shots;
        while (stand.own->FireCtrl()->CurrentProjectileId < last) {
            if (gun->Ammunition() == 0) gun->Reset();
            stand.Press();
            stand.Run(1.0f / kFramesPerSecond);
        }
        stand.Run(6);
        return stand.Objects();
    };
    const auto shells = [&] {
        int count = 0;
        for (const auto& root : stand.field.world.Roots())
            count += static_cast<int>(root->GetAllInChildren<ProjectileBase>(true).size());
        return count;
    };
    // The two are initialised from left to right, so the shells are counted after the hundred
    // shots.
    const int after = shoot(100), kept = shells();
    EXPECT_LT(kept, 30);
    // The pauses between shots differ by a few frames, so at times a few more shells are in the air.
    const int each = (after - others) / kept;
    EXPECT_LE(shoot(900), after + 5 * each);
}
