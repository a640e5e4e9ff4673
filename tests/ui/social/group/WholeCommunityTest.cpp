/*
 * Drives a whole client through the rank boards, the friend and group pages and a change of
 * season, in a world that holds other players too. The first test and the last leave pictures
 * behind; the other two compare what the client shows or holds with what it showed before or with
 * the server's own records. The scripts wait for a text, a condition or a short time between taps,
 * so that a page can fill before it is judged.
 */
#include <algorithm>
#include <iterator>
#include <map>

#include "engine/core/Format.h"
#include "engine/ui/Image.h"
#include "fixtures/WholeClient.h"
#include "session/player/FriendData.h"
#include "session/player/PlayerData.h"
#include "session/player/group/GroupData.h"
#include "session/player/season/SeasonData.h"
#include "ui/player/rank/RankBaseController.h"
#include "ui/social/friend/FriendIconController.h"
#include "ui/social/group/GroupIconController.h"

namespace {

// The rows of players and groups in sight, the player's own among them.
int Rows(WholeClient& game) {
    int rows = 0;
    const Engine::Ref<Engine::Object> panel = game.Find("MainUICanvas/Rank");
    // A row that is out of sight adds 0 and one in sight adds 1, so hidden rows among the children
    // do not count.
    for (const auto& row : panel->GetAllInChildren<Client::UI::Friend::FriendIconController>())
        rows += row->GetObject()->IsActiveInScene();
    for (const auto& row : panel->GetAllInChildren<Client::UI::ArmyGroup::GroupIconController>())
        rows += row->GetObject()->IsActiveInScene();
    return rows;
}

bool IsChosen(const Engine::Ref<Engine::Object>& button) {
    return button->ChildByName("on")->Get<Engine::Image>()->IsEnabled();
}

} // namespace

TEST(WholeCommunity, BoardsFillInEveryPeriodForEverybody) {
    WholeClient game;
    game.EnterHall();
    game.Play("tap Rank");
    int boards = 0;
    for (const std::string period : {"DailyRank", "WeekRank", "Rank"}) {
        if (period != "DailyRank") game.Play("tap all/" + period);
        for (const std::string kind : {"Cups", "Season pass", "Army groups", "Tanks"}) {
            // A kind of board that the period does not show is passed over and not counted.
            if (!game.Sees('"' + kind + '"')) continue;
            game.Play("tap \"" + kind + '"');
            for (const std::string who : {"*Who/all", "*Who/friends", "*Who/group"}) {
                // A board without these filters is still looked at once, under "all"; the other
                // two turns are skipped.
                if (game.Sees(who))
                    game.Play("tap " + who);
                else if (who != "*Who/all")
                    continue;
                // More than two rows are asked for, so the player's own row is not enough. Where
                // the filter is in sight it must also show itself chosen, or the rows could still
                // be those of the filter before.
                game.Until([&] { return (!game.Sees(who) || IsChosen(game.Find(who))) && Rows(game) > 2; });
                game.Play(Engine::Format("wait 0.2\npicture Rank-{0}.png", ++boards));
            }
        }
    }
    // Sixteen in all. A kind or a filter that goes missing makes the sum smaller instead of
    // passing unseen.
    EXPECT_EQ(boards, 3 + 3 + 3 * 3 + 1);
}

TEST(WholeCommunity, CardsLeadBackToThePageThatTheyWereOpenedFrom) {
    WholeClient game;
    game.EnterHall();
    const auto lookAt = [&](const std::string& row) {
        game.Play("tap " + row +
                  " \n tap PlayerInfo \n wait PlayerInfoUI \n wait 0.5 \n tap panel/button \n wait 0.5");
    };
    game.Play("tap Rank \n tap all/Rank \n tap \"Tanks\" \n tap tankWho/friends \n wait 0.5");
    game.Play("tap tankList/*/tank[3] \n wait 0.5");
    // The controller and its tank are kept from before the card is opened, to be compared with the
    // page afterwards.
    const auto board = game.Find("tanks")->Get<RankBaseController>();
    const std::int32_t tank = board->ShownTank();
    lookAt("tankOfFriends/*/cell");
    EXPECT_TRUE(IsChosen(game.Find("tankWho/friends")));
    EXPECT_EQ(board->ShownTank(), tank);

    game.Play("tap home \n tap Friend \n tap recommended \n wait recommendedList \n wait 0.5");
    lookAt("recommendedList/*/player");
    EXPECT_TRUE(game.Sees("recommendedList"));
    game.Play("tap home \n tap Social \n tap notice \n tap search \n wait SearchGroupUI \n wait 0.5");
    game.Play("tap panel/button \n wait 0.5");
    EXPECT_TRUE(game.Sees("lines"));
}

// The service tells of other players before this client has asked for the new season.
TEST(WholeCommunity, OthersKeepTheirCupsWhenASeasonBegins) {
    WholeClient game;
    game.EnterHall();
    const PlayerData& player = PlayerData::Instance();
    const SeasonData& season = *player.SeasonData;
    const std::int32_t old = season.SeasonId();
    // Lands one second past the refresh: with refresh_at 10000 and the clock at 4000 it skips 7000
    // milliseconds.
    game.Skip(
        std::chrono::milliseconds(season.seasonData()->refresh_at() + 1000 - game.clock.UtcMilliseconds()));
    game.Until([&] { return season.SeasonId() != old; });
    game.Frames(60);
    RecordList<Pb::PlayerInfo> others = player.FriendData->GetFriendInfoList();
    // Somebody who is both a friend and in the group stands in the list twice, which does no harm,
    // as the cups below are kept by id.
    std::ranges::copy(player.GroupData->PlayerInfoList(), std::back_inserter(others));
    // Without this an empty list would pass the comparison.
    EXPECT_GT(others.size(), 10u);
    std::map<std::int64_t, std::int32_t> cups;
    game.OnServer([&](LocalWorld::World& world) {
        for (const auto& other : others)
            cups[other->id()] = world.Of(other->id()).data.info().cups();
    });
    for (const auto& other : others)
        EXPECT_EQ(other->cups(), cups[other->id()]) << other->name();
}

// He leaves his army group, and comes back into it.
TEST(WholeCommunity, GroupsTakeInWhoeverComes) {
    WholeClient game;
    game.EnterHall();
    // The founding page and its badges are opened on the way and left without founding anything.
    // The count is 11 again at the end because the player himself has left and come back.
    game.Play(R"(
        tap Social
        wait "Members 11/30"
        wait 0.5
        picture Groups-own.png
        tap notice
        wait 0.5
        picture Groups-notices.png
        tap exit
        tap action
        wait "Iron Badgers"
        wait 0.5
        picture Groups-find.png
        tap "Iron Badgers"
        wait "Marta"
        wait 0.5
        picture Groups-card.png
        tap panel/button
        tap create
        wait 0.5
        picture Groups-found.png
        tap badge
        wait badges
        wait 0.5
        picture Groups-badges.png
        tap panel/button
        tap back
        tap "Iron Badgers"
        tap enter
        tap send
        wait "Members 11/30"
        tap notice
        wait "*joined the army group."
    )");
}
