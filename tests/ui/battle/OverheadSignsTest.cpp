// What hangs over tanks and places.

#include "engine/core/Format.h"
#include "ui/battle/fixture/BattleScreen.h"
#include "ui/battle/overhead/CircleHUDController.h"
#include "ui/battle/overhead/FixedPanel.h"
#include "ui/battle/overhead/HUD.h"
#include "ui/battle/overhead/HUDCanvas.h"
#include "ui/battle/overhead/NPCHUDController.h"
#include "ui/battle/own/BuffIconController.h"
#include "ui/helpers/ClientExtensions.h"

namespace {

using Client::UI::Battle::BuffIconController;
using Engine::Ref;

// The class adds nothing to BattleScreen and only groups the tests. The camera in eye, the canvas
// and the field that the tests use without declaring them come from that fixture.
class OverheadSigns : public BattleScreen {};

TEST_F(OverheadSigns, ALockedTargetOutsideStaysAtTheEdge) {
    const auto hud = Open("UI/Battle/HUD")->Get<HUD>();
    // Pixel (2400, 810) lies 1440 right of and 270 above the middle of a 1920 by 1080 picture, so
    // the target is well past the right edge. Fifty units along that pixel's ray gives a point in
    // the world that projects back to it.
    const Engine::Ray ray = eye->Get<Engine::Camera>()->ScreenRay({2400, 810});
    const Engine::Vector3 target = ray.origin + ray.direction * 50.0f;
    hud->SetHudInfoActive(true);
    hud->SetPosition(target);
    const Engine::Vector2 place = hud->Get<Engine::Rectangle>()->AnchoredPosition(),
                          half = HUDCanvas::root->Size() / 2.0f;
    EXPECT_NEAR(place.x, half.x, 1);
    // The sign slides along the line from the middle to the target until it meets the edge. That
    // line rises 270 for every 1440, which is 180 for 960, so a canvas 1920 wide puts the sign at
    // (960, 180).
    EXPECT_NEAR(place.y, half.x * 180 / 960, 1);
    const auto arrow = ClientExtensions::FindDeepChild(hud->GetObject(), "arrow");
    EXPECT_TRUE(arrow->IsActive());
    // The direction (960, 180) stands 10.6 degrees above the horizontal. An arrow that points up
    // when it isn't turned has to turn by 10.6 - 90 = -79.4 degrees. DeltaAngle brings the angle
    // into the range around zero, so 280.6 passes as well.
    EXPECT_NEAR(Engine::DeltaAngle(0, arrow->LocalEuler().z), -79.4f, 0.1f);

    // Behind the camera, a little to its right or its left.
    for (const float side : {15.0f, -15.0f}) {
        // A point behind the camera projects mirrored, so a sign that trusted the plain projection
        // would send the player the wrong way round. The sign of side says which edge is right.
        hud->SetPosition(eye->ToWorldPoint({side, -2, -10}));
        EXPECT_NEAR(hud->Get<Engine::Rectangle>()->AnchoredPosition().x, std::copysign(half.x, side), 1);
    }

    hud->SetHudInfoActive(false);
    // The place is set once more because the same spot outside the picture must now be treated as
    // that of a target without a lock.
    hud->SetPosition(target);
    EXPECT_FALSE(arrow->IsActive()); // nobody follows it any more
}

TEST_F(OverheadSigns, ANewOneIsntSeenBeforeItHasItsPlace) {
    field.Place(3, {300, 0, 330});
    const auto hud = canvas->GetInChildren<HUD>(true);
    // This is asked before a frame has run, when the sign was only just made for the placed tank.
    // If it didn't count as outside here, it could be drawn for one picture at a spot that isn't
    // the tank's.
    EXPECT_TRUE(hud->IsOutside()) << "in its first picture";
    field.Frame();
    EXPECT_FALSE(hud->IsOutside());
}

// Without an arrow nobody would look for the boss where his sign stands.
TEST_F(OverheadSigns, AnArrowLeadsToABossOutside) {
    field.Place(4, {400, 0, 300});
    const auto hud = canvas->GetInChildren<HUD>(true);
    // Unlike the first test, nothing calls SetHudInfoActive here: a boss gets his arrow without
    // being locked. Straight ahead, at {0, 0, 50}, the arrow has to go out again.
    hud->SetPosition(eye->ToWorldPoint({15, -2, -10}));
    EXPECT_TRUE(hud->GetObject()->Descendant("arrow")->IsActive());
    hud->SetPosition(eye->ToWorldPoint({0, 0, 50}));
    EXPECT_FALSE(hud->GetObject()->Descendant("arrow")->IsActive());
}

// The panel covers the boss as the minimap does, and his sign stands beside it.
TEST_F(OverheadSigns, AnArrowLeadsToABossBelowAPanel) {
    const auto panel = field.world.Create("panel", canvas);
    Engine::Rectangle::Need(*panel).SetSize({420, 420});
    Engine::Rectangle::Need(*panel).SetAnchoredPosition({-700, 300});
    panel->Add<Client::UI::Battle::FixedPanel>();
    field.Place(4, {400, 0, 300});
    const auto hud = canvas->GetInChildren<HUD>(true);
    const auto arrow = hud->GetObject()->Descendant("arrow");
    // Puts the boss's sign at the height of the panel's middle, fromEdge pixels to the right of
    // its right edge. A negative number is a spot below the panel. The answer depends on the calls
    // before it, so the order of the four checks matters.
    const auto isLed = [&](float fromEdge) {
        const Engine::Rect area = AreaOf(panel);
        const Engine::Ray ray =
            eye->Get<Engine::Camera>()->ScreenRay({area.Right() + fromEdge, area.Center().y});
        hud->SetPosition(ray.origin + ray.direction * 50.0f);
        return arrow->IsActive();
    };
    EXPECT_FALSE(isLed(10));
    EXPECT_TRUE(isLed(-10));
    // The same spot gave false two lines above. Once the arrow is on, 10 pixels of clearance
    // aren't enough to end it, while 50 are. A single limit for both directions would switch the
    // arrow with each small movement along the edge.
    EXPECT_TRUE(isLed(10)) << "it would flicker there";
    EXPECT_FALSE(isLed(50));
}

TEST_F(OverheadSigns, HitsAreCountedOnAfterALock) {
    const auto hud = Open("UI/Battle/HUD")->Get<HUD>();
    const auto number = ClientExtensions::FindDeepChild(hud->GetObject(), "hurtText")->Get<Engine::Text>();
    Pb::DamagePacket hit;
    hit.set_attack_player_id(1);
    hit.set_under_attack_player_id(2);
    hit.set_damage(40);
    hud->SetBlood(60, 100, hit);
    hud->SetHudInfoActive(true);
    field.Run(0.1f);
    // The lock takes the number of the first hit out of sight, by its alpha alone. The sum behind
    // it has to survive, since the next 40 must read as 40 + 40 = 80.
    EXPECT_EQ(number->GetColor().a, 0);
    hud->SetBlood(20, 100, hit);
    EXPECT_EQ(number->GetText(), "-80");
    EXPECT_EQ(number->GetColor().a, 1);
}

TEST_F(OverheadSigns, AHitWithoutDamageHasNoNumber) {
    const auto hud = Open("UI/Battle/HUD")->Get<HUD>();
    const auto number = hud->GetObject()->Descendant("hurtText")->Get<Engine::Text>();
    Pb::DamagePacket hit;
    hit.set_attack_player_id(1);
    hit.set_under_attack_player_id(2);
    // No damage has been set on this packet, so it carries protobuf's default of 0. The drop in
    // health from 100 to 60 must not be taken for the hit's number.
    hud->SetBlood(60, 100, hit);
    field.Run(0.1f);
    EXPECT_EQ(number->GetColor().a, 0);
    hit.set_damage(40);
    hud->SetBlood(20, 100, hit);
    hit.set_damage(0);
    // A hit of 0 right after one of 40 neither adds to the number, nor blanks it, nor writes "-0"
    // over it.
    hud->SetBlood(20, 100, hit);
    EXPECT_EQ(number->GetText(), "-40");
    EXPECT_EQ(number->GetColor().a, 1);
}

// The plate of the hit's number grows for a moment, over the sky beside the target.
TEST_F(OverheadSigns, AHitHidesNobody) {
    const auto hud = Open("UI/Battle/HUD")->Get<HUD>();
    const auto number = hud->GetObject()->Descendant("hurtText"),
               plate = hud->GetObject()->Descendant("hurt");
    // The size in the world is taken before the hit. Comparing it in each frame shows that the
    // text keeps its size while the plate's own scale grows.
    const Engine::Vector3 size = number->Scale();
    const float sign = AreaOf(hud->GetObject()->Descendant("kind")).Right();
    Pb::DamagePacket hit;
    hit.set_attack_player_id(1);
    hit.set_under_attack_player_id(2);
    hit.set_damage(40);
    hit.set_destroyed(true);
    hud->SetBlood(0, 100, hit);
    float largest = 0;
    // Thirty frames of 0.01 seconds cover the first 0.3 seconds, in which the plate has to reach
    // about 1.5 times its size. Even at its largest its left edge stays right of the kind's sign
    // and its lower edge above that of the whole HUD, so it covers neither.
    for (int i = 0; i < 30; ++i) {
        field.Frame(0.01f);
        largest = std::max(largest, plate->LocalScale().x);
        EXPECT_EQ(number->Scale(), size);
        EXPECT_GT(AreaOf(plate).x, sign);
        EXPECT_GT(AreaOf(plate).y, AreaOf(hud->GetObject()).y);
    }
    EXPECT_NEAR(largest, 1.5f, 0.1f);
}

// Seven hits a second, some of which break something.
TEST_F(OverheadSigns, ABurstIsOneSign) {
    const auto hud = Open("UI/Battle/HUD")->Get<HUD>();
    const auto number = hud->GetObject()->Descendant("hurtText")->Get<Engine::Text>();
    const auto plate = hud->GetObject()->Descendant("hurt");
    Pb::DamagePacket hit;
    hit.set_attack_player_id(1);
    hit.set_under_attack_player_id(2);
    hit.set_damage(40);
    const auto kind = hud->GetObject()->Descendant("kind")->Get<Engine::Image>();
    int changes = 0;
    float palest = 1, fullest = 0; // of its kind's sign, which blinks
    for (int i = 0; i < 14; ++i) {
        // Every other hit breaks something, beginning with the first. If the two sorts of hit had
        // number sizes of their own, the text would jump seven times a second.
        hit.set_breakdown_type(i % 2 == 0 ? Pb::Breakdwon : Pb::NoBreakdown);
        const float size = number->FontSize();
        hud->SetBlood(60, 100, hit);
        // The first hit is left out, because it may change the size that the layout came with.
        // From then on the size before and after SetBlood has to be equal.
        changes += i > 0 && number->FontSize() != size;
        // Fourteen frames of 0.01 seconds are 0.14 seconds between hits, which makes about seven a
        // second and nearly two seconds for the whole burst.
        for (int frame = 0; frame < 14; ++frame) {
            field.Frame(0.01f);
            // The first two hits may still make the plate grow. From the third on, a hit that
            // falls into a running burst must not start the growth again.
            if (i > 1) EXPECT_EQ(plate->LocalScale().x, 1) << i;
            // The brightest moment is only looked for in the second half. A blink that began anew
            // with each hit could get stuck pale after a good start, and this would show it.
            if (i > 6) fullest = std::max(fullest, kind->GetColor().a);
            palest = std::min(palest, kind->GetColor().a);
        }
    }
    EXPECT_EQ(changes, 0);
    EXPECT_LT(palest, 0.1f);
    EXPECT_GT(fullest, 0.9f);
}

TEST_F(OverheadSigns, WhoComesBackAtOnceKeepsHisSign) {
    const auto hud = Open("UI/Battle/HUD")->Get<HUD>();
    hud->SetAlliance(false, "Boss");
    hud->HideHUD();
    field.Run(1);
    // He returns one second after HideHUD. Five seconds after that call his sign is still there,
    // so nothing that HideHUD left pending may take it away later.
    hud->SetAlliance(false, "Boss");
    field.Run(4);
    EXPECT_TRUE(hud->GetObject()->Descendant("kind")->IsActive());
}

TEST_F(OverheadSigns, NothingHangsWhereAWreckWas) {
    const Ref<GameTank> ally = field.Place(3, {320, 0, 300});
    const Ref<Engine::Object> hud = canvas->GetInChildren<HUD>(true)->GetObject();
    EXPECT_TRUE(hud->IsActive());
    ally->GetObject()->SetActive(false);
    EXPECT_FALSE(hud->IsActive());
    // Being lost and seen again normally concerns the sign, but the tank's object is still
    // switched off. Only switching the object on may bring the sign back, so both conditions
    // count.
    ally->Spoted(false);
    ally->Spoted(true); // somebody sees that place again
    EXPECT_FALSE(hud->IsActive());
    ally->GetObject()->SetActive(true);
    EXPECT_TRUE(hud->IsActive());
}

TEST_F(OverheadSigns, ABurningTurretShowsWhatIsLeftOfIt) {
    const Ref<GameTank> turret = field.Summon(2701, 2, {320, 0, 300});
    // The text is looked up anew at each call, so the test holds no reference to a HUD from before
    // the fire.
    const auto health = [&] {
        return canvas->GetInChildren<HUD>(true)->GetObject()->Descendant("healthText")->Get<Engine::Text>();
    };
    BattlePlayer& record = *turret->Player();
    EXPECT_TRUE(record.AddBuff(record.CreateFireDebuBuff(1, field.clock.UtcMilliseconds())));
    field.Run(2);
    // Without this the comparison below would also pass for a turret that never burned and a text
    // that never changed.
    ASSERT_LT(record.Tank->Health, record.Tank->MaxHealth());
    EXPECT_EQ(health()->GetText(), Engine::Format("{0}/{1}", record.Tank->Health, record.Tank->MaxHealth()));
}

TEST_F(OverheadSigns, TheLastBuffOverATankGoesToo) {
    const auto hud = Open("UI/Battle/HUD")->Get<HUD>();
    Pb::PbBuff record;
    record.set_id(static_cast<std::int32_t>(BuffId::DebuffFuelBreakdown));
    // With no end of its own the buff can't run out, so only the empty list given to SetBuff below
    // can take the icon away.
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

TEST_F(OverheadSigns, OfTanksThatStandTogetherTheNearestIsWhole) {
    Pb::DamagePacket hit;
    hit.set_attack_player_id(1);
    hit.set_under_attack_player_id(2);
    std::vector<Ref<HUD>> huds;
    for (int i = 0; i < 3; ++i) {
        huds.push_back(Open("UI/Battle/HUD")->Get<HUD>());
        huds.back()->SetAlliance(false, "Boss");
        // The lines over an enemy stay hidden until he is hit or locked. The hit is needed here so
        // that a missing "health" can only mean that the sign had to make room.
        huds.back()->SetBlood(60, 100, hit);
    }
    // Puts a sign at a pixel and a distance. Signs 0 and 1 are 40 pixels apart and so in each
    // other's way, while sign 2 stands alone 600 pixels to the left.
    const auto place = [&](int which, const Engine::Vector2& pixel, float distance) {
        const Engine::Ray ray = eye->Get<Engine::Camera>()->ScreenRay(pixel);
        huds.at(static_cast<std::size_t>(which))->SetPosition(ray.origin + ray.direction * distance);
    };
    const auto shows = [&](int which, const char* part) {
        return huds.at(static_cast<std::size_t>(which))->GetObject()->Descendant(part)->IsActiveInScene();
    };
    const auto settle = [&] { field.Run(0.4f); }; // signs wait a little, so as not to flicker in passing
    place(0, {900, 500}, 30);
    place(1, {940, 510}, 60);
    place(2, {300, 500}, 90);
    settle();
    EXPECT_TRUE(shows(0, "health") && shows(1, "kind") && shows(2, "health"));
    EXPECT_FALSE(shows(1, "health"));
    // A later sibling is drawn over an earlier one, so the nearer sign needs the higher index. The
    // farther one keeps its kind but loses its lines.
    EXPECT_GT(huds[0]->GetObject()->SiblingIndex(), huds[1]->GetObject()->SiblingIndex());
    // The pixel stays the same and only the distance falls from 60 to 20, below the 30 of sign 0.
    // The two have to swap roles.
    place(1, {940, 510}, 20);
    settle();
    EXPECT_TRUE(shows(1, "health"));
    EXPECT_FALSE(shows(0, "health"));

    const auto panel = field.world.Create("panel", canvas);
    Engine::Rectangle::Need(*panel).SetSize({500, 500});
    panel->SetPosition(huds[2]->GetObject()->Position());
    panel->Add<Client::UI::Battle::FixedPanel>();
    settle();
    // Below a fixed panel not even the kind is left, unlike beside a nearer sign. A lock then
    // brings the sign back whole, moved out past the panel's right or upper edge with one unit of
    // tolerance.
    EXPECT_FALSE(shows(2, "kind"));
    huds[2]->SetHudInfoActive(true);
    field.Run(0.1f);
    place(2, {300, 500}, 90);
    settle();
    EXPECT_TRUE(shows(2, "health"));
    const Engine::Rect moved = AreaOf(huds[2]->GetObject()->Descendant("panel")), barrier = AreaOf(panel);
    EXPECT_TRUE(moved.x > barrier.Right() - 1 || moved.y > barrier.Top() - 1);
}

// The boss has his bar at the top of the screen, too.
TEST_F(OverheadSigns, WhoIsLockedIsWholeBesideABoss) {
    const Engine::Vector3 place{10, 0, 100};
    const Ref<GameTank> tank = field.Place(4, place);
    // The boss's sign is looked up first, in the same declaration. Once the helper's HUD is
    // opened, the search could return that one instead.
    const auto boss = canvas->GetInChildren<HUD>(true), helper = Open("UI/Battle/HUD")->Get<HUD>();
    helper->SetAlliance(false, "Boss");
    const auto shown = [&](const Ref<HUD>& hud) { return hud->DetailsObject()->IsActiveInScene(); };
    // Gives who is shown whole as (boss, helper). The helper's HUD has no tank behind it, so the
    // test itself places it in each frame, two units beside the boss and ten behind him.
    const auto look = [&](bool isLocked) {
        helper->SetHudInfoActive(isLocked);
        for (int i = 0; i < 20; ++i) {
            tank->Spoted(true);
            helper->SetPosition(place + Engine::Vector3(2, 8, 10));
            field.Frame();
        }
        return std::pair(shown(boss), shown(helper));
    };
    EXPECT_EQ(look(true), std::pair(false, true));
    // Without the lock the boss wins again, so the lock changes the rank for as long as it lasts
    // and no longer.
    EXPECT_EQ(look(false), std::pair(true, false));
}

// The panels stand like the map and the cards of a team.
TEST_F(OverheadSigns, WhoIsFollowedIsSeenBesideAllPanels) {
    std::vector<Ref<Engine::Object>> panels;
    for (int i = 0; i < 5; ++i) {
        panels.push_back(field.world.Create("panel", canvas));
        auto& place = Engine::Rectangle::Need(*panels.back());
        place.SetSize({420, i == 0 ? 420.0f : 84.0f});
        // The first panel is a square of 420. The others are 84 high and stand 90 apart, at 180,
        // 90, 0 and -90, which leaves gaps of 6. A sign pushed out of one panel can easily land on
        // the next, so all of them have to be considered together.
        place.SetAnchoredPosition({-960, i == 0 ? 440 : 270 - 90 * i});
        panels.back()->Add<Client::UI::Battle::FixedPanel>();
    }
    const auto hud = Open("UI/Battle/HUD")->Get<HUD>();
    hud->SetAlliance(false, "Boss");
    hud->SetHudInfoActive(true);
    field.Run(0.1f);
    // Seventeen heights from 60 to 1020 lead the sign down the whole column of panels at x = 260.
    for (float y = 60; y < 1080; y += 60) {
        const Engine::Ray ray = eye->Get<Engine::Camera>()->ScreenRay({260, y});
        hud->SetPosition(ray.origin + ray.direction * 50.0f);
        field.Frame();
        for (const char* const part : {"kind", "healthText", "grade"}) {
            const Engine::Rect area = AreaOf(hud->GetObject()->Descendant(part));
            for (const auto& panel : panels) {
                const Engine::Rect barrier = AreaOf(panel);
                // Two areas are clear of each other if one lies wholly right, left, above or below
                // the other. One unit of overlap is allowed for rounding.
                EXPECT_TRUE(area.x > barrier.Right() - 1 || area.Right() < barrier.x + 1 ||
                            area.y > barrier.Top() - 1 || area.Top() < barrier.y + 1)
                    << part << " at " << y;
            }
        }
    }
}

// The sign's place is high above the base.
TEST_F(OverheadSigns, ABaseThatFillsTheSightIsNamed) {
    const auto base = Open("UI/Battle/NPCHUD")->Get<Client::UI::Battle::NPCHUDController>();
    const auto details = base->GetObject()->ChildByName("details");
    // At a distance of 60 this narrow view reaches at most 60 * tan(6.25°), about 6.6 units, above
    // its middle. A foot at -2 is in sight, but the sign's place at -2 + 12 = 10 is above the
    // picture.
    eye->Get<Engine::Camera>()->fieldOfView = 12.5f;
    // Takes the foot of the base as the camera sees it and puts the sign 12 higher. The base
    // counts as named only if the details are shown and lie whole inside the picture, with one
    // unit to spare at the top.
    const auto isNamed = [&](const Engine::Vector3& foot) {
        const Engine::Vector3 place = eye->ToWorldPoint(foot + Engine::Vector3(0, 12, 0));
        base->SetPosition(place.x, place.y, place.z);
        field.Run(0.4f);
        if (!details->IsActiveInScene()) return false;
        const Engine::Rect area = AreaOf(details);
        return area.x >= 0 && area.Right() <= 1920 && area.y >= 0 && area.Top() <= 1081;
    };
    EXPECT_TRUE(isNamed({0, -2, 60}));
    EXPECT_TRUE(isNamed({8, -2, 60}));
    EXPECT_FALSE(isNamed({40, -2, 60})) << "beside the picture";
    EXPECT_FALSE(isNamed({0, 20, 60})) << "above it";
}

TEST_F(OverheadSigns, APlaceBehindTheCameraHasNoSignOnTheScreen) {
    const auto circle = Open("UI/Battle/CircleHUD")->Get<Client::UI::Battle::CircleHUDController>();
    const auto base = Open("UI/Battle/NPCHUD")->Get<Client::UI::Battle::NPCHUDController>();
    // All three are 15 behind the camera. Mirrored by a plain projection they could appear on the
    // screen or next to it, above or below the middle, so both sides and both heights are tried.
    for (const Engine::Vector3& way : {Engine::Vector3(30, 12, -15), {30, -5, -15}, {-30, -5, -15}}) {
        const Engine::Vector3 place = eye->ToWorldPoint(way);
        circle->SetPosition(place);
        base->SetPosition(place.x, place.y, place.z);
        field.Frame();
        // A sign may solve this in either of two ways: by being switched off or by standing wholly
        // left of the screen.
        for (const auto& sign : {circle->GetObject(), base->GetObject()})
            EXPECT_TRUE(!sign->IsActive() || AreaOf(sign).Right() < 0) << sign->Name();
    }
}

} // namespace
