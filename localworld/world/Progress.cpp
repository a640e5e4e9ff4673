/*
 * Turns what players do into progress on season tasks and activities, and takes players over into
 * a new day or season. An Event passes through Count to both kinds of tasks: Fits compares it with
 * a task's condition, Advance changes the player's own record, and the changed records are pushed
 * to him together. BeginDay reopens the records of old rounds before it signs the player in and
 * counts the login, as both need open records. A season is recognised by its start, kept in the
 * player, rather than by its number. BeginSeason has to read the cups before EnterSeason resets
 * them.
 */
#include "localworld/world/Progress.h"

#include <algorithm>
#include <cstdlib>
#include <ranges>

#include "data/config/BaseConfigManager.h"
#include "data/records/Constants.h"
#include "foundation/timing/Date.h"
#include "localworld/world/Calendar.h"
#include "localworld/world/Deal.h"
#include "localworld/world/Topics.h"
#include "localworld/world/World.h"
#include "rules/records/GameTool.h"

namespace LocalWorld {

namespace {

bool Fits(const EventCondition& condition, const Event& event) {
    // An empty Key1 and a zero in Key2 or Key3 accept anything; all three have to agree. With Key1
    // {3, 5}, Key2 1 and Key3 0, an event with what 5 and kind 1 fits whatever the tankType is,
    // but one with what 4 doesn't.
    return (condition.Key1.empty() ||
            std::ranges::find(condition.Key1, event.what) != condition.Key1.end()) &&
           (condition.Key2 == 0 || condition.Key2 == event.kind) &&
           (condition.Key3 == 0 || condition.Key3 == event.tankType);
}

// False when there is nothing more to count.
bool Advance(Pb::PlayerEventData& data, const Event& event, std::int32_t target) {
    // A record that is no longer in progress stays untouched, and the callers don't send it again.
    if (data.status() != Pb::proceed) return false;
    // The growth fund asks for a level, all other tasks for a sum.
    const bool isLevel = event.type == EventTriggerType::GrowthFund;
    // For a sum, 8 and an event of 3 make 11, which a target of 10 cuts to 10 and finishes. For a
    // level, 4 and an event of 6 make 6, and a later event of 5 leaves it at 6.
    const std::int32_t reached =
        isLevel ? std::max(data.current_val(), event.value) : data.current_val() + event.value;
    data.set_current_val(std::min(reached, target));
    if (data.current_val() >= target) data.set_status(Pb::finished);
    return true;
}

// His record of this task in this season: later seasons have the same tasks again.
Pb::PlayerTask& TaskOf(Player& player, const SeasonTaskPrototype& task, std::int32_t season) {
    // Adds a record when there is none, so the caller gets one in any case. Call it only for tasks
    // that fit, or the list fills with records of tasks he hasn't touched.
    for (Pb::PlayerTask& held : *player.tasks.mutable_tasks())
        if (held.event_data().id() == task.Id && held.season_id() == season) return held;
    Pb::PlayerTask& added = *player.tasks.add_tasks();
    added.mutable_event_data()->set_id(task.Id);
    added.mutable_event_data()->set_create_at(World::Now());
    added.set_season_id(season);
    return added;
}

void CountSeason(World& world, Player& player, const Event& event) {
    const Pb::Season season = CurrentSeason();
    const std::int32_t week = SeasonConfig::GetWeekOfSeason(season);
    const auto today =
        static_cast<std::int32_t>(Date::ToLocalTime(World::Now()).GetDayOfWeek()); // as clients count it
    const auto changed = MakePtr<Pb::PlayerTasks>();
    for (const Ptr<SeasonTaskPrototype>& task :
         BaseConfigManager::Instance()->TaskConfigMgr->GetSeasonTasks(season.season_id(), event.type)) {
        // Week 0 is open all season. Week 3 with a negative day is open throughout week 3; week 3
        // with day 2 only on that day. Day 0 is compared like other days and doesn't mean "any".
        const bool isOpen = task->WeekOfSeason == 0 ||
                            (task->WeekOfSeason == week && (task->DayOfWeek < 0 || task->DayOfWeek == today));
        if (!isOpen || !Fits(*task->Condition, event)) continue;
        Pb::PlayerTask& held = TaskOf(player, *task, season.season_id());
        // Copied after Advance, so that the client gets the new counter and status.
        if (Advance(*held.mutable_event_data(), event, task->Target)) *changed->add_tasks() = held;
    }
    if (changed->tasks_size() > 0) world.Push(player.Id(), "Task.TaskChanged", changed);
}

// The tasks of a training camp stay open once their day has come.
bool IsOpen(const ActivityPrototype& activity, std::int32_t day, std::int64_t since) {
    const std::int64_t now = World::Now();
    if (activity.AType != ActivityType::TrainingCamp) return activity.CheckTaskDay(now, since, day);
    // The first day is open from the beginning: with a span of 2 days since then, days 1 to 3 are
    // open and day 4 isn't.
    return day <= 1 + Date::DaySpan(activity.GetBeginTimeAt(now, since), now);
}

void CountActivities(World& world, Player& player, const Event& event) {
    const auto* activities = world.activities->ActivityByEvent->Find(event.type);
    // Null when no activity waits for this type of event.
    if (!activities) return;
    const std::int64_t now = World::Now();
    const std::int64_t since = player.data.created_at();
    const auto changed = MakePtr<Pb::PlayerActivitys>();
    for (const Ptr<ActivityPrototype>& activity : *activities) {
        if (!activity->Status || !activity->IsProgressing(now, since)) continue;
        for (const Ptr<ActivityTaskPrototype>& task : activity->Tasks) {
            // The index finds activities, not tasks. One activity may hold tasks for several types
            // of events, so the type is compared again for each.
            if (!task->Condition || task->Condition->TriggerType != event.type ||
                !Fits(*task->Condition, event) || !IsOpen(*activity, task->Day, since))
                continue;
            Pb::PlayerActivity& held = player.Activity(*activity, task->Id);
            if (Advance(*held.mutable_event_data(), event, task->Target)) *changed->add_activitys() = held;
        }
    }
    // Sent before the answer: pages are drawn again at an answer, not at a push.
    if (changed->activitys_size() > 0) world.Push(player.Id(), "Activity.ActivityChanged", changed, true);
}

// Finishes the next day of each open sign-in.
void SignIn(World& world, Player& player) {
    const std::int64_t now = World::Now();
    const std::int64_t since = player.data.created_at();
    const auto changed = MakePtr<Pb::PlayerActivitys>();
    for (const Ptr<ActivityPrototype>& activity : world.activities->Activitys) {
        if (!activity->Status || !activity->IsProgressing(now, since)) continue;
        for (const Ptr<ActivityTaskPrototype>& day : world.activities->GetActivityTaskByAId(activity->Id)) {
            // Null for tasks that aren't sign-in days; an activity without such days is passed
            // over.
            if (!day.As<SignTaskPrototype>()) continue;
            Pb::PlayerActivity& held = player.Activity(*activity, day->Id);
            Pb::PlayerEventData& data = *held.mutable_event_data();
            // Days that are done are skipped, the first open one is finished, and the break ends
            // the search. With days 1 and 2 done, this login finishes day 3, and day 4 waits for
            // the next call, however many days lie between.
            if (data.status() != Pb::proceed) continue;
            data.set_current_val(1);
            data.set_status(Pb::finished);
            *changed->add_activitys() = held;
            break;
        }
    }
    if (changed->activitys_size() > 0) world.Push(player.Id(), "Activity.ActivityChanged", changed);
}

// A season begins a little earlier or later when the service's zone has changed since.
bool IsIn(const Player& player, const Pb::Season& season) {
    // A start that is 8 hours off still means the same season, one that is 30 days later doesn't.
    // A player without a season number is in none.
    constexpr std::int64_t kZones = 2 * Constants::DayMilliSeconds;
    return player.season.has_season_instance_id() &&
           std::abs(player.seasonStart - season.start_at()) < kZones;
}

// The number is kept in three places, which have to agree; change it only through here.
void SetSeason(Player& player, std::int32_t id) {
    player.season.set_season_instance_id(id);
    player.Info().set_season_id(id);
    player.data.set_season_id(id);
}

} // namespace

void Count(World& world, Player& player, const Event& event) {
    // One event may count for season tasks and activities alike.
    CountSeason(world, player, event);
    CountActivities(world, player, event);
}

void CountLevel(World& world, Player& player) {
    // 0 means that he hasn't bought the fund.
    if (player.extra.growth_fund_buy_at() == 0) return;
    const std::int32_t level = BaseConfigManager::Instance()->GetPlayerRank(player.data.info().experience());
    // The value is the level itself, not what was gained. Advance takes the higher of the two, so
    // calling this again for the same level adds nothing.
    Count(world, player, {.type = EventTriggerType::GrowthFund, .value = level});
}

void ForgetOldRounds(World& world, Player& player) {
    const std::int64_t now = World::Now();
    const auto changed = MakePtr<Pb::PlayerActivitys>();
    for (Pb::PlayerActivity& held : *player.activities.mutable_activitys()) {
        const auto activity = world.activities->GetActivityPrototypeById(held.activity_id());
        Pb::PlayerEventData& data = *held.mutable_event_data();
        // Records made since the present round began are left alone, as are those whose activity
        // is no longer in the tables. Because create_at is set to now below, a second call in the
        // same round finds nothing to do.
        if (!activity || data.create_at() >= activity->GetBeginTimeAt(now, player.data.created_at()))
            continue;
        // For a sign-in day that is still to come, the counter is higher than the day's number.
        const auto day =
            world.activities->GetActivityTaskById(held.activity_sub_id()).As<SignTaskPrototype>();
        // For day 3 this gives 4. SignIn sets it to 1 when the day is finished. Tasks that aren't
        // sign-in days start again from 0.
        data.set_current_val(day ? day->SignDay + 1 : 0);
        data.set_status(Pb::proceed);
        data.set_create_at(now);
        *changed->add_activitys() = held;
    }
    if (changed->activitys_size() > 0) world.Push(player.Id(), "Activity.ActivityChanged", changed);
}

bool EnterSeason(Player& player) {
    const Pb::Season season = CurrentSeason();
    if (IsIn(player, season)) return false;
    // His last season may have the number of this one, if the clock stood before the tables' first season
    // then. Requests couldn't tell the two apart.
    const bool isNumberAgain = player.season.season_instance_id() == season.season_id();
    player.seasonStart = season.start_at();
    // The experience is an item while the season runs. It must be written into the record before
    // that is copied to lastSeason, and before the item is set to 0 further down.
    player.season.set_battle_exp(player.items.GetItemCount(ItemId::BattlePassExp));
    player.lastSeason = isNumberAgain ? Pb::PlayerSeasonData() : player.season;
    player.season.Clear();
    // Clear has removed the number too, so it has to be set after it.
    SetSeason(player, season.season_id());
    auto& tasks = *player.tasks.mutable_tasks();
    // When the number is the same again, it can't show which tasks are old, so all of them go.
    const auto isOld = [&](const auto& task) {
        return isNumberAgain || task.season_id() != season.season_id();
    };
    tasks.erase(std::remove_if(tasks.begin(), tasks.end(), isOld), tasks.end());
    if (const Ptr<ItemEntity> experience = player.items.GetItem(ItemId::BattlePassExp))
        experience->SetCount(0);
    std::int32_t cups = 0;
    for (const auto& [tankId, tank] : player.items.TankDict()) {
        // The total is summed from the cups after the reset, so that info, most_cups and the tanks
        // agree.
        tank->Cups(GameTool::SeasonResetTankCups(tank->Cups()));
        cups += tank->Cups();
    }
    player.Info().set_cups(cups);
    player.data.set_most_cups(cups);
    auto& claimed = *player.extra.mutable_growth_rewarded();
    // With 500 cups after the reset, a claimed step at 400 stays claimed, while one at 800 is
    // forgotten and can be reached anew. Steps that the tables no longer have are forgotten as
    // well.
    const auto isOpenAgain = [&](std::int32_t reward) {
        const Ptr<GrowthPrototype> step = BaseConfigManager::Instance()->GetGrowthPrototype(reward);
        return !step || step->Cups > cups;
    };
    claimed.erase(std::remove_if(claimed.begin(), claimed.end(), isOpenAgain), claimed.end());
    return true;
}

void RenumberSeason(Player& player) {
    const Pb::Season season = CurrentSeason();
    // Only for a player who is in the running season by its start, but under another number. A
    // real change of season is left to EnterSeason.
    if (!IsIn(player, season) || player.season.season_instance_id() == season.season_id()) return;
    SetSeason(player, season.season_id());
    const TaskConfig& tables = *BaseConfigManager::Instance()->TaskConfigMgr;
    for (Pb::PlayerTask& held : *player.tasks.mutable_tasks()) {
        held.set_season_id(season.season_id());
        // The same task has another id in each season's tables, so its counterpart is found by
        // place: week 2, order 5 of the old season becomes week 2, order 5 of this one. Looked up
        // before the id is replaced. Without a match the record keeps its id.
        const auto old = tables.GetSeasonTaskPrototype(held.event_data().id());
        for (const auto& task : tables.GetSeasonTasks(season.season_id()))
            if (old && task->WeekOfSeason == old->WeekOfSeason && task->Order == old->Order)
                held.mutable_event_data()->set_id(task->Id);
    }
}

void BeginSeason(World& world, Player& player) {
    std::int32_t honour = 0;
    // Summed before EnterSeason, which resets the cups it is taken from. If no new season has
    // begun, the sum is dropped.
    for (const auto& [id, tank] : player.items.TankDict())
        honour += BaseConfigManager::Instance()->SeasonConfigMgr->GetHonorPoint(tank->Cups());
    if (!EnterSeason(player)) return;
    ShowTank(world, player);
    if (honour > 0) {
        Deal deal(world, player, Pb::SeasonReset);
        deal.Receive(ItemId::HonorPoint, honour);
        deal.Answer(nullptr);
    }
    // EnterSeason has removed the tasks of other seasons, so these already belong to the new one.
    if (player.tasks.tasks_size() > 0)
        world.Push(player.Id(), "Task.TaskChanged", MakePtr<Pb::PlayerTasks>(player.tasks));
}

void BeginDay(World& world, Player& player) {
    const std::int64_t now = World::Now();
    // -1 for a player who has travelled west. If it is less, the clock was wrong the last time.
    const std::int32_t days = Date::DaySpan(player.dayBegunAt, now);
    // A player without any login day goes on even if dayBegunAt lies on this day. For the others,
    // 1 lengthens the row of days, while 3 or -5 starts it again at 1.
    if (player.data.total_login_days() > 0 && (days == 0 || days == -1)) return;
    player.data.set_total_login_days(player.data.total_login_days() + 1);
    player.data.set_continuous_login_days(days == 1 ? player.data.continuous_login_days() + 1 : 1);
    player.dayBegunAt = now;
    player.Info().set_last_login_at(now);
    // Must come before SignIn: days still finished from the last round would be skipped there, and
    // the new round would get no day.
    ForgetOldRounds(world, player);
    SignIn(world, player);
    Count(world, player, {.type = EventTriggerType::LoginEvent});
}

} // namespace LocalWorld
