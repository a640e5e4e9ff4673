// Whole battles: what a shot meets, and what the player sees of a tank that he can't see.

#include <algorithm>

#include "battle/fixture/FiringRange.h"
#include "battle/objects/GameBuilder.h"
#include "battle/session/BattleManager.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/hits/TankLockController.h"
#include "tank/hud/TankMiniMapController.h"

using namespace Engine;
using Client::Battle::BattleManager;

namespace {

// One battle for all that a Mallet's shots can meet.
class WholeRange : public testing::Test {
protected:
    // The steps share one battle and none of them puts the field back as it was. Tanks stay where
    // they were placed and damage stays done, so a step that needs a place sets it, and one that
    // checks damage compares with a durability it has read itself.
    void SeesOnlyWhoIsSpotted();
    void HitsArmour();
    void HitsWallAndGround();
    void HitsBases();
    void BlowsUpAndComesBack();

    // The answer to one shot; one without a victim when it hits nobody.
    Pb::DamagePacket Shoot(const std::string& effect) {
        const auto answers = range.Fire(0.7f);
        EXPECT_LE(answers.size(), 1u);
        EXPECT_TRUE(range.Shows(effect)) << effect;
        return answers.empty() ? Pb::DamagePacket() : answers.front();
    }
    Ref<GameBaseObject> Locked() const {
        return range.own->Get<Client::Tank::TankLockController>()->LockTank();
    }

    // Armour that is thick enough for a shell to bounce off always lets it bounce, and a hit on a module
    // always damages it.
    FiringRange range{2000, "UPDATE common_string_options SET value = '[70, 100, 1.6]' "
                            "WHERE keyname = 'kinetic_jumpbomb_params';"
                            "UPDATE tank_components SET properties = replace(properties, '[42,', '[42,9')"};
};

void WholeRange::SeesOnlyWhoIsSpotted() {
    // One enabled mesh on a layer that the main camera draws is enough to count as drawn. A tank
    // can thus be hidden in either way, by its renderers or by its layer. The mask is read at each
    // call, so a change of the camera's layers counts too.
    const auto isDrawn = [&] {
        const LayerMask drawn = Camera::Main(range.game.World())->layerMask;
        return std::ranges::any_of(
            range.enemy->GetObject()->GetAllInChildren<Renderer>(), [&](const auto& mesh) {
                return mesh->IsEnabled() && Layers::Has(drawn, mesh->GetObject()->Layer());
            });
    };
    range.Place(range.own, 150, 200, 0);
    for (const auto& [distance, seen] : {std::pair(100.0f, true), {240, false}}) {
        range.Place(range.enemy, 150, 200 + distance, 0);
        range.game.Play("wait 2.5");
        // The gun points at the enemy in both rounds, at z 300 and at z 440. When there is no lock
        // in the second, that is because he is unseen and not because the sight looks elsewhere.
        range.Aim(range.enemy->Center());
        EXPECT_EQ(isDrawn(), seen);
        EXPECT_EQ(range.game.Sees("\"Lv.*\""), seen); // over the tank
        EXPECT_EQ(range.enemy->MiniMapCtrl()->MiNiMap()->Icon()->GetObject()->IsActiveInScene(), seen);
        EXPECT_EQ(Locked() == range.enemy, seen);
        range.game.Play(seen ? "picture Range-seen.png" : "picture Range-unseen.png");
    }
}

void WholeRange::HitsArmour() {
    struct Side {
        float yaw;
        Pb::BreakdownType result;
        const char* effect;
    };
    range.Place(range.own, 262, 62, 90);
    // The own tank looks along +x from x 262 at the enemy on x 290. At yaw 90 he looks the same
    // way and shows his back, at -90 he faces the gun, and at -65 his front is turned 25 degrees
    // away from the shot.
    for (const auto& [yaw, result, effect] :
         {Side{90, Pb::Breakdwon, "Pierce"}, // the back, and the engine behind it
          {-90, Pb::NoBreakdown, "Bounce"},  // the front
          {-65, Pb::JumpBomb, "Ricochet"}}) {
        range.Place(range.enemy, 290, 62, yaw);
        range.AimAtEnemy();
        // Read anew in each round, as the rounds before have already cost him durability.
        const float whole = range.enemy->Durability();
        const Pb::DamagePacket answer = Shoot(effect);
        EXPECT_EQ(answer.under_attack_player_id(), range.enemy->PlayerId()) << effect;
        EXPECT_EQ(answer.breakdown_type(), result) << effect;
        // A shell that bounces off the front still does some damage, while a ricochet does none.
        // Durability must then be unchanged, which the last check of the round covers with a
        // damage of 0.
        EXPECT_EQ(answer.damage() > 0, result != Pb::JumpBomb) << effect;
        EXPECT_EQ(answer.module_damages_size() > 0, result == Pb::Breakdwon) << effect;
        EXPECT_EQ(range.enemy->Durability(), whole - static_cast<float>(answer.damage())) << effect;
    }
    range.game.Play("tap InitiativeSkill1 \n wait 2");
    const auto answers = range.Press("InitiativeSkill1");
    // An assertion, because the next line reads the first answer. If it fails it ends this step
    // but not the test: the steps after it still run.
    ASSERT_FALSE(answers.empty());
    EXPECT_EQ(answers[0].weapon_type(), static_cast<int>(WeaponType::AntiTankMissile));
}

void WholeRange::HitsWallAndGround() {
    range.Place(range.own, 300, 145, 0);
    range.Place(range.enemy, 300, 205, 0); // behind the hall
    // Both points lie between the tanks, 30 and 18 ahead of the gun, the second one on the ground.
    // The enemy stands in the same line behind them, so a shell that went through would name him
    // as its victim.
    for (const Vector3& point : {Vector3(300, 3, 175), Vector3(300, 0, 163)}) {
        range.Aim(point);
        EXPECT_EQ(Shoot("HitSnow").under_attack_player_id(), 0);
    }
}

void WholeRange::HitsBases() {
    const auto base = BattleManager::Instance->GetGameEnemyBuilderByAllience(range.own->Alliance());
    const Vector3 place = base->GetObject()->Position();
    const float whole = base->Durability();
    const auto stand = [&](float distance) {
        // Puts the tank on the side of the base that looks towards z 300, facing the base. For a
        // base at z 500 and a distance of 45 that is z 455 with yaw 0; for one at z 100 it is z
        // 145 with yaw 180.
        const bool isNorth = place.z > 300;
        range.Place(range.own, place.x, place.z + (isNorth ? -distance : distance), isNorth ? 0 : 180);
        range.game.Play("wait 2"); // who stands in its circle is told once a second
        range.Aim(place + Vector3(0, 3, 0));
    };
    // From 45 away the shield takes the shot: there is no victim, and the base keeps its
    // durability.
    stand(45);
    EXPECT_EQ(Shoot("P_protect_bomb02").under_attack_player_id(), 0);
    EXPECT_EQ(base->Durability(), whole);
    stand(22); // inside the shield, which is down now
    const Pb::DamagePacket answer = Shoot("Bounce");
    EXPECT_EQ(answer.under_attack_player_id(), base->PlayerId());
    EXPECT_GT(answer.damage(), 0);
    EXPECT_EQ(base->Durability(), whole - static_cast<float>(answer.damage()));
}

void WholeRange::BlowsUpAndComesBack() {
    const auto turret = range.own->FireCtrl()->TurretTransform();
    // Measured from the tank's own position, so the height of the ground under it doesn't matter.
    const auto height = [&] { return turret->Position().y - range.own->GetObject()->Position().y; };
    const float mounted = height();
    Pb::UnderAttackPacket hit; // as this client reports one on the shells in its hull
    hit.set_attack_player_id(range.enemy->PlayerId());
    hit.set_under_attack_player_id(range.own->PlayerId());
    hit.set_weapon_type(static_cast<std::int32_t>(WeaponType::Gun));
    hit.set_weapon_id(range.enemy->TankObject()->InitMainWeaponId);
    hit.add_hit_modules(static_cast<std::int32_t>(ModuleType::HullAmmobays));
    // The report goes out again each time the condition is asked, until the tank is destroyed; a
    // single hit need not be enough.
    range.game.Until([&] {
        BattleManager::SendCustomPacket(VolleyPacket::Packet::UnderAttack, hit);
        return range.own->IsDestroyed();
    });
    range.game.Until([&] { return height() > mounted + 3; }, 2s);
    range.game.Play("picture Range-turret.png");
    range.game.Until([&] { return !range.own->IsDestroyed(); });
    range.game.Play("wait 1.5");
    // The turret that flew more than 3 up has to sit where it sat before the hit, to within 0.1.
    EXPECT_NEAR(height(), mounted, 0.1f);
}

TEST_F(WholeRange, ShowsWhatShotsMeetAndWhoIsSeen) {
    SeesOnlyWhoIsSpotted();
    HitsArmour();
    HitsWallAndGround();
    HitsBases();
    BlowsUpAndComesBack();
}

} // namespace
