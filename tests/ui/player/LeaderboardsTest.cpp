/*
 * Opens the rank tab of the main menu on a simulated stage and checks which boards it requests,
 * what it shows for the answers and where its lists are scrolled. A test usually signs a player
 * in, opens a period with or without arguments, reads the recorded requests and then plays the
 * server through Answer. Answers go into the player's RankData and are announced by an event, so
 * the screen meets them as it would in a session. Board ids come from the config tables, and a
 * tank's id tells apart the answers that share one board. The order of opening, tapping and
 * answering matters, since many tests check what survives a change of board or a return.
 */
#include "ui/social/group/GroupScreen.h"

#include "data/config/ConfigManager.h"
#include "engine/core/NumberFromText.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/ScrollView.h"
#include "session/player/FriendData.h"
#include "session/player/rank/PlayerRankData.h"
#include "session/service/OnlineManager.h"
#include "ui/player/rank/TankRankIconController.h"
#include "ui/social/friend/FriendIconController.h"
#include "ui/social/group/GroupIconController.h"

using Client::UI::Rank::TankRankIconController;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class Leaderboards : public GroupScreen {
protected:
    // The arguments are, in order, the kind of data, a tank's id or 0, and optionally whose board
    // it is. {TankCups, 2000, GlobalType} leads to the board of everybody for tank 2000.
    void Open(const MenuType& period, Client::UI::Arguments args = {}) {
        menus.ChangeToMainTabMenu(MainTabMenu::Rank, period, std::move(args));
        stage.Step(2);
    }
    std::int32_t Board(Pb::RankDataType kind, Pb::RankObjectType who, Pb::RankRefreshType period) {
        return tables.RankConfigMgr->GetRankId(kind, who, period);
    }
    // Does what the session does with an answer.
    void Answer(std::int32_t board, const std::string& response, bool isPartake = true,
                std::int64_t tank = 0) {
        // Both parameters are filled in even for boards without tanks: the tank is then 0, as in
        // "params: 2 params: 0". Asked reads the same second parameter back.
        const auto request =
            FromText<Pb::RankRequest>(Engine::Format("rank_id: {0} params: 2 params: {1}", board, tank));
        // The data has to be stored before the event goes out. The event carries just the board,
        // the tank and isPartake, so whoever hears it must find the rows in RankData.
        Player().RankData->SetRankData(FromText<Pb::RankResponse>(response), *request);
        NotificationCenter::DefaultCenter().PostNotification("GetRankDataSuccess", isPartake, board, tank);
        stage.Step();
    }
    // The boards that were asked for, and the tanks.
    std::vector<std::pair<std::int32_t, std::int64_t>> Asked() {
        std::vector<std::pair<std::int32_t, std::int64_t>> asked;
        // Taking the requests also empties the record, so a second call reports just what was sent
        // since the first. Tests rely on this to prove that a tap asked for nothing.
        for (const std::string& request : requests.Take())
            if (const std::string command = "Rank.GetRank "; request.starts_with(command)) {
                const auto message = FromText<Pb::RankRequest>(request.substr(command.size()));
                // A request with fewer than two parameters counts as one for tank 0.
                asked.emplace_back(message->rank_id(), message->params_size() > 1 ? message->params(1) : 0);
            }
        return asked;
    }
    std::vector<std::string> Names() { // of the rows in sight
        std::vector<std::string> names;
        // A missing list and a list without active rows both give an empty result, so a test that
        // expects no names can't tell the two apart.
        if (const Node list = Find("list"))
            for (const auto& row : list->GetAllInChildren<Client::UI::Friend::FriendIconController>())
                if (row->GetObject()->IsActiveInScene())
                    names.push_back(TextOf(row->GetObject()->Descendant("onlyName")));
        return names;
    }
    void TapKind(int place) { Tap(Find("kinds")->Child(place)); }
    // Returns through Back instead of Open, so the test passes no new arguments. What was chosen
    // and scrolled before has to come from what the screen remembers.
    void ComeBack() { // from a player's card, say
        menus.ChangeToMainTabMenu(MainTabMenu::SelectBadge);
        menus.Back();
        stage.Step(2);
    }
    static std::string Players(int count) {
        std::string players;
        // Ids start at 2 and scores fall with them: a count of 40 gives ids 2 to 41 with scores
        // 998 down to 959. The player's own id, 1001, is not among them. Doubled braces are how
        // the format string writes a single one.
        for (int id = 2; id < 2 + count; ++id)
            players += Engine::Format("r_datas {{ id: {0} score: {1} }} ", id, 1000 - id);
        return players;
    }

    // Entry 1001 is the player's own, so a board answered with this can show him with score 9. The
    // rows aren't sorted by score; tests that check a place bring rows of their own.
    static constexpr const char* kTwo = "r_datas { id: 5 score: 7 } r_datas { id: 1001 score: 9 }";
};

constexpr int kCups = 0, kPass = 1, kGroups = 2, kTanks = 3; // places of the buttons on the season's panel

} // namespace

TEST_F(Leaderboards, OfferWhatTheirPeriodRanks) {
    Open(MenuType::DailyRank);
    std::vector<std::string> kinds;
    // The panel may hold buttons that are switched off for this period, so just the active ones
    // are collected. The day has no board for the pass.
    for (const Node& kind : Find("kinds")->Children())
        if (kind->IsActive()) kinds.push_back(TextOf(kind->ChildByName("Text")));
    EXPECT_THAT(kinds, ElementsAre("Cups", "Army groups", "Tanks"));
    EXPECT_FALSE(IsShown("cupsWho"));
    // Opening sends exactly one request, for the day's board of everybody, with tank 0.
    EXPECT_THAT(Asked(), ElementsAre(std::pair(Board(Pb::PlayerCups, Pb::GlobalType, Pb::DayType), 0)));
    TapKind(0);
    EXPECT_THAT(Asked(), IsEmpty()) << "it is shown already";
}

TEST_F(Leaderboards, BeginWithFriendsForWhoHasFewCups) {
    // The limit is 200 cups: with 199 the choice "all" is hidden and the friends' side opens, with
    // 200 the board of everybody does. No friends were added, hence the text about having none.
    for (const auto& [cups, isOpen] : {std::pair(199, false), std::pair(200, true)}) {
        SignIn("player_data { info { cups: " + std::to_string(cups) + " } }");
        Open(MenuType::Rank);
        EXPECT_EQ(IsShown("all"), isOpen);
        EXPECT_EQ(IsShown("cupsNoFriend"), !isOpen);
        // The page is destroyed at once so that the second round builds a new one. A page kept
        // from the round with 199 cups could carry its choice into the round with 200.
        menus.Clear();
        stage.canvas->ChildByName("Rank")->DestroyNow();
    }
}

// The player has too few cups for that board, but the page of a tank led him there.
TEST_F(Leaderboards, KeepTheBoardOfAllToWhichATanksPageHasLed) {
    SignIn("player_data { info { cups: 40 } }");
    // The third argument asks for everybody's board outright, although 40 cups are below the 200
    // that open such a board otherwise.
    Open(MenuType::Rank, {static_cast<std::int32_t>(Pb::TankCups), 2000, Pb::GlobalType});
    Tap("friends");
    // Coming back must keep the friends he chose last and must still offer him "all", which the
    // arguments had unlocked.
    ComeBack();
    EXPECT_TRUE(IsShown("tankFriends"));
    Tap("all");
    EXPECT_TRUE(IsShown("tankAll"));
}

// Answers come late, and in any order.
TEST_F(Leaderboards, AreNotMixedUpByAnswersToOtherQuestions) {
    SignIn("player_data { info { cups: 500 } }");
    Open(MenuType::DailyRank);
    const std::int32_t today = Board(Pb::PlayerCups, Pb::GlobalType, Pb::DayType);
    Open(MenuType::Rank);
    // The season is on screen while the day's board is answered. Neither its row nor the note for
    // a player outside the ranking may appear, even though both boards rank cups.
    Answer(today, "r_datas { id: 5 score: 1 }", false);
    EXPECT_THAT(Names(), IsEmpty());
    EXPECT_FALSE(IsShown("cupsOutside"));

    TapKind(kGroups);
    // The answer for cups arrives while the groups are shown. It must not be stored as group data,
    // but it must be kept: going back to the cups shows both rows without another answer.
    Answer(Board(Pb::PlayerCups, Pb::GlobalType, Pb::SeasonType), kTwo);
    EXPECT_EQ(Player().RankData->GetGroupRankData().size(), 0u);
    TapKind(kCups);
    EXPECT_EQ(Names().size(), 2u);
    EXPECT_TRUE(IsShown("cupsOwn"));

    // He takes part in the ranking of the first tank, and looks at the second when he hears of it.
    std::vector<std::int32_t> tanks;
    TapKind(kTanks);
    // The record still holds the earlier requests for cups and groups, which have tank 0. Skipping
    // those leaves the tank the screen asked for first, the one in the first cell.
    for (const auto& [board, tank] : Asked())
        if (tank != 0) tanks.push_back(static_cast<std::int32_t>(tank));
    const auto cells = Find("tankList")->GetAllInChildren<TankRankIconController>();
    const auto chosen = [&](std::size_t cell) {
        return cells[cell]->GetObject()->Descendant("chosen")->IsActive();
    };
    EXPECT_TRUE(chosen(0));
    Tap(cells[1]->GetObject());
    EXPECT_FALSE(chosen(0));
    EXPECT_TRUE(chosen(1));
    const auto second = Asked();
    // Stops here if the tap sent no request or several, because the tank is read from the first
    // entry below.
    ASSERT_EQ(second.size(), 1u);
    const std::int32_t board = Board(Pb::TankCups, Pb::GlobalType, Pb::SeasonType);
    // Both tanks share one board id, so the tank alone shows that this answer isn't for the chosen
    // cell. The rows must stay empty until the second tank's own answer comes.
    Answer(board, kTwo, true, tanks.at(0));
    EXPECT_THAT(Names(), IsEmpty());
    // Not taking part hides the player's own line even though the rows contain his id 1001.
    Answer(board, kTwo, false, second[0].second);
    EXPECT_EQ(Names().size(), 2u);
    EXPECT_FALSE(IsShown("tankOwn"));
    // The late answer for the first tank was stored while the second was shown, so going back
    // needs no request and has its two rows ready.
    Tap(cells[0]->GetObject());
    EXPECT_THAT(Asked(), IsEmpty());
    EXPECT_EQ(Names().size(), 2u);
}

TEST_F(Leaderboards, TellWhyATanksBoardLacksThePlayer) {
    SignIn("player_data { info { cups: 500 } }");
    Player().ItemEntities->InitTanks(
        *FromText<Pb::PlayerTanks>("tanks { id: 70 prototype_id: 2000 level: 1 cups: 33 }"));
    Open(MenuType::Rank, {static_cast<std::int32_t>(Pb::TankCups), 2000});
    const std::int32_t board = Board(Pb::TankCups, Pb::GlobalType, Pb::SeasonType);
    EXPECT_THAT(Asked(), ElementsAre(std::pair(board, 2000)));
    // In the season, not taking part means he has no cups with the tank. Taking part without being
    // among the rows means he isn't ranked yet.
    for (const auto& [response, isPartake, text] :
         {std::tuple(kTwo, false, "You have no cups with this tank yet."),
          std::tuple("", true, "Not ranked yet")}) {
        Answer(board, response, isPartake, 2000);
        EXPECT_EQ(TextOf(Find("tankOutside")->ChildByName("text")), text);
        EXPECT_FALSE(IsShown("tankOwn"));
    }
    // His entry in the answer gives the number: 9 from the board, not the 33 cups that the tank
    // itself has.
    Answer(board, kTwo, true, 2000);
    EXPECT_FALSE(IsShown("tankOutside"));
    EXPECT_EQ(TextOf(Find("tankOwn")->Descendant("cups")->ChildByName("number")), "9");
    // For the day, not taking part reads as not being ranked yet, since the tank may well have
    // cups from earlier, as the 33 here.
    Open(MenuType::DailyRank, {static_cast<std::int32_t>(Pb::TankCups), 2000});
    Answer(Board(Pb::TankCups, Pb::GlobalType, Pb::DayType), kTwo, false, 2000);
    EXPECT_EQ(TextOf(Find("tankOutside")->ChildByName("text")), "Not ranked yet") << "today";
    // He doesn't own tank 2502, and that reason goes before the others: it is shown although the
    // answer says he takes part and lists him.
    Open(MenuType::DailyRank, {static_cast<std::int32_t>(Pb::TankCups), 2502});
    Answer(Board(Pb::TankCups, Pb::GlobalType, Pb::DayType), kTwo, true, 2502);
    EXPECT_EQ(TextOf(Find("tankOutside")->ChildByName("text")), "You don't own this tank.");
}

TEST_F(Leaderboards, RankFriendsWithoutAnEntryLast) {
    SignIn("player_data { info { cups: 500 } }");
    for (const int id : {5, 6})
        Player().FriendData->AddNewFriend(
            FromText<Pb::PlayerInfo>(Engine::Format("id: {0} name: 'F{0}'", id)));
    Player().FriendData->IsInitData = true;
    Open(MenuType::Rank, {static_cast<std::int32_t>(Pb::PlayerBattlePass), 0});
    Tap("friends");
    const std::int32_t board = Board(Pb::PlayerBattlePass, Pb::FirendType, Pb::SeasonType);
    EXPECT_THAT(Asked(), testing::Contains(std::pair(board, 0)));
    // Only friend 6 has an entry. Friend 5 was added first and must still be listed, but behind
    // him.
    Answer(board, "r_datas { id: 6 score: 700 }");
    ASSERT_GE(Names().size(), 2u);
    EXPECT_EQ(Names()[0], "F6");
    // A player who is no friend any more is gone from the list at once.
    Player().FriendData->RemoveFriend(6);
    // Removing the friend changes the data, and the event tells the screen to draw again. It has
    // to do so from the answer it already holds, as no new request may follow.
    Post("RemoveFriendSuccess");
    EXPECT_THAT(Names(), testing::Not(testing::Contains("F6")));
    EXPECT_THAT(Asked(), IsEmpty());
}

// This board counts the pass's experience, not his cups.
TEST_F(Leaderboards, KeepThePlayersPlaceAmongThePassesWhenHeLooksAgain) {
    SignIn("player_data { info { cups: 500 } }");
    Open(MenuType::Rank, {static_cast<std::int32_t>(Pb::PlayerBattlePass), 0});
    Answer(Board(Pb::PlayerBattlePass, Pb::GlobalType, Pb::SeasonType),
           "r_datas { id: 5 score: 90 } r_datas { id: 1001 score: 9 }");
    // With 9 points he stands second behind 90. Were the place worked out from his 500 cups, he
    // would come before the 90 and be first.
    const auto place = [&] { return TextOf(Find("passOwn")->Descendant("place")); };
    const std::string before = place();
    EXPECT_THAT(before, testing::HasSubstr("2"));
    TapKind(kCups);
    TapKind(kPass);
    EXPECT_EQ(place(), before);
}

// Also when he is too far behind for the list.
TEST_F(Leaderboards, TellWhatThePlayerHasWonInTheirPeriod) {
    Join(Pb::Member);
    Player().ItemEntities->InitTanks(
        *FromText<Pb::PlayerTanks>("tanks { id: 70 prototype_id: 2000 level: 1 cups: 33 }"));
    // The own result comes in r_infos, apart from the rows in r_datas, which is how a player
    // missing from the list still gets his 8.
    const std::string others = "r_datas { id: 5 score: 70 } ", own = "r_infos { is_partake: true score: 8 }";
    Open(MenuType::DailyRank);
    Answer(Board(Pb::PlayerCups, Pb::GlobalType, Pb::DayType), others + own);
    const auto cups = [&](const char* line) {
        return TextOf(Find(line)->Descendant("cups")->ChildByName("number"));
    };
    EXPECT_EQ(cups("cupsOwn"), "8");
    Open(MenuType::DailyRank, {static_cast<std::int32_t>(Pb::TankCups), 2000});
    Answer(Board(Pb::TankCups, Pb::GlobalType, Pb::DayType), others + own, true, 2000);
    EXPECT_EQ(cups("tankOwn"), "8");

    // A group that has won nothing stands there, too.
    Player().GroupData->PlayerGroupInfo()->set_cups(900);
    // Opens the group board afresh, answers it and reads the number on the group's own line, so
    // the cases below differ in period and answer alone.
    const auto ofGroup = [&](const MenuType& menu, Pb::RankRefreshType period, const std::string& answer) {
        Open(menu, {static_cast<std::int32_t>(Pb::GroupCups), 0});
        Answer(Board(Pb::GroupCups, Pb::GlobalType, period), answer);
        return TextOf(Find("groupOwn")->Descendant("cups"));
    };
    // For the day the number is 8 from r_infos, 0 without any entry, and 60 when group 77 has a
    // row. The season without an entry falls back to the group's total of 900.
    EXPECT_EQ(ofGroup(MenuType::DailyRank, Pb::DayType, others + own), "8");
    EXPECT_EQ(ofGroup(MenuType::DailyRank, Pb::DayType, others), "0");
    EXPECT_EQ(ofGroup(MenuType::DailyRank, Pb::DayType, others + "r_datas { id: 77 score: 60 }"), "60");
    EXPECT_EQ(ofGroup(MenuType::Rank, Pb::SeasonType, others), "900") << "not those of the day";
}

TEST_F(Leaderboards, ShowGroupsWhileTheirScreenIsSwitchedOff) {
    const std::int32_t board = Board(Pb::GroupCups, Pb::GlobalType, Pb::SeasonType);
    // The switch is changed in the data first and read by Load, and the player signs in after
    // that. His group 77 isn't in the answer, yet the list of groups must appear.
    files.Change(
        R"(UPDATE common_string_options SET value = '[["GroupMainUI","Off"]]' WHERE keyname = 'model_switch')");
    files.Load();
    SignIn("player_data { info { cups: 500 joined_group { group_id: 77 } } }");
    Open(MenuType::Rank, {static_cast<std::int32_t>(Pb::GroupCups), 0});
    Answer(board, "r_datas { id: 78 score: 20 }");
    EXPECT_TRUE(IsShown("groupList"));
}

TEST_F(Leaderboards, ShowThePlayersOwnGroupInItsPlace) {
    Join(Pb::Member);
    Open(MenuType::Rank, {static_cast<std::int32_t>(Pb::GroupCups), 0});
    const std::int32_t board = Board(Pb::GroupCups, Pb::GlobalType, Pb::SeasonType);
    // Rows of this board carry group ids, not player ids: 77 is the player's group and comes first
    // with 900.
    Answer(board, "r_datas { id: 77 score: 900 } r_datas { id: 78 score: 20 }");
    EXPECT_EQ(TextOf(Find("groupOwn")->Descendant("place")), "1");
    EXPECT_EQ(TextOf(Find("groupOwn")->Descendant("cups")), "900");
    // Leaving the group posts nothing here, so the test taps another kind and returns to have the
    // board drawn again. The stored answer still lists group 77, but it is no longer his.
    Player().GroupData->QuitGroup();
    TapKind(kCups);
    TapKind(kGroups);
    EXPECT_FALSE(IsShown("groupOwn"));
    EXPECT_TRUE(IsShown("groupOutside"));
}

TEST_F(Leaderboards, AreEmptyWhenNobodyCanBeAskedForThem) {
    Join(Pb::Member);
    // The connection is closed before the screen opens. With nobody to ask, the text for an empty
    // board must appear straight after the tap, without waiting for an answer.
    OnlineManager::CloseConnection();
    Open(MenuType::Rank);
    for (const auto& [kind, who, text] :
         {std::tuple(kCups, "all", "cupsNobody"), std::tuple(kCups, "friends", "cupsNoFriend"),
          std::tuple(kPass, "all", "passNobody"), std::tuple(kPass, "friends", "passNoFriend"),
          std::tuple(kPass, "group", "passNobody"), std::tuple(kTanks, "all", "tankNobody"),
          std::tuple(kTanks, "friends", "tankNoFriend"), std::tuple(kTanks, "group", "tankNoGroup")}) {
        TapKind(kind);
        Tap(who);
        EXPECT_TRUE(IsShown(text)) << text;
    }
}

// The session posts the same event when a request is refused, but brings no data.
TEST_F(Leaderboards, SayThatTheyAreEmptyWhenTheyDoNotCome) {
    Join(Pb::Member);
    // With one friend in the list, the pass's friends board reports that nobody is ranked. In the
    // test without a connection, where he has no friend, it says so instead.
    Player().FriendData->AddNewFriend(FromText<Pb::PlayerInfo>("id: 5 name: 'F5'"));
    Player().FriendData->IsInitData = true;
    Open(MenuType::Rank);
    for (const auto& [kind, who, text] :
         {std::tuple(kCups, "all", "cupsNobody"), std::tuple(kPass, "all", "passNobody"),
          std::tuple(kPass, "friends", "passNobody"), std::tuple(kPass, "group", "passNobody"),
          std::tuple(kGroups, "", "groupsNobody"), std::tuple(kTanks, "all", "tankNobody"),
          std::tuple(kTanks, "friends", "tankNoFriend"), std::tuple(kTanks, "group", "tankNoGroup")}) {
        TapKind(kind);
        if (*who) Tap(who);
        EXPECT_FALSE(IsShown(text)) << text;
        // A tap on the kind may already ask for one board and the tap on whose board for another,
        // so the last request belongs to what is shown now. The check that there is one guards the
        // use of back().
        const auto asked = Asked();
        ASSERT_FALSE(asked.empty()) << text;
        // Unlike Answer, this stores nothing before the event. Until it comes the board is still
        // awaited, and the text for an empty one must stay hidden.
        NotificationCenter::DefaultCenter().PostNotification("GetRankDataSuccess", true, asked.back().first,
                                                             asked.back().second);
        EXPECT_TRUE(IsShown(text)) << text;
    }
}

// Also when no other member is on the board.
TEST_F(Leaderboards, ShowThePlayersOwnCupsWithATankAmongHisGroup) {
    Join(Pb::Member);
    Player().ItemEntities->InitTanks(
        *FromText<Pb::PlayerTanks>("tanks { id: 70 prototype_id: 2000 level: 1 cups: 33 }"));
    Open(MenuType::Rank, {static_cast<std::int32_t>(Pb::TankCups), 2000});
    Tap("group");
    // The answer holds no score for him, so his line falls back to the 33 cups of his own tank,
    // while the list says that there is nobody of his group.
    Answer(Board(Pb::TankCups, Pb::GroupType, Pb::SeasonType), "", true, 2000);
    EXPECT_TRUE(IsShown("tankNoGroup"));
    EXPECT_EQ(TextOf(Find("tankOwn")->Descendant("cups")->ChildByName("number")), "33");
}

TEST_F(Leaderboards, MarkTheTankWhosePageLedThere) {
    SignIn("player_data { info { cups: 500 } }");
    // The tank with the highest Order is meant to lie outside the part of the tank list that is in
    // sight at first, so that the screen has to scroll to it.
    const auto last =
        std::ranges::max_element(*tables.TankTree, {}, [](const auto& tank) { return tank->Order; });
    const std::int32_t tank = (*last)->Id, board = Board(Pb::TankCups, Pb::GlobalType, Pb::SeasonType);
    Open(MenuType::Rank, {static_cast<std::int32_t>(Pb::TankCups), tank});
    const Engine::Rect room = Engine::Rectangle::Need(*Find("choose")).ScreenArea();
    // Gives an empty node if no cell is marked, which is why the first use below is asserted
    // before its position is read.
    const auto marked = [&] {
        for (const auto& cell : Find("tankList")->GetAllInChildren<TankRankIconController>())
            if (cell->GetObject()->Descendant("chosen")->IsActive()) return cell->GetObject();
        return Node();
    };
    ASSERT_TRUE(marked());
    const float middle = InterfaceStage::MiddleOf(marked()).y;
    EXPECT_TRUE(middle > room.y && middle < room.Top()) << "out of sight";

    // Forty rows make the list long enough to scroll. A position of 1 is the top.
    Answer(board, Players(40), false, tank);
    const auto list = Find("tankOfAll")->Descendant("list")->Get<Engine::ScrollView>();
    const auto tanks = Find("tankList")->Get<Engine::ScrollView>();
    list->SetVerticalPosition(0.4f);
    tanks->SetVerticalPosition(0.2f);
    stage.Step(2);
    // Coming back brings the same answer again, and neither list may jump: the players stay at 0.4
    // and the tanks at 0.2.
    ComeBack();
    Answer(board, Players(40), false, tank);
    EXPECT_NEAR(list->VerticalPosition(), 0.4f, 0.01f);
    EXPECT_NEAR(tanks->VerticalPosition(), 0.2f, 0.01f);

    const auto others = Find("tankList")->GetAllInChildren<TankRankIconController>();
    // Picks the second cell, or the third if the second is the marked one, so at least three tanks
    // are needed.
    const Node other = others[others[1]->GetObject() == marked() ? 2 : 1]->GetObject();
    Tap(other);
    EXPECT_FLOAT_EQ(list->VerticalPosition(), 1) << "another tank's best";
    list->SetVerticalPosition(0.4f);
    // Arriving with arguments counts as a new visit and begins at the top, whereas ComeBack keeps
    // the position.
    Open(MenuType::Rank, {static_cast<std::int32_t>(Pb::TankCups), tank});
    EXPECT_FLOAT_EQ(list->VerticalPosition(), 1);
}

// All boards share one list.
TEST_F(Leaderboards, OfThePassBeginWithTheBestOfWhoeverIsChosen) {
    SignIn("player_data { info { cups: 500 } }");
    // The friends get ids 2 to 41, the same that Players(40) ranks, so the friends' board is as
    // long as that of everybody.
    for (int id = 2; id < 42; ++id)
        Player().FriendData->AddNewFriend(FromText<Pb::PlayerInfo>(Engine::Format("id: {0} name: 'F'", id)));
    Player().FriendData->IsInitData = true;
    Open(MenuType::Rank, {static_cast<std::int32_t>(Pb::PlayerBattlePass), 0});
    Answer(Board(Pb::PlayerBattlePass, Pb::GlobalType, Pb::SeasonType), Players(40));
    const auto list = Find("passList")->Descendant("list")->Get<Engine::ScrollView>();
    // The two steps let the screen notice the new position before the test goes on to another
    // board.
    const auto scroll = [&] {
        list->SetVerticalPosition(0.4f);
        stage.Step(2);
    };
    scroll();
    const std::int32_t friends = Board(Pb::PlayerBattlePass, Pb::FirendType, Pb::SeasonType);
    // The same list now shows other people, so the 0.4 left from the board of everybody must give
    // way to the top. Coming back to the same board afterwards keeps it.
    Tap("friends");
    Answer(friends, Players(40));
    EXPECT_FLOAT_EQ(list->VerticalPosition(), 1);
    scroll();
    ComeBack();
    Answer(friends, Players(40));
    EXPECT_NEAR(list->VerticalPosition(), 0.4f, 0.01f);
}
