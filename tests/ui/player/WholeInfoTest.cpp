// Mail, announcements and the choice of a hall in the real client.

#include "fixtures/RoomForTexts.h"
#include "fixtures/WholeClient.h"
#include "session/player/MailData.h"
#include "session/player/PlayerData.h"
#include "ui/hall/MainStage.h"
#include "ui/tanks/TankModelStage.h"

namespace {

// Starts a new client for each of the four pairs of language and width, since both are given at
// the start. The ending keeps the pictures apart, as in Mail-en_US-1280.png.
TEST(WholeInfo, HasRoomForAllThatItShows) {
    for (const char* const language : {"en_US", "zh_CN"})
        for (const int width : {1280, 1560}) {
            WholeClient game({.language = language, .width = width});
            game.EnterHall();
            const std::string end = std::string("-") + language + "-" + std::to_string(width) + ".png";
            PlayWithRoomForTexts(game, "tap mail \n wait title \n wait 1 \n picture Mail" + end);
            PlayWithRoomForTexts(game, "tap Announcement \n wait title \n wait 1 \n picture Notices" + end);
            PlayWithRoomForTexts(
                game, "tap home \n tap hall \n wait description \n wait 1 \n picture ChangeHall" + end);
        }
}

// Follows the number of unread mails from 2 through 1 to 0, on the button in the hall and in
// MailData. The steps build on each other, so their order matters.
TEST(WholeInfo, RedPointsFollowWhatIsReadTakenAndDeleted) {
    WholeClient game;
    game.EnterHall();
    const MailData& mails = *PlayerData::Instance().MailData;
    EXPECT_EQ(game.TextOf("mail/point/label"), "2");
    EXPECT_TRUE(game.Sees("Announcement/point"));
    game.Play("tap mail \n wait take \n wait 0.5");
    // Opening the mail has already read one letter. The one with something to take still counts
    // until it is taken.
    EXPECT_EQ(mails.unReadMailCount, 1); // a letter without anything to take
    const std::size_t all = mails.MailHeads().size();
    game.Play("tap delete[2] \n tap action \n wait gone action \n wait 0.5");
    EXPECT_EQ(mails.MailHeads().size(), all - 1);
    // Opening the announcements clears their point, but must leave the 1 of the mail untouched.
    game.Play("tap Announcement \n wait picture \n wait 0.5 \n tap home \n wait battle \n wait 0.5");
    EXPECT_EQ(game.TextOf("mail/point/label"), "1");
    EXPECT_FALSE(game.Sees("Announcement/point"));
    game.Play("tap mail \n tap take");
    // Taking goes through the server, so the count is awaited instead of checked at once.
    game.Until([&] { return mails.unReadMailCount == 0; });
}

// Reads the hall from the stage that is really shown, not from the player's data. It asks Instance
// anew at each call, because the stage in it changes and a restart comes in between.
std::string HallInSight() {
    return Client::UI::TankModelStage::Instance->GetObject()
        ->GetInChildren<Client::UI::MainStage>()
        ->Keyname();
}

// Separates looking from choosing: a hall that is looked at goes away on the way home, a chosen
// one stays, even after a restart.
TEST(WholeInfo, AnotherHallIsSeenAndStays) {
    WholeClient game;
    game.EnterHall();
    EXPECT_EQ(HallInSight(), "SnowStation");
    // A hall that he doesn't own is only looked at.
    game.Play("tap hall \n tap cell[2] \n wait get \n wait 0.5");
    EXPECT_EQ(HallInSight(), "RustHarbor");
    game.Play("tap get \n wait tabs \n wait 1 \n picture ChangeHall-get.png");
    // A tank that is looked at in the shop does the same.
    Client::UI::TankModelStage::Instance->ChangeModelBackGround(0);
    // The line above has changed the background, as the shop does. Coming back has to show the
    // hall that was being looked at, not the player's own.
    game.Play("tap panel/button \n wait get \n wait 0.5 \n picture ChangeHall-back.png");
    EXPECT_EQ(HallInSight(), "RustHarbor");
    game.Play("tap home \n wait battle \n wait 0.5");
    EXPECT_EQ(HallInSight(), "SnowStation");

    game.Play("tap hall \n tap cell[3] \n tap use \n wait 0.5");
    game.Play("picture ChangeHall-chosen.png \n tap home \n wait battle \n wait 0.5");
    EXPECT_EQ(HallInSight(), "AmberSteppe");
    // A restart drops what the client had in memory, so the hall seen afterwards comes from what
    // was kept of the choice.
    game.Restart();
    game.EnterHall();
    EXPECT_EQ(HallInSight(), "AmberSteppe");
    game.Play("tap hall \n tap cell[1]");
    // The connection is cut before the tap, so the choice is sent into a dead line. It must still
    // arrive once the client has noticed and connected again, which is why the wait may last up to
    // 60 seconds.
    game.GameService().CutUnnoticed(); // he hears of it only when nobody answers
    game.Play("tap use");
    game.Until([] { return PlayerData::Instance().ExtraData->hall_scene() == 130001; }, 60s);
}

} // namespace
