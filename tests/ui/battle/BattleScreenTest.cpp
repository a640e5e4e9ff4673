/*
 * Plays the battle's screens without a server: each test opens a template, posts the notifications
 * that the game would send, or touches buttons and holds keys, and then looks at the objects on
 * the screen. What a screen sends out itself is caught by an observer or added up in count after
 * CountOf. Much of the screen changes with the frames, so the tests let a frame or some seconds
 * pass between a cause and its check. Two derived fixtures add a common start, one with the whole
 * HUD for a player who dies, one with a gun and its fire button.
 */
#include "ui/battle/fixture/BattleScreen.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/sound/Sounds.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/effects/UIAudioName.h"
#include "proto/battle_report.pb.h"
#include "tank/fire/Cannon_Fire_CS.h"
#include "tank/hud/TankHUDController.h"
#include "ui/battle/RocketWeaponRestrictedArea.h"
#include "ui/battle/fire/FireControlController.h"
#include "ui/battle/hud/GameSceneController.h"
#include "ui/battle/signs/SourceIconPresenter.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/player/setting/SettingController.h"

namespace {

using Client::UI::Battle::FireControlController;
using Engine::Ref;

// How far an angle may be off, in degrees.
constexpr float kDegree = 0.1f;

TEST_F(BattleScreen, AHitPointsToWhereItCameFromWhileTheViewTurns) {
    const auto signs = Open("UI/GameScene/HitSigns");
    const auto hit = MakePtr<Pb::DamagePacket>();
    hit->set_attack_player_id(2);
    hit->set_under_attack_player_id(1);
    hit->set_damage(40);
    Post("OnDamageSource", hit);
    // A frame has to pass before the icon has its new angle. 360 stands for no icon: DeltaAngle
    // stays within half a turn, so it can't be mistaken for a real angle.
    const auto angle = [&] {
        field.Frame();
        const auto icon = signs->GetInChildren<Client::UI::Battle::SourceIconPresenter>();
        return icon ? Engine::DeltaAngle(0, icon->GetObject()->LocalEuler().z) : 360;
    };
    EXPECT_NEAR(angle(), -90, kDegree);
    // The attacker drives off, but the sign keeps to the place the shot came from. That place was
    // to the right, at -90; once the view has turned a quarter to the right it is straight ahead,
    // at 0. A sign that followed the attacker would stand at 90.
    enemy->GetObject()->SetPosition({300, 0, 350});
    eye->SetRotation(Engine::FromEuler({0, 90, 0}));
    EXPECT_NEAR(angle(), 0, kDegree);
}

// The small tank beside the stick shows where a hit came from, too.
TEST_F(BattleScreen, AHitPointsTheSameWayFromAbove) {
    const auto signs = Open("UI/GameScene/HitSigns"), figure = Open("UI/GameScene/TinyTank");
    own->GetObject()->SetEuler({0, 90, 0});
    // Seen from the own tank at (300, 0, 300) this is 10 to the right and 17.3 ahead. The tangent
    // is 10 / 17.3, which gives 30 degrees clockwise, so the sign turns to -30.
    enemy->GetObject()->SetPosition({310, 0, 300 + 10 * std::sqrt(3.0f)});
    const auto hit = MakePtr<Pb::DamagePacket>();
    hit->set_attack_player_id(2);
    hit->set_under_attack_player_id(1);
    Post("OnDamageSource", hit);
    // However far the camera looks down, the angle must stay the same, as it is one on the ground.
    // The figure's hull shows how the own tank stands to the view: it is turned by 90, the view by
    // 0.
    for (const float pitch : {0.0f, 20.0f, 70.0f}) {
        eye->SetEuler({pitch, 0, 0});
        field.Frame();
        const auto icon = signs->GetInChildren<Client::UI::Battle::SourceIconPresenter>();
        EXPECT_NEAR(Engine::DeltaAngle(0, icon->GetObject()->LocalEuler().z), -30, kDegree) << pitch;
        EXPECT_NEAR(Engine::DeltaAngle(0, figure->ChildByName("hull")->LocalEuler().z), -90, kDegree);
    }
}

TEST_F(BattleScreen, HitsFromOneSideHaveOneNumber) {
    const auto signs = Open("UI/GameScene/HitSigns");
    field.Place(4, {250, 0, 300}); // to the left
    std::string numbers;
    const auto hit = [&](std::int64_t attacker, std::int32_t damage) {
        const auto packet = MakePtr<Pb::DamagePacket>();
        packet->set_attack_player_id(attacker);
        packet->set_under_attack_player_id(1);
        packet->set_damage(damage);
        Post("OnDamageSource", packet);
        // Gives the sign time to appear before the numbers are read.
        field.Run(0.2f);
        numbers.clear();
        for (const auto& icon : signs->GetAllInChildren<Client::UI::Battle::SourceIconPresenter>())
            if (const auto text = icon->GetObject()->ChildByName("damage")->Get<Engine::Text>();
                text->GetColor().a > 0)
                numbers += text->GetText() + " ";
        return numbers;
    };
    EXPECT_EQ(hit(2, 10), "10 ");
    // From 50 to the side and 5 ahead he is less than 6 degrees from where he shot before. That
    // still counts as the same side, so his 20 replaces the 10 instead of standing beside it.
    enemy->GetObject()->SetPosition({350, 0, 305}); // he drives
    EXPECT_EQ(hit(2, 20), "20 ");
    EXPECT_EQ(hit(4, 30), "20 30 ");
    EXPECT_EQ(hit(2, 40), "40 30 ") << "in the first one's place";
}

TEST_F(BattleScreen, ASignThatIsTakenOverLastsAsLongAsANewOne) {
    const auto signs = Open("UI/GameScene/HitSigns");
    const auto hit = MakePtr<Pb::DamagePacket>();
    hit->set_attack_player_id(2);
    hit->set_under_attack_player_id(1);
    for (int i = 0; i < 3; ++i)
        Post("OnDamageSource", hit);
    field.Run(3.5f);
    Post("OnDamageSource", hit); // in place of the oldest
    // The first three signs are now 5 seconds old and gone, the last hit is 1.5 seconds old. Had
    // the sign that it took over kept its old time, it would be gone as well and none would be
    // left.
    field.Run(1.5f);             // the others have faded
    EXPECT_EQ(signs->GetAllInChildren<Client::UI::Battle::SourceIconPresenter>().size(), 1u);
}

TEST_F(BattleScreen, ASectorIsAShareOfItsCircle) {
    using Client::UI::Battle::RocketWeaponRestrictedArea;
    const auto area = RocketWeaponRestrictedArea::Create();
    ASSERT_TRUE(area);
    // 90 degrees are a quarter of the circle, hence a fill of 0.25. The scale grows with the first
    // number: 12 times 0.02 is 0.24.
    area->SetData(12, 90);
    const auto image = area->GetObject()->GetInChildren<Engine::Image>();
    EXPECT_FLOAT_EQ(image->Fill(), 0.25f);
    EXPECT_FLOAT_EQ(area->GetObject()->LocalScale().x, 0.24f);
    area->Show(false);
    EXPECT_FALSE(area->GetObject()->IsActive());
}

TEST_F(BattleScreen, TheMinimapTellsWhereItIsTapped) {
    const auto hud = Open("UI/GameScene/Hud");
    hud->Get<Client::UI::Battle::GameScenePresenter>()->Show(true);
    // A start value that no tap on the map can give, so the checks fail if the notification
    // doesn't come.
    Engine::Vector2 tapped(9);
    NotificationCenter::DefaultCenter().AddObserver(
        this, "OnMiniMapClicked",
        NotificatonHandlerN([&](NotificationArgs& args) { tapped = args.at(0).As<Engine::Vector2>(); }));
    const auto map = ClientExtensions::FindDeepChild(hud, "MiniMapGo");
    // The touch is given in units from the map's middle, the answer as a share of its side. With a
    // side of 426 that is 106.5 / 426 = 0.25 and -53.25 / 426 = -0.125.
    Touch(map, Engine::TouchPhase::Began, {106.5f, -53.25f});
    Touch(map, Engine::TouchPhase::Ended);
    EXPECT_NEAR(tapped.x, 0.25f, 0.01f); // of its side, from its middle
    EXPECT_NEAR(tapped.y, -0.125f, 0.01f);
}

TEST_F(BattleScreen, TheScoreboardIsOpenWhileItsKeyIsHeld) {
    using Engine::Key;
    const auto hud = Open("UI/GameScene/Hud");
    hud->Get<Client::UI::Battle::GameScenePresenter>()->Show(true);
    const auto board = hud->Descendant("score"), glow = hud->Descendant("fireGlow");
    // Both have to hold: the board can be active in the scene while its canvas is switched off.
    const auto isOpen = [&] { return board->IsActiveInScene() && board->Get<Engine::Canvas>()->IsEnabled(); };
    const auto hold = [&](Key key, bool down) {
        field.world.Part<Engine::TouchInput>().HoldKey(key, down);
        field.Frame();
        return isOpen();
    };
    EXPECT_TRUE(hold(Key::Tab, true));
    // Space fires. With the board held open by its key the shot still goes off, and the board
    // stays.
    EXPECT_TRUE(hold(Key::Space, true));
    EXPECT_TRUE(glow->IsActiveInScene()) << "the fight goes on";
    EXPECT_TRUE(hold(Key::Space, false));
    EXPECT_FALSE(hold(Key::Tab, false));

    const auto button = hud->Descendant("board");
    Touch(button, Engine::TouchPhase::Began);
    Touch(button, Engine::TouchPhase::Ended);
    EXPECT_TRUE(isOpen());
    // Opened with the button, the board keeps the fire key from the gun. Tab doesn't close it when
    // it goes down but when it is let go, the same as for a board that Tab has opened.
    hold(Key::Space, true);
    EXPECT_FALSE(glow->IsActiveInScene());
    EXPECT_TRUE(hold(Key::Tab, true));
    EXPECT_FALSE(hold(Key::Tab, false));
}

TEST_F(BattleScreen, TheSightReloadsAMagazineOfSeveralShells) {
    const auto sight = Open("UI/GameScene/FrontSight");
    const auto reload = ClientExtensions::FindDeepChild(sight, "sightReload");
    const auto gun = field.world.Create("gun")->Add<Client::Tank::Cannon_Fire_CS>();
    // The gun is there for its values; switched off, it doesn't act on its own.
    gun->SetEnabled(false);
    CountOf("ManualReload");
    Post("OnSinperModeChanged", true);
    // A single shell needs no reload button, a magazine of six does. The six comes last because
    // the touch below needs the button to be there.
    for (const int capacity : {1, 6}) {
        gun->AmmoCapacity = capacity;
        Post("RefreshMainWeapon", gun);
        field.Frame();
        EXPECT_EQ(reload->IsActiveInScene(), capacity > 1);
    }
    Touch(reload, Engine::TouchPhase::Began);
    Touch(reload, Engine::TouchPhase::Ended);
    EXPECT_EQ(count, 1);
}

TEST_F(BattleScreen, TheRingIsHiddenFromWeaponsThatHaveNone) {
    const auto sight = Open("UI/GameScene/FrontSight");
    const auto ring = sight->Descendant("Crosshair");
    // Posts a notification, lets one frame pass and tells whether the ring is visible then.
    const auto after = [&](std::string_view key, auto... args) {
        Post(key, args...);
        field.Frame();
        return ring->IsActiveInScene();
    };
    EXPECT_TRUE(ring->IsActiveInScene());
    EXPECT_FALSE(after("PlayerDead", std::int64_t{0}));
    // Applying the gun's properties anew touches the sight as well. It may not bring back a ring
    // that death has hidden; the rebirth does that. The same is tried below while the player looks
    // for a place to summon.
    own->ApplyTurretAndGunProperties(); // as buffs do that a snapshot brings
    field.Frame();
    EXPECT_FALSE(ring->IsActiveInScene());
    EXPECT_TRUE(after("PlayerRebirth"));
    EXPECT_FALSE(after("PrepareSummonSkill", true, Ptr<Skill>()));
    own->ApplyTurretAndGunProperties();
    field.Frame();
    EXPECT_FALSE(ring->IsActiveInScene()) << "he still looks for the place";
    EXPECT_TRUE(after("PrepareSummonSkill", false));
    EXPECT_FALSE(after("OpenRocketAim", true)); // the ring hides itself
    EXPECT_TRUE(after("OpenRocketAim", false));
}

TEST_F(BattleScreen, WhatIsLockedBehindTheCameraHasNoMarkBeforeIt) {
    const auto sight = Open("UI/GameScene/FrontSight");
    Post("SwitchToSkillWeapon", Ptr<Skill>(), WeaponType::AntiTankMissile);
    Post("MissileLockTargetsChanged", std::vector<std::int64_t>{2});
    const auto frame = sight->Descendant("frame"), missiles = sight->Descendant("missiles");
    const auto shows = [&](float yaw) {
        eye->SetPosition({300, 4, 300});
        eye->SetEuler({0, yaw, 0});
        field.Frame();
        // The mark of the locked tank is the last child of its parent.
        const Ref<Engine::Object> mark = missiles->Child(missiles->ChildCount() - 1);
        return std::pair(mark->IsActiveInScene(), frame->IsActiveInScene());
    };
    EXPECT_EQ(shows(90), std::pair(true, true));
    EXPECT_EQ(shows(-90), std::pair(false, false));
    EXPECT_EQ(shows(70), std::pair(true, true));
    // Now 6 to the side and 1 ahead of a camera that looks along z, about 80 degrees off its axis.
    // His middle is still before the camera, so the mark stays active, but part of him is behind
    // it, so no frame can be drawn round him.
    enemy->GetObject()->SetPosition({306, 0, 301}); // he stands beside the camera, partly behind it
    EXPECT_EQ(shows(0), std::pair(true, false));
}

// --- the own tank is dead

class DeadPlayer : public BattleScreen {
protected:
    DeadPlayer() {
        field.AddCamera();
        canvas->SetTag("MainUICanvas");
        hud = Open("UI/GameScene/Hud");
        hud->Get<Client::UI::Battle::GameScenePresenter>()->Show(true);
    }
    // Counts the parents too: a button within a hidden group is not shown.
    bool Shows(const char* name) const { return hud->Descendant(name)->IsActiveInScene(); }

    Ref<Engine::Object> hud;
};

TEST_F(DeadPlayer, GetsNoControlsFromTheSettings) {
    Post("PlayerDead", std::int64_t{0});
    NotificationArgs none;
    hud->Get<Client::UI::Battle::GameSceneController>()->ProcessUserInput("setting", none);
    field.Frame();
    // Closing the settings shows the controls again for a living player. For a dead one they have
    // to stay away until PlayerRebirth.
    canvas->GetInChildren<Client::UI::Setting::SettingPresenter>()->OnCloseClick();
    EXPECT_FALSE(Shows("MainGunFireButton") || Shows("Joystick0"));
    Post("PlayerRebirth");
    EXPECT_TRUE(Shows("MainGunFireButton") && Shows("Joystick0"));
}

TEST_F(DeadPlayer, IsWarnedAgainWhenHeComesBackAndIsStillSeen) {
    Post("PlayerSpoted", true);
    EXPECT_TRUE(Shows("spotted"));
    Post("PlayerDead", std::int64_t{0});
    EXPECT_FALSE(Shows("spotted"));
    // PlayerSpoted is posted once, before the death. The screen has to remember it, as nobody
    // reports the sighting again.
    Post("PlayerRebirth");
    EXPECT_TRUE(Shows("spotted"));
}

// --- the fire button

TEST_F(BattleScreen, ALongDragTakesAShotBack) {
    own->GetObject()->DestroyNow(); // its gun would answer
    const auto button = Open("UI/GameScene/FireControl")->Descendant("MainGunFireButton");
    CountOf("OnFireButtonClicked");
    const auto& place = Engine::Rectangle::Need(*button);
    // Touches are sent in screen pixels, so the button's middle is converted first. The finger
    // then moves from there to the left.
    const Engine::Vector2 middle = place.LocalToScreen(place.Area().Center());
    const auto send = [&](Engine::TouchPhase phase, float way) {
        field.world.Part<Engine::TouchInput>().Send({0, phase, middle - Engine::Vector2(way, 0)});
        field.Frame();
    };
    // The long drag comes first because count runs on: after 650 pixels it is still 0, and after
    // 100 it is 1. In the other order the expectation would not hold.
    for (const float way : {650.0f, 100.0f}) { // pixels
        send(Engine::TouchPhase::Began, 0);
        send(Engine::TouchPhase::Moved, 20);
        send(Engine::TouchPhase::Moved, way);
        send(Engine::TouchPhase::Ended, way);
        EXPECT_EQ(count, way < 600);
    }
}

TEST_F(BattleScreen, TheSightOpensAtTheFirstTouchAfterABeacon) {
    own->GetObject()->DestroyNow(); // its camera would follow
    const auto buttons = Open("UI/GameScene/FireControl");
    std::vector<bool> asked;
    NotificationCenter::DefaultCenter().AddObserver(
        this, "OnSnierButtonClicked",
        NotificatonHandlerN([&](NotificationArgs& args) { asked.push_back(args.at(0).As<bool>()); }));
    buttons->Descendant("InitiativeSkill2")->SetActive(false);                           // he has none
    buttons->Get<Client::UI::Battle::FireControlPresenter>()->UnsafeSetSniperFlag(true); // as the beacon does
    Post("PrepareSummonSkill", false);
    const auto sight = buttons->Descendant("SniperButton");
    Touch(sight, Engine::TouchPhase::Began);
    Touch(sight, Engine::TouchPhase::Ended);
    // The false has to come before the touch has its say, so that the one touch already asks to
    // open the sight and no second is needed.
    EXPECT_EQ(asked, (std::vector{false, true}));
}

class HeldFire : public BattleScreen {
protected:
    HeldFire() {
        own->GetObject()->DestroyNow(); // its gun would answer
        button = Open("UI/GameScene/FireControl")->GetInChildren<FireControlController>(true);
        gun = field.world.Create("gun")->Add<Client::Tank::Cannon_Fire_CS>();
        gun->SetEnabled(false);
        // All of the gun's values are set before its ammunition is made and before the button
        // hears of it, so the button meets a finished gun. A test that changes the gun later posts
        // RefreshMainWeapon again.
        gun->WeaponType = Corvane::Ironvale::Common::WeaponType::MachineGun;
        gun->launchType = Client::Tank::LaunchType::ContinuousShot;
        gun->FireRate = 0.5f;
        gun->AmmoCapacity = 50;
        gun->InitializeAmmunition();
        Post("RefreshMainWeapon", gun);
        CountOf("OnFireButtonClicked");
    }
    // Runs so many seconds at 100 frames a second. Gives how often the button has asked for a shot.
    int After(float seconds) {
        // The half rounds to the nearest frame: 0.28 * 100 may come out just below 28, and the
        // cast alone would cut it to 27. The result is the sum since count was last set, not the
        // shots of this call.
        for (int i = 0; i < static_cast<int>(seconds * 100 + 0.5f); ++i)
            field.Frame(0.01f);
        return count;
    }
    void Finger(int finger, const char* name, Engine::TouchPhase phase,
                const Engine::Vector2& beside = Engine::Vector2(0)) {
        const Ref<Engine::Object> place = button->GetObject()->Descendant(name);
        // The finger goes to the middle of the named part, moved by the given offset, and one
        // frame passes so that each phase is handled by itself.
        field.world.Part<Engine::TouchInput>().Send({finger, phase, AreaOf(place).Center() + beside});
        field.Frame();
    }

    Ref<FireControlController> button;
    Ref<Client::Tank::Cannon_Fire_CS> gun;
};

TEST_F(HeldFire, GoesOnUntilTheFingerLeaves) {
    button->OnSkillPressDown();
    // The button waits before it takes a touch for a held one. Nothing is asked for in the first
    // 0.28 seconds, and there are four shots by 0.65. Letting go adds none, as the shots have been
    // fired already.
    EXPECT_EQ(After(0.28f), 0);
    EXPECT_EQ(After(0.37f), 4);
    button->OnSkillPressUp();
    EXPECT_EQ(After(0.5f), 4);
}

TEST_F(HeldFire, AShortTouchIsOneShot) {
    button->OnSkillPressDown();
    // 0.2 seconds are too short to count as holding. The one shot comes from letting go, and none
    // follows it.
    EXPECT_EQ(After(0.2f), 0);
    button->OnSkillPressUp();
    EXPECT_EQ(After(0.5f), 1);
}

// Also when the trigger of an empty machine gun is held.
TEST_F(HeldFire, BuzzesOnceASecond) {
    const auto empty = field.world.Create("empty")->Add<Client::Tank::Cannon_Fire_CS>();
    empty->SetEnabled(false);
    empty->WeaponType = gun->WeaponType;
    empty->launchType = gun->launchType;
    // Much shorter than a second, so it can't be the rate of fire that spaces the buzzes.
    // InitializeAmmunition isn't called, which leaves the gun empty.
    empty->FireRate = 0.15f;
    Post("RefreshMainWeapon", empty);
    button->OnSkillPressDown();
    std::vector<Ptr<Engine::Sound>> buzzes;
    for (int i = 0; i < 300; ++i) {
        field.Frame(0.01f);
        // A sound plays through many frames, so each one is noted the first time it is met.
        // Holding the pointers also keeps a finished sound's address from being used again by a
        // new one, which would then be missed.
        for (const auto& sound : field.world.Part<Engine::Sounds>().Playing())
            if (sound->Clip().name == UIAudioName::ErrorClick &&
                std::ranges::find(buzzes, sound) == buzzes.end())
                buzzes.push_back(sound);
    }
    // 300 frames of 0.01 are 3 seconds, with one buzz in each.
    EXPECT_EQ(buzzes.size(), 3u);
}

TEST_F(HeldFire, GoesFromOneHandToTheOther) {
    const auto shots = [&](int finger, const char* name, Engine::TouchPhase phase) {
        Finger(finger, name, phase);
        // Read after the touch has had its frame, so the number covers just the 0.4 seconds that
        // follow.
        const int before = count;
        return After(0.4f) - before;
    };
    // Not checked, because the wait before held fire falls into this first stretch.
    shots(1, "MainGunFireButton", Engine::TouchPhase::Began);
    // A second finger neither stops the fire nor doubles it: 4 shots in 0.4 seconds with one
    // finger or two. Either may leave as long as the other stays, and the fire ends with the last.
    EXPECT_EQ(shots(2, "second", Engine::TouchPhase::Began), 4);
    EXPECT_EQ(shots(1, "MainGunFireButton", Engine::TouchPhase::Ended), 4);
    EXPECT_EQ(shots(1, "MainGunFireButton", Engine::TouchPhase::Began), 4);
    EXPECT_EQ(shots(2, "second", Engine::TouchPhase::Ended), 4);
    EXPECT_EQ(shots(1, "MainGunFireButton", Engine::TouchPhase::Ended), 0);
}

TEST_F(HeldFire, OneHandShootsWhileTheOtherTurnsTheView) {
    gun->WeaponType = Corvane::Ironvale::Common::WeaponType::Gun;
    Post("RefreshMainWeapon", gun);
    const auto tap = [&] {
        Finger(2, "second", Engine::TouchPhase::Began);
        Finger(2, "second", Engine::TouchPhase::Ended);
        return count;
    };
    Finger(1, "MainGunFireButton", Engine::TouchPhase::Began);
    // The first finger leaves its button far behind and turns the view. That takes its own shot
    // back, so letting it go adds nothing, while each tap of the second finger is one shot.
    for (const float way : {-20.0f, -700.0f})
        Finger(1, "MainGunFireButton", Engine::TouchPhase::Moved, {way, 0});
    EXPECT_EQ(tap(), 1);
    Finger(1, "MainGunFireButton", Engine::TouchPhase::Ended, {-700, 0});
    EXPECT_EQ(count, 1);
    EXPECT_EQ(tap(), 2);
}

TEST_F(HeldFire, EndsWithTheTank) {
    button->OnSkillPressDown();
    EXPECT_EQ(After(0.45f), 2);
    Post("PlayerDead", std::int64_t{0});
    EXPECT_EQ(After(0.3f), 2);
    // The finger has never been lifted. Its touch belongs to the life before, so the rebirth
    // doesn't start the fire again.
    Post("PlayerRebirth");
    EXPECT_EQ(After(0.5f), 2);
}

TEST_F(HeldFire, EndsWhenASkillIsChosen) {
    const auto turret = MakePtr<Skill>(1, 220102, 1, 2);
    // Both kinds of skill have to end the fire, one that becomes the weapon and one that needs a
    // place to be summoned to.
    for (const bool isWeapon : {true, false}) {
        count = 0;
        button->OnSkillPressDown();
        EXPECT_EQ(After(0.45f), 2);
        if (isWeapon)
            Post("SwitchToSkillWeapon", turret, Corvane::Ironvale::Common::WeaponType::Rocket);
        else
            Post("PrepareSummonSkill", true, turret);
        EXPECT_EQ(After(0.5f), 2);
        // Letting go of the broken-off touch adds no shot, so it stays at 2. The next short touch
        // counts as usual and brings it to 3 at once, without a frame in between.
        button->OnSkillPressUp();
        EXPECT_EQ(count, 2);
        button->OnSkillPressDown();
        button->OnSkillPressUp();
        EXPECT_EQ(count, 3);
    }
}

TEST_F(HeldFire, GlowsUnderTheFinger) {
    const auto pressed = ClientExtensions::FindDeepChild(button->GetObject(), "MainGunFireButton"),
               glow = ClientExtensions::FindDeepChild(pressed, "fireGlow");
    Touch(pressed, Engine::TouchPhase::Began);
    EXPECT_TRUE(glow->IsActive());
    // The glow belongs to the main button but stands for the fire of both. It goes out with the
    // last finger, whichever button that is on.
    Finger(1, "second", Engine::TouchPhase::Began);
    Touch(pressed, Engine::TouchPhase::Ended);
    EXPECT_TRUE(glow->IsActive()) << "the other hand still fires";
    Finger(1, "second", Engine::TouchPhase::Ended);
    EXPECT_FALSE(glow->IsActive());
}

TEST_F(HeldFire, IsForgottenInTheNextLife) {
    const auto pressed = button->GetObject()->Descendant("MainGunFireButton"),
               glow = pressed->Descendant("fireGlow");
    const auto picture = pressed->Descendant("fireIcon")->Get<Engine::Image>();
    Touch(pressed, Engine::TouchPhase::Began);
    // The picture of the pressed button, kept to show below that it has been changed back.
    const auto lit = picture->GetSprite();
    Post("PlayerDead", std::int64_t{0});
    // The button goes off and on again while the finger is still down, so the end of the touch
    // comes in the next life. By then the picture and the glow must be reset, and letting go must
    // not fire.
    button->GetObject()->SetActive(false);
    field.Frame();
    button->GetObject()->SetActive(true);
    Post("PlayerRebirth");
    field.Frame();
    EXPECT_NE(picture->GetSprite(), lit);
    EXPECT_FALSE(glow->IsActive());
    Touch(pressed, Engine::TouchPhase::Ended);
    EXPECT_EQ(count, 0);
}

// --- the begin and the end

TEST_F(BattleScreen, TheBattleStartsWhenTheServerSays) {
    struct Case {
        std::int64_t ahead;
        float before, after; // seconds
    };
    Open("UI/GameScene/Flow");
    CountOf("StartBattle");
    // StartBattle comes one second before the start that the server names: 5000 ms ahead means
    // after 4 seconds, so it is absent at 3.9 and there at 4.1. With 1000 ms nothing is left to
    // wait for, and a start in the past counts at once, too.
    for (const Case& each : {Case{5000, 3.9f, 4.1f}, Case{1000, 0, 0.1f}, Case{-3000, 0, 0.1f}}) {
        SCOPED_TRACE(each.ahead);
        count = 0;
        const auto schedule = MakePtr<Pb::ChannelSchedule>();
        schedule->set_start_at(field.clock.UtcMilliseconds() + each.ahead);
        Post("GameStart", schedule);
        // A case that starts at once has no time before it in which count could be checked for 0.
        if (each.before > 0) {
            field.Run(each.before);
            EXPECT_EQ(count, 0);
        }
        field.Run(each.after - each.before);
        EXPECT_EQ(count, 1);
    }
}

TEST_F(BattleScreen, NobodyPaysToComeBackOnceHeIs) {
    const auto flow = Open("UI/GameScene/Flow");
    const auto wait = ClientExtensions::FindDeepChild(flow, "wait");
    Post("PlayerDead", field.clock.UtcMilliseconds() + 5000);
    EXPECT_TRUE(wait->IsActive());
    // The 5 seconds of waiting aren't over. The rebirth closes the panel, not the clock.
    Post("PlayerRebirth");
    EXPECT_FALSE(wait->IsActive());
}

TEST_F(BattleScreen, OffersToWatchAlliesToWhomHasSome) {
    const auto flow = Open("UI/GameScene/Flow");
    const auto nextAlly = ClientExtensions::FindDeepChild(flow, "ally");
    Post("ShowWatchBattleUI");
    EXPECT_FALSE(nextAlly->IsActive());
    field.Place(3, {320, 0, 300});
    // Posted again, as the first answer was given when there was no ally yet.
    Post("ShowWatchBattleUI");
    EXPECT_TRUE(nextAlly->IsActive());
}

TEST_F(BattleScreen, ShowsWhoWatchesTheBarOfATankThatComesBack) {
    Open("UI/GameScene/Flow");
    enemy->Hud()->CreateHUD();
    // Found once and kept: the same bar has to hide at the death and come back at the rebirth.
    const auto bar = ClientExtensions::FindDeepChild(canvas, "health");
    const auto shows = [&] {
        // Gives the bar time to follow before it is looked at.
        field.Run(2.5f);
        return bar->IsActive();
    };
    Post("ShowWatchBattleUI");
    EXPECT_TRUE(shows());
    enemy->Player()->Death(field.clock.UtcMilliseconds());
    enemy->Dead(0);
    EXPECT_FALSE(shows());
    enemy->Player()->Rebirth(0);
    enemy->Rebirth();
    EXPECT_TRUE(shows());
}

TEST_F(BattleScreen, AResultStaysWhenTheRespawnIsDue) {
    const auto flow = Open("UI/GameScene/Flow");
    Post("PlayerDead", field.clock.UtcMilliseconds() + 1000);
    const auto report = MakePtr<Pb::PbBattleReport>();
    report->mutable_personal()->set_result(Pb::Lose);
    Post("BattleEnd", report);
    // Runs past the respawn that was due after one second, which would otherwise have taken the
    // screen over from the result.
    field.Run(2);
    EXPECT_TRUE(ClientExtensions::FindDeepChild(flow, "end")->IsActive());
}

// A buff may end after the death that has ended its blur.
TEST_F(BattleScreen, ABlurFadesFromWhatThereIsOfIt) {
    const auto blur =
        ClientExtensions::FindDeepChild(Open("UI/GameScene/Flow"), "blur")->Get<Engine::Image>();
    const auto strength = [&] { return blur->GetColor().a; };
    Post("SetGameBlur", true, false);
    Post("SetGameBlur", false, false);
    field.Run(0.5f);
    // The blur fades from 1 and is half gone after half a second.
    EXPECT_NEAR(strength(), 0.5f, 0.05f);
    Post("SetGameBlur", false, true);
    // The blur has just been ended at once, so nothing is left to fade. A fade that began at full
    // strength again would show here as a flash.
    Post("SetGameBlur", false, false);
    field.Frame();
    EXPECT_EQ(strength(), 0);
}

} // namespace
