/*
 * Checks the panels of the battle modes, and the sign over a capture circle, by what they show. A
 * test begins a battle with a list of seats, opens one panel template, and then feeds it through
 * named notifications, protobuf messages or changes to the battle itself. Texts, fills, colours
 * and active states are read back from the panel's objects. Time moves by running the field, or by
 * advancing its clock to imitate a long frame. Begin has to come before Open, and Open before
 * anything that uses the panel.
 */
#include "proto/battle_state.pb.h"
#include "ui/battle/fixture/BattlePanels.h"
#include "ui/battle/modes/BossModeController.h"
#include "ui/battle/modes/ModeBase.h"
#include "ui/battle/overhead/CircleHUDController.h"

namespace {

using Client::UI::Battle::BossModeController;
using Client::UI::Battle::CircleHUDController;
using Client::UI::Battle::ModeBase;

class ModePanels : public BattlePanels {
protected:
    // The panel is given an end time and not a length, so the span is added to the present. It
    // goes through the ModeBase component, which makes it usable for each mode panel that carries
    // one.
    void CountDown(std::int64_t milliseconds) {
        const auto mode = panel->Get<ModeBase>();
        InFrame([&] { mode->FlushModeDownTime(Now() + milliseconds); });
    }
    std::string Clock() const { return Text("clock/minutes") + ":" + Text("clock/seconds"); }
};

TEST_F(ModePanels, CountTheTimeDown) {
    Begin(101, {{1, 1}, {2, 2}});
    Open("UI/GameScene/BaseMode");
    // 305 s are 5 * 60 + 5.
    CountDown(305'000);
    EXPECT_EQ(Clock(), "05:05");
    // An end that does not lie ahead is logged and refused, and the count already running is kept.
    CountDown(0);
    EXPECT_TRUE(log.Contains("Time is Error"));
    field->Run(1.1f); // the first count goes on
    EXPECT_EQ(Clock(), "05:04");
    // After 0.6 + 1.45 s about 18.45 s are left, and the clock shows begun seconds in full: 19. In
    // the same way 2.5 s read as 3.
    CountDown(20'500);
    field->clock.Advance(600); // a long frame
    field->Run(1.45f);
    EXPECT_EQ(Clock(), "00:19");
    CountDown(2'500);
    EXPECT_EQ(Clock(), "00:03");
    // Past its end the clock stays at zero, and the repeating call must be gone as well.
    field->Run(5);
    EXPECT_EQ(Clock(), "00:00");
    EXPECT_FALSE(panel->Get<ModeBase>()->IsCallPending("DownTime"));
}

// Each side's share comes from the other side's score. For side 1 with 700 and 5720 out of 10,000,
// the own share is 57.2%, rounded up to 58%, and the other one is exactly 7%. Rounding up also
// makes a score of 1 show as 1% and not as nothing.
TEST_F(ModePanels, ShowTheBasesCrosswiseAndInWholePercents) {
    struct Case {
        std::int32_t side, first, second;
        std::string own, other;
    };
    for (const Case& expected : {Case{1, 7000, 3000, "30%", "70%"}, Case{2, 7000, 3000, "70%", "30%"},
                                 Case{1, 0, 1, "1%", "0%"}, Case{1, 700, 5720, "58%", "7%"}}) {
        SCOPED_TRACE(expected.own);
        // 3 - side turns 1 into 2 and 2 into 1, so the second player is always an opponent.
        Begin(101, {{1, expected.side}, {2, 3 - expected.side}});
        Open("UI/GameScene/BaseMode");
        // Without a maximum there is nothing to divide by, so both the text and the fill have to
        // stay at zero.
        Post("FlushBaseModeHp", true, std::int32_t{500}); // nobody has told the maximum
        EXPECT_EQ(Text("own/share"), "0%");
        EXPECT_EQ(Fill("own/fill"), 0);
        Post("InitBaseMaxHp", true, std::int32_t{10'000});
        Post("InitBaseMaxHp", false, std::int32_t{10'000});
        const auto situation = MakePtr<Pb::PbSituation>();
        situation->add_scores(expected.first);
        Post("FlushBaseModeProgress", situation); // one side is missing
        EXPECT_EQ(Text("own/share"), "100%");
        situation->add_scores(expected.second);
        // The same message is completed and posted again; with both scores present the shares are
        // worked out.
        Post("FlushBaseModeProgress", situation);
        EXPECT_EQ(Text("own/share"), expected.own);
        EXPECT_EQ(Text("other/share"), expected.other);
    }
}

TEST_F(ModePanels, ShowStarsWhenTheyHaveArrivedAndWhoLives) {
    Begin(201, {{1, 2}, {2, 1}, {3, 2}});
    Open("UI/GameScene/HuntMode");
    const auto situation = MakePtr<Pb::PbHunterSituation>();
    situation->add_team_honor_stars(4);
    Post("FlushBattleStar", situation); // the own side's are missing
    // The new number is shown only when the flight of half a second is over, so the count is still
    // 0 right after the message and 4 after 0.6 s.
    Post("StarFlyAnim", std::vector<Object>(), false, 0.5f);
    EXPECT_EQ(Text("other/count"), "0");
    field->Run(0.6f);
    EXPECT_EQ(Text("other/count"), "4");
    EXPECT_EQ(Text("own/count"), "0");

    // The colour of the living enemy is kept to compare with: it must change with the report of
    // his death and come back with his respawn, on the same mark and without a second one.
    const Object enemy = Find("enemies")->Child(0);
    const Engine::Color alive = enemy->Get<Engine::Image>()->GetColor();
    EXPECT_EQ(Find("allies")->ChildCount(), 3); // the template and two of the own side
    Kill(2);
    const auto report = MakePtr<Pb::BattleReportChanged>();
    report->set_under_attack_player_id(2);
    Post("OnBattleReportChanged", report);
    EXPECT_NE(enemy->Get<Engine::Image>()->GetColor(), alive);
    InFrame([this] { Player(2).Rebirth(2); });
    Post("OnRespawn", field->battle->Players().At(2));
    EXPECT_EQ(enemy->Get<Engine::Image>()->GetColor(), alive);
    EXPECT_EQ(Find("enemies")->ChildCount(), 1);
}

TEST_F(ModePanels, ShowTheBossAndItsHunters) {
    Begin(600, {{1, 1}, {2, 1}, {3, 1}, {4, 1}});
    field->AddCamera();
    Open("UI/GameScene/BossMode");
    Post("UI_FlushBossHP", 10.0f); // before its maximum
    EXPECT_EQ(Text("boss/share"), "0%");
    Post("UI_InitBossHP", std::int32_t{5000});
    // 1234 of 5000 is 0.2468. The bar takes the exact value while the text shows whole percents.
    Post("UI_FlushBossHP", 1234.0f);
    EXPECT_EQ(Text("boss/share"), "25%");
    EXPECT_FLOAT_EQ(Fill("boss/fill"), 0.2468f);

    CountDown(60'000);
    ASSERT_EQ(Find("allies")->ChildCount(), 3);
    // The own player has no card, so the children are players 2, 3 and 4, and the second one
    // belongs to player 3.
    const Object card = Find("allies")->Child(1);
    Kill(3);
    // These seconds are cut off, unlike those of the mode's clock: 7.2 s show as 7, and after 0.6
    // + 1.1 s the remaining 5.5 show as 5. Another 5.6 s pass the end, and the wait sign
    // disappears.
    Post("UI_BossModeTeamDead", Now() + 7200, std::int64_t{3});
    Post("UI_BossModeTeamDead", Now() + 7200, std::int64_t{99}); // has no card
    EXPECT_EQ(card->Descendant("seconds")->Get<Engine::Text>()->GetText(), "7");
    EXPECT_TRUE(card->Descendant("wait")->IsActive());
    field->clock.Advance(600); // a long frame
    field->Run(1.1f);
    EXPECT_EQ(card->Descendant("seconds")->Get<Engine::Text>()->GetText(), "5");
    field->Run(5.6f);
    EXPECT_FALSE(card->Descendant("wait")->IsActive());

    // Who is watched: the third player is dead, and one tank is gone.
    std::vector<std::int64_t> watched;
    // The handler refers to a local variable, so the observer has to be removed before the test
    // returns. An ASSERT placed between here and the removal could leave it registered with a
    // dangling reference.
    NotificationCenter::DefaultCenter().AddObserver(
        &watched, "OnGameTankChanged", NotificatonHandlerN([&](NotificationArgs& args) {
            watched.push_back(args[0].As<Engine::Ref<Client::Tank::GameTank>>()->PlayerId());
        }));
    const auto mode = panel->Get<BossModeController>();
    // The watch goes from 2 to 4, passing over the dead third player, and then round to 2 again.
    for (int i = 0; i < 3; ++i)
        InFrame([&] { EXPECT_TRUE(mode->ChangeWatch()); });
    EXPECT_EQ(watched, (std::vector<std::int64_t>{2, 4, 2}));
    // One candidate has lost its tank object and the others are dead, so there is nobody to change
    // to and the call has to say so.
    field->battle->GetTank(4)->GetObject()->Destroy();
    Kill(2);
    InFrame([&] { EXPECT_FALSE(mode->ChangeWatch()); });
    NotificationCenter::DefaultCenter().RemoveObserver(&watched);
}

TEST_F(ModePanels, ShowThatTheBossBurns) {
    Begin(600, {{1, 1}, {5, 2, 2801}});
    Open("UI/GameScene/BossMode");
    Post("UI_InitBossHP", Player(5).Tank->MaxHealth());
    InFrame([this] { Player(5).AddBuff(Player(5).CreateFireDebuBuff(1, Now())); });
    field->Run(2);
    // Makes sure that the fire has done damage; with full health the comparison below would hold
    // for a bar that never moved.
    ASSERT_LT(Player(5).Tank->Health, Player(5).Tank->MaxHealth());
    EXPECT_FLOAT_EQ(Fill("boss/fill"), static_cast<float>(Player(5).Tank->Health) /
                                           static_cast<float>(Player(5).Tank->MaxHealth()));
}

TEST_F(ModePanels, NameAnAllyWhoWasDeadAtFirst) {
    Begin(600, {{1, 1}, {2, 1}});
    Open("UI/GameScene/BossMode");
    // The ally dies before his card is looked at, so it has no name at first. The respawn has to
    // fill it in.
    Kill(2);
    CountDown(60'000);
    const auto name = [this] { return TextOf(Find("allies")->Child(0)->Descendant("player")); };
    EXPECT_EQ(name(), "");
    InFrame([this] { field->battle->Respawn(2); });
    EXPECT_NE(name(), "");
}

TEST_F(ModePanels, ShowAnAllysHealthWhateverChangesIt) {
    Begin(600, {{1, 1}, {2, 1}});
    Open("UI/GameScene/BossMode");
    CountDown(60'000);
    const Object card = Find("allies")->Child(0);
    const auto health = [&] { return card->Descendant("healthText")->Get<Engine::Text>()->GetText(); };
    // Keeps the slash and the maximum, so that "300/500" would leave "/500" to be joined with each
    // expected health.
    const std::string most = health().substr(health().find('/'));
    const auto changes = MakePtr<Pb::PbPlayerChangedList>();
    Pb::PbPlayerChanged& change = *changes->add_players();
    change.set_player_id(2);
    // One value after the other is written into the same message, first 78 and then the higher
    // 290, so the card must follow health downwards and upwards.
    for (const std::int32_t now : {78, 290}) {
        change.mutable_changed_tank()->set_health(now);
        InFrame([&] { field->battle->OnPlayerStateChanged(changes); });
        EXPECT_EQ(health(), std::to_string(now) + most);
    }
    Pb::PbBuff repairs;
    repairs.set_id(static_cast<std::int32_t>(BuffId::BuffIncrHealth));
    repairs.set_created_at(Now());
    repairs.set_update_at(Now() + 100);
    repairs.set_expired_at(Now() + 150);
    for (const float number : {1.0f, 10.0f, 100.0f}) // ten points a tenth of a second
        repairs.add_data(number);
    InFrame([&] { Player(2).AddBuff(repairs); });
    field->Run(1);
    // The exact gain is left open; what counts is that the card agrees with the tank after a buff
    // has changed it.
    EXPECT_GT(Player(2).Tank->Health, 290);
    EXPECT_EQ(health(), std::to_string(Player(2).Tank->Health) + most);
    const auto death = MakePtr<Pb::BattleReportChanged>(); // by a fire: no hit took the last of it
    death->set_under_attack_player_id(2);
    death->set_dead_reason(Pb::Fire);
    InFrame([&] { field->battle->OnBattleReportChanged(death); });
    EXPECT_EQ(health(), "0" + most);
}

TEST_F(ModePanels, OfferToWatchOnlyWhileTheOwnTankIsDead) {
    Begin(600, {{1, 1}, {2, 1}});
    field->AddCamera();
    Open("UI/GameScene/BossMode");
    CountDown(60'000);
    // The offer comes about a second after the death and not at once.
    Post("PlayerDead", Now() + 9000, std::int64_t{2});
    EXPECT_FALSE(Shows("watch"));
    field->Run(1.1f);
    EXPECT_TRUE(Shows("watch"));
    Post("PlayerRebirth");
    EXPECT_FALSE(Shows("watch"));

    // The rebirth must also cancel an offer that is still pending, or it would appear over a
    // living tank when the second is up.
    Post("PlayerDead", Now() + 9000, std::int64_t{2}); // and back within the second
    Post("PlayerRebirth");
    field->Run(1.1f);
    EXPECT_FALSE(Shows("watch"));
}

TEST_F(ModePanels, CountOnInTheCirclesOfEachSide) {
    Begin(701, {{1, 2}, {2, 1}}); // 3 circles of 120 points, 1 a second
    Open("UI/GameScene/CaptureMode");
    const auto situation = MakePtr<Pb::PbCaptureSituation>();
    for (const std::int32_t owner : {2, 1, 0}) {
        Pb::CaptureArea& area = *situation->add_area();
        area.set_alliance(owner);
        area.set_point1(10);
        area.set_point2(20);
        // Only the circle held by side 2 has a time in the past, so it alone gains a point: 3 * 20
        // + 1 = 61. The other side has 3 * 10 = 30 of 360, which is 8.3% and rounds up to 9%.
        area.set_at(owner == 2 ? Now() - 10'000 : Now() + 60'000);
    }
    Post("UI_FlushCaptureSituation", situation);
    // Ten seconds late, but only one gain.
    EXPECT_EQ(Text("own/share"), "17%"); // 61 of 360
    EXPECT_EQ(Text("other/share"), "9%");
    field->Run(4.1f);
    EXPECT_EQ(Text("own/share"), "19%"); // 65
    // The end of the battle stops the counting. Nine more seconds would otherwise give 74 of 360,
    // shown as 21%.
    Post("BattleEnd", 0);
    field->Run(9);
    EXPECT_EQ(Text("own/share"), "19%");
}

TEST_F(ModePanels, HangTheStateOfACircleOverIt) {
    Begin(701, {{1, 2}, {2, 1}});
    field->AddCamera();
    Open("UI/Battle/CircleHUD");
    const auto hud = panel->Get<CircleHUDController>();
    // Each side has half of the ring, so a progress of 1 fills 0.5 and one of 0.25 fills 0.125.
    hud->SetHUDProcess(1, 0.25f);
    EXPECT_EQ(Fill("own"), 0.5f); // half of the ring
    EXPECT_EQ(Fill("other"), 0.125f);

    std::vector<Engine::Color> flags;
    // The owners are taken in order, so the index into the colours is the owner's number; 2 is the
    // own side here.
    for (const std::int32_t owner : {0, 1, 2}) {
        hud->SetFlagColor(owner);
        flags.push_back(Find("flag")->Get<Engine::Image>()->GetColor());
    }
    EXPECT_EQ(flags[0], Engine::Color());
    EXPECT_GT(flags[1].r, flags[1].b); // the other side's
    EXPECT_LT(flags[2].r, flags[2].b);

    const Object eye = Engine::Camera::Main(field->world)->GetObject();
    const auto seenAt = [&](const Engine::Vector3& way) {
        // The offset is turned with the camera, so z is the distance ahead of it whatever way it
        // looks. Negative values lie behind the eye and must hide the sign.
        hud->SetPosition(eye->Position() + eye->Rotation() * way);
        return panel->IsActive();
    };
    EXPECT_FALSE(seenAt({-5, 0, -50}));
    EXPECT_TRUE(seenAt({0, 0, 50}));
    EXPECT_NEAR(panel->LocalPosition().y, 0, 1);
    EXPECT_TRUE(seenAt({0, 500, 50})); // stays below the panels at the top
    // The sign is held at 685 - 200 = 485 although the point lies far higher.
    EXPECT_NEAR(panel->LocalPosition().y, 1370 / 2 - 200, 1);
}

TEST_F(ModePanels, CountTheSidesThatAreLeft) {
    for (const auto& [battle, title] : {std::pair(301, "Tanks left"), std::pair(401, "Teams left")}) {
        // Four players stand on three sides, and the panel counts sides: 3 in both battles. Later
        // the number comes straight from the message.
        Begin(battle, {{1, 1}, {2, 1}, {3, 2}, {4, 3}});
        Open("UI/GameScene/SurvivalMode");
        InFrame([this] { panel->Get<ModeBase>()->FlushModelData(); });
        EXPECT_EQ(Text("title"), title);
        EXPECT_EQ(Text("count"), "3");
        Post("FlushAlivePlayer", std::int32_t{2});
        EXPECT_EQ(Text("count"), "2");
    }
}

} // namespace
