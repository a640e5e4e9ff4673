/*
 * Plays the panel that sums up a battle frame by frame, with reports made up by the tests, and
 * checks its texts, its sounds and their times, and where its buttons lead. SignInWith sets up the
 * records as they are after the battle, Won builds the report, Show fills the panel with it and
 * Run steps on to a given second. Show has to come before Run, since it opens the panel and sets
 * the time back to 0. The second fixture adds a team and logs requests, scene changes and the
 * notification that leads on to the next match.
 */
#include <algorithm>

#include "data/records/items/ItemIds.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "program/GameManager.h"
#include "session/player/fixture/Requests.h"
#include "session/player/fixture/SignedIn.h"
#include "session/player/team/TeamData.h"
#include "ui/battle/flow/BattleFlowController.h"
#include "ui/match/account/AccountUIController.h"

using Client::UI::Account::AccountUIController;
using Client::UI::Battle::BattleFlowController;
using Engine::Object;
using Engine::Ref;

namespace {

// Levels begin at 0, 100, 300, 600, 1000, 1500 points of experience; the last one, 40, at 78000.
class Settlement : public SignedIn {
protected:
    using Report = Ptr<Pb::PbBattleReport>;

    // The player's records already include what the battle brought.
    void SignInWith(std::int32_t experience) {
        SignIn("player_data { info { experience: " + std::to_string(experience) +
               " } equiped_tank { tank_id: 2000 } }"
               "tanks { tanks { id: 7 prototype_id: 2000 count: 1 level: 2 cups: 30 } }");
        // With 4 of these the button "again" is expected; LeavesOutWhatThereIsNot sets 3 and
        // expects none.
        Own(ItemId::HuntNewbieBattleCount, 4);
    }
    // The argument is protobuf text that is put inside the rewards block, behind the 10 cups.
    // Battle, rank and result are fixed; a test that needs others changes the finished report
    // through its mutable fields.
    static Report Won(const std::string& rewards) {
        return FromText<Pb::PbBattleReport>(
            "channel { battle_id: 201 members { player_id: 1001 alliance: 1 kill: 3 } }"
            "personal { result: 3 rank: 2 rewards { cups: 10 " +
            rewards + " } }");
    }
    void Show(const Report& report) {
        Player().BattleId = report->channel().battle_id();
        // The number of doublers reaches the panel outside the report, so Own has to be called
        // before Show.
        BattleFlowController::doublersThen = Player().ItemEntities->GetItemCount(ItemId::TokenDoublers);
        // Opened once and filled again by later calls, so a test with several reports also shows
        // that Refresh starts over.
        if (!panel) panel = stage.Open("UI/Account/AccountUI");
        panel->Get<AccountUIController>()->Refresh(report);
        heard.clear();
        frames = 0;
    }
    // Takes a point in time, not a span: Run(3.65) followed by Run(3.95) steps only 0.3 seconds
    // further, and a time that has passed steps not at all.
    void Run(double seconds) {
        for (; frames < seconds * Engine::kFramesPerSecond; ++frames) {
            stage.Step();
            // A sound may go on playing for many frames, so it is noted when first met, with the
            // time at the end of that frame. Sounds are told apart by object and not by clip, so
            // the same clip counts again when it is played anew.
            for (const Ptr<Engine::Sound>& sound : stage.world.Part<Engine::Sounds>().Playing())
                if (std::ranges::find(heard, sound, &Sound::sound) == heard.end())
                    heard.push_back({sound, (frames + 1.0) / Engine::kFramesPerSecond});
        }
    }

    float Bar() { return Find("bar")->Get<Engine::Slider>()->GetValue(); }

    struct Sound {
        Ptr<Engine::Sound> sound;
        double time; // seconds since the panel was filled
    };
    std::vector<Sound> heard;
    int frames = 0;
};

TEST_F(Settlement, TellsWhatTheBattleBroughtOneAfterTheOther) {
    SignInWith(150);
    Own(ItemId::TokenDoublers, 4);
    Show(Won("experience: 50 mvp_experience: 20 items { id: 6 value: 1 } items { id: 9 value: 5 }"
             "bonus_tokens { bonus_type: 1 bonus: 3 } bonus_tokens { bonus_type: 2 bonus: 2 }"));
    // Just before the doubling that is heard at 3.7: the medals stand at 3 + 2 = 5 and no doubler
    // is spent. The stops below enclose the honor points between 3.95 and 4.25 and the way out
    // between 4.25 and 4.4.
    Run(3.65);
    EXPECT_EQ(Text("totalNumber"), "5");
    EXPECT_EQ(Text("held"), "4");
    Run(3.95);
    EXPECT_FALSE(Shows("honorPoints"));
    Run(4.25);
    EXPECT_TRUE(Shows("honorPoints"));
    EXPECT_FALSE(Shows("exit"));
    Run(4.4);
    EXPECT_TRUE(Shows("exit"));
    EXPECT_TRUE(Shows("again"));
    EXPECT_EQ(Text("totalNumber"), "10");
    EXPECT_EQ(Text("held"), "0");

    // Seconds and clips in the order of playing. Where two share a time, as at 1.9 and 3.1, their
    // order counts too, since both lists are compared by index.
    const std::vector<std::pair<double, std::string>> expected{
        {1, "UI_VictoryMedal"}, {1.3, "UI_Exp"},        {1.6, "UI_Exp"},        {1.9, "UI_MVP"},
        {1.9, "UI_Exp"},        {2.1, "UI_Exp_03"},     {2.5, "UI_Medal"},      {2.8, "UI_Medal"},
        {3.1, "UI_Medal"},      {3.1, "UI_TotalMedal"}, {3.7, "UI_DoubleMedal"}};
    std::erase_if(heard, [](const Sound& each) { return each.time < 0.95; }); // the tank's title has its own
    // Has to end the test on a difference, as the loop reads heard by the indices of expected.
    ASSERT_EQ(heard.size(), expected.size());
    for (std::size_t i = 0; i < expected.size(); ++i) {
        EXPECT_EQ(heard[i].sound->Clip().name, expected[i].second) << i;
        // The middle lies 0.03 late and the tolerance is 0.04, so a sound meant for second 1 may
        // come from 0.99 to 1.07.
        EXPECT_NEAR(heard[i].time, expected[i].first + 0.03, 0.04) << i;
    }
}

// The report lacks experience for the best player, items and bonus type 2, and its result is End.
// Types 1 and 3 still add up to 5 + 2 = 7 medals, and without doublers it stays at that.
TEST_F(Settlement, LeavesOutWhatThereIsNot) {
    SignInWith(150);
    Own(ItemId::HuntNewbieBattleCount, 3);
    const Report report = Won("experience: 10 bonus_tokens { bonus_type: 1 bonus: 5 }"
                              "bonus_tokens { bonus_type: 3 bonus: 2 }");
    report->mutable_personal()->set_result(Pb::End);
    Show(report);
    Run(5);
    ASSERT_FALSE(heard.empty());
    for (const char* absent :
         {"star", "mvpExp", "forLevel", "forHonor", "honorPoints", "again", "win", "fail", "even"})
        EXPECT_FALSE(Shows(absent)) << absent;
    EXPECT_TRUE(Shows("exit"));
    EXPECT_EQ(Text("winExp/label"), "");
    EXPECT_EQ(Text("totalNumber"), "7");
    EXPECT_EQ(Text("held"), "0");
    EXPECT_EQ(Text("kills/number"), "3");
}

// Experience after the battle and what it brought; then level, experience within the level, its span and the
// bar.
TEST_F(Settlement, CountsTheExperienceWithinTheLevel) {
    struct Case {
        std::int32_t experience, gain;
        std::string level, number, span;
        float bar;
    };
    // 150 lies 50 above 100, where level 2 begins, and the level spans 200, so the bar stands at
    // 0.25. The gain that leads to 1600 starts from 600 and crosses two borders, 1000 and 1500.
    // Level 40 has a span of 0 and a full bar, yet experience beyond 78000 still counts: 99000
    // gives 21000.
    for (const Case& expected :
         {Case{150, 30, "2", "50", "200", 0.25f}, Case{1600, 1000, "6", "100", "600", 100 / 600.0f},
          Case{78000, 0, "40", "0", "0", 1}, Case{99000, 50, "40", "21000", "0", 1}}) {
        SCOPED_TRACE(expected.experience);
        SignInWith(expected.experience);
        Show(Won("experience: " + std::to_string(expected.gain)));
        Run(4);
        EXPECT_EQ(Text("playerLevel"), expected.level);
        EXPECT_EQ(Text("expNumber"), expected.number);
        EXPECT_EQ(Text("expTotal"), expected.span);
        EXPECT_EQ(Shows("expTotal"), expected.span != "0") << "the last level has no end";
        EXPECT_NEAR(Bar(), expected.bar, 0.001);
    }
}

TEST_F(Settlement, ShowsThePlaceInAStormAndHowHardABossWas) {
    SignInWith(150);
    Report report = Won("mvp_experience: 20 experience: 30");
    // In battle 401 rank 2 is told as a place, and the experience for the best player stays hidden
    // although the report brings 20.
    report->mutable_channel()->set_battle_id(401);
    Show(report);
    Run(5);
    EXPECT_EQ(Text("place"), "Place 2");
    EXPECT_EQ(Text("winExp/label"), "Place 2");
    EXPECT_FALSE(Shows("win"));
    EXPECT_FALSE(Shows("mvpExp"));

    report = Won("experience: 30");
    report->mutable_channel()->set_battle_id(601);
    Show(report);
    Run(5);
    EXPECT_TRUE(Shows("boss"));
    EXPECT_EQ(Text("again/label"), "Go on");
}

TEST_F(Settlement, DoublesAllMedalsWithASingleDoubler) {
    SignInWith(150);
    Own(ItemId::TokenDoublers, 1);
    // One medal for each doubler would give 6; a single doubler counts for all 5 and gives 10.
    Show(Won("bonus_tokens { bonus_type: 1 bonus: 5 }"));
    Run(5);
    EXPECT_EQ(Text("totalNumber"), "10");
    EXPECT_EQ(Text("held"), "0");
}

// With two others in the player's team.
class SettlementOfATeam : public Settlement {
protected:
    // Scene changes are logged by name, and the source hands back an empty function, so no scene
    // gets built. Canvas and overlay are kept because a test calls Begin again after a scene
    // change.
    SettlementOfATeam() {
        stage.world.Create("Managers")->Add<Client::GameManager>();
        stage.world.GetScenes().SetSource([this](Engine::World&, const std::string& name) {
            scenes.push_back(name);
            return [] {};
        });
        stage.canvas->KeepAcrossScenes();
        stage.overlay->KeepAcrossScenes();
    }
    void Begin() {
        SignIn("player_data { info { joined_team { team_id: 3 } } }");
        Player().TeamData->JoinedTeam(
            FromText<Pb::PbTeam>("id: 3 members { id: 1001 } members { id: 5 } members { id: 6 }"));
        Show(Won(""));
        // The logs are emptied last, so that what the setup itself caused does not count.
        requests.Take();
        ways.Take();
        scenes.clear();
    }
    // Goes straight to the controller, so it works although the tests of this fixture never run on
    // until the buttons appear.
    void Press(const std::string& command) {
        Client::UI::Arguments none;
        panel->Get<AccountUIController>()->ProcessUserInput(command, none);
    }
    // Changes a member's state as the server's answers and pushes do.
    void Say(std::int64_t member, std::int32_t state) {
        // The record changes before the notification goes out, so whoever hears it finds the new
        // state.
        Player().TeamData->SetMemberStatus(member, state == 1);
        NotificationCenter::DefaultCenter().PostNotification("TeamTryAgain", state, member);
        stage.Step();
    }

    Requests requests;
    EventLog ways{{"ShowMatchUI"}};
    std::vector<std::string> scenes;
};

// The press only sends a request; the player counts as ready when the answer for 1001 comes. With
// 5 and 6 ready before him that leads on exactly once, and a further press sends nothing. In the
// second half 6 has not agreed when the player's answer comes, so the panel is left for
// InterimScene instead.
TEST_F(SettlementOfATeam, GoesOnWhenAllAreReadyOrWaitsInTheHall) {
    Begin();
    Press("tryagain");
    EXPECT_EQ(requests.Take(), std::vector<std::string>{"Team.ContinueQueue value: 1"});
    Say(5, 1);
    Say(6, 1);
    EXPECT_TRUE(ways.Take().empty());
    Say(1001, 1);
    EXPECT_EQ(ways.Take().size(), 1u);
    Press("tryagain");
    EXPECT_TRUE(requests.Take().empty());
    EXPECT_TRUE(scenes.empty());

    Begin();
    Say(5, 1);
    Say(1001, 1);
    EXPECT_TRUE(ways.Take().empty());
    EXPECT_EQ(scenes, std::vector<std::string>{"InterimScene"});
}

TEST_F(SettlementOfATeam, TellsTheOthersOnceThatThePlayerLeaves) {
    Begin();
    Press("exit");
    Press("exit");
    EXPECT_EQ(requests.Take(), std::vector<std::string>{"Team.ContinueQueue value: 0"});
    stage.Step();
    EXPECT_EQ(scenes.size(), 1u);

    // Starts over with a filled panel, so the presses above no longer count. Once TeamMemberExit
    // has been heard, leaving sends no request.
    Begin();
    NotificationCenter::DefaultCenter().PostNotification("TeamMemberExit"); // somebody else did it before
    Press("exit");
    EXPECT_TRUE(requests.Take().empty());
}

TEST_F(Settlement, IsQuietOnceItIsLeft) {
    SignInWith(150);
    Show(Won("experience: 30"));
    // Stops between the sounds at 1 and 1.3 seconds, when more would follow. The 6 seconds below
    // reach well past the moment at which the exit would appear.
    Run(1.1);
    const std::size_t before = heard.size();
    NotificationCenter::DefaultCenter().PostNotification("EnterMatchUI"); // the team's queue has begun
    Run(6);
    EXPECT_EQ(heard.size(), before);
    EXPECT_FALSE(Shows("exit"));
}

} // namespace
