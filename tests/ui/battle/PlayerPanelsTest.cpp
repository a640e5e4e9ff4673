/*
 * Runs the scoreboard, the row of heads, the lines over an enemy and the sign that names the
 * killer, each in a battle begun for the test. Data reaches them in two ways: through changes made
 * inside a frame, by InFrame, and through notifications sent with Post. The tests then read texts,
 * fills and what is visible. Many expectations concern countdowns, which have to follow the
 * battle's clock even when it leaps. The scoreboard's data lives in a singleton and has to be
 * cleared between battles.
 */
#include "battle/SideColors.h"
#include "rules/buffs/Buff.h"
#include "tank/hud/TankHUDController.h"
#include "ui/battle/fixture/BattlePanels.h"
#include "ui/battle/overhead/HUD.h"
#include "ui/battle/overhead/HUDCanvas.h"
#include "ui/battle/panels/BattleFieldController.h"
#include "ui/battle/panels/PlayerBattleHeadController.h"
#include "ui/battle/score/BattleFieldDataManager.h"

namespace {

using Client::UI::Battle::BattleFieldController;
using Client::UI::Battle::BattleFieldDataManager;
using Client::UI::Battle::PlayerBattleHeadController;

// --- the scoreboard

class Scoreboard : public BattlePanels {
protected:
    // The manager outlives the test, so scores left in it would appear in the next battle's rows.
    ~Scoreboard() override { score.ClearBattleFieldData(); }

    // The texts of a row's look: "first|second|both|".
    std::string Columns(const Object& row, std::string_view look = "own") const {
        std::string all;
        for (const char* const column : {"first", "second", "both"})
            all += row->Descendant(look)->Descendant(column)->Get<Engine::Text>()->GetText() + "|";
        return all;
    }

    BattleFieldDataManager& score = BattleFieldDataManager::Instance();
};

TEST_F(Scoreboard, ListsBothSidesWithTheirColumns) {
    struct Case {
        std::int32_t battle;
        std::string own, other;
    };
    // Battle 101 fills only the joint column, while 201 and 701 fill the two separate ones and
    // leave the joint one empty.
    for (const Case& expected :
         {Case{101, "||50|", "||0|"}, Case{201, "2|0||", "0|1||"}, Case{701, "0|1||", "0|0||"}}) {
        SCOPED_TRACE(expected.battle);
        Begin(expected.battle, {{1, 1}, {2, 2}, {3, 1}, {4, 2}});
        const std::int32_t mode = field->battle->GetModeId();
        // This report comes before the scoreboard exists, so the rows have to take it from the
        // manager when they are opened. The second report, further down, reaches rows that are
        // already on the screen.
        score.SetBattleFieldBattleReportData(mode, 1, 2, Now() + 5000, 2); // before the first look
        Open("UI/GameScene/BattleField");
        ASSERT_EQ(Find("team/rows")->ChildCount(), 2);
        ASSERT_EQ(Find("other/rows")->ChildCount(), 2);
        // The second row of a side hangs below the first, so its y is smaller.
        EXPECT_LT(Find("team/rows")->Child(1)->LocalPosition().y,
                  Find("team/rows")->Child(0)->LocalPosition().y);
        InFrame([&] { score.SetBattleFieldBattleReportData(mode, 1, 50); });
        EXPECT_EQ(Columns(Find("team/rows")->Child(0)), expected.own);
        const Object dead = Find("other/rows")->Child(0);
        EXPECT_EQ(Columns(dead, "other"), expected.other);
        EXPECT_TRUE(Shows(dead, "shade"));
        field->clock.Advance(600); // a long frame
        field->Run(1.8f);
        // Of 5 seconds 0.6 have leapt by and 1.8 have run, which leaves about 2.6 and rounds up to
        // 3. A countdown that only added up its frames would have about 3.2 left and show 4.
        EXPECT_EQ(TextOf(dead, "wait/seconds"), "3");
        field->Run(4);
        EXPECT_FALSE(Shows(dead, "shade"));
        score.ClearBattleFieldData();
    }
}

TEST_F(Scoreboard, CountsOnWhileSomebodyIsInACircle) {
    Begin(701, {{1, 1}, {2, 2}});
    score.ServiceBattleFieldData(BattleModeId::Capture, 1, 10, 0);
    score.SetCaptureModeEnterCircleData(1, 1);
    field->clock.Advance(4600);
    // The player has been in the circle for 4.6 seconds when the scoreboard is opened. That time
    // must count although nobody was looking.
    Open("UI/GameScene/BattleField");
    const Object row = Find("team/rows")->Child(0);
    // Right after the opening the row still reads 0, so the number gets to its value over the
    // following frames.
    EXPECT_EQ(Columns(row), "0|0||");
    for (int i = 0; i < 11; ++i) { // others change the score all the time
        field->Run(0.1f);
        // Another player's score changes after each tenth of a second. If each change started the
        // count anew, the own number would never arrive.
        InFrame([&] { score.ServiceBattleFieldData(BattleModeId::Capture, 2, 0, 0); });
    }
    // The circle brought one point for each of about six seconds, 4.6 before the look and the rest
    // after it: 10 + 6 = 16. After leaving it the number has to stand still.
    EXPECT_EQ(Columns(row), "16|0||");
    InFrame([&] { score.SetCaptureModeExitCircleData(1, 1); });
    field->Run(3);
    EXPECT_EQ(Columns(row), "16|0||");
}

TEST_F(Scoreboard, ShadesWhoIsOut) {
    // Both battles shade the destroyed player's row. In 301 he is out for good, so no wait is
    // shown, while in 401 the row also counts down to his return.
    for (const auto& [battle, isOut] : {std::pair(301, true), std::pair(401, false)}) {
        SCOPED_TRACE(battle);
        Begin(battle, {{1, 1}, {2, 2}, {3, 2}, {4, 3}});
        Open("UI/GameScene/BattleField");
        ASSERT_EQ(Find("single/rows")->ChildCount(), 4);
        const Object row = Find("single/rows")->Child(1);
        InFrame([&, mode = field->battle->GetModeId()] {
            score.SetBattleFieldBattleReportData(mode, 1, 2, Now() + 30'000, 0);
        });
        EXPECT_TRUE(Shows(row, "shade"));
        EXPECT_EQ(Shows(row, "wait"), !isOut);
        // The next round begins another battle with the same player numbers, so its rows would
        // show this report if it stayed.
        score.ClearBattleFieldData();
    }
}

// --- the heads

class Heads : public BattlePanels {
protected:
    // Begins a battle, builds the panel with its two parts, gives it a frame and only then asks
    // for the heads. A test may call it repeatedly, and panel then refers to the newest one.
    void Show(std::int32_t battle, const std::vector<BattleField::Seat>& seats) {
        Begin(battle, seats);
        panel = canvas;
        field->world.Together([this] {
            panel = field->world.Create("heads", canvas);
            Engine::Rectangle::Need(*panel);
            panel->Add<Client::UI::Battle::PlayerBattleHeadPresenter>();
            panel->Add<PlayerBattleHeadController>();
        });
        field->Frame();
        InFrame([this] {
            panel->Get<PlayerBattleHeadController>()->CreatePlayerHead(field->battle->GetModeId());
        });
    }
    // The number of a head is its place among the panel's children, not the player's id.
    std::string Of(int head, std::string_view part) const {
        return panel->Child(head)->Descendant(part)->Get<Engine::Text>()->GetText();
    }
};

TEST_F(Heads, AreThoseOfTheSideWhereItMatters) {
    Show(201, {{2, 1}, {1, 1}, {3, 2}});
    // In battle 201 the mate gets no head, and the only one is the own player's, with his stars.
    // In 401 the mate has one too and stands first, while the enemy has none in either.
    EXPECT_EQ(panel->ChildCount(), 1);
    EXPECT_EQ(Of(0, "starText"), "2");
    EXPECT_TRUE(panel->Child(0)->Descendant("stars")->IsActive());

    Show(401, {{2, 1}, {1, 1}, {3, 2}});
    ASSERT_EQ(panel->ChildCount(), 2);
    EXPECT_EQ(Of(0, "player"), "<color=#ffae22>P2</color>");
    EXPECT_EQ(Of(1, "player"), "<color=#00ccff>P1</color>");
    InFrame([this] { // the list may hold the own player twice
        const auto own = field->battle->Player();
        // The own player comes up repeatedly in this list. A head per entry would give more than
        // two, and the mate's has to stay the first.
        panel->Get<PlayerBattleHeadController>()->CreatePlayerBattleHead(
            {field->battle->Players().At(1), own, own});
    });
    EXPECT_EQ(panel->ChildCount(), 2);
    EXPECT_EQ(Of(0, "player"), "<color=#ffae22>P2</color>");
}

TEST_F(Heads, CountDownToTheRespawnAndFillUpAfterIt) {
    Show(201, {{1, 1}, {2, 2}});
    Kill(1);
    Post("PlayerDead", Now() + 5300, std::int64_t{2});
    Post("SurvivalModeTeamDead", std::int64_t{99}, Now() + 5300); // has no head
    // 5.3 seconds are rounded up to 6. After 5.1 of them 0.2 are left, which still reads 1, so the
    // figure doesn't reach 0 while there is time to wait.
    EXPECT_EQ(Of(0, "seconds"), "6");
    field->Run(5.1f);
    EXPECT_EQ(Of(0, "seconds"), "1");
    field->Run(1);
    const Object head = panel->Child(0);
    EXPECT_FALSE(head->Descendant("wait")->IsActive());
    // The wait is over but the player hasn't returned yet, so his health stays hidden until the
    // rebirth.
    EXPECT_FALSE(head->Descendant("health")->IsActive());

    InFrame([this] { Player(1).Rebirth(2); });
    Post("PlayerRebirth");
    const auto health = head->Descendant("health")->Get<Engine::Image>();
    // The bar starts below half although the tank is whole again, and fills up within about a
    // second. The figures for now and most agree at the end, where the latter has a slash in
    // front.
    EXPECT_LT(health->Fill(), 0.5f);
    field->Run(1.1f);
    EXPECT_EQ(health->Fill(), 1);
    EXPECT_EQ("/" + Of(0, "now"), Of(0, "most"));
}

// The server's clock may be a little ahead of the client's, and goes on during a long frame.
TEST_F(Heads, CountTheSecondsOfTheOverlay) {
    struct Case {
        std::int64_t wait, longFrame;
        std::vector<std::string> told;
    };
    for (const Case& each :
         {Case{5000, 0, {"5", "4", "3", "2", "1"}}, Case{5003, 0, {"5", "4", "3", "2", "1"}},
          Case{5500, 1200, {"6", "4", "3", "2", "1", "0"}}}) {
        SCOPED_TRACE(each.wait);
        Show(201, {{1, 1}, {2, 2}});
        // The overlay has to be there before the death is posted, since it learns of it only from
        // that notification.
        const Object flow = Engine::Instantiate(Engine::Template::Load("UI/GameScene/Flow"), canvas);
        field->Frame();
        Kill(1);
        Post("PlayerDead", Now() + each.wait, std::int64_t{2});
        field->clock.Advance(each.longFrame);
        std::vector<std::string> told;
        // Forty-eight tenths are 4.8 seconds. A wait of 5 seconds then has 0.2 left and ends on 1,
        // while 5.5 seconds with a leap of 1.2 are over and end on 0.
        for (int tenths = 0; tenths < 48; ++tenths) {
            field->Run(0.1f);
            const std::string seconds = PartOf(flow, "seconds")->Get<Engine::Text>()->GetText();
            // The head and the overlay are compared at each tenth, because a difference of one
            // frame would show two different numbers at the same time.
            EXPECT_EQ(Of(0, "seconds"), seconds);
            if (told.empty() || told.back() != seconds) told.push_back(seconds);
        }
        EXPECT_EQ(told, each.told);
    }
}

// Fire and the storm take health as hits do. A destroyed player who watches his partner has to see it.
TEST_F(Heads, FollowTheHealthOfAPartnerWhoBurns) {
    Show(401, {{1, 1}, {2, 1}, {3, 2}});
    canvas->Add<HUDCanvas>();
    field->Frame();
    const Engine::Ref<GameTank> partner = field->battle->GetTank(2);
    // The partner's HUD is made after the canvas has had a frame to get ready.
    InFrame([&] { partner->Hud()->CreateHUD(); });
    for (const BuffId id : {BuffId::DebuffFire, BuffId::DebuffBloodLoss}) {
        // Read anew in each round, since the fire has already lowered the health when the storm
        // begins.
        const std::string before = Of(1, "now");
        Pb::PbBuff buff;
        buff.set_id(static_cast<std::int32_t>(id));
        buff.set_created_at(Now());
        buff.set_update_at(Now() + 1000);
        buff.set_expired_at(Now() + 3000);
        for (const float value : {20, 1000})
            buff.add_data(value);
        InFrame([&] { Player(2).AddBuff(buff); });
        field->Run(1.5f);
        EXPECT_NE(Of(1, "now"), before);
        // A changed text isn't enough: it has to be the very health that the battle's record holds
        // at this moment.
        EXPECT_EQ(Of(1, "now"), std::to_string(Player(2).Tank->Health));
    }
}

// --- over other tanks

// The lines over an enemy are shown for the first time when he is hit or locked.
TEST_F(BattlePanels, HangOverAnEnemyWhatHeHadBeforeHeWasSeen) {
    Begin(401, {{1, 1}, {2, 2}});
    Pb::PbBuff broken;
    broken.set_id(static_cast<std::int32_t>(BuffId::DebuffFuelBreakdown));
    broken.set_expired_at(Buff::BuffSurvivalLife);
    Pb::DamagePacket hit;
    hit.set_attack_player_id(1);
    hit.set_under_attack_player_id(2);
    // Alliance, battery and buffs are all set in the frame in which the HUD is made, before it has
    // had one of its own. It has to keep them although it shows none of them yet.
    InFrame([&] {
        panel = Engine::Instantiate(Engine::Template::Load("UI/Battle/HUD"), canvas);
        const auto hud = panel->Get<HUD>();
        hud->SetAlliance(false, "Boss");
        hud->SetTankPoint(3);
        BattlePlayer::PbBuffs added;
        *added.Add() = broken;
        OrderedMap<BuffId, Ptr<Buff>> buffs;
        buffs.Set(BuffId::DebuffFuelBreakdown, MakePtr<Buff>(broken, &Player(2)));
        hud->SetBuff(buffs, &added);
    });
    EXPECT_FALSE(Shows("battery"));
    // The hit brings out the lines, and what was set earlier has to be there without being sent
    // again.
    InFrame([&] { panel->Get<HUD>()->SetBlood(60, 100, hit); });
    field->Frame();
    EXPECT_TRUE(Shows("battery"));
    EXPECT_EQ(Text("batteryText"), "3");
    EXPECT_TRUE(Shows("flash"));
}

// --- who did it

TEST_F(BattlePanels, TellsWhoHasDestroyedThePlayer) {
    Begin(201, {{1, 1}, {2, 2}, {3, 2}, {4, 1}});
    Open("UI/GameScene/KilledBy");
    Post("PlayerDead", Now() + 9000); // after a lost connection
    // This death names no killer, so there is nobody to show and the panel stays closed.
    EXPECT_FALSE(Shows("panel"));
    Post("PlayerDead", Now() + 9000, std::int64_t{2});
    EXPECT_TRUE(Shows("panel"));
    EXPECT_EQ(Text("player"), "P2");
    EXPECT_EQ(Text("level"), "1");
    const auto colour = [&] { return Find("player")->Get<Engine::Text>()->GetColor(); };
    EXPECT_EQ(colour(), Client::kEnemyColor);
    Post("PlayerDead", Now() + 9000, std::int64_t{4}); // a mate
    EXPECT_EQ(colour(), Client::kFriendColor);
    field->Run(4);
    Post("PlayerDead", Now() + 9000, std::int64_t{3}); // five seconds more
    EXPECT_EQ(Text("player"), "P3");
    field->Run(4);
    // Four seconds have passed since the third killer and eight since the first. The panel is only
    // still open if the new death restarted its five seconds.
    EXPECT_TRUE(Shows("panel"));
    field->Run(1.1f);
    EXPECT_FALSE(Shows("panel"));

    // The mate comes first on purpose: he leaves his name, his tank and the friend's colour
    // behind, and the storm has to replace each of them.
    Post("PlayerDead", Now() + 9000, std::int64_t{4});
    Post("PlayerDead", Now() + 9000, std::int64_t{1}, Pb::StormCircle); // it names the victim
    EXPECT_EQ(Text("player"), ConfigManager::Instance()->GetLocalization("L284-Storm"));
    EXPECT_EQ(Text("tank"), "");
    EXPECT_FALSE(Shows("killer"));
    EXPECT_EQ(colour(), Client::kEnemyColor);
    Post("PlayerDead", Now() + 9000, std::int64_t{2}, Pb::Nomarl);
    // The storm hid the killer's part, so an ordinary death afterwards has to bring it back.
    EXPECT_TRUE(Shows("killer"));
}

} // namespace
