// The profile in the real client.

#include <algorithm>

#include "data/records/ErrorCode.h"
#include "fixtures/RoomForTexts.h"
#include "fixtures/WholeClient.h"
#include "localworld/world/World.h"
#include "proto/player.pb.h"
#include "session/player/PlayerData.h"
#include "session/player/season/SeasonData.h"
#include "ui/framework/MainUIMenuManager.h"

namespace {

// Counts the steps of the road that the player's data holds as claimed. Tests compare it with an
// earlier count, so they don't depend on how many there were at the start.
int Claimed() { return PlayerData::Instance().ExtraData->growth_rewarded_size(); }

// Tests that move the clock, change the player on the server or make the server refuse. The
// helpers work on the one client below and expect it to be in the hall or in the profile already.
class ProfileInTime : public testing::Test {
protected:
    static SeasonData& Season() { return *PlayerData::Instance().SeasonData; }

    // Jumps to one second after the season's end: with the end at 90000 ms and the clock at 30000
    // ms it skips 61000. The old number is read first, because the new season is recognized by a
    // different one. Sixty more frames let the screens follow.
    void EnterNextSeason() {
        const std::int32_t old = Season().SeasonId();
        game.Skip(std::chrono::milliseconds(Season().seasonData()->refresh_at() + 1000 -
                                            game.clock.UtcMilliseconds()));
        game.Until([&] { return Season().SeasonId() != old; });
        game.Frames(60);
    }
    // Claims one step and leaves its reveal. It needs the profile open with a button to collect.
    // The count is awaited first, as the server has to agree; then taps turn the cards until the
    // profile's "Joined" text is in sight again.
    void ClaimStep() {
        const int before = Claimed();
        game.Play("tap \"Collect\"");
        game.Until([&] { return Claimed() == before + 1; });
        while (!game.Sees("\"Joined*\""))
            game.Play("tap 0.5,0.3\nwait 0.5"); // the reveal's next card
    }
    // Gives the player cups, as after a battle.
    void WinCups(std::int32_t cups) {
        // The id is read here, in the client, and goes into the function by value; the rest runs
        // against the server's world.
        game.OnServer([cups, id = PlayerData::OwnId()](LocalWorld::World& world) {
            Pb::PbPlayerData& player = world.Of(id).data;
            player.mutable_info()->set_cups(player.info().cups() + cups);
            player.set_most_cups(player.info().cups());
            // Changing the server's data doesn't tell the client anything, so the new values are
            // pushed as well. They are totals, not differences: 200 cups and 1000 more are sent as
            // 1200.
            const auto push = MakePtr<Pb::AttributesChanged>();
            push->set_experience(player.info().experience());
            push->set_cups(player.info().cups());
            push->set_most_cups(player.most_cups());
            world.Push(id, "Player.AttributesChanged", push);
        });
    }
    // Scripts an error as the answer to each named command. The caller must enter the hall first
    // if the entry is to go as usual.
    void RefuseAll(const std::vector<const char*>& commands) {
        game.GameService().Run([&] {
            for (const char* command : commands)
                game.GameService().commands.Script(
                    command, {LocalWorld::Reply::Error(ErrorCode::ErrInvalidParameter)});
        });
    }

    WholeClient game{{.sql = "DELETE FROM popups"}}; // they would lie over the hall
};

// Walks through figures, name and portrait in one visit. The "wait gone" steps matter, because a
// panel that is still closing would lie over the next button.
TEST(WholeProfile, LeadsThroughAllOfIt) {
    WholeClient game;
    game.EnterHall();
    game.Play(R"(
        tap player
        wait "Joined*"
        tap figures
        wait DataStatistics
        picture Profile-Figures.png
        tap close
        wait gone DataStatistics
        tap rename
        type input "Bea"
        tap sure
        wait "Your name was changed."
        wait "Bea"
        tap portrait
        wait AvatarUI
        tap avatar[2]
        tap use
        wait gone AvatarUI
        wait "Bea"
        tap home
        wait battle)");
    // The screen has shown the name already; this makes sure that the player's data has it too.
    EXPECT_EQ(PlayerData::Instance().Info()->name(), "Bea");
}

TEST(WholeProfile, ClaimsWhatTheCupsHaveBrought) {
    WholeClient game;
    game.EnterHall();
    const int before = Claimed();
    game.Play(R"(
        tap player
        wait 1
        tap "Collect")");
    game.Until([&] { return Claimed() == before + 1; });
}

// The server claims the step, but its answer is lost on the way. Tapping again has to end with one
// more claimed step and no lasting error.
TEST(WholeProfile, KnowsWhatItHasClaimedThoughTheAnswerGotLost) {
    WholeClient game;
    game.EnterHall();
    const int before = Claimed();
    // With answers 200 ms late, the cut after 0.1 s falls between the request and its answer. The
    // delay is then taken away, and 15 seconds leave time to connect again.
    game.GameService().Delay(200ms);
    game.Play("tap player \n wait 1 \n tap \"Collect\" \n wait 0.1");
    game.GameService().Cut();
    game.GameService().Delay(0ms);
    game.Play("wait 15 \n tap \"Collect\"");
    game.Until([&] { return Claimed() == before + 1; });
}

TEST(WholeProfile, ClaimsAStepThatOpensAMode) {
    // Changes step 21 before the client starts: it gives no goods and opens a mode instead, so the
    // reveal has nothing but the mode to show.
    WholeClient game(
        {.sql = "UPDATE growth_steps SET basic_rewards = '[]', unlock = '2' WHERE reward_id = 21"});
    game.EnterHall();
    game.Play(R"(
        tap player
        wait 1
        tap "Collect"
        wait "Base"
        picture Profile-Mode.png
        wait 1.5
        tap 0.5,0.3
        wait "Joined*")");
    // Looks for the step itself, since a grown count could come from another one. Exactly one
    // entry means that it wasn't noted twice.
    const auto& claimed = PlayerData::Instance().ExtraData->growth_rewarded();
    EXPECT_EQ(std::ranges::count(claimed, 21), 1);
}

// The mark of the road in the hall is "rewardReady".
TEST_F(ProfileInTime, OutlivesSeasons) {
    game.EnterHall();
    EXPECT_TRUE(game.Sees("rewardReady"));
    game.Play("tap player\nwait time\nwait 1");
    // The season ends while the profile is open. The page must go on with the new season, and the
    // two claims after it show that its buttons still work.
    EnterNextSeason();
    EXPECT_FALSE(game.Sees("ended"));
    ClaimStep();
    ClaimStep();
    game.Play("tap home\nwait Season");
    EXPECT_FALSE(game.Sees("rewardReady")) << "what he still has the cups for stays claimed";

    game.Play("tap player\nwait time\ntap portrait\nwait AvatarUI");
    // The second change comes while the avatars are open on top of the profile. Choosing one and
    // going home must work all the same.
    EnterNextSeason();
    game.Play(R"(
        tap avatar[4]
        tap use
        wait gone AvatarUI
        tap home
        wait Season)");
    EXPECT_EQ(PlayerData::Instance().Info()->avatar(), 110004) << "it comes with a tank";
    // All that the cups allowed has been claimed, so the mark is away. The push with 1000 more
    // cups must bring it back without a visit to the profile.
    WinCups(1000);
    game.Until([&] { return game.Sees("rewardReady"); });
}

TEST_F(ProfileInTime, StaysUsableWhenAllIsRefused) {
    game.EnterHall();
    // Comes after the entry, so the client has its data and just the later requests fail.
    RefuseAll({"Player.ReceiveGrowthReward", "Player.ChangeAvatar", "Player.UpdateNickName",
               "Player.GetPlayersStatistics", "Player.GetPlayerProfile"});
    const int before = Claimed();
    const std::string name = PlayerData::Instance().Info()->name();
    // Collect is tapped twice to show that a refusal doesn't leave the button locked. After the
    // refused name the dialog is still open, so the script closes it itself before it goes on to
    // the portrait.
    game.Play(R"(
        tap player
        wait 1
        tap "Collect"
        wait 1
        tap "Collect"
        tap profile
        wait 1
        tap figures
        wait DataStatistics
        tap close
        tap rename
        type input "Bea"
        tap sure
        wait 1
        tap close
        tap portrait
        wait AvatarUI
        tap avatar[2]
        tap use
        wait 1
        tap home
        wait Season)");
    // A refusal must leave no trace: no step claimed in advance, no name shown too early, and the
    // mark still there for the reward that waits.
    EXPECT_EQ(Claimed(), before);
    EXPECT_EQ(PlayerData::Instance().Info()->name(), name);
    EXPECT_TRUE(game.Sees("rewardReady"));
}

// The test's pictures are for those who design the screens.
TEST(WholeProfile, HasRoomForAllThatItShows) {
    for (const char* const language : {"en_US", "zh_CN"})
        for (const int width : {1280, 1560}) {
            WholeClient game({.language = language, .width = width});
            game.EnterHall();
            // Gives names such as Profile-en_US-1280, to which each picture adds its own ending.
            // Four pictures in four rounds make sixteen files.
            const std::string name = std::string("Profile-") + language + "-" + std::to_string(width);
            PlayWithRoomForTexts(game, "tap player \n wait 2 \n picture " + name + ".png");
            PlayWithRoomForTexts(game, "tap season \n picture " + name + "-tip.png");
            PlayWithRoomForTexts(game,
                                 "tap figures \n wait 1 \n picture " + name + "-figures.png \n tap close");
            PlayWithRoomForTexts(game, "tap portrait \n wait 1 \n tap avatar[4] \n picture " + name +
                                           "-avatars.png");
        }
}

} // namespace
