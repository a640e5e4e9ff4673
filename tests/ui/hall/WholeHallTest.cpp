// The hall in the real client.

#include "engine/ui/TouchInput.h"
#include "fixtures/RoomForTexts.h"
#include "fixtures/WholeClient.h"

namespace {

TEST(WholeHall, LeadsToEveryMenuAndBack) {
    WholeClient game;
    game.EnterHall();
    // One long chain: each menu has to be left before the next can be tapped, some by home and
    // others by panel/button. The closing wait for battle shows that the way ended in the hall.
    game.Play(R"(
        tap Garage
        wait gone battle
        tap home
        tap Crew
        tap home
        tap Shop
        tap panel/button
        tap Social
        tap home
        tap Friend
        tap home
        tap Rank
        tap home
        tap Season
        tap home
        tap Activity
        tap home
        tap Announcement
        tap home
        tap player
        tap panel/button
        tap Pattern
        tap panel/button
        tap hall
        tap home
        tap mail
        tap home
        tap buttonmenue
        tap ReportBtn
        tap home
        tap buttonmenue
        tap feedback
        wait gone ReportBtn
        tap fault
        type content "The gun of my tank points at the sky."
        picture Hall-Feedback.png
        tap "Send"
        wait gone GameFeedBack
        wait battle)");
}

TEST(WholeHall, LeadsFromTheMailBackToTheTank) {
    WholeClient game;
    game.EnterHall();
    // The mail is tapped a second time while it is open. This must not add a step to the way back:
    // one tap on panel/button leads to the tank, and the next to the list with its sort button.
    game.Play(R"(
        tap tank
        wait GarageInfo
        tap mail
        wait delete
        tap topmenue/*/mail
        tap panel/button
        wait GarageInfo
        tap panel/button
        wait sort)");
}

// A player who still waited in the queue could be called out of the hall by a battle.
TEST(WholeHall, IsReachedOutOfTheQueueOnlyThroughItsQuestion) {
    WholeClient game;
    game.EnterHall();
    // Leaving the mail leads back to the waiting room and not to the hall. Only the next tap on
    // home raises the question, and action answers it.
    game.Play(R"(
        tap battle
        wait members
        tap mail
        wait delete
        tap home
        wait members
        tap home
        tap action
        wait battle)");
    // The hall could be on the screen while the server still held the player in its queue, so the
    // server's side is checked too.
    game.OnServer([](LocalWorld::World& world) { EXPECT_TRUE(world.queue.empty()); });
}

TEST(WholeHall, OpensTheTankByATapOnItAndNotThroughWindows) {
    WholeClient game;
    game.EnterHall();
    game.Play("wait 5");
    // Taps the same point each time and tells whether the tank's page opened, so the calls differ
    // only in what lies over the tank.
    const auto tapTank = [&] {
        game.Play("tap 0.5,0.55 \n wait 1");
        return game.Sees("GarageInfo");
    };
    game.Play("tap buttonmenue \n wait 0.5");
    EXPECT_FALSE(tapTank()) << "it only closes the menu";
    EXPECT_FALSE(game.Sees("ReportBtn"));
    game.Play("tap buttonmenue \n tap SettingBtn \n wait 0.5");
    EXPECT_FALSE(tapTank()) << "it fell on the window";
    game.Play("tap close \n wait 0.5");
    // The counterpart to the refusals above: with nothing in the way the same point does open the
    // tank, so the earlier taps hadn't simply missed it.
    EXPECT_TRUE(tapTank());
}

// At five frames a second, a tap lasts two frames.
TEST(WholeHall, TakesATapForOneHoweverSlowThePicturesAre) {
    WholeClient game;
    game.EnterHall();
    const auto tap = [&] {
        // Each phase gets a step of its own of 0.2 seconds, so press and release are never seen in
        // the same frame.
        for (const auto phase : {Engine::TouchPhase::Began, Engine::TouchPhase::Ended}) {
            // The point is 0.5, 0.55 of a picture of 1280 by 720.
            game.World().Part<Engine::TouchInput>().Send({0, phase, {640, 396}});
            game.World().Step(0.2f);
        }
    };
    game.Play("wait 5");
    tap();
    // The second tap has to bring the garage's page back from the full screen, and the third does
    // the same in the hall.
    game.Play("wait GarageInfo \n wait 1 \n tap fullScreen \n wait gone fullScreen \n wait 1");
    tap();
    game.Play("wait fullScreen \n tap home \n tap hall \n tap full \n wait gone full \n wait 1");
    tap();
    game.Play("wait full");
}

// The test's pictures are for those who design the hall.
TEST(WholeHall, HasRoomForAllThatItShows) {
    for (const char* const language : {"en_US", "zh_CN"})
        for (const int width : {1280, 1560}) {
            // Language and width are given when the client starts, so each of the four pairs needs
            // a new one.
            WholeClient game({.language = language, .width = width});
            game.EnterHall();
            // Both values are part of the name, as in "Hall-en_US-1280", so no run overwrites the
            // pictures of another.
            const std::string name = std::string("Hall-") + language + "-" + std::to_string(width);
            PlayWithRoomForTexts(game, "wait 2 \n picture " + name + ".png");
            PlayWithRoomForTexts(game, "tap buttonmenue \n wait 0.5 \n picture " + name + "-menu.png");
        }
}

} // namespace
