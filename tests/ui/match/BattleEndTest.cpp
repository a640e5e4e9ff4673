/*
 * Feeds made-up battle reports to the screen that ends a battle and checks what it shows and
 * plays. Show() does the work for each test: it builds the report, opens a new screen, refreshes
 * it and lets one step pass. Some things appear only after further steps, so the tests move time
 * on by hand and look again.
 */
#include "engine/sound/Sounds.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "session/player/fixture/SignedIn.h"
#include "session/player/team/TeamData.h"
#include "ui/match/end/BattleEndController.h"

using Client::UI::Account::BattleEndController;
using Engine::Object;
using Engine::Ref;

namespace {

class BattleEnd : public SignedIn {
protected:
    // The text in "more" is pasted into the personal part of the report, so it must be written in
    // the text format of that message. Battle and result are set afterwards and win over anything
    // given there. The player's BattleId is set before the screen opens, so that it agrees with
    // the report.
    void Show(std::int32_t battle, std::int32_t result, const std::string& more = "") {
        const auto report = FromText<Pb::PbBattleReport>(
            "channel { members { player_id: 1001 player_name: 'Ann' alliance: 1 tank_id: 2000 tank_level: 1 "
            "team_id: 3 }"
            "members { player_id: 5 player_name: 'Bo' alliance: 1 tank_id: 2000 tank_level: 1 team_id: 3 }"
            "members { player_id: 6 player_name: 'Cy' alliance: 2 tank_id: 2000 tank_level: 1 team_id: 4 }"
            "mvp_player_id: 1001 } personal { rank: 4 " +
            more + "}");
        report->mutable_channel()->set_battle_id(battle);
        report->mutable_personal()->set_result(result);
        Player().BattleId = battle;
        // The last screen goes at once and not at some later step, so a test that calls this
        // repeatedly has only the newest one.
        if (panel) panel->DestroyNow();
        panel = stage.Open("UI/Account/BattleEnd");
        panel->Get<BattleEndController>()->Refresh(report);
        stage.Step();
    }
    bool Plays(std::string_view sound) { return stage.world.Part<Engine::Sounds>().IsPlaying(sound); }
};

TEST_F(BattleEnd, TellsTheResultByModeAndCups) {
    struct Case {
        std::int32_t battle, result, cups;
        std::string shown, word, sound;
    };
    // A gain gets a plus sign, a loss has its own minus, and zero stands bare.
    for (const Case& expected : {Case{201, Pb::Win, 12, "+12", "win", "UI_Victory"},
                                 Case{101, Pb::Lose, -12, "-12", "fail", "UI_Failure"},
                                 Case{701, Pb::Even, 0, "0", "even", "UI_Draw"}}) {
        SCOPED_TRACE(expected.sound);
        // Without this a sound of the previous case could still be playing.
        stage.world.Part<Engine::Sounds>().StopAll();
        Show(expected.battle, expected.result, "rewards { cups: " + std::to_string(expected.cups) + " }");
        EXPECT_EQ(Text("result/cups/number"), expected.shown);
        // All three words are looked at, so a second one shown by mistake is noticed too.
        for (const std::string word : {"win", "fail", "even"})
            EXPECT_EQ(Shows(word), word == expected.word) << word;
        EXPECT_TRUE(Plays(expected.sound));
        EXPECT_FALSE(Shows("place"));
        EXPECT_FALSE(Shows("emblem"));
        // The emblem and its sound come late: not yet after the first step, but by the end of
        // these.
        stage.Step(32);
        EXPECT_TRUE(Shows("emblem"));
        EXPECT_TRUE(Plays("UI_Loading_02"));
    }
    Show(601, Pb::Win);
    EXPECT_TRUE(Shows("boss"));
    EXPECT_FALSE(Shows("cups"));
}

TEST_F(BattleEnd, GivesEverybodyAPlaceInAStorm) {
    for (const std::int32_t battle : {301, 401}) {
        Show(battle, Pb::Lose);
        // The place is the report's rank of 4. It replaces the result, so the defeat isn't shown
        // as one.
        EXPECT_EQ(Text("place/rank"), "Place 4");
        EXPECT_FALSE(Shows("result"));
        EXPECT_FALSE(Shows("team"));
    }
}

// After a storm or a boss this screen comes first: the best of the battle aren't shown.
TEST_F(BattleEnd, PutsTheBattlesOwnPanelsAway) {
    // Both canvases have to exist under these names before the screen opens, as it is the opening
    // that puts them away.
    const Ref<Object> panels = stage.world.Create("GameSceneCanvas"), signs = stage.world.Create("HUDCanvas");
    Show(601, Pb::Win);
    EXPECT_FALSE(panels->IsActive());
    EXPECT_FALSE(signs->IsActive()) << "over the tanks";
}

TEST_F(BattleEnd, ShowsWhoOfTheTeamPlaysOn) {
    SignIn("player_data { info { joined_team { team_id: 3 } } }");
    // The team lists player 5 first, but the avatars begin with 1001. His mate is therefore avatar
    // 1, and the state set for 5 is looked for there.
    Player().TeamData->JoinedTeam(FromText<Pb::PbTeam>("id: 3 members { id: 5 } members { id: 1001 }"));
    Player().TeamData->SetPlayerState(5, TeamData::PlayerState::TryAgin);
    Show(201, Pb::Win);
    const Ref<Object> avatars = panel->Descendant("avatars");
    ASSERT_EQ(avatars->ChildCount(), 2);
    const auto state = [&](int i) {
        return avatars->Child(i)->Descendant("state")->Get<Engine::Image>()->GetSprite()->name;
    };
    EXPECT_TRUE(state(0).ends_with("waits")) << state(0);
    EXPECT_TRUE(state(1).ends_with("again")) << state(1);
    Player().TeamData->SetPlayerState(5, TeamData::PlayerState::Exit);
    // A changed state reaches the open screen through this notification.
    NotificationCenter::DefaultCenter().PostNotification("FlushTeamState");
    EXPECT_TRUE(state(1).ends_with("gone")) << state(1);
}

TEST_F(BattleEnd, LeavesNothingForLater) {
    EventLog events({"EnterAccountUI"});
    Show(201, Pb::Win);
    Client::UI::Arguments none;
    // The player goes on right after the first step, while the emblem and its sound are still to
    // come. The canvas is switched off but the panel stays, so whatever is pending must be
    // cancelled; 100 steps are well past the time when it would play.
    panel->Get<BattleEndController>()->ProcessUserInput("continue", none);
    EXPECT_EQ(events.Take().size(), 1u);
    EXPECT_FALSE(panel->Get<Engine::Canvas>()->IsEnabled());
    stage.Step(100);
    EXPECT_FALSE(Plays("UI_MVP"));
    EXPECT_FALSE(Plays("UI_Loading_02"));
    EXPECT_FALSE(stage.world.Find("VSUI"));
}

} // namespace
