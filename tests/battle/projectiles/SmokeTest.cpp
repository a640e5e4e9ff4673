#include "battle/objects/VLCreater.h"
#include "battle/projectiles/SmokeGrenade.h"
#include "data/config/BaseConfigManager.h"
#include "fixtures/BattleFieldTest.h"
#include "fixtures/BattleRecords.h"
#include "fixtures/PlayersTanks.h"
#include "foundation/effects/ParticleFX.h"
#include "foundation/timing/TimerManager.h"
#include "tank/hits/TankRadarController.h"

using namespace Engine;
using Client::Battle::SmokeGrenade;
using Client::Tank::GameTank;

namespace {

class Smoke : public BattleFieldTest {
protected:
    // Throws a grenade of the first player's.
    Ref<SmokeGrenade> Throw(const Vector3& place, float seconds) {
        constexpr std::int32_t kWeapon = 2101021;
        const Ptr<TankGunModule> launcher =
            MakePtr<TankGunModule>(BaseConfigManager::Instance()->GetComponent(kWeapon), 100, true);
        launcher->OverridedProperty(TankPropertyId::FlightTime, seconds);
        launcher->OverridedProperty(TankPropertyId::ExplosionRadius, 15);
        own->TankObject()->AddWeapon(launcher);
        Ref<Object> grenade;
        field.battle->CallLater(
            "throw", 0, [&] { grenade = VLCreater::CreateSmokeGrenade(place, kNoRotation, 1, kWeapon); });
        field.Frame();
        return grenade->Get<SmokeGrenade>();
    }
    static bool IsPlaying(const Ref<SmokeGrenade>& grenade) {
        const auto particles = grenade->GetObject()->GetInChildren<ParticleSystem>(true);
        return particles && particles->IsPlaying();
    }
    bool IsHidden(const Ref<GameTank>& tank) {
        field.Run(0.2f);
        return tank->Radar()->CurrentHideRate() >
               tank->TankObject()->GetProperty(TankPropertyId::StillInvisibility);
    }

    BattleField field{{{1, 1, 2101}, {2, 1, 2101}, {3, 2, 2101}}};
    Ref<GameTank> own = field.Place(1, {300, 0, 300}), ally = field.Place(2, {310, 0, 300}),
                  enemy = field.Place(3, {290, 0, 300});
};

} // namespace

TEST_F(Smoke, HidesItsOwnSideWhileItIsInTheCloud) {
    field.Run(1); // until they stand still
    EXPECT_FALSE(IsHidden(own));
    Throw({300, 0, 300}, 10);
    EXPECT_TRUE(IsHidden(own));
    EXPECT_TRUE(IsHidden(ally));
    EXPECT_FALSE(IsHidden(enemy));
    ally->Rigid()->SetPosition({330, 1, 300});
    field.Run(1);
    EXPECT_FALSE(IsHidden(ally));
    EXPECT_TRUE(IsHidden(own));
    field.Run(9);
    EXPECT_FALSE(IsHidden(own));
}

TEST_F(Smoke, IsThickEnoughForEveryTank) {
    field.Run(1);
    Throw({300, 0, 300}, 20);
    field.Run(0.2f);
    for (const std::int32_t id : PlayersTankIds()) {
        const BattlePlayer driver(PlayerRecord(4, 1, id));
        ally->Radar()->ApplyProperties(driver.Tank);
        EXPECT_GT(ally->Radar()->CurrentHideRate(), 0.85f) << id;
    }
}

TEST_F(Smoke, OfTwoCloudsTheLastCheckDecides) {
    field.Run(1);
    Throw({300, 0, 300}, 20);
    field.Run(0.05f);
    Throw({400, 0, 300}, 20);
    EXPECT_FALSE(IsHidden(own));
}

TEST_F(Smoke, ThinsOutBeforeItEndsAndLeavesNoTimers) {
    const auto grenade = Throw({300, 0, 300}, 20);
    EXPECT_TRUE(IsPlaying(grenade));
    field.Run(11.5f);
    EXPECT_TRUE(IsPlaying(grenade));
    field.Run(1);
    EXPECT_FALSE(IsPlaying(grenade));
    EXPECT_TRUE(grenade->GetObject()->IsActive());
    field.Run(8);
    EXPECT_FALSE(grenade->GetObject()->IsActive());

    const auto again = Throw({300, 0, 300}, 10); // the same one, from the pool
    EXPECT_EQ(again, grenade);
    field.Run(4.5f);
    EXPECT_TRUE(IsPlaying(again));
    field.Run(1);
    EXPECT_FALSE(IsPlaying(again));
    again->GetObject()->DestroyNow();
    field.Run(10); // a timer that was left would read what is gone
    EXPECT_FALSE(log.Contains("None"));
}
