// A page that stays open follows what happens meanwhile.

#include "data/config/ConfigManager.h"
#include "fixtures/WholeClient.h"
#include "localworld/world/Residents.h"
#include "localworld/world/Topics.h"
#include "localworld/world/World.h"
#include "session/player/PlayerData.h"
#include "session/player/season/SeasonData.h"

// The result is made on the server after the hall is already open, so the page must change by
// itself. The script does not reopen it.
TEST(OpenPages, ShowTheCupsOfALateResult) {
    WholeClient game;
    game.EnterHall();
    game.Play("wait 1");
    // Read before the server acts, because the new text is judged against it: "100" has to become
    // "110". The text must be a plain number for stoi.
    const std::string before = game.TextOf("own/*/cups");
    game.OnServer([](LocalWorld::World& world) {
        for (auto& [id, player] : world.players) {
            // Residents are skipped, so the report only goes to players who are not the world's
            // own.
            if (LocalWorld::IsResident(id)) continue;
            Pb::PbBattleReport report;
            report.mutable_channel()->set_battle_instance_id(77);
            report.mutable_channel()->set_end_at(LocalWorld::World::Now());
            report.mutable_channel()->set_battle_id(201);
            Pb::PbBattleMember& member = *report.mutable_channel()->add_members();
            member.set_player_id(id);
            member.set_tank_id(player.data.equiped_tank().tank_id());
            report.mutable_personal()->set_result(Pb::Win);
            report.mutable_personal()->mutable_rewards()->set_cups(10);
            LocalWorld::EndBattle(world, player, report);
        }
    });
    // Waited for rather than read at once, since the result has to travel from the server to the
    // page first.
    game.Until([&] { return game.TextOf("own/*/cups") == std::to_string(std::stoi(before) + 10); });
}

TEST(OpenPages, BeginADayWithItsBoardsAndNumbers) {
    WholeClient game;
    game.EnterHall();
    SeasonData& season = *PlayerData::Instance().SeasonData;
    const std::int32_t id = season.seasonData()->season_id(),
                       week = SeasonConfig::GetWeekOfSeason(*season.seasonData());
    const auto done = MakePtr<Pb::PlayerTasks>();
    for (const auto& task : ConfigManager::Instance()->TaskConfigMgr->GetSeasonTasks(id))
        if (task->WeekOfSeason == week && task->DayOfWeek == 6) { // which is today
            Pb::PlayerEventData& data = *done->add_tasks()->mutable_event_data();
            data.set_id(task->Id);
            data.set_current_val(task->Target);
            data.set_status(Pb::finished);
        }
    // Handed over before the page opens, so the count read as yesterday's already takes the
    // finished tasks into account.
    season.OnTaskChanged(done);
    game.Play("tap Season \n wait SeasonAward \n wait 1");
    const auto count = [&] { return game.TextOf("SeasonTask/*/count"); };
    const std::string yesterday = count();
    game.Skip(14h + 1min);
    game.Play("wait 4");
    // The page must agree with the season's data, and it must also have changed. The first check
    // alone would pass if both had stayed at yesterday's number.
    EXPECT_EQ(count(), std::to_string(season.SeasonTaskRedDot()));
    EXPECT_NE(count(), yesterday);

    game.Play("tap home \n tap Rank \n wait 2");
    // Opening the board may have asked for ranks already. With the log empty, the request found
    // below can only come from the time after the skip.
    game.log.Clear();
    game.Skip(24h);
    game.Play("wait 2 \n picture OpenPages-board.png");
    EXPECT_TRUE(game.log.Contains("Rank.GetRank"));
}
