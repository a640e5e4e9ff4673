/*
 * Drives the screen where a player picks a game mode, and checks what it shows, which requests it
 * sends and when it gives way to the hall. A test signs a player in with mode slots written as
 * protobuf text, opens the menu on a stage that is stepped by hand, then taps cells or posts
 * notifications. Slots are changed in place in the player's records, and the screen takes this up
 * after a notification or with its own refresh. The clock moves only when a test advances it, so
 * remaining times can be compared exactly.
 */
#include "engine/core/Format.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "fixtures/EmptyHall.h"
#include "session/player/fixture/Requests.h"
#include "session/player/fixture/SignedIn.h"
#include "session/player/team/TeamData.h"
#include "session/service/ModeSlotRequests.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/match/MatchPictures.h"
#include "ui/match/pattern/ModelInfoUIController.h"

using namespace Client::UI;
using Engine::Object;
using Engine::Ref;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr std::int64_t kHour = 3'600'000;

// The choice over a hall that is empty.
class ModeChoice : public SignedIn {
protected:
    // Slots by id and team battle; each changes its battles in two hours.
    void Open(const std::vector<std::pair<int, int>>& slots, int cups = 5000) {
        // Format turns doubled braces into single ones, so the result is plain protobuf text. The
        // number goes into both cups and most_cups; a test that wants them to differ changes one
        // afterwards.
        std::string text = Engine::Format("player_data {{ info {{ cups: {0} }} most_cups: {0} }} "
                                          "extra_data {{ mode_slots {{",
                                          cups);
        // A battle from 401 to 499 gets a solo battle 100 below it, so 401 comes with 301;
        // otherwise both ids are the same. The reward counts as taken, which keeps the sign for
        // new battles away until a test wants it.
        for (const auto& [id, battle] : slots)
            text += Engine::Format(" slots {{ mode_slot_id: {0} team_battle_id: {1} solo_battle_id: {2} "
                                   "battle_next_refresh_at: {3} battle_refresh_rewarded: true }}",
                                   id, battle, battle >= 401 && battle < 500 ? battle - 100 : battle,
                                   Now() + 2 * kHour);
        SignIn(text + " } }");
        // The records come first, since tests read the screen right after this call without
        // posting a notification.
        menus.ChangeToMainTabMenu(MainTabMenu::BattlePatternUI);
        stage.Step(2);
    }
    // The order of the ids matters: the first one is the leader, and 1001 is the player himself.
    void JoinTeam(const std::vector<int>& members) {
        std::string text = "id: 8 model_slot_id: 1 battle_id: 201";
        for (const int id : members)
            text += Engine::Format(" members {{ id: {0} }}", id);
        Player().TeamData->JoinedTeam(FromText<Pb::PbTeam>(text));
    }
    // The index is the place in the player's list, not the slot's id. The reference leads into the
    // live records, so a change counts at once, but the screen has to be told with
    // FlushModelSelectUI or given time to refresh.
    Pb::PlayerModeSlot& Slot(int index) {
        return *Player().ExtraData->mutable_mode_slots()->mutable_slots(index);
    }
    void Post(const char* key) {
        NotificationCenter::DefaultCenter().PostNotification(key);
        stage.Step();
    }

    Ref<Object> Choice() { return stage.canvas->ChildByName("BattlePatternUI"); }
    Ref<Object> Cell(int id) { return Choice()->ActiveDescendant(std::to_string(id)); }
    // Null while the part is hidden, so a check for false means that the player does not see it.
    // The cell itself has to be shown, as it is used unchecked.
    Ref<Object> Part(int id, const char* name) { return Cell(id)->ActiveDescendant(name); }
    std::string TextOf(int id, const char* name) {
        const Ref<Object> part = Part(id, name);
        return part ? part->Get<Engine::Text>()->GetText() : "";
    }
    // Walks the siblings of cell 1, which therefore has to be shown. Each id is followed by a
    // space, the last one too.
    std::string Shown() { // ids in order
        std::string ids;
        for (const Ref<Object>& object : Cell(1)->Parent()->Children())
            if (object->IsActive()) ids += object->Name() + " ";
        return ids;
    }
    bool IsInHall() { return &menus.CurrentMenu() == &MenuType::Main; }
    std::string Chosen() { return Engine::Format("{0}/{1}", Player().ModelSlotId(), Player().ModeType()); }
    void Picture(const std::string& name) { SaveMatchPictures(stage, name); }

    EmptyHall hall{stage};
    MainUIMenuManager& menus = MainUIMenuManager::Instance();
};

} // namespace

// The slots are given out of order and with an id 99 that is dropped from the records as well: six
// go in, five remain, and index 4 then holds slot 5. The cups are just what slot 4 asks for, so
// the border between open and locked lies right behind it.
TEST_F(ModeChoice, ShowsTheSlotsInTheOrderOfTheTables) {
    const std::int32_t cups = tables.GetModeSlotPrototype(4)->UnlockCups;
    Open({{5, 701}, {99, 201}, {3, 401}, {1, 201}, {4, 602}, {2, 101}}, cups);
    EXPECT_EQ(Shown(), "1 2 3 4 5 ");
    EXPECT_EQ(Player().ExtraData->mode_slots().slots_size(), 5);
    EXPECT_EQ(Slot(4).mode_slot_id(), 5);
    EXPECT_TRUE(Part(1, "chosen"));
    EXPECT_FALSE(Part(2, "chosen"));
    EXPECT_FALSE(Part(4, "locked")); // as many cups as it asks for
    EXPECT_TRUE(Part(5, "locked"));
    EXPECT_EQ(TextOf(5, "opensAt"),
              Engine::Format("Opens at {0} cups", tables.GetModeSlotPrototype(5)->UnlockCups));
    EXPECT_EQ(TextOf(3, "name"), "Storm");
    EXPECT_FALSE(TextOf(4, "difficulty").empty());
    EXPECT_EQ(TextOf(1, "changesIn"), "2 h 0 min");
    Picture("ModeChoice");

    stage.Tap(Cell(5));
    EXPECT_EQ(Tip(), "You need more cups for this mode.");
    EXPECT_FALSE(IsInHall());
}

// Each case starts from slot 1 with type 0. An empty tip stands for success: then the hall must be
// back, otherwise the choice must still be open.
TEST_F(ModeChoice, PickingASlotDependsOnTheTeam) {
    struct Case {
        const char* name;
        std::vector<int> team; // the leader first; empty for a player alone
        int slot, battle;
        const char* party; // the button that is tapped then, if there is one
        std::vector<std::string> sent;
        const char *chosen, *tip;
    };
    // Battle 401 comes with the solo battle 301, so the cell asks whether to play alone or in a
    // pair, and the answer becomes type 1 or 2. Where 301 is the team battle itself nothing is
    // asked, and a leader gets the tip at once.
    const Case cases[]{
        {"alone, hunt", {}, 1, 201, nullptr, {}, "1/2", ""},
        {"alone, boss", {}, 4, 602, nullptr, {}, "4/2", ""},
        {"alone, storm on his own", {}, 3, 401, "alone", {}, "3/1", ""},
        {"alone, storm in a pair", {}, 3, 401, "pair", {}, "3/2", ""},
        {"member",
         {2, 1001},
         4,
         602,
         nullptr,
         {},
         "1/0",
         "Only the leader of your team can choose the mode."},
        {"leader, base",
         {1001, 2},
         2,
         101,
         nullptr,
         {"Team.ChangeModel model_slot_id: 2 battle_id: 101"},
         "2/2",
         ""},
        {"leader, solo storm", {1001, 2}, 3, 301, nullptr, {}, "1/0", "This mode is for single players."},
        {"leader, storm on his own",
         {1001, 2},
         3,
         401,
         "alone",
         {},
         "1/0",
         "This mode is for single players."},
        {"leader, storm in a pair",
         {1001, 2},
         3,
         401,
         "pair",
         {"Team.ChangeModel model_slot_id: 3 battle_id: 401"},
         "3/2",
         ""}};
    Requests requests;
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        Open({{c.slot, c.battle}, {5, 701}});
        // A refused tap is recognised by its leaving this 1/0 alone.
        Player().ModelSlotId(1);
        Player().ModeType(0);
        if (!c.team.empty()) JoinTeam(c.team);
        // Drops what opening and joining may have sent, so that the next Take tells about the tap.
        requests.Take();
        stage.Tap(Cell(c.slot));
        stage.Step();
        if (c.party) {
            EXPECT_FALSE(IsInHall());
            EXPECT_TRUE(Choice()->ActiveDescendant("mask"));
            if (c.slot == 3 && c.team.empty()) Picture("ModeChoice-people");
            stage.Tap(Part(c.slot, c.party));
            stage.Step();
        }
        EXPECT_EQ(Tip(), c.tip);
        EXPECT_EQ(requests.Take(), c.sent);
        EXPECT_EQ(Chosen(), c.chosen);
        EXPECT_EQ(IsInHall(), !*c.tip);
    }
}

// The player had enough cups once, and has lost them since.
TEST_F(ModeChoice, WhatWasOpenedStaysOpen) {
    // Open writes the same number into cups and most_cups. Only cups falls to 0 below, so the
    // highest number reached still covers slot 2.
    Open({{1, 201}, {2, 101}}, tables.GetModeSlotPrototype(2)->UnlockCups);
    Player().Info()->set_cups(0);
    Post("FlushModelSelectUI");
    EXPECT_FALSE(Part(2, "locked"));
    stage.Tap(Cell(2));
    stage.Step();
    EXPECT_EQ(Tip(), "");
    EXPECT_EQ(Chosen(), "2/2");
}

TEST_F(ModeChoice, AnswerOfTheTeamClosesNoOtherMenu) {
    Open({{1, 201}});
    Post("OnModelSelectClick");
    EXPECT_TRUE(IsInHall());
    menus.ChangeToMainTabMenu(MainTabMenu::Garage);
    Post("OnModelSelectClick");
    EXPECT_EQ(&menus.CurrentMenu(), &MenuType::Garage);
}

TEST_F(ModeChoice, MaskTakesTheQuestionBack) {
    Open({{1, 201}, {3, 401}});
    stage.Tap(Cell(3));
    stage.Step();
    ASSERT_TRUE(Part(3, "people"));
    // Touches a point of the screen, where the mask takes it, instead of an object. The press and
    // its release get frames of their own.
    stage.Send(0, Engine::TouchPhase::Began, {20, 600});
    stage.Step();
    stage.Send(0, Engine::TouchPhase::Ended, {20, 600});
    stage.Step(2);
    EXPECT_FALSE(Part(3, "people"));
    EXPECT_FALSE(Choice()->ActiveDescendant("mask"));
    EXPECT_FALSE(IsInHall());
}

TEST_F(ModeChoice, CountsDownToTheNextBattles) {
    Open({{1, 201}, {2, 101}});
    Requests requests;
    // The half second to spare shows the rounding: 3600.5 seconds read as 1 h 0 min, and a second
    // later 3599.5 read as 59 min 59 s. Slot 2 has 2.5 seconds, so it is still waiting after two
    // and due after three.
    Slot(0).set_battle_next_refresh_at(Now() + kHour + 500);
    Slot(1).set_battle_next_refresh_at(Now() + 2500);
    Post("FlushModelSelectUI");
    EXPECT_EQ(TextOf(1, "changesIn"), "1 h 0 min");
    // Moves the clock first and then gives the screen frames to refresh by itself, as no
    // notification is posted.
    const auto pass = [&](int seconds) {
        clock.Advance(seconds * 1000);
        stage.Step(35);
    };
    pass(1);
    EXPECT_EQ(TextOf(1, "changesIn"), "59 min 59 s");
    pass(1);
    EXPECT_THAT(requests.Take(), IsEmpty());
    pass(1);
    EXPECT_THAT(requests.Take(), ElementsAre("Player.RefreshModeSlot mode_slot_id: 2"));
    EXPECT_TRUE(Part(2, "new"));
    // 1803 seconds have passed after this, and 3600.5 less 1803 leaves 1797.5, which is 29 min 57
    // s. The few frames show that the time comes from the clock and is not counted in frames.
    pass(1800); // asleep
    EXPECT_EQ(TextOf(1, "changesIn"), "29 min 57 s");

    // Nothing counts on behind the hall.
    menus.ChangeToMainTabMenu(MainTabMenu::Main);
    const std::string text = "29 min 57 s";
    pass(10);
    // A screen that went on counting would show 29 min 47 s by now. Descendant is used because it
    // finds hidden objects too.
    EXPECT_EQ(Choice()->Descendant("1")->Descendant("changesIn")->Get<Engine::Text>()->GetText(), text);
}

TEST_F(ModeChoice, AsksForADueSlotOnceASecondWhileTheServersClockIsBehind) {
    Open({{1, 201}});
    Requests requests;
    Slot(0).set_battle_next_refresh_at(Now() - 5);
    for (int second = 0; second < 3; ++second) {
        // Each answer leaves the slot as it is, and says that the slots may have changed.
        for (int i = 0; i < 3; ++i) {
            Post("FlushModelSelectUI");
            Assets::Scripts::Service::ModeSlotRequests::Instance().OnAnswer(1);
        }
        // Three notifications and three answers within one second of the clock must come to a
        // single request.
        EXPECT_THAT(requests.Take(), ElementsAre("Player.RefreshModeSlot mode_slot_id: 1")) << second;
        clock.Advance(1000);
    }
    // The loop has moved the clock on once more, so another request is due, and frames alone have
    // to bring it out.
    stage.Step(31); // and by itself
    EXPECT_THAT(requests.Take(), ElementsAre("Player.RefreshModeSlot mode_slot_id: 1"));
}

TEST_F(ModeChoice, NewBattlesBringAReward) {
    Open({{1, 201}});
    Requests requests;
    // A reward not yet taken puts the sign for new battles in the place of the remaining time,
    // although the next change is two hours away.
    Slot(0).set_battle_refresh_rewarded(false);
    Post("FlushModelSelectUI");
    EXPECT_FALSE(Part(1, "changesIn"));
    Picture("ModeChoice-new");
    stage.Tap(Part(1, "new"));
    EXPECT_THAT(requests.Take(), ElementsAre("Player.ReceiveModeSlotReward mode_slot_id: 1"));
    Slot(0).set_battle_refresh_rewarded(true);
    Post("FlushModelSelectUI");
    EXPECT_FALSE(Part(1, "new"));
    EXPECT_TRUE(Part(1, "changesIn"));
}

TEST_F(ModeChoice, TellsHowAModeIsPlayed) {
    Open({{1, 201}});
    stage.Tap(Part(1, "icon")->Parent());
    // Looked up anew at each call, since the panel comes and goes. It lies on the overlay, not on
    // the canvas of the choice.
    const auto info = [&] { return stage.overlay->ActiveDescendant("ModelInfoUI"); };
    ASSERT_TRUE(info());
    EXPECT_EQ(info()->ActiveDescendant("text")->Get<Engine::Text>()->GetText(),
              tables.GetLocalization(tables.GetBattle(201)->ModePrototype->I18NDetail));
    Picture("ModelInfo");
    stage.Tap(info()->ActiveDescendant("close"));
    EXPECT_FALSE(info());
    BattlePatternUI::ModelInfoUIController::ShowModelInfoCtrl(nullptr);
    EXPECT_FALSE(info());
}
