// The season's pass and its tasks.

#include <algorithm>

#include "localworld/world/Calendar.h"
#include "localworld/world/Deal.h"
#include "localworld/world/Progress.h"
#include "localworld/world/Topics.h"
#include "proto/season.pb.h"

namespace LocalWorld {

namespace {

// Pays out the rewards of the season's pass and tasks, and sells the premium pass and levels. What
// was fetched is kept in the player's season record: a list of levels for each of the two passes,
// and a bit mask for each kind of task, by week where the tasks are weekly; a task's own reward is
// marked in its status. The Take functions check and mark, and what they return still has to be
// given through a Deal. Single and one-click commands share them, so a reward fetched one way
// can't be fetched again the other way.
const SeasonConfig& Seasons() { return *BaseConfigManager::Instance()->SeasonConfigMgr; }

// His data of the present season, or of the last one, whose rewards can still be fetched.
Pb::PlayerSeasonData& DataOf(Player& player, std::int32_t seasonId) {
    // A record that was never filled has season id 0, so without this check a request for season 0
    // would match it.
    if (seasonId <= 0) throw Refusal{ErrorCode::ErrInvalidSeasonId};
    if (player.season.season_instance_id() == seasonId) return player.season;
    if (player.lastSeason.season_instance_id() == seasonId) return player.lastSeason;
    throw Refusal{ErrorCode::ErrInvalidSeasonId};
}

// Only the present pass is sold; a client may still show the last one.
Pb::PlayerSeasonData& PassOnSale(Player& player) {
    // The calendar decides, not the record: when a new season has begun but his record is still in
    // the old one, the sale is refused.
    const std::int32_t season = CurrentSeason().season_id();
    if (player.season.season_instance_id() != season) throw Refusal{ErrorCode::ErrInvalidSeasonId};
    return DataOf(player, season);
}

// Experience of the present season lies among his items, that of the last one in its record. The
// address tells which applies, so data must be the reference that DataOf returns; a copy of
// player.season would be taken for the last season.
std::int32_t LevelOf(const Player& player, const Pb::PlayerSeasonData& data) {
    return Seasons().GetSeasonPassLevel(
        &data == &player.season ? player.items.GetItemCount(ItemId::BattlePassExp) : data.battle_exp());
}

// The rewards of the level, marked as fetched. Empty when it has none, or when they were fetched before.
ItemList TakePassReward(Pb::PlayerSeasonData& data, std::int32_t level, bool isPremium) {
    // Each pass has its own list, so fetching level 3 of the standard pass leaves level 3 of the
    // premium pass open.
    auto& taken = *(isPremium ? data.mutable_premium_pass_rewards() : data.mutable_standard_pass_rewards());
    if (std::ranges::find(taken, level) != taken.end()) return {};
    ItemList rewards = Seasons().GetBattlePassRewards(data.season_instance_id(), level, isPremium);
    // A level without rewards stays unmarked. A marked one counts as fetched from here on, so the
    // caller must give what is returned.
    if (!rewards.empty()) taken.Add(level);
    return rewards;
}

Reply GetSeason(World& world, Player& player) {
    // Comes before the answer, because the commands of this season work on player.season.
    BeginSeason(world, player);
    return Make<Pb::GetSeasonResponse>([](auto& response) { *response.mutable_season() = CurrentSeason(); });
}

Reply ReceiveBattlePassReward(World& world, Player& player, const Pb::BattlePassRewardRequest& request) {
    Pb::PlayerSeasonData& data = DataOf(player, request.season_id());
    if (request.premium_batle_pass() && !data.premium_batle_pass())
        throw Refusal{ErrorCode::ErrNotHasPremiumBattlePass};
    // LevelOf fits the season that was asked for, so rewards of the last season are measured by
    // the experience saved with it.
    if (request.level() < 1 || request.level() > LevelOf(player, data))
        throw Refusal{ErrorCode::ErrBattlePassLevelLow};
    // An empty list has two causes, so a level that has no reward is also answered with
    // ErrAlreadyRewarded.
    const ItemList rewards = TakePassReward(data, request.level(), request.premium_batle_pass());
    if (rewards.empty()) throw Refusal{ErrorCode::ErrAlreadyRewarded};
    Deal deal(world, player, Pb::BattlePassRewards);
    deal.Give(rewards);
    return deal.Done<Pb::BattlePassRewardResponse>();
}

Reply OneClickBattlePass(World& world, Player& player, const Pb::PbInt32& request) {
    Pb::PlayerSeasonData& data = DataOf(player, request.value());
    // Read once before anything is given: experience among the rewards would not lengthen this
    // run, but count at the next request.
    const std::int32_t level = LevelOf(player, data);
    Deal deal(world, player, Pb::OneClickBattlePass);
    const auto taken = MakePtr<Pb::SeasonOneClickPassResponse>();
    for (std::int32_t each = 1; each <= level; ++each) {
        // Levels fetched earlier come back empty and are passed over, so repeating the request is
        // harmless and its answer names only what is new.
        if (const ItemList rewards = TakePassReward(data, each, false); !rewards.empty()) {
            taken->add_standard_rewards(each);
            deal.Give(rewards);
        }
        if (!data.premium_batle_pass()) continue;
        if (const ItemList rewards = TakePassReward(data, each, true); !rewards.empty()) {
            taken->add_premium_rewards(each);
            deal.Give(rewards);
        }
    }
    return deal.Done(taken);
}

Reply BuyPremiumBattlePass(World& world, Player& player) {
    Pb::PlayerSeasonData& pass = PassOnSale(player);
    if (pass.premium_batle_pass()) throw Refusal{ErrorCode::ErrAlreadyHasPremiumBattlePass};
    Deal deal(world, player, Pb::BuyPremiumBattlePass);
    // Paid before the pass is marked, so that a payment that throws leaves him without the premium
    // pass.
    deal.Pay(Seasons().BuyPremiumBattlePassCost());
    pass.set_premium_batle_pass(true);
    return deal.Confirm();
}

Reply BuyBattlePassLevel(World& world, Player& player, const Pb::BuyBattlePassLevelRequest& request) {
    const std::int32_t from = LevelOf(player, PassOnSale(player));
    // The request holds the number of levels to buy, not the level to reach. With a maximum of 30,
    // somebody at 28 can buy 2 but not 3, and at 30 even 1 is refused.
    if (request.level() < 1 || request.level() > Seasons().BattlePassMaxLevel - from)
        throw Refusal{ErrorCode::ErrBuyBattlePassInvalidLevel};
    const std::int32_t to = from + request.level();
    ItemList cost;
    // Adds up the prices of the levels he passes, without the one he has: from 4, buying 2, he
    // pays for 5 and 6. Equal items are merged, so if each costs 10 of one item, the cost has a
    // single entry of 20.
    for (std::int32_t level = from + 1; level <= to; ++level)
        for (const Pb::PlayerItem& item : Seasons().GetSeasonPassLevelPrototype(level)->BuyCost) {
            const auto same = std::ranges::find(cost, item.id(), &Pb::PlayerItem::id);
            if (same == cost.end())
                *cost.Add() = item;
            else
                same->set_value(same->value() + item.value());
        }
    Deal deal(world, player, Pb::BuyBattlePassLevel);
    deal.Pay(cost);
    // His experience towards the next level stays.
    deal.Receive(ItemId::BattlePassExp, Seasons().GetSeasonPassLevelPrototype(to)->Experience -
                                            Seasons().GetSeasonPassLevelPrototype(from)->Experience);
    return deal.Confirm();
}

// The week matters for weekly tasks only; for the other types one record serves the whole season,
// whatever week is asked for.
bool IsOf(const Pb::SeasonTaskRewarded& rewarded, TaskType type, std::int32_t week) {
    return rewarded.task_type() == static_cast<std::int32_t>(type) &&
           (type != TaskType::SeasonWeek || rewarded.week_of_season() == week);
}

Pb::SeasonTaskRewarded& RewardedOf(Player& player, TaskType type, std::int32_t week) {
    // Looks for a record before adding one, so that a type and week don't end up with two masks,
    // of which only the first would be read.
    for (Pb::SeasonTaskRewarded& held : *player.season.mutable_task_rewardeds())
        if (IsOf(held, type, week)) return held;
    Pb::SeasonTaskRewarded& added = *player.season.add_task_rewardeds();
    added.set_task_type(static_cast<std::int32_t>(type));
    added.set_week_of_season(week);
    return added;
}

std::int32_t TasksDone(const Player& player, TaskType type, std::int32_t week) {
    std::int32_t done = 0;
    for (const Pb::PlayerTask& task : player.tasks.tasks()) {
        const auto prototype =
            BaseConfigManager::Instance()->TaskConfigMgr->GetSeasonTaskPrototype(task.event_data().id());
        const std::int32_t status = task.event_data().status();
        // Rewarded tasks count like finished ones, or fetching a task's own reward would put the
        // reward for the count out of reach. Tasks that aren't in the season's table have no
        // prototype and add nothing.
        done += prototype && prototype->Category == type && prototype->WeekOfSeason == week &&
                (status == Pb::finished || status == Pb::rewarded);
    }
    return done;
}

// None when it isn't earned, or was fetched already. Marks it as fetched.
const SeasonWeekTaskReward* TakeCountReward(Player& player, TaskType type, std::int32_t week,
                                            std::int32_t index) {
    for (const auto& reward : Seasons().GetTaskCountRewards(player.season.season_instance_id(), type)) {
        if (reward->Week != week || reward->RewardIndex != index) continue;
        // Adds the record even if the reward turns out not to be earned; its mask is then 0.
        Pb::SeasonTaskRewarded& rewarded = RewardedOf(player, type, week);
        // Indexes start at 1 and bits at 0: index 3 is the bit with value 4, and a mask of 5 means
        // that 1 and 3 were fetched.
        const std::int64_t bit = std::int64_t{1} << (index - 1);
        if (rewarded.rewarded_indexs() & bit || TasksDone(player, type, week) < reward->TaskCount)
            return nullptr;
        rewarded.set_rewarded_indexs(rewarded.rewarded_indexs() | bit);
        rewarded.set_update_at(World::Now());
        return reward.Get();
    }
    return nullptr;
}

Reply ReceiveTaskCountReward(World& world, Player& player, const Pb::TaskCountRewardRequest& request) {
    const auto type = static_cast<TaskType>(request.task_type());
    // TakeCountReward returns null both for a fetched reward and for one not earned, so this looks
    // first to tell the client which it is. The index comes from the request and is kept within 1
    // to 63, since a negative or too large shift is undefined.
    const auto isTaken = [&](const Pb::SeasonTaskRewarded& rewarded) {
        return IsOf(rewarded, type, request.week_of_season()) && request.index() > 0 &&
               request.index() < 64 && (rewarded.rewarded_indexs() >> (request.index() - 1) & 1) != 0;
    };
    if (std::ranges::any_of(player.season.task_rewardeds(), isTaken))
        throw Refusal{ErrorCode::ErrSeasonTaskCountRewarded};
    const auto* reward = TakeCountReward(player, type, request.week_of_season(), request.index());
    if (!reward) throw Refusal{ErrorCode::ErrInvalidSeasonTaskReward};
    Deal deal(world, player, Pb::SeasonTaskCountRewards);
    deal.Give(reward->Rewards);
    return deal.Done<Pb::TaskCountRewardResponse>();
}

// True means that the task is settled, even if the table has no reward for the rank kept in the
// task. False leaves it untouched: it isn't a season task, or its status isn't finished.
bool TakeTaskReward(Deal& deal, Pb::PlayerTask& task) {
    const auto prototype =
        BaseConfigManager::Instance()->TaskConfigMgr->GetSeasonTaskPrototype(task.event_data().id());
    if (!prototype || task.event_data().status() != Pb::finished) return false;
    task.mutable_event_data()->set_status(Pb::rewarded);
    if (const Ptr<TaskReward> reward = prototype->GetTaskReward(task.player_rank())) deal.Give(reward->Items);
    return true;
}

// Answers with a copy, so later changes to his tasks don't reach a reply already made.
Reply GetTaskInfo(World&, Player& player) { return MakePtr<Pb::PlayerTasks>(player.tasks); }

Reply ReceiveTaskReward(World& world, Player& player, const Pb::PbInt32& request) {
    auto& tasks = *player.tasks.mutable_tasks();
    const auto task = std::ranges::find_if(
        tasks, [&](const Pb::PlayerTask& each) { return each.event_data().id() == request.value(); });
    // A task he doesn't have gets the same answer as one he hasn't finished.
    if (task == tasks.end()) throw Refusal{ErrorCode::ErrTaskNotFinished};
    if (task->event_data().status() == Pb::rewarded) throw Refusal{ErrorCode::ErrTaskRewarded};
    Deal deal(world, player, Pb::TaskRewad);
    if (!TakeTaskReward(deal, *task)) throw Refusal{ErrorCode::ErrTaskNotFinished};
    return deal.Done<Pb::ReceiveTaskRewardResponse>();
}

Reply OneClickReceive(World& world, Player& player) {
    Deal deal(world, player, Pb::OneClickReceiveSeason);
    const auto taken = MakePtr<Pb::SeasonOneClickResponse>();
    // The size is read anew each round and the task reached by index, so tasks added by Give are
    // visited too, and no iterator is left dangling.
    for (int i = 0; i < player.tasks.tasks_size(); ++i) // rewards may begin new ones
        if (TakeTaskReward(deal, *player.tasks.mutable_tasks(i)))
            taken->add_task_ids(player.tasks.tasks(i).event_data().id());
    // Walks through the table's rewards and offers each to TakeCountReward, which returns null for
    // those not earned or already fetched.
    for (const TaskType type : {TaskType::Season, TaskType::SeasonWeek})
        for (const auto& reward : Seasons().GetTaskCountRewards(player.season.season_instance_id(), type))
            if (TakeCountReward(player, type, reward->Week, reward->RewardIndex)) deal.Give(reward->Rewards);
    // Together with the rewards of earlier requests, whose answers may have got lost.
    for (const Pb::SeasonTaskRewarded& rewarded : player.season.task_rewardeds()) {
        auto& count = *taken->add_task_counts();
        count.set_task_type(rewarded.task_type());
        count.set_week_of_season(rewarded.week_of_season());
        // This is the whole mask, not a single index: 5 tells the client that rewards 1 and 3 are
        // fetched.
        count.set_index(rewarded.rewarded_indexs());
    }
    return deal.Done(taken);
}

} // namespace

// The tasks of the season answer to two prefixes: rewards for counts and the one-click command to
// Season, the list and single rewards to Task.
void AddSeasonCommands(World& world) {
    world.On("Season.GetSeason", GetSeason);
    world.On("Season.ReceiveBattlePassReward", ReceiveBattlePassReward);
    world.On("Season.OneClickBattlePass", OneClickBattlePass);
    world.On("Season.BuyPremiumBattlePass", BuyPremiumBattlePass);
    world.On("Season.BuyBattlePassLevel", BuyBattlePassLevel);
    world.On("Season.ReceiveTaskCountReward", ReceiveTaskCountReward);
    world.On("Season.OneClickReceive", OneClickReceive);
    world.On("Task.GetTaskInfo", GetTaskInfo);
    world.On("Task.ReceiveTaskReward", ReceiveTaskReward);
}

} // namespace LocalWorld
