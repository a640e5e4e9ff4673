#include <gmock/gmock.h>

#include "battle/objects/TankModule.h"
#include "battle/projectiles/AttackingPlayerMissileCollecter.h"
#include "battle/projectiles/BallisticMissile.h"
#include "battle/projectiles/DepletedUraniumAmmunition.h"
#include "battle/projectiles/EMP.h"
#include "battle/projectiles/Missile.h"
#include "battle/projectiles/Mortar.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/physics/BoxCollider.h"
#include "foundation/timing/TimerManager.h"
#include "rules/buffs/BuffManager.h"
#include "tank/fire/fixture/CallWatch.h"
#include "tank/hits/TankArmorController.h"
#include "tank/hits/fixture/HitField.h"

using namespace Engine;
using namespace Client::Battle;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

class Flight : public HitField {
protected:
    // Launches a projectile as the factory does, without its templates.
    template <class T>
    Ref<T> Launch(const Vector3& place, const Vector3& way, float speed,
                  const std::function<void(T&)>& fill = nullptr) {
        const Ref<Object> object = world.Create("shot");
        object->SetPosition(place);
        object->SetRotation(LookRotation(way));
        if constexpr (std::derived_from<T, Missile>) object->Add<Body>()->SetGravity(false);
        const Ref<T> shot = object->Add<T>();
        shot->PlayerId = 1;
        shot->WeaponId = gunId;
        shot->ProjectileId = 7;
        shot->WeaponType = WeaponType::Gun;
        shot->Velocity = speed;
        shot->Penetration = 200;
        if (fill) fill(*shot);
        shot->Launch();
        return shot;
    }
    // Physics steps, with the clock of the timers.
    void Fly(float seconds) {
        for (int i = 0; i < std::lround(seconds / kPhysicsStep); ++i) {
            clock.Advance(20);
            TimerManager::Instance().Check();
            world.Step(kPhysicsStep);
        }
    }
    static bool IsGone(const Ref<ProjectileBase>& shot) { return !shot->GetObject()->IsActive(); }
    std::vector<std::int64_t> Victims() {
        std::vector<std::int64_t> victims;
        for (const auto& report : Sent<Pb::UnderAttackPacket>(VolleyPacket::Packet::UnderAttack))
            victims.push_back(report.under_attack_player_id());
        return victims;
    }

    Flight() { AttackingPlayerMissileCollecter::Instance().Clear(); }

    Ref<ShownTank> shooter = AddTank(1, 1, {0, 0, 0});
};

} // namespace

TEST_F(Flight, AShellFliesItsArcAndGoesWhenItsTimeIsOver) {
    const auto shell = Launch<Bullet_Control_CS>({0, 100, 0}, kForward, 50);
    Fly(2);
    const Vector3 place = shell->GetObject()->Position();
    EXPECT_NEAR(place.z, 100, 0.1f);
    EXPECT_NEAR(place.y, 100 - 4.9f * 4, 0.25f);
    EXPECT_GT(Angle(shell->GetObject()->Forward(), kForward), 20);
    Fly(2.9f);
    EXPECT_FALSE(IsGone(shell));
    Fly(0.2f);
    EXPECT_TRUE(IsGone(shell));
    EXPECT_EQ(shell->ProjectileId, -1);
}

TEST_F(Flight, AShellStopsAtWhateverItStrikesAndStaysTwoSeconds) {
    AddTank(2, 2, {0, 0, 40});
    AddBox(world, "Rock", {100, 1, 40}, {10, 10, 1});
    const struct {
        float x, stop;
        std::vector<std::int64_t> victims;
    } ways[] = {{0, 37, {2}}, {100, 39.5f, {}}};
    for (const auto& way : ways) {
        const auto shell =
            Launch<Bullet_Control_CS>({way.x, 1.5f, -5}, kForward, 200); // from inside the shooter
        Fly(1);
        EXPECT_NEAR(shell->GetObject()->Position().z, way.stop, 0.01f);
        EXPECT_EQ(Victims(), way.victims);
        Fly(0.9f);
        EXPECT_FALSE(IsGone(shell));
        Fly(0.5f);
        EXPECT_TRUE(IsGone(shell));
    }
}

// A beacon's shell comes down on the beacon's own mark. One physics step takes it through the mark and the
// ground.
TEST_F(Flight, TheShootersOwnPartsHideNothingBehindThem) {
    const Ref<Object> mark = AddBox(world, "TankModule", {0, 3, 0}, {2, 0.2f, 2});
    mark->SetParent(shooter->GetObject());
    shooter->GetObject()->SetPosition({100, 0, 0});
    AddBox(world, "Terrain", {100, 1.9f, 0}, {20, 0.2f, 20});
    const auto stopsAt = [&]<class T>(std::type_identity<T>) {
        const auto shot = Launch<T>({100, 5.5f, 0}, -kUp, 200);
        Fly(0.1f);
        return shot->GetObject()->Position().y;
    };
    EXPECT_NEAR(stopsAt(std::type_identity<Bullet_Control_CS>()), 2, 0.01f);
    EXPECT_NEAR(stopsAt(std::type_identity<Rocket>()), 2, 0.01f);
    EXPECT_NEAR(stopsAt(std::type_identity<Missile>()), 2, 0.01f);
    EXPECT_NEAR(stopsAt(std::type_identity<DepletedUraniumAmmunition>()), 2, 0.01f);
}

TEST_F(Flight, AModuleThatSticksOutIsReportedWithTheArmourBehindIt) {
    const auto victim = AddTank(2, 2, {0, 0, 40});
    const Ref<Object> barrel = world.Create("Gun", victim->GetObject());
    barrel->SetLayer(Layers::Number("TankModule"));
    barrel->SetLocalPosition({0, 1, -4});
    barrel->Add<BoxCollider>()->SetSize(Vector3(0.4f));
    barrel->Add<TankModule>()->Type = ModuleType::Gun;
    Launch<Bullet_Control_CS>({0, 1, 30}, kForward, 200);
    Fly(0.5f);
    EXPECT_THAT(Victims(), ElementsAre(2, 2));
}

// The server doesn't answer a hit without damage. An answer that comes too late changes nothing on the
// screen. Either way the hit shows on the tank, which may have driven on.
TEST_F(Flight, AHitShowsOnceWithOrWithoutAnAnswer) {
    const Ref<Object> victim = AddTank(2, 2, {0, 0, 40})->GetObject();
    const auto shown = [&] {
        std::string names;
        for (const char* const effect : {"Bounce", "Pierce"})
            for (const Ref<Object>& root : world.Roots())
                if (root->Name() == effect && root->IsActive())
                    names += effect + std::to_string(std::lround(root->Position().x));
        return names;
    };
    const auto fill = [](Bullet_Control_CS& shot) {
        shot.GetObject()->Add<MeshRenderer>();
        shot.HitNotBreakdownFXName = "Bounce";
        shot.APExplosionFXName = "Pierce";
    };
    const auto answer = [] {
        const auto packet = MakePtr<Pb::DamagePacket>();
        packet->set_attack_player_id(1);
        packet->set_launcher_id(7);
        packet->set_breakdown_type(Pb::Breakdwon);
        NotificationCenter::DefaultCenter().PostNotification("ProjectileHitTank", packet);
    };
    const auto launch = [&](bool isMissile) -> Ref<Bullet_Control_CS> {
        if (!isMissile) return Launch<Bullet_Control_CS>({0, 1.5f, -5}, kForward, 200, fill);
        return Launch<Missile>({0, 1.5f, -5}, kForward, 200, [&](Missile& shot) {
            fill(shot);
            shot.TargetPlayerId = 2;
        });
    };
    for (const bool isMissile : {false, true}) {
        SCOPED_TRACE(isMissile);
        victim->SetPosition({0, 0, 40});
        auto shot = launch(isMissile);
        Fly(0.9f); // it hits after 0.2
        EXPECT_EQ(shown(), "");
        victim->SetPosition({5, 0, 40});
        Fly(0.3f);
        EXPECT_EQ(shown(), "Bounce5");
        answer();
        EXPECT_EQ(shown(), "Bounce5");
        Fly(1.5f);
        EXPECT_TRUE(IsGone(shot));

        victim->SetPosition({0, 0, 40});
        shot = launch(isMissile);
        Fly(0.4f);
        victim->SetPosition({2, 0, 40});
        answer();
        EXPECT_EQ(shown(), "Pierce2");
        Fly(0.7f);
        EXPECT_EQ(shown(), isMissile ? "" : "Pierce2"); // a missile's effect ends sooner
        Fly(1.5f);
        EXPECT_TRUE(IsGone(shot));

        victim->SetPosition({0, 0, 40});
        shot = launch(isMissile);
        Fly(0.1f);
        answer(); // the shooter's client simulates the victim, too, and this one has heard of the shot later
        EXPECT_EQ(shown(), "");
        Fly(0.2f);
        EXPECT_EQ(shown(), "Pierce0");
        Fly(2.5f);
        EXPECT_TRUE(IsGone(shot));
    }

    // The same shell, taken from the pool for another shot that hits nobody here, shows nothing.
    const auto shot = launch(false);
    Fly(0.4f);
    shot->Despawn();
    shot->GetObject()->SetActive(true);
    shot->GetObject()->SetPosition({0, 300, 0});
    shot->ProjectileId = 7;
    shot->Launch();
    Fly(0.5f);
    answer();
    Fly(0.5f);
    EXPECT_EQ(shown(), "");
    EXPECT_GT(shot->GetObject()->Position().z, 100);
}

// --- bursts
TEST_F(Flight, ABurstReachesEachTankOnceWithAllItsModulesNearBy) {
    AddTank(2, 2, {0, 0, 40}, 9);
    const auto beside = AddTank(3, 2, {6, 0, 38}, 9);
    AddTank(4, 2, {40, 0, 40}, 9);
    const Ref<Object> engine = beside->GetObject()->Descendant("Engine");
    const Ref<Object> fuel = Instantiate(engine, engine->Parent());
    fuel->Get<TankModule>()->Type = ModuleType::HullFuel;

    struct Caught {
        std::int64_t player;
        std::vector<ModuleType> modules;
        bool struck;
        int triangle;
    };
    std::vector<Caught> caught;
    CallWatch watch;
    watch.On(
        "Client.Tank.TankArmorController", "OnAOEProjectileHit", [&](void* self, void* const* arguments) {
            caught.push_back({static_cast<TankArmorController*>(self)->tank()->PlayerId(),
                              Argument<std::vector<ModuleType>>(arguments, 2),
                              Argument<Ref<Object>>(arguments, 3) != nullptr, Argument<int>(arguments, 4)});
        });
    Launch<Rocket>({0, 1, 30}, kForward, 100, [](Rocket& rocket) { rocket.ExplosoinRadius = 10; });
    Fly(0.5f);
    ASSERT_EQ(caught.size(), 2);
    EXPECT_EQ(caught[0].player, 2);
    EXPECT_TRUE(caught[0].struck);
    EXPECT_GE(caught[0].triangle, 0);
    EXPECT_EQ(caught[1].player, 3);
    EXPECT_FALSE(caught[1].struck);
    EXPECT_EQ(caught[1].triangle, -1);
    EXPECT_THAT(caught[1].modules, UnorderedElementsAre(ModuleType::Engine, ModuleType::HullFuel));
}

TEST_F(Flight, ABurstIsReportedOnlyByWhoSimulatesTheVictim) {
    AddTank(2, 2, {0, 0, 40}, 9);
    AddTank(3, 2, {6, 0, 40});
    Launch<EMP>({0, 1, 30}, kForward, 100, [](EMP& round) { round.ExplosoinRadius = 10; });
    Fly(0.5f);
    EXPECT_THAT(Victims(), ElementsAre(3));
}

TEST_F(Flight, RocketsAndMortarShellsFallFaster) {
    const auto fall = [&](const Ref<ProjectileBase>& shot) {
        Fly(1);
        return 500 - shot->GetObject()->Position().y;
    };
    EXPECT_NEAR(fall(Launch<Rocket>({0, 500, 0}, kForward, 50)), 4 * 4.9f, 0.5f);
    EXPECT_NEAR(fall(Launch<Mortar>({0, 500, 0}, kForward, 50)), 16 * 4.9f, 2);
}

TEST_F(Flight, ABallisticMissileFallsOntoItsTarget) {
    EXPECT_NEAR(BallisticMissile::CalculateNearestRange(-30, 100, 0), 110.46f, 0.01f);
    EXPECT_EQ(BallisticMissile::CalculateNearestRange(-30, 100, 500), 0);

    AddBox(world, "Terrain", {0, -1, 300}, {600, 2, 600});
    const Vector3 target{0, 0, 300};
    const auto missile = Launch<BallisticMissile>({0, 3, 0}, Vector3(0, std::tan(kDegreesToRadians * 30), 1),
                                                  130, [&](BallisticMissile& it) { it.TargetPos = target; });
    const Ref<Object> warning = world.Find("BallisticMissleWarnCircle");
    EXPECT_TRUE(warning->IsActiveInScene());
    Fly(6);
    EXPECT_LT(glm::distance(missile->GetObject()->Position(), target), 4); // it flies 2.6 a step
    EXPECT_FALSE(warning->IsActiveInScene()) << "nobody is in danger any more";

    // Nothing falls upwards: this one flies straight on.
    const auto lost = Launch<BallisticMissile>({0, 3, 0}, kForward, 50,
                                               [&](BallisticMissile& it) { it.TargetPos = {0, 200, 100}; });
    Fly(5);
    EXPECT_NEAR(lost->GetObject()->Position().y, 3, 0.01f);
}

// --- guided missiles

TEST_F(Flight, AMissileTurnsAtItsRateAndKeepsItsSpeed) {
    const auto missile = Launch<Missile>({0, 50, 0}, kForward, 60, [](Missile& it) {
        it.TargetPlayerId = 99; // nobody
        it.TargetPos = Vector3(0, 50, 0) + AngleAxis(30, kUp) * Vector3(0, 0, 1e5f);
        it.LifeTime = 8;
    });
    const auto yaw = [&] { return DeltaAngle(0, missile->GetObject()->Euler().y); };
    Fly(0.1f);
    EXPECT_NEAR(yaw(), 0, 0.01f);
    float before = yaw();
    while (yaw() == before)
        Fly(0.02f);
    EXPECT_NEAR(yaw(), 0.9f, 0.01f);
    Fly(0.64f);
    EXPECT_NEAR(yaw(), 29.7f, 0.05f);
    EXPECT_NEAR(glm::length(missile->CurrentVelocity()), 60, 0.01f);
    Fly(0.02f);
    EXPECT_NEAR(yaw(), 30, 0.01f); // the last bit at once
}

TEST_F(Flight, AnAntiTankMissileClimbsUntilItIsNearOrItsTimeIsOver) {
    const auto diveAfter = [&](float distance) {
        const auto missile = Launch<Missile>({0, 50, 0}, {0, 1, 1}, 60, [&](Missile& it) {
            it.TargetPlayerId = 99;
            it.TargetPos = {0, 0, distance};
            it.IsAntiTankMissile = true;
            it.DiveDistance = 40;
            it.ClimbTime = 1;
        });
        float seconds = 0;
        while (std::abs(DeltaAngle(-45, missile->GetObject()->Euler().x)) < 0.1f && seconds < 3) {
            Fly(0.02f);
            seconds += 0.02f;
        }
        missile->Despawn();
        return seconds;
    };
    EXPECT_NEAR(diveAfter(30), 0.04f, 0.021f);
    EXPECT_NEAR(diveAfter(61), 0.5f, 0.06f); // 42 a second over the ground
    EXPECT_NEAR(diveAfter(500), 1.02f, 0.03f);
}

TEST_F(Flight, AMissileHitsTheTankThatItFollowsUnlessADecoyLiftsIt) {
    const auto victim = AddTank(2, 2, {30, 0, 120});
    victim->Get<Body>()->SetVelocity({5, 0, 0});
    const auto launch = [&] {
        Launch<Missile>({0, 8, 0}, kForward, 60, [](Missile& it) {
            it.TargetPlayerId = 2;
            it.TurnSpeed = 60;
        });
        Fly(4);
        return Victims();
    };
    EXPECT_THAT(launch(), ElementsAre(2));

    Pb::PbBuff decoy;
    decoy.set_id(static_cast<int>(BuffId::BuffDisturbMissile));
    decoy.set_expired_at(clock.UtcMilliseconds() + 100'000);
    decoy.add_data(60);
    victim->Player()->AddBuff(decoy);
    EXPECT_THAT(launch(), IsEmpty());
}

TEST_F(Flight, OnlyMissilesInFlightAreListed) {
    const auto& list = AttackingPlayerMissileCollecter::Instance();
    const auto count = [&](std::int64_t player) {
        const auto* missiles = list.GetAttackingMissiles(player);
        return missiles ? static_cast<int>(missiles->size()) : -1;
    };
    const auto at = [](std::int64_t player) {
        return [player](Missile& it) {
            it.TargetPlayerId = player, it.TargetPos = {0, 500, 900}, it.LifeTime = 1;
        };
    };
    EXPECT_EQ(count(2), -1);
    AddBox(world, "Rock", {0, 50, 20}, {10, 10, 1});
    Launch<Missile>({0, 50, 0}, kForward, 60, at(2)); // into the rock
    const auto missile = Launch<Missile>({50, 50, 0}, kForward, 60, at(2));
    EXPECT_EQ(count(2), 2);
    Fly(0.5f);
    EXPECT_EQ(count(2), 1);
    Fly(0.6f); // its time is over
    EXPECT_EQ(count(2), 0);

    missile->GetObject()->SetActive(true);
    missile->Launch();
    missile->TargetPlayerId = 3; // taken for another shot before it has come down
    missile->Launch();
    EXPECT_EQ(count(2), 0);
    EXPECT_EQ(count(3), 1);
    missile->GetObject()->DestroyNow();
    EXPECT_EQ(count(3), 0);
}

// --- rounds that go through

TEST_F(Flight, APenetratingRoundGoesThroughTanksAndWallsButNotIntoTheGround) {
    AddTank(2, 2, {0, 0, 40});
    AddTank(3, 2, {0, 0, 80});
    AddBox(world, "Building", {0, 5, 60}, {10, 10, 1});
    AddBox(world, "Terrain", {0, -1, 100}, {600, 2, 600});
    AddBox(world, "Rock", {0, 0, 150}, {10, 0.3f, 1}); // right in front of where it comes down
    const auto round = Launch<DepletedUraniumAmmunition>({0, 1.2f, 20}, kForward, 340);
    Fly(1);
    EXPECT_THAT(Victims(), testing::IsSupersetOf({2, 3}));
    EXPECT_NEAR(round->GetObject()->Position().y, 0, 0.01f);
    EXPECT_FALSE(IsGone(round));
    Fly(4);
    EXPECT_TRUE(IsGone(round));
}
