/*
 * Plays scripts of taps and waits in the whole client to raise a crew member, seat another in a
 * tank and try on paints. The first two tests then compare the player's own item data with what
 * the screens were asked to do, while the last one checks that texts have room on a wide screen.
 * Each test starts its own client, but steps within a script build on each other.
 */
#include "data/inventory/ItemEntityData.h"
#include "fixtures/RoomForTexts.h"
#include "fixtures/WholeClient.h"
#include "session/player/PlayerData.h"

namespace {

const ItemEntityData& Own() { return *PlayerData::Instance().ItemEntities; }

} // namespace

TEST(WholeCrew, RisesAndBoardsATank) {
    WholeClient game;
    game.EnterHall();
    // The first tap on levelUp only shows the next level and the second one asks for it. The pause
    // between them matters, as quick taps after the preview are not taken for a wish to upgrade.
    game.Play(R"(
        tap Garage
        tap "Crew"
        wait cards/70101
        wait 0.5
        picture Crew.png
        tap 70101
        wait CrewInfo
        picture CrewCard.png
        tap levelUp
        wait 0.3
        picture CrewNextLevel.png
        tap levelUp
        wait gone CrewInfo
        wait 2)");
    EXPECT_EQ(Own().GetCrew(70101)->Level(), 5);
    game.Play(R"(
        tap "Garage"
        tap 2000
        wait 1
        picture GarageCrew.png
        tap seat1
        wait CrewInfo
        wait 0.3
        picture GarageCrewOpen.png
        tap others/content/70301
        wait 0.2
        picture GarageCrewBench.png
        tap change
        wait 1
        picture GarageCrewChanged.png
        tap button
        wait upgradeBlock)");
    // The change was made from seat1, so the first crew entry of the tank must now name 70301.
    EXPECT_EQ(Own().GetTank(2000)->PlayerTank()->crews(0).crew_id(), 70301);
}

TEST(WholePaints, AreTriedOnAndWorn) {
    WholeClient game;
    game.EnterHall();
    game.Play(R"(
        tap Garage
        tap 2000
        tap strip/content/0
        wait details
        wait 0.5
        picture GaragePaint.png
        tap putOn
        wait gone details
        wait 0.5
        tap strip/content/2
        wait 0.5
        picture GaragePaintToGet.png)");
    // Only the first paint was put on. Trying on entry 2 without putOn must not change what the
    // tank wears.
    EXPECT_EQ(Own().GetTank(2000)->Decoration(), 0);
}

TEST(WholeCrew, FitsWidePhonesAndShortTexts) {
    // Buttons found by their visible text have to be named in the chosen language here.
    WholeClient game({.language = "zh_CN", .width = 1560});
    game.EnterHall();
    PlayWithRoomForTexts(game, R"(
        tap Garage
        tap "乘员"
        wait cards/70101
        wait 0.5
        picture Crew-wide.png
        tap 72101
        wait CrewInfo
        picture CrewCard-wide.png
        tap close
        tap "车库"
        tap 2000
        wait 1
        tap seat2
        wait CrewInfo
        wait 0.3
        picture GarageCrew-wide.png
        tap button
        wait upgradeBlock
        tap strip/content/1
        wait 1
        picture GaragePaint-wide.png)");
}
