/*
 * Opens the screen that is shown while a battle loads and checks its board, the scenes that it
 * asks for and the moment when it goes. Open writes the players into the message that starts a
 * game, replaces the loading of scenes by a list of their names and then creates the screen. From
 * there the tests step the stage and look at the screen, at the separate root VSUI and at the
 * list.
 */
#include "engine/core/Format.h"
#include "engine/templates/Template.h"
#include "engine/ui/Text.h"
#include "program/GameManager.h"
#include "session/player/fixture/SignedIn.h"

using Engine::Object;
using Engine::Ref;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class Loading : public SignedIn {
protected:
    // Players by id, alliance and team.
    struct Seat {
        int id, alliance, team;
    };
    void Open(std::int32_t battle, const std::vector<Seat>& seats) {
        // Doubled braces come out as single ones. Each player gets as many cups as his id, which
        // is how TeamOf finds his card, and role 2 if he has a team.
        std::string text = Engine::Format("channel {{ battle_id: {0} battle_scene_id: 2 }}", battle);
        for (const Seat& seat : seats)
            text += Engine::Format(
                " players {{ info {{ id: {0} name: 'P{0}' joined_team {{ team_id: {2} team_role: {3} }} }} "
                "seat {{ "
                "alliance: {1} }} tank {{ player_tank {{ prototype_id: 2000 level: 3 cups: {0} }} }} }}",
                seat.id, seat.alliance, seat.team, seat.team ? 2 : 0);
        Player().GameGo = FromText<Pb::GameGo>(text);
        Player().BattleId = battle;
        // Only the name is noted and nothing is loaded, so the order of the scenes can be
        // compared.
        stage.world.GetScenes().SetSource([this](Engine::World&, const std::string& name) {
            scenes.push_back(name);
            return [] {};
        });
        screen = Engine::Instantiate(Engine::Template::Load("UI/BattleLoading/BattleLoading"));
        stage.Step();
    }
    Ref<Object> Board() {
        for (const Ref<Object>& root : stage.world.Roots())
            if (root->Name() == "VSUI") return root;
        return nullptr;
    }
    // The number of a player's team; empty for one without.
    std::string TeamOf(int id) {
        // The text "cups" that reads "4" belongs to player 4, and his card is two levels above it.
        // A hidden number counts as none, while "nobody" means that there is no such card.
        for (const auto& text : Board()->GetAllInChildren<Engine::Text>())
            if (text->GetObject()->Name() == "cups" && text->GetText() == std::to_string(id)) {
                Ref<Object> card = text->GetObject()->Parent()->Parent();
                const Ref<Object> number = card->ActiveDescendant("teamNumber");
                return number ? number->Get<Engine::Text>()->GetText() : "";
            }
        return "nobody";
    }
    bool Sees(const char* name) { return screen->ActiveDescendant(name) != nullptr; }

    std::vector<std::string> scenes;
    Ref<Object> screen;
};

} // namespace

TEST_F(Loading, NumbersTheTeamsAsTheyAppear) {
    // Team 70 comes first, with player 2, and gets number 1; team 60 follows with player 3 and
    // gets 2. Neither id nor alliance matters.
    Open(201, {{1001, 1, 0}, {2, 2, 70}, {3, 1, 60}, {4, 2, 70}, {5, 1, 60}, {6, 2, 0}});
    std::vector<std::string> teams;
    for (const int id : {1001, 2, 3, 4, 5, 6})
        teams.push_back(TeamOf(id));
    EXPECT_THAT(teams, ElementsAre("", "1", "2", "1", "2", ""));
}

TEST_F(Loading, LoadsMapAndBattleBelowItselfAndGoesWhenItBegins) {
    Open(201, {{1001, 1, 0}, {2, 2, 0}});
    EXPECT_TRUE(Sees("emblem"));
    EXPECT_FALSE(Sees("glow"));
    stage.Step(31);
    EXPECT_TRUE(Sees("glow"));
    EXPECT_THAT(scenes, IsEmpty());
    stage.Step(30);
    EXPECT_THAT(scenes, ElementsAre("RustHarbor", "GameScene"));
    stage.Step(30);
    // The screen has to outlast the loading and wait for the notifications below.
    ASSERT_TRUE(screen);
    NotificationCenter::DefaultCenter().PostNotification("RemoveBattleLoadingScene");
    NotificationCenter::DefaultCenter().PostNotification("GameStart");
    stage.Step();
    EXPECT_FALSE(screen);
    EXPECT_FALSE(Board());
}

TEST_F(Loading, LeadsToTheHallWithoutAMap) {
    stage.world.Create("Managers")->Add<Client::GameManager>();
    Open(201, {{1001, 1, 0}, {2, 2, 0}});
    // Changed after the screen has opened but before it looks for the map, which no table has
    // under 99.
    Player().GameGo->mutable_channel()->set_battle_scene_id(99);
    stage.Step(62);
    EXPECT_THAT(scenes, ElementsAre("InterimScene"));
    EXPECT_FALSE(screen);
    EXPECT_FALSE(Board());
}

TEST_F(Loading, LeadsToNewTablesForABattleThatTheyLack) {
    Open(999, {{1001, 1, 0}, {2, 2, 0}});
    stage.Step(62);
    const Ref<Object> dialog = stage.overlay->ChildByPath("ConfirmPanel/window");
    ASSERT_TRUE(dialog);
    stage.Tap(dialog->ChildByPath("action"));
    stage.Step();
    EXPECT_THAT(scenes, ElementsAre("Loading"));
    EXPECT_FALSE(screen);
}

TEST_F(Loading, ShowsWhatItsModeHas) {
    SignIn("extra_data { mode_slots { slots { mode_slot_id: 4 team_battle_id: 602 } } }");
    for (const auto& [battle, hasEmblem, hasBoss] :
         {std::tuple(201, true, false), std::tuple(301, false, false), std::tuple(602, true, true)}) {
        // The same three players sit in each battle, so the differences come from the mode alone.
        Open(battle, {{1001, 1, 0}, {2, 2, 0}, {3, 3, 0}});
        EXPECT_EQ(Sees("emblem"), hasEmblem) << battle;
        EXPECT_EQ(Sees("boss"), hasBoss) << battle;
        EXPECT_EQ(Board()->ActiveDescendant("TankIcon") != nullptr, hasBoss) << battle;
        // The next round needs this board gone, because Board returns the first VSUI that it
        // finds.
        screen->Destroy();
        stage.Step();
    }
}
