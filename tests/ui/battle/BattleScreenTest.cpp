#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Object.h"
#include "engine/templates/Template.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/TouchInput.h"
#include "fixtures/BattleFieldTest.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/timing/TimeoutHelper.h"
#include "proto/battle_report.pb.h"
#include "session/player/PlayerData.h"
#include "tank/fire/Cannon_Fire_CS.h"
#include "tank/hud/TankHUDController.h"
#include "ui/battle/RocketWeaponRestrictedArea.h"
#include "ui/battle/fire/FireControlController.h"
#include "ui/battle/hud/GameSceneController.h"
#include "ui/battle/overhead/CircleHUDController.h"
#include "ui/battle/overhead/FixedPanel.h"
#include "ui/battle/overhead/HUD.h"
#include "ui/battle/overhead/HUDCanvas.h"
#include "ui/battle/overhead/NPCHUDController.h"
#include "ui/battle/own/BuffIconController.h"
#include "ui/battle/signs/SourceIconPresenter.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/player/setting/SettingController.h"

namespace {

using Client::UI::Battle::BuffIconController;
using Client::UI::Battle::FireControlController;
using Engine::Ref;
using Engine::Template;

constexpr float kDegree = 0.1f;

// The own tank looks along z; the enemy stands to its right. The camera is the test's own.
class BattleScreen : public BattleFieldTest {
protected:
    BattleScreen() {
        field.world.Create("timers")->Add<TimeoutHelper>();
        field.world.Part<Engine::Screen>().SetSize(1920, 1080);
        eye = field.world.Create("eye");
        eye->SetTag("MainCamera");
        eye->Add<Engine::Camera>();
        PlayerData::Instance().BattleId = 201;
        own = field.Place(1, {300, 0, 300});
        enemy = field.Place(2, {350, 0, 300});
        canvas = Template::Read(R"(<canvas name="canvas"><component class="HUDCanvas"/></canvas>)", "canvas")
                     ->Make(field.world);
        field.Frame();
        Post("ShowTankHUD");
    }
    ~BattleScreen() override { NotificationCenter::DefaultCenter().RemoveObserver(this); }

    Ref<Engine::Object> Open(const char* layout) {
        const auto made = Engine::Instantiate(Template::Load(layout), canvas);
        field.Frame();
        return made;
    }
    template <class... Args>
    static void Post(std::string_view key, Args&&... args) {
        NotificationCenter::DefaultCenter().PostNotification(key, std::forward<Args>(args)...);
    }
    void CountOf(std::string_view key) {
        NotificationCenter::DefaultCenter().AddObserver(this, key, &BattleScreen::OnCounted);
    }
    void OnCounted() { ++count; }
    // Down, or up again; beside the object's middle by so much.
    void Touch(const Ref<Engine::Object>& object, Engine::TouchPhase phase,
               const Engine::Vector2& beside = Engine::Vector2(0)) {
        const auto& place = Engine::Rectangle::Need(*object);
        field.world.Part<Engine::TouchInput>().Send(
            {0, phase, place.LocalToScreen(place.Area().Center() + beside)});
        field.Frame();
    }

    static Engine::Rect AreaOf(const Ref<Engine::Object>& object) {
        return Engine::Rectangle::Need(*object).ScreenArea();
    }

    BattleField field{{{1, 1}, {2, 2}, {3, 1}, {4, 2, 2801}}, 201};
    Ref<Engine::Object> eye, canvas;
    Ref<GameTank> own, enemy;
    int count = 0;
};

TEST_F(BattleScreen, ALockedTargetOutsideStaysAtTheEdge) {
    const auto hud = Open("UI/Battle/HUD")->Get<HUD>();
    const Engine::Ray ray = eye->Get<Engine::Camera>()->ScreenRay({2400, 810});
    const Engine::Vector3 target = ray.origin + ray.direction * 50.0f;
    hud->SetHudInfoActive(true);
    hud->SetPosition(target);
    const Engine::Vector2 place = hud->Get<Engine::Rectangle>()->AnchoredPosition(),
                          half = HUDCanvas::root->Size() / 2.0f;
    EXPECT_NEAR(place.x, half.x, 1);
    EXPECT_NEAR(place.y, half.x * 180 / 960, 1);
    const auto arrow = ClientExtensions::FindDeepChild(hud->GetObject(), "arrow");
    EXPECT_TRUE(arrow->IsActive());
    EXPECT_NEAR(Engine::DeltaAngle(0, arrow->LocalEuler().z), -79.4f, kDegree);

    // Behind the camera, a little to its right or its left.
    for (const float side : {15.0f, -15.0f}) {
        hud->SetPosition(eye->ToWorldPoint({side, -2, -10}));
        EXPECT_NEAR(hud->Get<Engine::Rectangle>()->AnchoredPosition().x, std::copysign(half.x, side), 1);
    }

    hud->SetHudInfoActive(false);
    hud->SetPosition(target);
    EXPECT_FALSE(arrow->IsActive()); // nobody follows it any more
}

// Nobody would look for him where his sign stands.
TEST_F(BattleScreen, AnArrowLeadsToABossOutside) {
    field.Place(4, {400, 0, 300});
    const auto hud = canvas->GetInChildren<HUD>(true);
    hud->SetPosition(eye->ToWorldPoint({15, -2, -10}));
    EXPECT_TRUE(hud->GetObject()->Descendant("arrow")->IsActive());
    hud->SetPosition(eye->ToWorldPoint({0, 0, 50}));
    EXPECT_FALSE(hud->GetObject()->Descendant("arrow")->IsActive());
}

TEST_F(BattleScreen, HitsAreCountedOnAfterALock) {
    const auto hud = Open("UI/Battle/HUD")->Get<HUD>();
    const auto number = ClientExtensions::FindDeepChild(hud->GetObject(), "hurtText")->Get<Engine::Text>();
    Pb::DamagePacket hit;
    hit.set_attack_player_id(1);
    hit.set_under_attack_player_id(2);
    hit.set_damage(40);
    hud->SetBlood(60, 100, hit);
    hud->SetHudInfoActive(true);
    field.Run(0.1f);
    EXPECT_EQ(number->GetColor().a, 0);
    hud->SetBlood(20, 100, hit);
    EXPECT_EQ(number->GetText(), "-80");
    EXPECT_EQ(number->GetColor().a, 1);
}

// Its plate grows for a moment, over the sky beside the target.
TEST_F(BattleScreen, AHitHidesNobody) {
    const auto hud = Open("UI/Battle/HUD")->Get<HUD>();
    const auto number = hud->GetObject()->Descendant("hurtText"),
               plate = hud->GetObject()->Descendant("hurt");
    const Engine::Vector3 size = number->Scale();
    const float sign = AreaOf(hud->GetObject()->Descendant("kind")).Right();
    Pb::DamagePacket hit;
    hit.set_attack_player_id(1);
    hit.set_under_attack_player_id(2);
    hit.set_damage(40);
    hit.set_destroyed(true);
    hud->SetBlood(0, 100, hit);
    float largest = 0;
    for (int i = 0; i < 30; ++i) {
        field.Frame(0.01f);
        largest = std::max(largest, plate->LocalScale().x);
        EXPECT_EQ(number->Scale(), size);
        EXPECT_GT(AreaOf(plate).x, sign);
        EXPECT_GT(AreaOf(plate).y, AreaOf(hud->GetObject()).y);
    }
    EXPECT_GT(largest, 1.3f);
    EXPECT_LT(largest, 2) << "an empty slab beside him";
}

TEST_F(BattleScreen, WhoComesBackAtOnceKeepsHisSign) {
    const auto hud = Open("UI/Battle/HUD")->Get<HUD>();
    hud->SetAlliance(false, "Boss");
    hud->HideHUD();
    field.Run(1);
    hud->SetAlliance(false, "Boss");
    field.Run(4);
    EXPECT_TRUE(hud->GetObject()->Descendant("kind")->IsActive());
}

TEST_F(BattleScreen, NothingHangsWhereAWreckWas) {
    const Ref<GameTank> ally = field.Place(3, {320, 0, 300});
    const Ref<Engine::Object> hud = canvas->GetInChildren<HUD>(true)->GetObject();
    EXPECT_TRUE(hud->IsActive());
    ally->GetObject()->SetActive(false);
    EXPECT_FALSE(hud->IsActive());
    ally->Spoted(false);
    ally->Spoted(true); // somebody comes by
    EXPECT_FALSE(hud->IsActive());
    ally->GetObject()->SetActive(true);
    EXPECT_TRUE(hud->IsActive());
}

TEST_F(BattleScreen, TheLastBuffOverATankGoesToo) {
    const auto hud = Open("UI/Battle/HUD")->Get<HUD>();
    Pb::PbBuff record;
    record.set_id(static_cast<std::int32_t>(BuffId::DebuffFuelBreakdown));
    record.set_expired_at(Buff::BuffSurvivalLife); // until it is taken away
    OrderedMap<BuffId, Ptr<Buff>> buffs;
    buffs.Set(BuffId::DebuffFuelBreakdown, MakePtr<Buff>(record, field.battle->Players().At(2).Get()));
    hud->SetBuff(buffs, nullptr);
    const auto icon = hud->GetObject()->GetInChildren<BuffIconController>(true);
    ASSERT_TRUE(icon);
    EXPECT_TRUE(icon->GetObject()->IsActive());
    hud->SetBuff({}, nullptr);
    EXPECT_FALSE(icon->GetObject()->IsActive());
}

TEST_F(BattleScreen, OfTanksThatStandTogetherTheNearestIsWhole) {
    Pb::DamagePacket hit;
    hit.set_attack_player_id(1);
    hit.set_under_attack_player_id(2);
    std::vector<Ref<HUD>> huds;
    for (int i = 0; i < 3; ++i) {
        huds.push_back(Open("UI/Battle/HUD")->Get<HUD>());
        huds.back()->SetAlliance(false, "Boss");
        huds.back()->SetBlood(60, 100, hit);
    }
    const auto place = [&](int which, const Engine::Vector2& pixel, float distance) {
        const Engine::Ray ray = eye->Get<Engine::Camera>()->ScreenRay(pixel);
        huds.at(static_cast<std::size_t>(which))->SetPosition(ray.origin + ray.direction * distance);
    };
    const auto shows = [&](int which, const char* part) {
        return huds.at(static_cast<std::size_t>(which))->GetObject()->Descendant(part)->IsActiveInScene();
    };
    place(0, {900, 500}, 30);
    place(1, {940, 510}, 60);
    place(2, {300, 500}, 90);
    field.Frame();
    EXPECT_TRUE(shows(0, "health") && shows(1, "kind") && shows(2, "health"));
    EXPECT_FALSE(shows(1, "health"));
    EXPECT_GT(huds[0]->GetObject()->SiblingIndex(), huds[1]->GetObject()->SiblingIndex());
    place(1, {940, 510}, 20);
    field.Frame();
    EXPECT_TRUE(shows(1, "health"));
    EXPECT_FALSE(shows(0, "health"));

    const auto panel = field.world.Create("panel", canvas);
    Engine::Rectangle::Need(*panel).SetSize({500, 500});
    panel->SetPosition(huds[2]->GetObject()->Position());
    panel->Add<Client::UI::Battle::FixedPanel>();
    field.Frame();
    EXPECT_FALSE(shows(2, "kind"));
    huds[2]->SetHudInfoActive(true);
    field.Run(0.1f);
    place(2, {300, 500}, 90);
    field.Frame();
    EXPECT_TRUE(shows(2, "health"));
    const Engine::Rect moved = AreaOf(huds[2]->GetObject()->Descendant("panel")), barrier = AreaOf(panel);
    EXPECT_TRUE(moved.x > barrier.Right() - 1 || moved.y > barrier.Top() - 1);
}

// As beside the map and the cards of a team.
TEST_F(BattleScreen, WhoIsFollowedIsSeenBesideAllPanels) {
    std::vector<Ref<Engine::Object>> panels;
    for (int i = 0; i < 5; ++i) {
        panels.push_back(field.world.Create("panel", canvas));
        auto& place = Engine::Rectangle::Need(*panels.back());
        place.SetSize({420, i == 0 ? 420.0f : 84.0f});
        place.SetAnchoredPosition({-960, i == 0 ? 440 : 270 - 90 * i});
        panels.back()->Add<Client::UI::Battle::FixedPanel>();
    }
    const auto hud = Open("UI/Battle/HUD")->Get<HUD>();
    hud->SetAlliance(false, "Boss");
    hud->SetHudInfoActive(true);
    field.Run(0.1f);
    for (float y = 60; y < 1080; y += 60) {
        const Engine::Ray ray = eye->Get<Engine::Camera>()->ScreenRay({260, y});
        hud->SetPosition(ray.origin + ray.direction * 50.0f);
        field.Frame();
        for (const char* const part : {"kind", "healthText", "grade"}) {
            const Engine::Rect area = AreaOf(hud->GetObject()->Descendant(part));
            for (const auto& panel : panels) {
                const Engine::Rect barrier = AreaOf(panel);
                EXPECT_TRUE(area.x > barrier.Right() - 1 || area.Right() < barrier.x + 1 ||
                            area.y > barrier.Top() - 1 || area.Top() < barrier.y + 1)
                    << part << " at " << y;
            }
        }
    }
}

TEST_F(BattleScreen, APlaceBehindTheCameraHasNoSignOnTheScreen) {
    const auto circle = Open("UI/Battle/CircleHUD")->Get<Client::UI::Battle::CircleHUDController>();
    const auto base = Open("UI/Battle/NPCHUD")->Get<Client::UI::Battle::NPCHUDController>();
    for (const Engine::Vector3& way : {Engine::Vector3(30, 12, -15), {30, -5, -15}, {-30, -5, -15}}) {
        const Engine::Vector3 place = eye->ToWorldPoint(way);
        circle->SetPosition(place);
        base->SetPosition(place.x, place.y, place.z);
        field.Frame();
        for (const auto& sign : {circle->GetObject(), base->GetObject()})
            EXPECT_TRUE(!sign->IsActive() || AreaOf(sign).Right() < 0) << sign->Name();
    }
}

TEST_F(BattleScreen, AHitPointsToWhereItCameFromWhileTheViewTurns) {
    const auto signs = Open("UI/GameScene/HitSigns");
    const auto hit = MakePtr<Pb::DamagePacket>();
    hit->set_attack_player_id(2);
    hit->set_under_attack_player_id(1);
    hit->set_damage(40);
    Post("OnDamageSource", hit);
    const auto angle = [&] {
        field.Frame();
        const auto icon = signs->GetInChildren<Client::UI::Battle::SourceIconPresenter>();
        return icon ? Engine::DeltaAngle(0, icon->GetObject()->LocalEuler().z) : 360;
    };
    EXPECT_NEAR(angle(), -90, kDegree);
    enemy->GetObject()->SetPosition({300, 0, 350});
    eye->SetRotation(Engine::FromEuler({0, 90, 0}));
    EXPECT_NEAR(angle(), 0, kDegree);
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
    field.Run(1.5f);             // the others have faded
    EXPECT_EQ(signs->GetAllInChildren<Client::UI::Battle::SourceIconPresenter>().size(), 1u);
}

TEST_F(BattleScreen, ASectorIsAShareOfItsCircle) {
    using Client::UI::Battle::RocketWeaponRestrictedArea;
    const auto area = RocketWeaponRestrictedArea::Create();
    ASSERT_TRUE(area);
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
    Engine::Vector2 tapped(9);
    NotificationCenter::DefaultCenter().AddObserver(
        this, "OnMiniMapClicked",
        NotificatonHandlerN([&](NotificationArgs& args) { tapped = args.at(0).As<Engine::Vector2>(); }));
    const auto map = ClientExtensions::FindDeepChild(hud, "MiniMapGo");
    Touch(map, Engine::TouchPhase::Began, {106.5f, -53.25f});
    Touch(map, Engine::TouchPhase::Ended);
    EXPECT_NEAR(tapped.x, 0.25f, 0.01f); // of its side, from its middle
    EXPECT_NEAR(tapped.y, -0.125f, 0.01f);
}

TEST_F(BattleScreen, TheSightReloadsAMagazineOfSeveralShells) {
    const auto sight = Open("UI/GameScene/FrontSight");
    const auto reload = ClientExtensions::FindDeepChild(sight, "sightReload");
    const auto gun = field.world.Create("gun")->Add<Client::Tank::Cannon_Fire_CS>();
    gun->SetEnabled(false);
    CountOf("ManualReload");
    Post("OnSinperModeChanged", true);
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
    const auto after = [&](std::string_view key, auto... args) {
        Post(key, args...);
        field.Frame();
        return ring->IsActiveInScene();
    };
    EXPECT_TRUE(ring->IsActiveInScene());
    EXPECT_FALSE(after("PlayerDead", std::int64_t{0}));
    own->ApplyTurretAndGunProperties(); // as buffs do that a snapshot brings
    field.Frame();
    EXPECT_FALSE(ring->IsActiveInScene());
    EXPECT_TRUE(after("PlayerRebirth"));
    EXPECT_FALSE(after("PrepareSummonSkill", true, Ptr<Skill>()));
    EXPECT_TRUE(after("PrepareSummonSkill", false));
    EXPECT_FALSE(after("OpenRocketAim", true)); // it hides itself
    EXPECT_TRUE(after("OpenRocketAim", false));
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
    bool Shows(const char* name) const { return hud->Descendant(name)->IsActiveInScene(); }

    Ref<Engine::Object> hud;
};

TEST_F(DeadPlayer, GetsNoControlsFromTheSettings) {
    Post("PlayerDead", std::int64_t{0});
    NotificationArgs none;
    hud->Get<Client::UI::Battle::GameSceneController>()->ProcessUserInput("setting", none);
    field.Frame();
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
    Post("PlayerRebirth");
    EXPECT_TRUE(Shows("spotted"));
}

// --- the fire button

TEST_F(BattleScreen, ALongDragTakesAShotBack) {
    own->GetObject()->DestroyNow(); // its gun would answer
    const auto button = Open("UI/GameScene/FireControl")->Descendant("MainGunFireButton");
    CountOf("OnFireButtonClicked");
    const auto& place = Engine::Rectangle::Need(*button);
    const Engine::Vector2 middle = place.LocalToScreen(place.Area().Center());
    const auto send = [&](Engine::TouchPhase phase, float way) {
        field.world.Part<Engine::TouchInput>().Send({0, phase, middle - Engine::Vector2(way, 0)});
        field.Frame();
    };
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
    EXPECT_EQ(asked, (std::vector{false, true}));
}

class HeldFire : public BattleScreen {
protected:
    HeldFire() {
        own->GetObject()->DestroyNow(); // its gun would answer
        button = Open("UI/GameScene/FireControl")->GetInChildren<FireControlController>(true);
        const auto gun = field.world.Create("gun")->Add<Client::Tank::Cannon_Fire_CS>();
        gun->SetEnabled(false);
        gun->WeaponType = Corvane::Ironvale::Common::WeaponType::MachineGun;
        gun->launchType = Client::Tank::LaunchType::ContinuousShot;
        gun->FireRate = 0.5f;
        gun->AmmoCapacity = 50;
        gun->InitializeAmmunition();
        Post("RefreshMainWeapon", gun);
        CountOf("OnFireButtonClicked");
    }
    // At 100 frames a second.
    int After(float seconds) {
        for (int i = 0; i < static_cast<int>(seconds * 100 + 0.5f); ++i)
            field.Frame(0.01f);
        return count;
    }

    Ref<FireControlController> button;
};

TEST_F(HeldFire, GoesOnUntilTheFingerLeaves) {
    button->OnSkillPressDown();
    EXPECT_EQ(After(0.28f), 0);
    EXPECT_EQ(After(0.37f), 4);
    button->OnSkillPressUp();
    EXPECT_EQ(After(0.5f), 4);
}

TEST_F(HeldFire, AShortTouchIsOneShot) {
    button->OnSkillPressDown();
    EXPECT_EQ(After(0.2f), 0);
    button->OnSkillPressUp();
    EXPECT_EQ(After(0.5f), 1);
}

TEST_F(HeldFire, EndsWithTheTank) {
    button->OnSkillPressDown();
    EXPECT_EQ(After(0.45f), 2);
    Post("PlayerDead", std::int64_t{0});
    EXPECT_EQ(After(0.3f), 2);
    Post("PlayerRebirth");
    EXPECT_EQ(After(0.5f), 2);
}

TEST_F(HeldFire, EndsWhenASkillIsChosen) {
    const auto turret = MakePtr<Skill>(1, 220102, 1, 2);
    for (const bool isWeapon : {true, false}) {
        count = 0;
        button->OnSkillPressDown();
        EXPECT_EQ(After(0.45f), 2);
        if (isWeapon)
            Post("SwitchToSkillWeapon", turret, Corvane::Ironvale::Common::WeaponType::Rocket);
        else
            Post("PrepareSummonSkill", true, turret);
        EXPECT_EQ(After(0.5f), 2);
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
    Touch(pressed, Engine::TouchPhase::Ended);
    EXPECT_FALSE(glow->IsActive());
}

TEST_F(HeldFire, IsForgottenInTheNextLife) {
    const auto pressed = button->GetObject()->Descendant("MainGunFireButton"),
               glow = pressed->Descendant("fireGlow");
    const auto picture = pressed->Descendant("fireIcon")->Get<Engine::Image>();
    Touch(pressed, Engine::TouchPhase::Began);
    const auto lit = picture->GetSprite();
    Post("PlayerDead", std::int64_t{0});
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
    for (const Case& each : {Case{5000, 3.9f, 4.1f}, Case{1000, 0, 0.1f}, Case{-3000, 0, 0.1f}}) {
        SCOPED_TRACE(each.ahead);
        count = 0;
        const auto schedule = MakePtr<Pb::ChannelSchedule>();
        schedule->set_start_at(field.clock.UtcMilliseconds() + each.ahead);
        Post("GameStart", schedule);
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
    Post("PlayerRebirth");
    EXPECT_FALSE(wait->IsActive());
}

TEST_F(BattleScreen, OffersToWatchAlliesToWhomHasSome) {
    const auto flow = Open("UI/GameScene/Flow");
    const auto nextAlly = ClientExtensions::FindDeepChild(flow, "ally");
    Post("ShowWatchBattleUI");
    EXPECT_FALSE(nextAlly->IsActive());
    field.Place(3, {320, 0, 300});
    Post("ShowWatchBattleUI");
    EXPECT_TRUE(nextAlly->IsActive());
}

TEST_F(BattleScreen, ShowsWhoWatchesTheBarOfATankThatComesBack) {
    Open("UI/GameScene/Flow");
    enemy->Hud()->CreateHUD();
    const auto bar = ClientExtensions::FindDeepChild(canvas, "health");
    const auto shows = [&] {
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
    field.Run(2);
    EXPECT_TRUE(ClientExtensions::FindDeepChild(flow, "end")->IsActive());
}

} // namespace
