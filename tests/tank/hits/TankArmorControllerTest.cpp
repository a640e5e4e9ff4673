/*
 * Checks what the armour controller of a struck tank sends for shells, modules that stick out,
 * explosions and rams, and how the armour display is coloured. A test makes a shell with Shoot,
 * finds the struck triangle with a physics ray and hands both to the controller; the answer is
 * read back from the sent UnderAttack packets. The shooter stands at z = 100 and the victim at the
 * origin, its front face at z = 3. Reading the packets uses them up, so each check sees what came
 * since the one before. The display tests look at mesh colours instead of packets.
 */
#include "tank/hits/TankArmorController.h"

#include <gmock/gmock.h>

#include "tank/hits/TankArmor.h"
#include "tank/hits/fixture/HitField.h"

using namespace Engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr auto kReport = VolleyPacket::Packet::UnderAttack;
constexpr LayerMask kArmor = Layers::Mask({"ArmorSurface"});

class Armor : public HitField {
protected:
    // Gives a velocity of length 100 that meets the front at the given angle from its normal. 0
    // gives (0, 0, -100), straight on; 60 gives about (86.6, 0, -50), whose part along the normal
    // is half the length.
    static Vector3 Slanted(float degrees) { // towards the front, from the side
        const float angle = degrees * kDegreesToRadians;
        return Vector3(std::sin(angle), 0, -std::cos(angle)) * 100.0f;
    }
    // Does what a projectile does when its ray meets the armour.
    bool Strike(const Ref<TestShell>& shell, const Vector3& at) {
        const Vector3 way = shell->CurrentVelocity();
        // The ray starts one unit before the point, so that it comes from outside and crosses the
        // surface instead of starting on it.
        const auto hit = world.Part<Physics>().Ray(at - Normalized(way), way, 10, kArmor, Triggers::Ignore);
        if (!hit) throw std::logic_error("the test's shell misses");
        // True means that the armour stopped the shell, false that it flies on.
        return hit->GetObject()->GetInParents<TankArmorController>()->OnBulletHitAmor(
            *shell, hit->GetObject(), hit->point, hit->triangle);
    }
    // Takes the packets out as it reads them; the loops below count on finding one report per
    // shot.
    std::vector<Pb::UnderAttackPacket> Reports() { return Sent<Pb::UnderAttackPacket>(kReport); }

    Ref<ShownTank> shooter = AddTank(1, 1, {0, 0, 100});
    Ref<ShownTank> victim = AddTank(2, 2, {0, 0, 0});
    Ref<TankArmorController> armor = victim->Get<TankArmorController>();
    // A point on the victim's front face, one unit above the ground.
    static inline const Vector3 front{0, 1, 3};
};

} // namespace

TEST_F(Armor, AShellIsReportedWithItsFaceAndTheModulesBehind) {
    EXPECT_FALSE(Strike(Shoot(1, {0, 0, -100}), front));
    const auto reports = Reports();
    ASSERT_EQ(reports.size(), 1);
    const Pb::UnderAttackPacket& report = reports[0];
    EXPECT_EQ(report.weapon_type(), 1);
    EXPECT_EQ(report.attack_player_id(), 1);
    EXPECT_EQ(report.under_attack_player_id(), 2);
    EXPECT_EQ(report.launcher_id(), 7);
    EXPECT_EQ(report.weapon_id(), gunId);
    EXPECT_FLOAT_EQ(report.location().z(), 3);
    EXPECT_EQ(report.attack_info().component(), 31);
    EXPECT_EQ(report.attack_info().armor_direction(), 2);
    EXPECT_NEAR(report.attack_info().incidence_angle(), 0, 0.01f);
    // The shell went through, so the engine behind the front is reported too, as 35.
    EXPECT_THAT(report.hit_modules(), ElementsAre(35));
}

TEST_F(Armor, OnlyAPenetrationReachesModules) {
    // Armour of 300 puts the limits of the shots below between 329 and 331 when nearly straight
    // on, and between 575 and 576 when slanted.
    victim->TankObject()->Hull->OverridedProperty(TankPropertyId::FrontArmor, 300);
    // At 60 degrees, less 5 for the gun: 300 / cos 55 * 1.1 = 575.34.
    const struct {
        float penetration, angle, reported;
        bool stopped;
    } shots[] = {{575, 60, 60, true}, {576, 60, 60, false}, {331, 3, 3, false}, {329, 3, 3, true}};
    // At 3 degrees the 5 for the gun leave nothing of the slant, so the limit is 300 * 1.1 = 330:
    // 331 goes through and 329 is stopped. The report still carries the angle before the
    // deduction, 60 or 3.
    for (const auto& shot : shots) {
        const auto shell = Shoot(1, Slanted(shot.angle));
        // Set on the finished shell, in place of the penetration that Shoot gave it, and before
        // the strike that reads it.
        shell->Penetration = shot.penetration;
        EXPECT_EQ(Strike(shell, front), shot.stopped) << shot.penetration;
        const auto reports = Reports();
        ASSERT_EQ(reports.size(), 1);
        EXPECT_NEAR(reports[0].attack_info().incidence_angle(), shot.reported, 0.01f);
        if (shot.stopped) EXPECT_THAT(reports[0].hit_modules(), IsEmpty()) << shot.penetration;
    }
}

TEST_F(Armor, ANormalThatPointsInwardsGivesTheSameAngle) {
    // With the normals turned round, a plain angle between normal and flight would come out as 120
    // instead of 60.
    for (TankArmorSurface& face : victim->GetObject()->GetInChildren<TankArmor>()->ArmorSurfaces)
        face.Normal = -face.Normal;
    Strike(Shoot(1, Slanted(60)), front);
    const auto reports = Reports();
    ASSERT_EQ(reports.size(), 1);
    EXPECT_NEAR(reports[0].attack_info().incidence_angle(), 60, 0.01f);
}

TEST_F(Armor, ModulesOfANeighbourAreNotHit) {
    // The neighbour stands on the shell's way out, so its modules lie on the same line. They must
    // be left out because they belong to another tank, not because they are missed.
    AddTank(3, 2, {-3.2f, 0, 2});
    Strike(Shoot(1, {-100, 0, 0}), {1.5f, 1, 2}); // past the engine, towards the neighbour's
    const auto reports = Reports();
    ASSERT_EQ(reports.size(), 1);
    EXPECT_THAT(reports[0].hit_modules(), IsEmpty());
}

// Whatever the kind of hit, no report may go out if the shooter or weapon is unknown, if another
// client simulates the victim, or if it is destroyed.
TEST_F(Armor, OnlyTheSimulatorOfALivingTankReports) {
    const struct {
        const char* name;
        std::function<void()> set;
        std::int64_t player;
        std::int32_t weapon;
        const char* logged;
    } cases[] = {
        {"unknown shooter", [] {}, 99, gunId, "Player not found 99"},
        {"unknown weapon", [] {}, 1, 5, "weaponId=5"},
        {"simulated elsewhere", [&] { victim->tno()->ownerID(2); }, 1, gunId, ""},
        {"destroyed",
         [&] {
             // The cases run in order on one victim, so the ownership that the previous case gave
             // away is taken back first. Otherwise this case would pass without the tank being
             // destroyed.
             victim->tno()->ownerID(1);
             victim->TankObject()->SetHealth(0, 1);
         },
         1, gunId, ""},
    };
    for (const auto& one : cases) {
        one.set();
        const auto shell = Shoot(one.player, {0, 0, -100});
        shell->WeaponId = one.weapon;
        // An unreported hit doesn't stop the shell either.
        EXPECT_FALSE(Strike(shell, front)) << one.name;
        armor->OnBulletHitModule(*shell, victim->GetObject()->Descendant("Engine"), front);
        armor->OnAOEProjectileHit(*shell, {0, 1, 8}, {ModuleType::Engine}, nullptr, -1);
        // A ram names player 1 and no weapon, so the unknown shooter and weapon of the first two
        // cases have no bearing on it.
        if (!one.weapon || !*one.logged) armor->OnCollisionHit(1, ArmorDirection::Side, {1, 0, 0});
        EXPECT_THAT(Reports(), IsEmpty()) << one.name;
        EXPECT_TRUE(log.Contains(one.logged)) << one.name;
    }
}

TEST_F(Armor, AModuleThatSticksOutIsReportedAlone) {
    // Such a hit says nothing about armour: the packet has no attack info, which is how a reader
    // can tell it from a shell that went through a face.
    armor->OnBulletHitModule(*Shoot(1, {0, 0, -100}), victim->GetObject()->Descendant("Engine"), front);
    const auto reports = Reports();
    ASSERT_EQ(reports.size(), 1);
    EXPECT_FALSE(reports[0].has_attack_info());
    EXPECT_THAT(reports[0].hit_modules(), ElementsAre(35));
}

TEST_F(Armor, AnExplosionMeetsTheSideThatFacesIt) {
    // The explosion at x = 9 has this tank's back before it. A search that took the first armour
    // on the way would report that back instead of the victim's side.
    AddTank(3, 2, {5, 0, 0})->GetObject()->SetEuler({0, 90, 0}); // stands between, its back to the victim
    const auto rocket = Shoot(1, {0, -100, 0});
    // Without a struck object and with triangle -1, the controller has to find the face itself,
    // from the place of the explosion.
    armor->OnAOEProjectileHit(*rocket, {9, 1, 0}, {ModuleType::Engine, ModuleType::Gun}, nullptr, -1);
    const auto reports = Reports();
    ASSERT_EQ(reports.size(), 1);
    EXPECT_EQ(reports[0].attack_info().armor_direction(), 4);
    // The rocket falls straight down along a side whose normal is level, hence 90 degrees.
    EXPECT_NEAR(reports[0].attack_info().incidence_angle(), 90, 0.01f);
    // Measured at the height of the explosion: from the victim's origin on the ground it would be
    // the root of 82, about 9.06.
    EXPECT_FLOAT_EQ(reports[0].attack_info().distance(), 9);
    // The modules come in the order in which they were handed over, engine before gun.
    EXPECT_THAT(reports[0].hit_modules(), ElementsAre(35, 34));

    // A direct hit has no distance, and its angle can be more than 90 degrees.
    const Ref<Object> struck = victim->GetObject()->Descendant("Armor");
    // Looks down on the tank to learn which triangle belongs to its top.
    const auto top = world.Part<Physics>().Ray({0, 9, 0}, {0, -1, 0}, 20, kArmor, Triggers::Ignore);
    ASSERT_TRUE(top);
    // Flying up, along the top's normal instead of against it, gives nearly 180 degrees: the
    // sideways 1 in 100 takes off about 0.57, which leaves 179.43.
    rocket->Fly({0, 100, 1});
    armor->OnAOEProjectileHit(*rocket, {0, 2, 0}, {}, struck, top->triangle);
    const auto direct = Reports();
    ASSERT_EQ(direct.size(), 1);
    EXPECT_EQ(direct[0].attack_info().armor_direction(), 1);
    EXPECT_GT(direct[0].attack_info().incidence_angle(), 179);
    EXPECT_EQ(direct[0].attack_info().distance(), 0);

    // No face lists this triangle, so the hit is logged and dropped. The empty reports below cover
    // this call as well as the ally's.
    armor->OnAOEProjectileHit(*rocket, {0, 2, 0}, {}, struck, 12);
    EXPECT_TRUE(log.Contains("Nof find triangle 12 on armor Armor"));
    armor->OnAOEProjectileHit(*Shoot(3, {0, -100, 0}), {9, 1, 0}, {}, nullptr, -1); // an ally's
    EXPECT_THAT(Reports(), IsEmpty());
}

TEST_F(Armor, ARamIsReportedWithTheOwnSpeed) {
    // The caller names the side and the velocity, and both go into the packet as they are. A ram
    // has no point of impact, so the location stays unset.
    armor->OnCollisionHit(1, ArmorDirection::Side, {4, 0, 1});
    const auto reports = Reports();
    ASSERT_EQ(reports.size(), 1);
    EXPECT_EQ(reports[0].weapon_type(), 99);
    EXPECT_EQ(reports[0].attack_player_id(), 1);
    EXPECT_EQ(reports[0].attack_info().armor_direction(), 4);
    EXPECT_FLOAT_EQ(reports[0].attack_info().velocity().x(), 4);
    EXPECT_FALSE(reports[0].has_location());
}

TEST_F(Armor, AFaceThatTheTankLacksHasNoNormal) {
    const auto hit = world.Part<Physics>().Ray({0, 1, 9}, {0, 0, -1}, 20, kArmor, Triggers::Ignore);
    ASSERT_TRUE(hit);
    EXPECT_EQ(armor->GetSurfaceNormal(hit->triangle, true), Vector3(0, 0, 1));
    // Numbers outside the list must give no normal rather than read past its ends. The flag counts
    // too: the same triangle has a normal with it and none without.
    EXPECT_EQ(armor->GetSurfaceNormal(-1, true), std::nullopt);
    EXPECT_EQ(armor->GetSurfaceNormal(500, true), std::nullopt);
    EXPECT_EQ(armor->GetSurfaceNormal(hit->triangle, false), std::nullopt);
}

// --- The armour display ---

TEST_F(Armor, ColoursTellWhatThePlayersGunGoesThrough) {
    const Color blue{0, 0.8f, 1, 1}, red{1, 0, 0, 1};
    // The divisors are the cosines of 70 and 40 degrees. Against armour of 100, a penetration of
    // 292.4 still goes through at 70 degrees and gives full blue, while 130.5 just manages 40
    // degrees and gives full red. 290 and 131 lie just inside these ends, where the colours blend.
    EXPECT_EQ(TankArmor::CalculateColor(100 / 0.34202015f, 100), blue);
    EXPECT_NE(TankArmor::CalculateColor(290, 100), blue);
    EXPECT_NE(TankArmor::CalculateColor(131, 100), red);
    EXPECT_EQ(TankArmor::CalculateColor(100 / 0.76604444f, 100), red);
}

TEST_F(Armor, TheDisplayShowsTheDirectionUnderTheCrosshair) {
    const Ref<TankArmor> shown = victim->GetObject()->GetInChildren<TankArmor>();
    const Ref<MeshRenderer> renderer = shown->Get<MeshRenderer>();
    const auto triangleOf = [&](ArmorDirection direction) {
        for (const TankArmorSurface& face : shown->ArmorSurfaces)
            if (face.Type == direction) return face.Index;
        throw std::logic_error("no such face");
    };
    const auto colorOf = [&](ArmorDirection direction) {
        // Colours belong to vertices, not triangles: three entries of the index list make a
        // triangle, and the first of them leads to the colour.
        return renderer->mesh->colors[renderer->mesh->triangles[triangleOf(direction) * 3]];
    };
    EXPECT_FALSE(renderer->IsEnabled());
    // Each tank needs a mesh of its own, or painting one would colour the other.
    EXPECT_NE(renderer->mesh, shooter->GetObject()->GetInChildren<MeshRenderer>()->mesh);

    armor->ShowArmorSurfaces(true);
    EXPECT_TRUE(renderer->IsEnabled());
    // Switched on, the display stays transparent until a face is aimed at.
    EXPECT_EQ(colorOf(ArmorDirection::Front).a, 0);
    // 200 goes through 100 at 40 degrees but not at 70, and through 25 always.
    const Color front = shown->SetAmingArmor(triangleOf(ArmorDirection::Front));
    EXPECT_EQ(front, TankArmor::CalculateColor(200, 100));
    // Aiming changes the alpha of that direction to 0.11; the others have their colours ready but
    // stay at 0.
    EXPECT_EQ(colorOf(ArmorDirection::Front), (Color{front.r, front.g, front.b, 0.11f}));
    EXPECT_EQ(colorOf(ArmorDirection::Back), (Color{0, 0.8f, 1, 0}));

    // New thicknesses repaint the mesh, and the direction under the crosshair must stay visible
    // through that.
    armor->ApplyArmorThickness(victim->TankObject()->Hull, victim->TankObject()->Turret); // a buff came
    EXPECT_EQ(colorOf(ArmorDirection::Front).a, 0.11f);
    EXPECT_EQ(colorOf(ArmorDirection::Back).a, 0);

    armor->ShowArmorSurfaces(false);
    EXPECT_FALSE(renderer->IsEnabled());
    // A triangle without a face gives plain green and a log entry, so the caller still gets a
    // colour.
    EXPECT_EQ(shown->SetAmingArmor(99), (Color{0, 1, 0, 1}));
    EXPECT_TRUE(log.Contains("Tank amor is not correct ! armor Armor tank tank2 index: 99"));
}

TEST_F(Armor, AFaceWithoutArmourIsToldOfAndPaintedNowhere) {
    const Ref<TankArmor> shown = victim->GetObject()->GetInChildren<TankArmor>();
    // One triangle of the mesh now has no face. The whole mesh then stays unpainted, not just that
    // triangle.
    shown->ArmorSurfaces.pop_back();
    armor->ApplyArmorThicknessForEditor();
    EXPECT_TRUE(log.Contains("Tank Amor Armor 配置有误"));
    EXPECT_TRUE(shown->Get<MeshRenderer>()->mesh->colors.empty());
}
