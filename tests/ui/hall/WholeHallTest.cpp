// The hall in the real client.

#include "fixtures/WholeClient.h"

namespace {

TEST(WholeHall, LeadsToEveryMenuAndBack) {
    WholeClient game;
    game.EnterHall();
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
        tap fault
        type content "The gun of my tank points at the sky."
        picture Hall-Feedback.png
        tap "Send"
        wait gone GameFeedBack
        wait battle)");
}

// The pictures are for whoever draws the hall.
TEST(WholeHall, HasRoomForAllThatItShows) {
    for (const char* const language : {"en_US", "zh_CN"})
        for (const int width : {1280, 1560}) {
            WholeClient game({.language = language, .width = width});
            game.EnterHall();
            const std::string name = std::string("Hall-") + language + "-" + std::to_string(width);
            game.Play("wait 2 \n picture " + name + ".png");
            game.Play("tap buttonmenue \n wait 0.5 \n picture " + name + "-menu.png");
        }
}

} // namespace
