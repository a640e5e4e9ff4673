/*
 * Plays through what a player gains in a season: pass levels, tasks, activities, boards and
 * statistics. Requests go through a guest as a client's would, while items, events and finished
 * battles are put straight into the world. Player 1 has entered before each test begins, and later
 * days are reached by moving the clock. Prices, ids and rewards written out here must agree with
 * the game's tables.
 */
#include "localworld/world/Progress.h"

#include <algorithm>

#include "data/records/ErrorCode.h"
#include "foundation/util/Protobuf.h"
#include "foundation/util/Util.h"
#include "localworld/fixture/WorldTest.h"
#include "localworld/world/Residents.h"
#include "localworld/world/Topics.h"
#include "proto/rank.pb.h"
#include "proto/system.pb.h"

using testing::ElementsAre;
using namespace std::chrono_literals;

namespace {

class ProgressTest : public WorldTest {
protected:
    std::unique_ptr<Guest> ann = Enter(1);

    std::uint16_t TakePassReward(std::int32_t level, bool premium) {
        return ann->ErrorOf("Season.ReceiveBattlePassReward",
                            Make<Pb::BattlePassRewardRequest>([&](auto& request) {
                                request.set_season_id(2);
                                request.set_level(level);
                                request.set_premium_batle_pass(premium);
                            }));
    }
    // Reports a battle that has just ended, with player 1 in tank 2000 as its one member. A win
    // brings 10 cups and any other result takes 5, which the sums on the boards below rest on.
    // Each report gets a new id, so two can't pass for the same battle.
    void Fight(std::int32_t battle, Pb::BattleResult result, std::int32_t rank = 0, std::int64_t best = 0) {
        Pb::PbBattleReport report;
        Pb::PbChannel& channel = *report.mutable_channel();
        channel.set_battle_instance_id(++lastBattle);
        channel.set_end_at(clock.UtcMilliseconds());
        channel.set_battle_id(battle);
        channel.set_mvp_player_id(best);
        Pb::PbBattleMember& member = *channel.add_members();
        member.set_player_id(1);
        member.set_tank_id(2000);
        report.mutable_personal()->set_result(result);
        report.mutable_personal()->set_rank(rank);
        report.mutable_personal()->mutable_rewards()->set_cups(result == Pb::Win ? 10 : -5);
        With(1, [&](auto& player) { LocalWorld::EndBattle(services.world, player, report); });
    }

    std::int64_t lastBattle = 0;
};

} // namespace

// Without experience the pass stands at level 1, so level 3 is refused at first. A level takes
// 100: 95 and two bought levels make 295, which is level 3. The levels cost 2 * 60 = 120 credits,
// leaving 880, and the premium pass costs 300 more, leaving 580.
TEST_F(ProgressTest, ThePassRewardsEachLevelOnce) {
    Stock(1, ItemId::Credits, 1000);
    EXPECT_EQ(TakePassReward(3, false), ErrorCode::ErrBattlePassLevelLow);
    Stock(1, ItemId::BattlePassExp, 95);
    const auto levels = Make<Pb::BuyBattlePassLevelRequest>([](auto& request) { request.set_level(2); });
    EXPECT_EQ(ann->ErrorOf("Season.BuyBattlePassLevel", levels), 0); // 60 credits a level
    EXPECT_EQ(CountOf(1, ItemId::Credits), 880);
    EXPECT_EQ(CountOf(1, ItemId::BattlePassExp), 295) << "with what he had towards the next level";
    EXPECT_EQ(TakePassReward(3, false), 0);
    EXPECT_EQ(TakePassReward(3, false), ErrorCode::ErrAlreadyRewarded);
    EXPECT_EQ(TakePassReward(3, true), ErrorCode::ErrNotHasPremiumBattlePass);
    EXPECT_EQ(ann->ErrorOf("Season.BuyPremiumBattlePass"), 0);
    EXPECT_EQ(CountOf(1, ItemId::Credits), 580);
    // Takes whatever is still open. Standard level 3 was claimed above and level 2 has no standard
    // reward, so 1 is left; nothing of the premium track was claimed yet, so all three levels
    // come.
    const auto rest = ann->Ask<Pb::SeasonOneClickPassResponse>("Season.OneClickBattlePass", Int32(2));
    EXPECT_THAT(rest->standard_rewards(), ElementsAre(1));
    EXPECT_THAT(rest->premium_rewards(), ElementsAre(1, 2, 3));
}

TEST_F(ProgressTest, TheWholePassComesOnOneCardForEachKind) {
    Stock(1, ItemId::Credits, 10'000);
    EXPECT_EQ(ann->ErrorOf("Season.BuyPremiumBattlePass"), 0);
    const auto levels = Make<Pb::BuyBattlePassLevelRequest>([](auto& request) { request.set_level(29); });
    EXPECT_EQ(ann->ErrorOf("Season.BuyBattlePassLevel", levels), 0);
    std::int32_t medals = 0;
    for (std::int32_t level = 1; level <= 30; ++level)
        for (const bool premium : {false, true})
            for (const Pb::PlayerItem& item :
                 BaseConfigManager::Instance()->SeasonConfigMgr->GetBattlePassRewards(2, level, premium))
                if (item.id() == ItemId::Tokens) medals += item.value();
    const auto all = ann->Ask<Pb::SeasonOneClickPassResponse>("Season.OneClickBattlePass", Int32(2));
    // Keeps the amount of each token card instead of a sum, so tokens split over two cards fail
    // the check below even if they add up to the right number.
    std::vector<std::int32_t> shown;
    for (const Pb::ShowItem& card : all->show_items().items())
        if (card.item_id() == ItemId::Tokens)
            shown.push_back(Protobuf::Deserialize<Pb::ReplaceItem>(card.data())->dest_items(0).value());
    EXPECT_THAT(shown, ElementsAre(medals));
}

// The pass costs 300 and 29 levels at 60 cost 1740, so 7960 of the 10,000 credits remain before
// the rewards. Those may bring credits back, directly or through the shop, but the end must stay
// below 9000.
TEST_F(ProgressTest, TheWholePassCostsMoreThanItBringsBack) {
    constexpr std::int32_t kPrice = 10'000, kTwoHundredCredits = 502;
    Stock(1, ItemId::Credits, kPrice);
    Stock(1, ItemId::Diamonds, 0);
    EXPECT_EQ(ann->ErrorOf("Season.BuyPremiumBattlePass"), 0);
    const auto levels = Make<Pb::BuyBattlePassLevelRequest>([](auto& request) { request.set_level(29); });
    EXPECT_EQ(ann->ErrorOf("Season.BuyBattlePassLevel", levels), 0);
    EXPECT_EQ(ann->ErrorOf("Season.OneClickBattlePass", Int32(2)), 0);
    const auto change = Make<Pb::BuyGoodRequest>([](auto& request) {
        request.set_good_id(kTwoHundredCredits);
        request.set_count(1);
    });
    // The request in the condition does the work: it buys until the shop refuses, so the loop ends
    // with the first error.
    while (ann->ErrorOf("Player.BuyGood", change) == 0) {
    }
    EXPECT_LT(CountOf(1, ItemId::Credits), kPrice * 9 / 10);
}

TEST_F(ProgressTest, ATaskCountsAndRewardsOnce) {
    constexpr std::int32_t kFiveChests = 20305; // in the third week
    // Returns the task's value as the push tells it, or 0 if the push doesn't hold the task.
    // Earlier pushes are dropped first, so the value belongs to this count and not to the one
    // before.
    const auto open = [&](std::int32_t chests) {
        ann->ForgetPushes();
        With(1, [&](auto& player) {
            LocalWorld::Count(services.world, player, {.type = EventTriggerType::OpenChest, .value = chests});
        });
        const auto changed = ann->Pushed<Pb::PlayerTasks>("Task.TaskChanged");
        for (const Pb::PlayerTask& task : changed->tasks())
            if (task.event_data().id() == kFiveChests) return task.event_data().current_val();
        return 0;
    };
    EXPECT_EQ(open(4), 4);
    EXPECT_EQ(ann->ErrorOf("Task.ReceiveTaskReward", Int32(kFiveChests)), ErrorCode::ErrTaskNotFinished);
    // 4 + 4 would be 8, but the count stops at the 5 that the task asks for.
    EXPECT_EQ(open(4), 5);
    EXPECT_EQ(ann->ErrorOf("Task.ReceiveTaskReward", Int32(kFiveChests)), 0);
    EXPECT_EQ(CountOf(1, ItemId::BattlePassExp), 40);
    EXPECT_EQ(ann->ErrorOf("Task.ReceiveTaskReward", Int32(kFiveChests)), ErrorCode::ErrTaskRewarded);
}

// Tries four times around each task's day: 23:59 of the day before, 0:00, 23:59 and the next 0:00.
// The event may give the player the task at the middle two and at neither of the others.
TEST_F(ProgressTest, ADaysTaskIsOpenFromMidnightToMidnightOfThisMachine) {
    constexpr std::int64_t kMinute = 60'000, kDay = 1440 * kMinute, kSeason = 1'797'811'200'000;
    const struct {
        // The day counts from 0, so 15 is the Tuesday of the third week, 20 its Sunday and 21 the
        // Monday after.
        std::int32_t task, day; // of the season, whose first is a Monday
        LocalWorld::Event event;
    } tasks[] = {
        {20313, 15, {.type = EventTriggerType::BattleResult, .what = BattleModeId::Base}},
        {20311, 20, {.type = EventTriggerType::BattleResult, .what = BattleModeId::Survival}},
        {20412, 21, {.type = EventTriggerType::BattleResult, .what = BattleModeId::Hunt, .kind = 1}}};
    // Raised before each use, so the first is player 2. Every check needs a new player, since one
    // who got the task at an earlier time could still hold it.
    std::int64_t player = 1;
    for (const int zone : {0, 8, -5}) {
        clock.SetZone(zone * 60);
        // Built anew after the zone is set, so the services start up in the zone of this round.
        started.emplace(ClientProtocol(), resources.Path());
        EXPECT_EQ(Enter(1)->Ask<Pb::TimestampResponse>("System.Timestamp")->time().utc_offset(), zone);
        for (const auto& each : tasks)
            for (const std::int64_t time : {-kMinute, 0 * kMinute, kDay - kMinute, kDay}) {
                // Local midnight in UTC is the day's start less the zone's offset. In zone 8 day
                // 15 begins 480 minutes early, at 16:00 UTC of the day before; in zone -5 it
                // begins at 5:00 UTC.
                services.world.service.Run(
                    [&] { clock.SetUtc(kSeason + each.day * kDay + time - zone * 60 * kMinute); });
                With(++player, [&](LocalWorld::Player& who) {
                    LocalWorld::Count(services.world, who, each.event);
                    const bool counts =
                        std::ranges::any_of(who.tasks.tasks(), [&](const Pb::PlayerTask& held) {
                            return held.event_data().id() == each.task;
                        });
                    EXPECT_EQ(counts, time >= 0 && time < kDay) << each.task << " " << time << " " << zone;
                });
            }
    }
}

// Sixty days lead from season 2 into season 3. The pass starts again at 0, its 300 experience
// moves to the last season's data, and 1000 cups become 750 both for the player and on his
// equipped tank.
TEST_F(ProgressTest, ANewSeasonPutsTheOldOneAside) {
    Stock(1, ItemId::BattlePassExp, 300);
    With(1, [](auto& player) { player.items.GetTank(2000)->Cups(1000); });
    Wait(24h * 60);
    EXPECT_EQ(ann->Ask<Pb::GetSeasonResponse>("Season.GetSeason")->season().season_id(), 3);
    EXPECT_EQ(CountOf(1, ItemId::BattlePassExp), 0);
    const auto last = ann->Ask<Pb::ReadyResponse>("Player.Ready")->last_season().season_data();
    EXPECT_EQ(last.season_instance_id(), 2);
    // At 100 a level this is level 4. The claim at the end still brings just 1 and 3, because the
    // standard track has nothing at 2 and 4.
    EXPECT_EQ(last.battle_exp(), 300);
    With(1, [](auto& player) {
        EXPECT_EQ(player.Info().cups(), 750);
        EXPECT_EQ(player.data.equiped_tank().cups(), 750) << "as his team sees it";
    });
    // What was earned can still be fetched.
    EXPECT_THAT(
        ann->Ask<Pb::SeasonOneClickPassResponse>("Season.OneClickBattlePass", Int32(2))->standard_rewards(),
        ElementsAre(1, 3));
}

// Clients put the old season aside from what they learn at the login.
TEST_F(ProgressTest, ALoginBehindASeasonStillTellsOfIt) {
    Stock(1, ItemId::BattlePassExp, 300);
    With(1, [](auto& player) { player.items.GetTank(2000)->Cups(1000); });
    const std::int32_t honour = CountOf(1, ItemId::HonorPoint);
    Wait(24h * 60);
    ann = Enter(1);
    // The reply names season 3 and carries the data of season 2, but shows the tank with its old
    // 1000 cups. The lowered 750 is read from the world at the end of the test.
    const auto login = ann->Ask<Pb::LoginResponse>("Player.Login", MakePtr<Pb::LoginRequest>());
    EXPECT_EQ(login->season_data().season().season_id(), 3);
    EXPECT_EQ(login->season_data().season_data().season_instance_id(), 2);
    EXPECT_EQ(login->tanks().tanks(0).cups(), 1000);
    // Drops what came before, so the pushes read next date from after the login reply: 110 more
    // honour points and tasks that belong to season 3.
    ann->ForgetPushes();
    ann->Send("Player.GetSocialData");
    EXPECT_EQ(ann->Pushed<Pb::ItemChanged>("Player.ItemChanged")->items(0).item().count(), honour + 110);
    EXPECT_EQ(ann->Pushed<Pb::PlayerTasks>("Task.TaskChanged")->tasks(0).season_id(), 3)
        << "the login counts";
    With(1, [](auto& player) {
        EXPECT_EQ(player.season.season_instance_id(), 3);
        EXPECT_EQ(player.Info().cups(), 750);
    });
}

TEST_F(ProgressTest, EachDayOfASignInRewardsOnce) {
    const auto config = ann->Ask<Pb::PbActivityConfigResponse>("Activity.GetActivityConfig");
    EXPECT_GT(
        Protobuf::Deserialize<Pb::PbActivityConfig>(Util::DecompressBytes(config->config()))->acts_size(), 0);
    const auto again = ann->Ask<Pb::PbActivityConfigResponse>(
        "Activity.GetActivityConfig",
        Make<Pb::PbActivityConfigRequest>([&](auto& request) { request.set_version(config->version()); }));
    EXPECT_FALSE(again->has_config());

    const auto day = [](std::int32_t number) {
        return Make<Pb::ReceiveActivityRewardRequest>([&](auto& request) {
            request.set_activity_id(2);
            request.set_activity_sub_id(200 + number);
        });
    };
    EXPECT_EQ(ann->ErrorOf("Activity.ReceiveActivityReward", day(1)), 0);
    // A day claimed twice and a day that hasn't come yet give the same error, so a client can't
    // tell them apart by it.
    EXPECT_EQ(ann->ErrorOf("Activity.ReceiveActivityReward", day(1)), ErrorCode::ErrActivityNotFinished);
    EXPECT_EQ(ann->ErrorOf("Activity.ReceiveActivityReward", day(2)), ErrorCode::ErrActivityNotFinished);
    Wait(24h);
    ann = Enter(1);
    EXPECT_EQ(ann->ErrorOf("Activity.ReceiveActivityReward", day(2)), 0);
}

TEST_F(ProgressTest, TheGrandRewardIsForAllGifts) {
    const auto claim = [&](std::int32_t gift) {
        return ann->ErrorOf("Activity.ReceiveActivityReward",
                            Make<Pb::ReceiveActivityRewardRequest>([&](auto& request) {
                                request.set_activity_id(5);
                                request.set_activity_sub_id(gift);
                            }));
    };
    With(1, [&](auto& player) {
        LocalWorld::Count(services.world, player, {.type = EventTriggerType::LoginEvent, .value = 5});
    });
    // Tries the grand reward 507 before each gift, with 0 to 5 of them claimed, and expects a
    // refusal all six times. It opens after the sixth gift and then pays once.
    for (std::int32_t gift = 501; gift <= 506; ++gift) {
        EXPECT_EQ(claim(507), ErrorCode::ErrActivityNotFinished) << gift;
        EXPECT_EQ(claim(gift), 0) << gift;
    }
    EXPECT_EQ(claim(507), 0);
    EXPECT_EQ(claim(507), ErrorCode::ErrActivityNotFinished);
}

TEST_F(ProgressTest, BoardsRankTheBestFirst) {
    const auto bob = Enter(2);
    const auto cyd = Enter(3);
    for (const auto& [id, cups] : {std::pair(1, 20), std::pair(2, 9000), std::pair(3, 0)})
        With(id, [&](auto& player) {
            player.Info().set_cups(cups);
            player.items.GetTank(2000)->Cups(cups);
        });
    const auto& boards = *BaseConfigManager::Instance()->RankConfigMgr;
    const auto ask = [&](Guest& guest, Pb::RankDataType data, Pb::RankObjectType among) {
        return guest.Ask<Pb::RankResponse>("Rank.GetRank", Make<Pb::RankRequest>([&](auto& request) {
                                               request.set_rank_id(
                                                   boards.GetRankId(data, among, Pb::SeasonType));
                                               // The params are the season and the tank; the ids
                                               // are the players whom a friends' board compares,
                                               // here Ann alone, hence its single row.
                                               request.add_params(2);
                                               request.add_params(2000);
                                               request.add_ids(1);
                                           }));
    };
    const auto all = ask(*ann, Pb::PlayerCups, Pb::GlobalType);
    // Cyd has 0 cups and isn't listed, so two players and the residents remain. Ann's 20 cups put
    // her last, behind every resident.
    ASSERT_EQ(all->r_datas_size(), 2 + LocalWorld::residentCount);
    EXPECT_EQ(all->r_datas().rbegin()->id(), 1);
    EXPECT_EQ(all->r_datas(0).id(), 2);
    EXPECT_TRUE(all->r_infos().is_partake());
    EXPECT_EQ(all->r_infos().score(), 20);
    EXPECT_FALSE(ask(*cyd, Pb::PlayerCups, Pb::GlobalType)->r_infos().is_partake());
    EXPECT_EQ(ask(*ann, Pb::TankCups, Pb::FirendType)->r_datas_size(), 1);
}

TEST_F(ProgressTest, TheBoardsOfADayAndAWeekCountEveryBattle) {
    const auto won = [&](Pb::RankRefreshType period) {
        const std::int32_t board =
            BaseConfigManager::Instance()->RankConfigMgr->GetRankId(Pb::PlayerCups, Pb::GlobalType, period);
        return ann
            ->Ask<Pb::RankResponse>("Rank.GetRank",
                                    Make<Pb::RankRequest>([&](auto& request) { request.set_rank_id(board); }))
            ->r_infos()
            .score();
    };
    // 40 wins at 10 cups make 400. A board that added up the kept reports would show less.
    for (int i = 0; i < 40; ++i) // more than the reports that are kept
        Fight(201, Pb::Win);
    EXPECT_EQ(won(Pb::DayType), 400);
    Wait(24h);
    Fight(201, Pb::Win);
    Fight(201, Pb::Lose);
    // The new day holds 10 - 5 = 5, while the week still has the day before: 400 + 5 = 405.
    EXPECT_EQ(won(Pb::DayType), 5);
    EXPECT_EQ(won(Pb::WeekType), 405);
    Wait(7 * 24h);
    EXPECT_EQ(won(Pb::WeekType), 0);
}

TEST_F(ProgressTest, TheCardKeepsFirstPlacesAndTheHardestBoss) {
    // Returns a copy, because the reply ends with the call. The result of the search is
    // dereferenced as it is, so the mode must be one that the reply holds.
    const auto results = [&](std::int32_t mode) {
        const auto all = ann->Ask<Pb::PlayerStatistics>("Player.GetPlayersStatistics");
        return *std::ranges::find(all->mode_battle_data(), mode, &Pb::PbModeBattleData::mode_id);
    };
    // First places are counted by rank: being named as the best in second place leaves mvp at 0,
    // and a first place without that mention raises it to 1.
    Fight(301, Pb::Win, 2, 1); // with the most kills
    EXPECT_EQ(results(BattleModeId::SurvivalSolo).mvp(), 0);
    Fight(301, Pb::Win, 1);
    EXPECT_EQ(results(BattleModeId::SurvivalSolo).mvp(), 1);

    // Each row is a battle, its result and the boss expected afterwards. The highest id that was
    // won stays: the loss at 603 changes nothing, 602 replaces 601, and the later win at 600
    // doesn't lower it.
    for (const auto& [battle, result, hardest] :
         {std::tuple(601, Pb::Win, 601), {603, Pb::Lose, 601}, {602, Pb::Win, 602}, {600, Pb::Win, 602}}) {
        Fight(battle, result);
        EXPECT_EQ(results(BattleModeId::Boss).battle_id(), hardest);
    }
}

// Their page says that the tasks wait until they are done.
TEST_F(ProgressTest, TasksOfTheTrainingCampStayOpen) {
    const auto counted = [&](std::int32_t task) {
        std::int32_t value = 0;
        With(1, [&](auto& player) {
            for (const Pb::PlayerActivity& held : player.activities.activitys())
                if (held.activity_sub_id() == task) value = held.event_data().current_val();
        });
        return value;
    };
    // Makes it the second day. Task 301 of day 1 still counts the win, while 306 of day 3 hasn't
    // begun and stays at 0.
    Wait(24h);
    Fight(201, Pb::Win);
    EXPECT_EQ(counted(301), 1) << "of the first day";
    EXPECT_EQ(counted(306), 0) << "of the third";
}
