/*
 * Plays battles in which eight tanks hit an enemy with each weapon listed for them, by tapping
 * buttons and reading the battle server's answers. The table of Arms feeds two parameterised
 * tests, one with the enemy standing at three distances and one with it driving past. Both call
 * Use, which chooses the weapon if needed, fires it, and checks the answer, the lost durability
 * and the buff. A last test compares mortar shots with and without a lock.
 */
#include "battle/fixture/FiringRange.h"
#include "fixtures/TestTank.h"
#include "tank/fire/TankBaseFireController.h"

namespace {

// Skills are ready at once, and nobody dies of them.
constexpr const char* kRules = "UPDATE skills SET cd = 0;"
                               "UPDATE sub_tanks SET properties = replace(properties, '[3,', '[3,9');";

// If choose and fire name the same button, the first tap chooses the weapon and the second fires
// it. If they differ, as for HESH, the skill changes what the main gun's button fires.
struct Weapon {
    WeaponType type{};  // none: the skill needs no shot
    std::string choose; // the button of its skill; none for the main gun
    std::string fire = "MainGunFireButton";
    BuffId leaves{}; // the buff that its victim gets
    int least = 1;   // damage
};
struct Arms {
    const char* name;
    std::int32_t tank;
    std::vector<Weapon> weapons;
};
void PrintTo(const Arms& arms, std::ostream* out) { *out << arms.name; }

class WholeArsenal : public testing::TestWithParam<Arms> {};

const std::string first = "InitiativeSkill1", second = "InitiativeSkill2", fourth = "four";

} // namespace

INSTANTIATE_TEST_SUITE_P(
    Tanks, WholeArsenal,
    testing::Values(
        Arms{"Mallet", 2000, {{WeaponType::AntiTankMissile, first, first}}},
        Arms{"Sickle", 2101, {{WeaponType::EMP, fourth, fourth, BuffId::DebuffVibrate}}},
        Arms{"Spindle", 2201, {{WeaponType::MachineGun}, {WeaponType::AntiTankMissileAllShot, first, first}}},
        Arms{"Bellows",
             2601,
             {{WeaponType::Rocket, first, first},
              {WeaponType::StunGrenades, second, second, BuffId::DebuffVibrate}}},
        Arms{"Anvil", 2001, {{WeaponType::Mortar, second, second, {}, 100}}},
        Arms{"Harrow",
             2303,
             {{WeaponType::DepletedUraniumAmmunition, first, first},
              {{}, "", second, BuffId::DebufffModifyDamage}}},
        Arms{"Quiver", 2502, {{WeaponType::GunshotMissile}, {WeaponType::BallisticMissile, first, first}}},
        Arms{"Lantern", 2003, {{WeaponType::HESH, fourth}, {{}, "", second, BuffId::DebuffLaserBlinding}}}),
    [](const auto& info) { return info.param.name; });

namespace {

void Use(FiringRange& range, const Weapon& weapon) {
    // A weapon that leaves no buff counts as having hurt from the start, so for it the check at
    // the end says nothing and the damage checks have to do.
    const auto isHurt = [&] { return weapon.leaves == BuffId() || range.enemy->HasBuff(weapon.leaves); };
    if (weapon.leaves != BuffId()) range.game.Until([&] { return !isHurt(); }); // the last buff ends first
    if (weapon.type != WeaponType()) {
        const auto control = range.own->FireCtrl();
        // A weapon fired by its own skill button is chosen anew before each shot. The others are
        // left alone as long as the right one is in hand.
        if (weapon.choose == weapon.fire || control->CurrentWeaponType() != weapon.type)
            range.game.Play("tap " + weapon.choose + "\n wait 3");
        EXPECT_EQ(control->CurrentWeaponType(), weapon.type);
        const float whole = range.enemy->Durability();
        const FiringRange::Answers answers = range.Press(weapon.fire, 12);
        // A failed assertion leaves Use alone; the calling test goes on with the next weapon.
        ASSERT_FALSE(answers.empty());
        EXPECT_EQ(answers[0].weapon_type(), static_cast<int>(weapon.type));
        EXPECT_EQ(answers[0].under_attack_player_id(), range.enemy->PlayerId());
        EXPECT_GE(answers[0].damage(), weapon.least);
        EXPECT_LT(range.enemy->Durability(), whole);
    } else {
        range.game.Play("tap " + weapon.fire);
    }
    range.game.Play("wait 1");
    EXPECT_TRUE(isHurt());
}

} // namespace

TEST_P(WholeArsenal, ReachesTheEnemyWithEachWeaponNearAndFar) {
    const Arms& arms = GetParam();
    // kRules puts a 9 before the number that follows '[3,' in the properties, so 800 would become
    // 9800.
    FiringRange range(arms.tank, kRules);
    range.Place(range.own, 150, 200, 0);
    for (const float distance : {30.0f, 100.0f, 180.0f}) {
        range.Place(range.enemy, 150, 200 + distance, 90);
        range.AimAtEnemy();
        for (const Weapon& weapon : arms.weapons) {
            SCOPED_TRACE(std::to_string(static_cast<int>(weapon.type)) + " at " + std::to_string(distance));
            Use(range, weapon);
        }
    }
}

namespace {

// Goes on at the same pace, whatever its driver wants.
class Passing : public Engine::Component {
public:
    float speed = 0;

protected:
    void OnPhysicsStep() override {
        const auto body = Get<Engine::Body>();
        // The speed along x is forced and the one along z held at 0, but the vertical one is kept
        // so that gravity still acts.
        body->SetVelocity({speed, body->Velocity().y, 0});
    }
};

} // namespace

TEST_P(WholeArsenal, ReachesWhoeverDrivesByFromASideSlope) {
    const Arms& arms = GetParam();
    FiringRange range(arms.tank, kRules);
    AddBox(range.game.World(), "Terrain", {150, 0, 200}, {20, 4, 20}, {0, 0, 12});
    range.Place(range.own, 150, 200, 0);
    const auto passing = range.enemy->GetObject()->Add<Passing>();
    for (const Weapon& weapon : arms.weapons) {
        SCOPED_TRACE(static_cast<int>(weapon.type));
        // The enemy stands still while it is placed and aimed at. From x 110 at speed 6 it gets to
        // 128 in the three seconds after a weapon is chosen, still short of the shooter's x of
        // 150.
        passing->speed = 0;
        range.Place(range.enemy, 110, 300, 90);
        range.AimAtEnemy();
        passing->speed = 6;
        Use(range, weapon);
    }
}

// A shell that falls from above would fall short if it were aimed at the near side of the tank.
TEST(WholeMortar, NeedsNoLockForWhoStandsUnderTheCrosshair) {
    FiringRange range(2001, kRules);
    range.Place(range.own, 150, 200, 0);
    range.Place(range.enemy, 150, 290, 0);
    const auto damage = [&] {
        range.game.Play("tap " + second + "\n wait 3");
        return static_cast<float>(range.Press(second, 12).at(0).damage());
    };
    range.Aim(range.enemy->Center());
    const float free = damage();
    range.AimAtEnemy();
    // If the shot without a lock does 100 damage, the locked one may do up to about 142.
    EXPECT_GT(free, 0.7f * damage());
}
