/*
 * Drives a tank's gun by posting button notifications and letting time run, then checks the shots
 * fired, the shells left, the rest of the reload and the exact order of events. Load sets the size
 * of the magazine and the way of loading and launching. Happened hands over the events since its
 * last call, so a bare call to it clears the list before the part that matters, while Shots keeps
 * counting through a whole test. The last two tests add a second gun and switch between two
 * launchers.
 */
#include <gmock/gmock.h>

#include "rules/buffs/BuffManager.h"
#include "tank/fire/fixture/FireField.h"

using namespace Engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using Id = TankPropertyId;
// kOverall refills the whole magazine in one reload, kTimely adds one shell per reload; with
// kSingle a press fires one shell, with kVolley it empties the magazine.
constexpr float kOverall = 1, kTimely = 2, kSingle = 1, kVolley = 3;

class Magazine : public FireField {
protected:
    // Shots are half a second apart and a reload takes three seconds. The waits below lie just
    // beside these limits: 0.6 is enough for the next shot, 2.9 is too short for a reload and 3.1
    // is enough.
    void Load(float shells, float loading = kOverall, float launch = kSingle) {
        SetGun({{Id::GunType, 1},
                {Id::AmmoCapacity, shells},
                {Id::FireRate, 0.5f},
                {Id::ReloadTime, 3},
                {Id::LoadingType, loading},
                {Id::LaunchType, launch},
                {Id::ShellSpeed, 250}});
    }
    // The new gun is built from the first one's prototype, so the id 77 tells them apart. It is
    // not in use until Use mounts it and lets the controller switch.
    Ptr<TankGunModule> AddSecondGun() {
        const auto gun = MakePtr<TankGunModule>(
            tank->TankObject()->MainWeapon()->Prototype.As<TankComponentPrototype>(), 100, true);
        gun->WeaponId = 77;
        tank->TankObject()->AddWeapon(gun);
        return gun;
    }
    void Use(const Ptr<TankGunModule>& gun) {
        tank->TankObject()->AddModule(gun);
        fire->SwitchMainWeapon();
    }
    static void Press(const char* event = "OnFireButtonClicked") {
        NotificationCenter::DefaultCenter().PostNotification(event);
    }
};

} // namespace

TEST_F(Magazine, OneShotAndItsReloadAreToldInOrder) {
    Load(1);
    Press();
    EXPECT_THAT(Happened(), ElementsAre("call 66", "PlayerFreshBombLoadNum 0", "OnTurretStartReload 3f",
                                        "state 1 true", "OnPlayerFire", "call 65"));
    Press(); // empty
    Run(2.9f);
    EXPECT_THAT(Happened(), IsEmpty());
    Run(0.2f);
    EXPECT_THAT(Happened(), ElementsAre("state 1 false", "OnTurretReloaded", "PlayerFreshBombLoadNum 1"));
    Press();
    EXPECT_EQ(Shots(), 2);
}

TEST_F(Magazine, ShotsOfOneMagazineKeepTheirDistance) {
    Load(3);
    Press();
    Press(); // too early
    EXPECT_EQ(Shots(), 1);
    Run(0.6f);
    Press();
    Run(0.6f);
    Press();
    EXPECT_EQ(Shots(), 3);
    EXPECT_FALSE(launcher->Is_Loaded);
    // Nearly the full 3 seconds are left right after the third shot, so the reload begins with the
    // last shell, not with the first.
    EXPECT_NEAR(launcher->RestReloadTime(), 3, 0.01f);
    Run(3.1f);
    EXPECT_EQ(launcher->Ammunition(), 3);
    EXPECT_EQ(launcher->RestReloadTime(), 0);
}

TEST_F(Magazine, ShellsThatAreLoadedOneByOneCanBeFiredMeanwhile) {
    Load(2, kTimely);
    Press();
    EXPECT_THAT(Happened(), ElementsAre("call 66", "PlayerFreshBombLoadNum 1 0f", "state 1 true",
                                        "OnTurretStartShortReload 0.5f", "OnPlayerFire", "call 65"));
    Run(1);
    Press(); // the next shell has been loading for a second
    const auto second = Happened();
    // The 1 after the 0 is the second already spent on the next shell: firing meanwhile doesn't
    // begin its reload anew, and so the loading state isn't announced again either.
    ASSERT_THAT(second, testing::Contains(testing::StartsWith("PlayerFreshBombLoadNum 0 1")));
    EXPECT_THAT(second, testing::Not(testing::Contains("state 1 true")));
    Run(1.9f);
    Press();
    EXPECT_EQ(Shots(), 2);
    Run(0.2f);
    EXPECT_EQ(launcher->Ammunition(), 1);
    Happened();
    Run(3.1f);
    EXPECT_THAT(Happened(), ElementsAre("PlayerFreshBombLoadNum 2 0f true", "state 1 false"));
}

TEST_F(Magazine, AVolleyFiresAllBarrelsInTurnAndOnlyOnce) {
    Load(4, kOverall, kVolley);
    SetGun({{Id::FireRate, 0}}); // ready for the next press at once
    std::vector<int> barrels;
    CallWatch watch;
    watch.On("Client.Tank.LauncherBase", "LaunchProjectile",
             [&](void*, void* const* arguments) { barrels.push_back(Argument<int>(arguments, 2)); });
    Press();
    for (int i = 0; i < 80; ++i) { // a player who goes on pressing
        world.Step();
        Press();
    }
    EXPECT_THAT(barrels, ElementsAre(0, 1, 0, 1));
    EXPECT_EQ(launcher->Ammunition(), 0);
}

TEST_F(Magazine, AVolleyEndsWithItsTankAndWithTheMagazine) {
    Load(4, kOverall, kVolley);
    Press();
    Run(0.6f);
    tank->TankObject()->SetHealth(0, 0);
    Run(2);
    EXPECT_EQ(Shots(), 2);
    Press();
    Run(4);
    EXPECT_EQ(Shots(), 2); // a wreck doesn't fire

    tank->TankObject()->SetHealth(100, 0);
    launcher->Reset();
    Press();
    gun->GetObject()->SetActive(false); // the wreck is hidden, and comes back whole
    Run(1);
    gun->GetObject()->SetActive(true);
    EXPECT_EQ(launcher->Ammunition(), 4);
    Press();
    Press("ManualReload");
    EXPECT_EQ(launcher->Ammunition(), 0);
    Run(2.9f);
    // Two shots came before the tank was lost, one at the press before it was hidden and one at
    // the press before the manual reload, so neither of the last two volleys went on.
    EXPECT_EQ(Shots(), 4);
    EXPECT_EQ(launcher->Ammunition(), 0);
    Run(0.2f);
    EXPECT_EQ(launcher->Ammunition(), 4);
}

TEST_F(Magazine, AManualReloadThrowsTheRestAwayButOnlyWhenSomethingIsMissing) {
    Load(3);
    Press("ManualReload");
    EXPECT_EQ(launcher->Ammunition(), 3);
    EXPECT_TRUE(launcher->Is_Loaded);
    Press();
    Happened();
    Press("ManualReload");
    EXPECT_THAT(Happened(), ElementsAre("PlayerFreshBombLoadNum 0", "OnTurretShortReloaded",
                                        "OnTurretStartReload 3f", "state 1 true"));
    // 2 + 1.1 seconds pass the 3 of the first request. Had the second one restarted the reload,
    // 1.9 seconds would still be left.
    Run(2);
    Press("ManualReload"); // doesn't begin anew
    Run(1.1f);
    EXPECT_EQ(launcher->Ammunition(), 3);
}

TEST_F(Magazine, WhatChangesTheReloadTimeKeepsTheShareThatIsDone) {
    Load(1);
    Press();
    Run(1);
    // The new time is set first, then the launcher is told the old and the new one to rescale the
    // rest: with 1 of 3 seconds done, two thirds of 1.5 are left, which is 1. ReduceReloadTime
    // takes off seconds, not a share.
    launcher->Reload_Time = 1.5f;
    launcher->OnReloadTimeChanged(3, 1.5f); // a third of it is done
    EXPECT_NEAR(launcher->RestReloadTime(), 1, 0.05f);
    launcher->ReduceReloadTime(0.5f);
    EXPECT_NEAR(launcher->RestReloadTime(), 0.5f, 0.05f);
    Run(0.6f);
    EXPECT_TRUE(launcher->Is_Loaded);
    launcher->ReduceReloadTime(5); // nothing is loading
    Press();
    Run(2);
    EXPECT_EQ(Shots(), 2);
}

// Each obstacle is taken away before the next one is set, so the three presses are refused for
// three separate reasons. The last press shows that nothing else held the gun back.
TEST_F(Magazine, AGunNeedsAWholeTankOfThisClient) {
    Load(10);
    fire->SetGunBreakdown(true);
    Press();
    fire->SetGunBreakdown(false);
    tank->tno()->ownerID(2);
    Press();
    tank->tno()->ownerID(1);
    Pb::PbBuff stun;
    stun.set_id(static_cast<int>(BuffId::DebuffVibrate));
    stun.set_expired_at(clock.UtcMilliseconds() + 10'000);
    tank->Player()->AddBuff(stun);
    Press();
    tank->Player()->RemoveBuff(BuffId::DebuffVibrate, clock.UtcMilliseconds());
    EXPECT_EQ(Shots(), 0);
    Press();
    EXPECT_EQ(Shots(), 1);
}

// --- two main weapons

TEST_F(Magazine, OneOfTheTwoLaunchersIsInUse) {
    const auto second = launcher->Get<SecondaryCannonFire>();
    const Ptr<TankGunModule> first = tank->TankObject()->MainWeapon(), squash = AddSecondGun();
    Use(squash);
    EXPECT_EQ(fire->MainWeapon, second);
    EXPECT_TRUE(second->IsUsing && !launcher->IsUsing);
    EXPECT_TRUE(fire->IsMainWeapon());

    tank->TankObject()->AddModule(first);
    fire->ResetToDefaultMainWeapon();
    EXPECT_TRUE(!second->IsUsing && launcher->IsUsing);

    // With the secondary launcher gone, switching to the second gun falls back on the first
    // launcher instead of leaving the tank without one.
    second->Destroy(); // a model without a second launcher
    tank->TankObject()->AddModule(squash);
    fire->ApplyTurretProperties(tank->TankObject()->Turret);
    fire->SwitchMainWeapon();
    EXPECT_TRUE(launcher->IsUsing);
    EXPECT_EQ(fire->MainWeapon, launcher);
}

TEST_F(Magazine, OnlyTheGunInUseIsLoaded) {
    Load(1);
    const Ptr<TankGunModule> first = tank->TankObject()->MainWeapon(), second = AddSecondGun();
    Press();
    Run(1);
    Happened();
    Use(second);
    EXPECT_THAT(Happened(), ElementsAre("state 1 false"));
    Run(5);
    // One of the 3 seconds was done before the switch. The five spent with the other gun don't
    // count, so 2 are left when the first returns.
    EXPECT_NEAR(launcher->RestReloadTime(), 2, 0.05f);
    Use(first);
    EXPECT_THAT(Happened(), ElementsAre("state 1 true"));
    Run(1.9f);
    EXPECT_FALSE(launcher->Is_Loaded);
    Run(0.2f);
    EXPECT_TRUE(launcher->Is_Loaded);
}
