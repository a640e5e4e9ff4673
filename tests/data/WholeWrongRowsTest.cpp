// Rows that are wrong, or newer than the program, cost what they are about and no more.

#include "data/inventory/ItemEntityData.h"
#include "fixtures/WholeClient.h"
#include "localworld/world/NewPlayer.h"
#include "localworld/world/World.h"
#include "session/player/PlayerData.h"

// One run through the hall, garage, shop, season and battle with all the wrong rows in place at
// once. A wait that is not met or a screen that can not be built would show which row costs more
// than its own entry.
TEST(WholeWrongRows, LeaveTheGameWhole) {
    // The statements change the tables before the client uses them: a text that is no JSON, cost
    // lists with a single entry, goods with nothing in them, and a target type put into a task.
    WholeClient game({.sql = R"(
        UPDATE common_string_options SET value = 'no JSON' WHERE keyname = 'model_switch';
        UPDATE item_upgrade_costs SET upgrade_item_count = '[5]', upgrade_cost = '[[3, 10]]' WHERE item_quality = 2;
        UPDATE goods SET items = '[]' WHERE id = 401;
        UPDATE goods SET items = '[[4711, 1]]' WHERE id IN (103, 302, 804);
        UPDATE fixed_chests SET items = '[[3, 500], [4711, 1]]' WHERE id = 8001;
        UPDATE tasks SET target_type = 'NextYear' WHERE task_id = 20303)"});
    // These two rows raise errors that belong to the test, so they are announced before the hall
    // is entered.
    game.ExpectException("option model_switch");
    game.ExpectException("Row 20303 is left out");
    game.EnterHall();
    // The function runs on the server's world, so the player's id is copied into it beforehand.
    game.OnServer([own = PlayerData::OwnId()](LocalWorld::World& world) {
        LocalWorld::Player& player = world.Of(own);
        player.items.GetTank(2000)->Level(99);
        player.items.GetCrew(70101)->Level(99);
        player.data.mutable_equiped_tank()->set_tank_id(2000);
    });
    // The client starts anew to take over the levels and the tank that were set behind its back.
    game.Restart();
    game.EnterHall();
    EXPECT_EQ(PlayerData::Instance().CurrentTankEntity()->Level(), 99);
    EXPECT_NE(game.TextOf("GoldBtn/number"), "");
    game.Play(R"(
        picture WrongRows-Hall.png
        tap Garage
        wait 1
        picture WrongRows-Garage.png
        tap 2000
        wait 1
        picture WrongRows-Tank.png
        tap button
        tap "Crew"
        wait cards/70101
        tap 70101
        wait CrewInfo
        picture WrongRows-Crew.png
        tap 0.694,0.776
        tap home
        tap Shop
        wait tabs/4
        wait 1
        picture WrongRows-Shop.png
        tap tabs/4
        wait 402/cells/ShopAwardIcon
        wait 1
        picture WrongRows-Resources.png)");
    // Goods 401 were emptied above. The script has already waited for 402, so the list is filled
    // and 401 is not just late.
    EXPECT_FALSE(game.Sees("401"));
    game.Play(R"(
        tap home
        tap Season
        wait SeasonAward
        tap "Tasks"
        wait SeasonTask
        wait 0.5
        picture WrongRows-Tasks.png
        tap home
        tap battle
        wait members
        wait 1
        picture WrongRows-Queue.png
        tap panel/button
        tap action
        wait battle)");
}
