// The activities from the hall, with the services behind them.

#include "data/inventory/ItemEntityData.h"
#include "data/records/items/ItemIds.h"
#include "fixtures/Reveal.h"
#include "fixtures/RoomForTexts.h"
#include "session/player/PlayerData.h"
#include "session/player/season/ActivityData.h"

namespace {

// Plays the activities in a whole client, from the hall through taps and waits, and looks at the
// screen and at the player's data. The scripts wait for a page or a text before they go on, since
// the services behind answer in their own time. Count and Waiting read the data directly, so a
// test can compare what was paid and what still waits before and after a step.
class WholeActivities : public testing::Test {
protected:
    static std::int32_t Count(std::int32_t item) {
        return PlayerData::Instance().ItemEntities->GetItemCount(item);
    }
    static std::int32_t Waiting(std::int32_t activity) {
        return PlayerData::Instance().ActivityData->GetActivityRedDotById(activity);
    }
    static constexpr std::int32_t kWeek = 1; // as the tables number it
};

} // namespace

TEST_F(WholeActivities, HaveRoomForAllThatTheyShow) {
    for (const char* const language : {"en_US", "zh_CN"})
        for (const int width : {1280, 1560}) {
            WholeClient game({.language = language, .width = width});
            game.EnterHall();
            // Sets the pictures of the four runs apart, as in "-en_US-1280.png".
            const std::string end = std::string("-") + language + "-" + std::to_string(width) + ".png";
            PlayWithRoomForTexts(
                game, "tap Activity \n wait NewbieLogin \n wait 1 \n picture ActivitySignIn" + end);
            PlayWithRoomForTexts(game, "tap About \n wait 0.3 \n picture ActivityAbout" + end);
            // The list of tabs is dragged first to bring the news tab into reach. The tab is
            // tapped by its text, so the name has to match the language of the run.
            PlayWithRoomForTexts(game,
                                 "drag tabs by 0,0.5 \n wait 1 \n picture ActivityTabs.png \n tap \"" +
                                     std::string(language[0] == 'z' ? "前线快报" : "News from the front") +
                                     "\" \n wait WebActivity \n wait 1 \n picture ActivityWeb" + end);
        }
}

TEST_F(WholeActivities, WhatWaitsOnTheLastDayStandsOnTheStage) {
    // Lengthens the run of activity 2 a thousandfold before the client enters the hall.
    WholeClient game({.sql = "UPDATE activities SET sale_duration = sale_duration * 1000 WHERE id = 2"});
    game.EnterHall();
    game.Play("tap Activity \n wait NewbieLogin \n wait 1 \n picture ActivityNewbie.png");
    EXPECT_TRUE(game.Sees("model"));
    game.Play(
        "drag model by 0.1,0 \n wait 0.3 \n picture ActivityNewbieTurned.png \n tap home \n wait battle");
}

TEST_F(WholeActivities, ADayIsSignedInAtMidnightAndPaidOnce) {
    WholeClient game;
    game.EnterHall();
    game.Play("tap Activity \n wait NewbieLogin \n tap \"Weekly sign-in\" \n wait 0.5");
    const std::int32_t waiting = Waiting(kWeek);
    // Without a waiting day there would be no "Collect" to tap, so the test stops here.
    ASSERT_GT(waiting, 0);
    const std::int32_t credits = Count(ItemId::Golds);
    game.Play("tap \"Collect\"");
    LeaveReveal(game);
    EXPECT_EQ(Waiting(kWeek), waiting - 1);
    EXPECT_NE(Count(ItemId::Golds), credits);
    EXPECT_TRUE(game.Sees("NewbieLogin"));

    game.Skip(24h);
    // The claim lowered the count by one and the new day raises it again, for example from 1 to 0
    // and back to 1. The page stays open all the while and has to show the new "Collect" itself.
    game.Until([&] { return Waiting(kWeek) == waiting; });
    game.Play("wait \"Collect\"");
    EXPECT_EQ(game.TextOf("state[2]"), "Collect");

    game.Skip(24h); // to Monday: the row begins anew
    game.Until([&] { return game.TextOf("state[1]") == "Collect"; });
    EXPECT_EQ(game.TextOf("state[2]"), "Not yet");
}
