/*
 * Checks what a login, a season change and a claim do to the season record that the player holds.
 * The fixture signs in while season 2 runs, and a test may sign in again with claims of an earlier
 * season. CheckSeasonIsReset or ResetSeason then carries out the change: cups shrink, experience
 * empties and the old season may go to an archive. After that isCurrentSeason chooses whether the
 * same getters and setters work on the running season or on the archived one.
 */
#include "session/player/season/SeasonData.h"

#include "data/inventory/TankEntity.h"
#include "data/records/Constants.h"
#include "foundation/timing/Date.h"
#include "session/player/fixture/SignedIn.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr std::int64_t kWeek = Constants::WeekMillisecond;

// Logged in while season 2 runs, with claims of the season that the text names.
class SeasonDataTest : public SignedIn {
protected:
    SeasonDataTest() { SignInWith(2); }

    // Only the claims take playersSeason, while the running season stays 2: with 1 they belong to
    // the season just before, with 0 to an older one.
    void SignInWith(int playersSeason, const std::string& more = "") {
        // The start lies one millisecond more than two weeks back, so today belongs to week 3 of
        // the season; DailyTasksCountOnTheirDayOnly relies on that.
        SignIn(
            Engine::Format("season_data {{ season {{ season_id: 2 start_at: {0} end_at: {1} }} season_data {{"
                           " season_instance_id: {2} premium_batle_pass: true standard_pass_rewards: [1, 2]"
                           " premium_pass_rewards: 1 }} }}",
                           Now() - 2 * kWeek - 1, Now() + 2 * kWeek, playersSeason) +
            "tasks { tasks { event_data { id: 7 current_val: 5 } } } " + more);
        Own(ItemId::BattlePassExp, 300);
    }
    SeasonData& Season() { return *Player().SeasonData; }
    std::int32_t Experience() { return Player().ItemEntities->GetItemCount(ItemId::BattlePassExp); }

    // A day of -1 ties the task to no weekday. The target of 5 equals the current_val that the
    // tests report.
    static Ptr<SeasonTaskPrototype> Task(std::int32_t id, std::int32_t week, std::int32_t day) {
        const auto task = MakePtr<SeasonTaskPrototype>();
        task->Id = id;
        task->WeekOfSeason = week;
        task->DayOfWeek = day;
        task->Target = 5;
        return task;
    }
};

} // namespace

// The program has just started, and the known season has no date for the next one.
TEST_F(SeasonDataTest, AsksAtOnceWhenThePlayerIsInAnotherSeason) {
    Engine::ManualClock clock;
    const Engine::ClockScope scope(clock);
    // Season 2 runs while the player's info names season 3, and this mismatch makes a renewal due.
    // Taking it uses it up.
    SignInWith(2, "player_data { info { season_id: 3 } }");
    EXPECT_TRUE(Season().TakeRenewal());
    EXPECT_FALSE(Season().TakeRenewal());
}

TEST_F(SeasonDataTest, ChangeAtTheLoginArchivesTheLastSeason) {
    const std::int32_t tank = tables.Tanks()[0]->Id;
    const std::string tanks =
        Engine::Format("tanks {{ tanks {{ id: 1 prototype_id: {0} level: 1 cups: 1300 }} }}", tank);
    SignInWith(1, tanks + " extra_data { growth_rewarded: [1, 25, 9999] }");
    const auto growth = [this](std::int32_t id) { return tables.GetGrowthPrototype(id); };
    // The change leaves 900 of 1300 cups. Growth 1 must need no more than that to keep its mark,
    // growth 25 must need more to lose it; other tables would make the list below wrong.
    ASSERT_LE(growth(1)->Cups, 900);
    ASSERT_GT(growth(25)->Cups, 900);

    Season().CheckSeasonIsReset();
    EXPECT_TRUE(Season().isPopUp);
    EXPECT_EQ(Season().seasonHonorPoint, 150); // of 1300 cups; 900 are left of them
    EXPECT_TRUE(Season().CheckSeasonHonorAwardIsPopUp());
    EXPECT_EQ(Experience(), 0);
    EXPECT_FALSE(Season().IsGetStandardPassRewards(1));
    EXPECT_FALSE(Season().isBuyPremium());
    EXPECT_FALSE(Season().GetPlayerTaskData(7));
    EXPECT_THAT(Player().ExtraData->growth_rewarded(), ElementsAre(1, 9999));

    // From here the getters answer for the archived season 1, where the claims, the premium pass
    // and the 300 experience live on.
    Season().isCurrentSeason = false;
    EXPECT_EQ(Season().SeasonId(), 1);
    EXPECT_TRUE(Season().IsGetStandardPassRewards(2));
    EXPECT_TRUE(Season().isBuyPremium());
    EXPECT_EQ(Season().lastSeason()->battle_exp(), 300);
    // Claimed twice while the archive is chosen, so the mark has to land there and not in the
    // running season.
    Season().SetPassRewardsInfo(false, 3);
    Season().SetPassRewardsInfo(false, 3);
    Season().isCurrentSeason = true;
    EXPECT_FALSE(Season().IsGetStandardPassRewards(3));
}

TEST_F(SeasonDataTest, SameSeasonOnceMoreChangesTheRecordOnly) {
    // The id is that of the season held, so nothing ends: only the record with its refresh_at is
    // replaced.
    Season().ResetSeason(FromText<Pb::Season>("season_id: 2 refresh_at: 99"));
    EXPECT_EQ(Season().RefreshTime(), 99);
    EXPECT_EQ(Experience(), 300);
    EXPECT_TRUE(Season().IsGetStandardPassRewards(2));
    EXPECT_TRUE(Season().isBuyPremium());
    EXPECT_TRUE(Season().GetPlayerTaskData(7));
    EXPECT_FALSE(Season().lastSeason());
}

TEST_F(SeasonDataTest, SeasonMayBeginWithoutAnyBefore) {
    SignIn("");
    EXPECT_EQ(Season().SeasonRedDot() + Season().SeasonLevel() + Season().MaxWeek() + Season().SeasonId(), 0);
    EXPECT_FALSE(Season().IsCanEnterSeason() || Season().isMaxLevel());
    EXPECT_EQ(Season().RefreshTime(), 0);
    Season().ResetSeason(FromText<Pb::Season>("season_id: 2"));
    EXPECT_EQ(Season().SeasonId(), 2);
    EXPECT_FALSE(Season().lastSeason());
}

TEST_F(SeasonDataTest, LoginThatNamesNoSeasonTakesNothing) {
    SignIn("season_data { season_data { season_instance_id: 2 standard_pass_rewards: 1 } }"
           "tanks { tanks { prototype_id: 2000 level: 1 cups: 1300 } }");
    Own(ItemId::BattlePassExp, 300);
    // The login named the season of the claims but not the one that runs. Without both there is
    // nothing to compare, so experience and cups are left alone.
    Season().CheckSeasonIsReset();
    EXPECT_FALSE(Season().seasonData());
    EXPECT_TRUE(stage.log.Contains("doesn't tell which season"));
    Season().ResetSeason(FromText<Pb::Season>("season_id: 2")); // the hall has asked for it
    EXPECT_EQ(Experience(), 300);
    EXPECT_EQ(Player().ItemEntities->GetTank(2000)->Cups(), 1300);
    EXPECT_TRUE(Season().IsGetStandardPassRewards(1));
}

TEST_F(SeasonDataTest, OldSeasonsAreNotArchivedButTheServersArchiveCounts) {
    SignInWith(0, "tanks { tanks { prototype_id: 2000 level: 1 cups: 1300 } }"); // two seasons ago
    Season().CheckSeasonIsReset();
    EXPECT_EQ(Season().seasonHonorPoint, 150) << "the top bar counts to it when he has seen it";
    // A season older than the last one still ends with honour counted and experience emptied; it
    // just leaves no archive.
    EXPECT_EQ(Experience(), 0);
    EXPECT_FALSE(Season().lastSeason());
    Season().ResetSeason(FromText<Pb::Season>("season_id: 9")); // what counts is the season that was held
    EXPECT_EQ(Season().lastSeason()->season_instance_id(), 2);
    EventLog events({"OnRequestSeasonSuccess"});
    // An answer without season_data raises no event. The next one, for season 8, becomes the
    // archive.
    Season().RecovedLastSeasonData(FromText<Pb::PbSeasonArchive>(""));
    EXPECT_THAT(events.Take(), IsEmpty());
    Season().RecovedLastSeasonData(
        FromText<Pb::PbSeasonArchive>("season_data { season_instance_id: 8 standard_pass_rewards: 4 }"));
    EXPECT_EQ(events.Take().size(), 1u);
    Season().isCurrentSeason = false;
    EXPECT_TRUE(Season().IsGetStandardPassRewards(4));
}

TEST_F(SeasonDataTest, PassCountsWhatWaitsUpToTheLevel) {
    const Ptr<BattlePassPrototype> pass = tables.SeasonConfigMgr->GetBattlePassPrototype(2);
    const std::int32_t level = Season().SeasonLevel();
    std::int32_t waiting = 0;
    // The login has claimed standard rewards 1 and 2 and premium reward 1. At level 3, with
    // rewards in every row, 1 standard and 2 premium ones wait, which makes 3.
    for (const BattlePassLevel& row : pass->Levels)
        if (row.Level <= level)
            waiting += (row.Level > 2 && !row.NormalRewards.empty()) +
                       (row.Level > 1 && !row.PremiumRewards.empty());
    ASSERT_GE(level, 2);
    EXPECT_EQ(Season().GetCurrentSeasonRedDot(), waiting);
    for (std::int32_t i = 1; i <= level; ++i) {
        Season().SetPassRewardsInfo(false, i);
        Season().SetPassRewardsInfo(true, i);
    }
    EXPECT_EQ(Season().GetCurrentSeasonRedDot(), 0);
}

TEST_F(SeasonDataTest, MarksOfTaskCountsAreBits) {
    constexpr std::int32_t kSeason = 1, kWeekly = 3;
    // Index n sets bit n - 1: index 1 gives 1 and index 3 gives 4, together 5. Week 2 has a record
    // of its own.
    Season().GetExtraAwardSuccess(1, 1, kWeekly);
    Season().GetExtraAwardSuccess(1, 3, kWeekly);
    Season().GetExtraAwardSuccess(2, 2, kWeekly);
    EXPECT_EQ(Season().GetSeasonTaskRewarded(1, kWeekly)->rewarded_indexs(), 5);
    EXPECT_TRUE(Season().IsGetExtraAward(1, 3, kWeekly));
    EXPECT_FALSE(Season().IsGetExtraAward(2, 3, kWeekly));
    // The second argument here is a whole mask, not an index: 5 is stored, and index 2 then adds
    // the value 2 to make 7.
    Season().SetExtraAwardSuccess(0, 5, kSeason);
    Season().GetExtraAwardSuccess(4, 2, kSeason); // the season has one mark, whatever week is named
    EXPECT_EQ(Season().GetSeasonTaskRewarded(0, kSeason)->rewarded_indexs(), 7);
}

TEST_F(SeasonDataTest, DailyTasksCountOnTheirDayOnly) {
    const auto today = static_cast<std::int32_t>(Date::LocalNow().GetDayOfWeek());
    // Task 2 belongs to a day of a past week, task 5 to another day of this week and task 6 to a
    // week still to come. The remainder lets day 6 be followed by 0.
    const SeasonData::TaskPrototypes tasks = {Task(1, 1, -1),    Task(2, 2, today),           Task(3, 3, -1),
                                              Task(4, 3, today), Task(5, 3, (today + 1) % 7), Task(6, 4, -1)};
    const auto changed = MakePtr<Pb::PlayerTasks>();
    for (std::int32_t id = 1; id <= 6; ++id) {
        Pb::PlayerEventData& event = *changed->add_tasks()->mutable_event_data();
        event.set_id(id);
        event.set_current_val(5);
        event.set_status(Pb::finished);
    }
    Season().OnTaskChanged(changed);
    EXPECT_EQ(Season().GetDailyWeekExtraAward({}, tasks), 3); // 1, 3 and 4

    const auto reward = MakePtr<SeasonWeekTaskReward>();
    reward->Week = 3;
    reward->RewardIndex = 1;
    reward->TaskCount = 3;           // counts the task of another day, too
    Season().SetSeasonTaskStatue(3); // claimed: waits no more, but was done
    // Tasks 1 and 4 still wait, and so does the reward: 3, 4 and 5 are done in week 3, which meets
    // its count of 3.
    EXPECT_EQ(Season().GetDailyWeekExtraAward({reward}, tasks), 3);
    Season().GetExtraAwardSuccess(3, 1, 3);
    EXPECT_EQ(Season().GetDailyWeekExtraAward({reward}, tasks), 2);
}
