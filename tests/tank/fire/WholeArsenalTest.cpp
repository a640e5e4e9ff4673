#include "battle/fixture/FiringRange.h"
#include "tank/fire/TankBaseFireController.h"

namespace {

struct Weapon {
    WeaponType type;
    std::string choose; // the button of its skill; none for the main gun
    std::string fire = "MainGunFireButton";
};
struct Arms {
    const char* name;
    std::int32_t tank;
    std::vector<Weapon> weapons;
    float distance = 80;
};
void PrintTo(const Arms& arms, std::ostream* out) { *out << arms.name; }

class WholeArsenal : public testing::TestWithParam<Arms> {};

const std::string first = "InitiativeSkill1", second = "InitiativeSkill2", fourth = "four";

} // namespace

// The Mallet's weapons: WholeRange. A ballistic missile can't come down nearer than 187.
INSTANTIATE_TEST_SUITE_P(
    Tanks, WholeArsenal,
    testing::Values(
        Arms{"Sickle", 2101, {{WeaponType::EMP, fourth, fourth}}},
        Arms{"Spindle", 2201, {{WeaponType::MachineGun}, {WeaponType::AntiTankMissileAllShot, first, first}}},
        Arms{"Bellows", 2601, {{WeaponType::Rocket}, {WeaponType::StunGrenades, second, second}}},
        Arms{"Anvil", 2001, {{WeaponType::Mortar, second, second}}},
        Arms{"Harrow", 2303, {{WeaponType::DepletedUraniumAmmunition, first, first}}},
        Arms{"Quiver",
             2502,
             {{WeaponType::GunshotMissile}, {WeaponType::BallisticMissile, first, first}},
             190},
        Arms{"Lantern", 2003, {{WeaponType::HESH, fourth}}}),
    [](const auto& info) { return info.param.name; });

TEST_P(WholeArsenal, HurtsTheEnemyWithEachWeapon) {
    const Arms& arms = GetParam();
    FiringRange range(arms.tank);
    range.Place(range.own, 150, 200, 0);
    range.Place(range.enemy, 150, 200 + arms.distance, 90);
    range.AimAtEnemy();
    for (const auto& [type, choose, fire] : arms.weapons) {
        if (!choose.empty()) range.game.Play("tap " + choose + "\n wait 3");
        EXPECT_EQ(range.own->FireCtrl()->CurrentWeaponType(), type);
        const float whole = range.enemy->Durability();
        const FiringRange::Answers answers = range.Press(fire, 12);
        ASSERT_FALSE(answers.empty()) << static_cast<int>(type);
        EXPECT_EQ(answers[0].weapon_type(), static_cast<int>(type));
        EXPECT_EQ(answers[0].under_attack_player_id(), range.enemy->PlayerId());
        EXPECT_LT(range.enemy->Durability(), whole);
        range.game.Play("wait 1");
    }
}
