/*
 * Checks how well a tank is concealed, who sees whom, and what is told about it to the player, the
 * server and other clients. The fixture gives the own tank a view range of 250 and the enemy no
 * concealment, then moves the enemy and lets time run, since the radar looks at intervals. What an
 * enemy sees arrives through SyncCanSee, as it would from his own client. Sight lasts a little
 * beyond the last look that found somebody, so the waiting times in the tests matter.
 */
#include "tank/hits/TankRadarController.h"

#include <map>

#include <gmock/gmock.h>

#include "tank/fire/fixture/CallWatch.h"
#include "tank/hits/SummonRadarController.h"
#include "tank/hits/fixture/HitField.h"

using namespace Engine;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

namespace {

class Spotting : public HitField {
protected:
    Spotting() {
        NotificationCenter::DefaultCenter().AddObserver(this, "PlayerSpoted", [this](NotificationArgs& args) {
            warnings.push_back(args.at(0).As<bool>());
        });
        Set(own, TankPropertyId::ViewRange, 250);
        for (const auto& tank : {own, enemy}) {
            Set(tank, TankPropertyId::StillInvisibility, 0);
            Set(tank, TankPropertyId::FirepenaltyInvisibilityTime, 3);
        }
    }
    ~Spotting() override { NotificationCenter::DefaultCenter().RemoveObserver(this); }

    // Writes the value to the tank and to its turret, then has the radar read them again; without
    // that last step it would go on with the old ones.
    static void Set(const Ref<ShownTank>& tank, std::int32_t property, float value) {
        tank->TankObject()->OverridedProperty(property, value);
        tank->TankObject()->Turret->OverridedProperty(property, value);
        tank->Radar()->ApplyProperties(tank->TankObject());
    }
    // The distance is from the eye above the own tank to the middle of the enemy.
    void Stand(float distance) {
        enemy->GetObject()->SetPosition({0, 1, distance});
        // Forgets the previous sighting, which would otherwise last into the next case.
        enemy->Spoted(false);
        Run(0.3f);
    }
    // Higher and wider than what stands behind it.
    void BuildWall() { AddBox(world, "Rock", {0, 0, 15}, {40, 40, 1}); }
    // Takes the reports out as it reads them and checks that each one is a spotting report about
    // player 1.
    std::vector<bool> Reports() {
        std::vector<bool> spotted;
        for (const auto& report : Sent<Pb::TankStatusRequest>(VolleyPacket::Packet::ReportState)) {
            EXPECT_EQ(report.t_status(), Pb::Spot);
            EXPECT_EQ(report.player_id(), 1);
            spotted.push_back(report.value());
        }
        return spotted;
    }

    std::vector<bool> warnings;
    Ref<ShownTank> own = AddTank(1, 1, {0, 0, 0});
    Ref<ShownTank> enemy = AddTank(2, 2, {0, 0, 500}, 2);
    Ref<TankRadarController> radar = own->Radar();
};

} // namespace

TEST_F(Spotting, ConcealmentIsMadeOfStandingGrassSmokeAndFire) {
    own->tno()->ownerID(1);
    Set(own, TankPropertyId::StillInvisibility, 0.45f); // the tables give grass 0.25
    Set(own, TankPropertyId::MovingInvisibility, 0.3f);
    Set(own, TankPropertyId::FirePenaltyInvisibility, 0.25f);
    EXPECT_FLOAT_EQ(radar->CurrentHideRate(), 0.45f);
    radar->InToGrass(true);
    // Grass adds to standing still: 0.45 + 0.25 = 0.7.
    EXPECT_FLOAT_EQ(radar->CurrentHideRate(), 0.7f);
    own->Rigid()->SetVelocity({0, 0, 1});
    // Moving takes away its share of the whole: 0.7 * (1 - 0.3) = 0.49. Firing does the same
    // below: 0.49 * (1 - 0.25) = 0.3675.
    EXPECT_FLOAT_EQ(radar->CurrentHideRate(), 0.49f);
    radar->SetFireTimeAtNow();
    EXPECT_FLOAT_EQ(radar->CurrentHideRate(), 0.3675f);
    radar->SetIsInSmoke(true, 1);
    // Smoke of strength 1 doubles the value. Strength 5 would make it six times as much, about
    // 2.2, so it is held at 1.
    EXPECT_FLOAT_EQ(radar->CurrentHideRate(), 0.735f);
    radar->SetIsInSmoke(true, 5);
    EXPECT_EQ(radar->CurrentHideRate(), 1);
    radar->SetIsInSmoke(false, 5);
    // Just past the 3 set as the time of the fire penalty, so that only the penalty for moving is
    // left.
    Run(3.1f);
    EXPECT_FLOAT_EQ(radar->CurrentHideRate(), 0.49f);
}

TEST_F(Spotting, AnEnemyIsSeenAsFarAsHisConcealmentLets) {
    const struct {
        float hidden, distance;
        bool seen;
    } cases[] = {{0, 249, true},           {0, 251, false},    {0.3675f, 169, true},
                 {0.3675f, 169.3f, false}, {1, 30.01f, false}, {1, 30, true}};
    // Concealment shortens only what lies beyond 30: the reach is 30 + (250 - 30) * (1 - hidden).
    // For 0.3675 that is 169.15, between the two distances tried; for 1 it is 30, where even full
    // concealment ends.
    for (const auto& one : cases) {
        Set(enemy, TankPropertyId::StillInvisibility, one.hidden);
        Stand(one.distance);
        EXPECT_EQ(radar->CanSee(*enemy), one.seen) << one.hidden << " at " << one.distance;
        EXPECT_EQ(enemy->Spoted(), one.seen) << one.hidden << " at " << one.distance;
    }
}

TEST_F(Spotting, AWallHidesUnlessTheEnemyIsNearOrMarked) {
    BuildWall();
    // Within 30 the wall doesn't matter.
    Stand(30);
    EXPECT_TRUE(radar->CanSee(*enemy));
    Stand(40);
    EXPECT_FALSE(radar->CanSee(*enemy));
    // The line to his middle still meets the wall, about 19 from its centre where it is 20 wide to
    // each side. The line to his near corner at (54, 37) passes at about 21.
    enemy->GetObject()->SetPosition({52.5f, 1, 40}); // a corner shows
    Run(0.3f);
    EXPECT_TRUE(radar->CanSee(*enemy));
    // Behind the wall and beyond the range of 250, so the buff alone can make him seen.
    Stand(400);
    Pb::PbBuff mark;
    mark.set_id(static_cast<std::int32_t>(BuffId::DebuffInvisibility));
    mark.set_expired_at(clock.UtcMilliseconds() + 60'000);
    enemy->Player()->AddBuff(mark);
    Run(0.3f);
    EXPECT_TRUE(radar->CanSee(*enemy));
}

TEST_F(Spotting, ThePlayerIsWarnedAndTheServerToldForAsLongAsHeIsSeen) {
    Run(0.5f);
    EXPECT_THAT(warnings, IsEmpty());
    enemy->Radar()->SyncCanSee(1, true); // his client says so
    // Several looks fall into this time, yet the player is warned once and the server told once:
    // only changes count.
    Run(2.5f);
    EXPECT_THAT(warnings, ElementsAre(true));
    EXPECT_THAT(Reports(), ElementsAre(true));
    enemy->Radar()->SyncCanSee(1, false);
    Run(1.1f);
    EXPECT_THAT(warnings, ElementsAre(true, false));
    EXPECT_THAT(Reports(), ElementsAre(false));
}

// Only one look in three finds the enemy, but he stays in sight.
TEST_F(Spotting, WhoDrivesPastTreesDoesNotFlicker) {
    // Between two looks that find him 0.81 seconds pass, which the sighting has to outlast. The
    // warning mustn't flicker either, hence a single one at the end.
    for (int i = 0; i < 30; ++i) {
        const bool isSeen = i % 3 == 0;
        enemy->GetObject()->SetPosition({0, 1, isSeen ? 100.0f : 400.0f});
        enemy->Radar()->SyncCanSee(1, isSeen);
        Run(0.27f);
        EXPECT_TRUE(enemy->Spoted()) << i;
    }
    EXPECT_THAT(warnings, ElementsAre(true));
}

TEST_F(Spotting, WhoeverIsDestroyedSeesNobodyAnyMore) {
    enemy->Radar()->SyncCanSee(1, true);
    Run(0.5f);
    // Nobody takes back what his client said last, so his death has to end it.
    enemy->TankObject()->SetHealth(0, 1);
    Run(1.1f);
    EXPECT_THAT(warnings, ElementsAre(true, false));
}

TEST_F(Spotting, SeesWhatFriendsSeeAndAllOfItOnceDead) {
    const Ref<ShownTank> friendly = AddTank(3, 1, {300, 0, 500}, 2);
    // The friend is far beyond the view range; he is shown because he is on the same side.
    Run(0.3f);
    EXPECT_TRUE(friendly->Spoted());
    // Switched off, so that a friend doesn't catch the crosshair as an enemy does.
    EXPECT_FALSE(friendly->GetObject()->ChildByName("AimLockCollider")->IsActive());
    EXPECT_FALSE(enemy->Spoted());
    friendly->Radar()->SyncCanSee(2, true);
    Run(0.3f);
    EXPECT_TRUE(enemy->Spoted());

    const Ref<ShownTank> other = AddTank(4, 2, {0, 0, -500}, 2);
    own->TankObject()->SetHealth(0, 1);
    Run(0.3f);
    EXPECT_FALSE(other->Spoted());
    // The destroyed tank alone doesn't uncover the others. This notification does, and at once,
    // without a further look.
    NotificationCenter::DefaultCenter().PostNotification("OnPlayerTankDead");
    EXPECT_TRUE(other->Spoted());
}

// Other clients may have been away, or not there yet, when the tank first saw it.
TEST_F(Spotting, WhatATankSeesIsToldAgain) {
    AddTank(3, 1, {5, 0, 0});
    AddTank(4, 2, {0, 0, -500}, 2);
    Stand(100);
    std::map<std::int64_t, bool> told;
    CallWatch watch;
    watch.On("Client.Tank.TankRadarController", "SyncTargetCanSee", [&](void* self, void* const* arguments) {
        // The watch catches the calls of every such radar, so those of the other tanks are left
        // out. The map keeps the last value told for each target.
        if (self == radar.Get()) told[Argument<std::int64_t>(arguments, 0)] = Argument<bool>(arguments, 1);
    });
    Run(2.5f);
    // The friend is missing: only enemies are told of, the unseen one too, as false.
    EXPECT_THAT(told, ElementsAre(Pair(2, true), Pair(4, false)));
}

TEST_F(Spotting, ABlindSummonSeesNothing) {
    const Ref<ShownTank> turret = AddTank(5, 1, {0, 0, 480});
    // The usual radar goes first, so that the summon's own one takes its place.
    turret->GetObject()->Remove(turret->Radar());
    const Ref<SummonRadarController> eyes = turret->GetObject()->Add<SummonRadarController>();
    // The enemy is 20 away, near enough to be seen through full concealment, so nothing but the
    // missing view can hide him.
    eyes->hasView = false;
    Run(0.5f);
    EXPECT_FALSE(eyes->CanSee(*enemy));
    eyes->hasView = true;
    Run(0.3f);
    EXPECT_TRUE(eyes->CanSee(*enemy));
}
