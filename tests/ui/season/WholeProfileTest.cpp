// The profile in the real client.

#include <algorithm>

#include "fixtures/WholeClient.h"
#include "session/player/PlayerData.h"

namespace {

// The script is one sequence for a single client, so its order matters: each "wait gone" holds the
// next tap back until the open window has left, and the second "Bea" after AvatarUI shows that the
// portrait didn't undo the name.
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
    // The script has only read the screen; this makes sure that the player's data holds the new
    // name as well.
    EXPECT_EQ(PlayerData::Instance().Info()->name(), "Bea");
}

TEST(WholeProfile, ClaimsWhatTheCupsHaveBrought) {
    WholeClient game;
    game.EnterHall();
    // The data is looked up again at each call, so the count stays right even if ExtraData is
    // replaced meanwhile.
    const auto claimed = [] { return PlayerData::Instance().ExtraData->growth_rewarded_size(); };
    const int before = claimed();
    game.Play(R"(
        tap player
        wait 1
        tap "To collect")");
    // The claim takes effect some time after the tap, so the count is polled. It has to be exactly
    // one higher: two claims arriving at once would never meet it.
    game.Until([&] { return claimed() == before + 1; });
}

TEST(WholeProfile, ClaimsAStepThatOpensAMode) {
    // Step 18 loses its basic rewards and keeps only an unlock, so its claim has a mode to show
    // and no items.
    WholeClient game(
        {.sql = "UPDATE growth_steps SET basic_rewards = '[]', unlock = '2' WHERE reward_id = 18"});
    game.EnterHall();
    game.Play(R"(
        tap player
        wait 1
        tap "To collect"
        wait "Base"
        picture Profile-Mode.png
        wait 1.5
        tap 0.5,0.3
        wait "Joined*")");
    const auto& claimed = PlayerData::Instance().ExtraData->growth_rewarded();
    // The id is counted and not just looked for, so a step that is entered twice fails too.
    EXPECT_EQ(std::ranges::count(claimed, 18), 1);
}

// The pictures are for whoever draws the screens.
TEST(WholeProfile, HasRoomForAllThatItShows) {
    // Two languages at two widths make four clients. The name carries both, as in
    // Profile-zh_CN-1560-tip.png, so no picture overwrites another.
    for (const char* const language : {"en_US", "zh_CN"})
        for (const int width : {1280, 1560}) {
            WholeClient game({.language = language, .width = width});
            game.EnterHall();
            const std::string name = std::string("Profile-") + language + "-" + std::to_string(width);
            game.Play("tap player \n wait 2 \n picture " + name + ".png");
            game.Play("tap season \n picture " + name + "-tip.png");
            game.Play("tap figures \n wait 1 \n picture " + name + "-figures.png \n tap close");
            game.Play("tap portrait \n wait 1 \n tap avatar[4] \n picture " + name + "-avatars.png");
        }
}

} // namespace
