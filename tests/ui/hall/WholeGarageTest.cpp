/*
 * Plays the garage in the whole client: a tank is looked at, upgraded, equipped and sent to
 * battle, and its ranking board is opened. Scripts move through the pages, and between them the
 * tests read the model stage, the shown power or the player's data. Where the exact moment and
 * place of a tap matter, the hand taps at screen positions instead of by name.
 */
#include "engine/ui/Rectangle.h"
#include "fixtures/Hand.h"
#include "fixtures/RoomForTexts.h"
#include "fixtures/WholeClient.h"
#include "session/player/PlayerData.h"
#include "ui/tanks/TankModelStage.h"

using Client::UI::TankModelStage;

TEST(WholeGarage, ATankIsLookedAtMadeBetterAndEquipped) {
    WholeClient game;
    game.EnterHall();
    game.Play(R"(
        tap Garage
        wait 1
        picture Garage.png
        tap sort
        tap sort
        tap 2000
        wait 1
        picture GarageInfo.png)");
    // The page alone could show the right figures beside the wrong model, so the stage is asked
    // which tank it holds.
    EXPECT_EQ(TankModelStage::Instance->CurrentTankId(), 2000);
    const std::string power = game.TextOf("power");
    game.Play(R"(
        tap groups/0
        wait "DPM"
        tap groups/1
        wait 0.5
        picture GarageTip.png
        tap groups/2
        tap skill1
        wait 0.5
        picture GarageSkill.png
        tap looks/row/2
        wait lockTip
        picture GarageLook.png
        tap button
        wait gone lockTip
        tap fullScreen
        wait gone groups
        wait 0.5
        tap 0.5,0.5
        wait groups
        tap upgrade
        wait levelUp
        wait 0.5
        picture GarageLevelUp.png
        tap levelUp/panel/upgrade
        wait gone levelUp
        wait "Upgrade to level 14"
        wait 0.2
        picture GarageUpgraded.png)");
    game.Play("wait 2\npicture GarageHigher.png");
    // Compared as numbers, because as texts "1010" would come before "980".
    EXPECT_GT(std::stoi(game.TextOf("power")), std::stoi(power));

    game.Play(R"(
        tap button
        tap 2101
        wait 1
        tap battle
        wait gone GarageInfo)");
    // The battle button has to equip the tank as well as close the page, so the player's data is
    // checked and not the screen.
    EXPECT_EQ(PlayerData::Instance().CurrentTankId(), 2101);
}

// The hall's button for a battle comes up below the one that has equipped the tank.
TEST(WholeGarage, ATankThatWasChosenFightsAtTheNextTap) {
    WholeClient game;
    game.EnterHall();
    game.Play("tap Garage \n tap 2101 \n wait GarageInfo/*/battle \n wait 1");
    // Measured while the garage's button still exists. Both taps use this one place, and the
    // second must meet the hall's button there.
    const auto place = Engine::Rectangle::Need(*game.Find("GarageInfo/*/battle")).ScreenArea().Center();
    TapByHand(game.World(), place, 10, 0);
    // The second tap must wait for the hall's button, otherwise it would fall on the page that is
    // closing.
    game.Until([&] { return game.Sees("Main/battle"); });
    // Half a second after the first by the hand's times, so the two taps at one place are far
    // enough apart to count separately.
    TapByHand(game.World(), place, 10.5, 0);
    game.Play("wait waiting");
}

TEST(WholeGarage, APlaceLeadsToItsBoardThoughABeginnerIsNotOfferedThat) {
    WholeClient game;
    game.EnterHall();
    // Few cups make the player a beginner in the client's data. They are set before the garage
    // opens.
    PlayerData::Instance().Info()->set_cups(100);
    game.Play("tap Garage \n tap 2000 \n tap placeGround \n wait tankOfAll/list within 3 \n wait 1 \n "
              "picture GaragePlace.png");
    game.Play("tap tankWho/friends \n wait 1 \n tap tankWho/all \n wait tankOfAll/list");
}

TEST(WholeGarage, FitsWidePhonesAndShortTexts) {
    WholeClient game({.language = "zh_CN", .width = 1560});
    game.EnterHall();
    PlayWithRoomForTexts(game, R"(
        tap Garage
        wait 1
        picture Garage-wide.png
        drag content by 0,0.6
        tap 2303
        wait 1
        picture GarageInfo-wide.png
        tap button
        tap 2000
        wait 1
        tap upgrade
        wait 1
        picture GarageLevelUp-wide.png)");
}
