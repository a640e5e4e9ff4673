// The tasks of SeasonData, and the counts of rewards that can be claimed.

#include <algorithm>
#include <iterator>

#include "data/config/ConfigManager.h"
#include "foundation/logging/Log.h"
#include "foundation/timing/Date.h"
#include "foundation/util/Util.h"
#include "session/player/PlayerRecords.h"
#include "session/player/season/SeasonData.h"
#include "session/service/OnlineManager.h"

namespace {

// The DayOfWeek of a task that runs for its whole week instead of on one day.
constexpr std::int32_t kWholeWeek = -1;

// The reward's bit in a mask. Like the service, this makes it in 32 bits and then widens it with its sign.
std::int64_t RewardBit(std::int32_t index) {
    // Index 1 gives 1, index 3 gives 4. Index 32 gives the sign bit, so widening fills the upper
    // half and the result is -2147483648. The modulo keeps the shift below 32, so index 33 gives 1
    // again and shares the mark of index 1.
    return static_cast<std::int32_t>(std::uint32_t{1} << (static_cast<std::uint32_t>(index - 1) % 32));
}

// Gives 0 for an empty list, so a loop over weeks from 1 up to this value doesn't run at all.
std::int32_t LastWeekOf(const SeasonData::TaskPrototypes& tasks) {
    std::int32_t last = 0;
    for (const Ptr<SeasonTaskPrototype>& task : tasks)
        last = std::max(last, task->WeekOfSeason);
    return last;
}

// How many rewards of a season's pass can be claimed at a level.
std::int32_t CountPassRewards(std::int32_t seasonId, std::int32_t level, const SeasonData::Levels& standard,
                              const SeasonData::Levels& premium, bool hasPremium) {
    // A pass the tables don't know is logged and counts as no rewards, so callers can add the
    // result without a check.
    const Ptr<BattlePassPrototype> pass =
        ConfigManager::Instance()->SeasonConfigMgr->GetBattlePassPrototype(seasonId);
    if (!pass) {
        logger->ErrorFormat("查找不到赛季数据:{0}", seasonId);
        return 0;
    }
    const auto isOpen = [](const SeasonData::Levels& claimed, std::int32_t row, const ItemList& rewards) {
        return !rewards.empty() && std::ranges::find(claimed, row) == claimed.end();
    };
    // Each row up to the level adds 0, 1 or 2. With rows 1 to 3 that have both rewards, level 3,
    // row 1 claimed in standard and no premium, the count is 2: the standard rewards of rows 2 and
    // 3. Rows above the level are skipped one by one, so the rows need no order.
    std::int32_t count = 0;
    for (const BattlePassLevel& row : pass->Levels) {
        if (row.Level > level) continue;
        count += isOpen(standard, row.Level, row.NormalRewards);
        count += hasPremium && isOpen(premium, row.Level, row.PremiumRewards);
    }
    return count;
}

} // namespace

// --- tasks

void SeasonData::SetSeasonTask(const Ptr<Pb::PlayerTasks>& tasks) {
    // Tasks and taskDic hold the same records and must be filled together. A status that is set
    // through one is then seen through the other, and ChangeTask relies on finding the old record
    // in both. The message must not be null here, unlike in OnTaskChanged.
    Tasks = PartsOf(tasks, tasks->mutable_tasks());
    taskDic.Clear();
    for (const Ptr<Pb::PlayerTask>& task : Tasks)
        taskDic.Set(task->event_data().id(), task);
}

// Takes a part of the tasks: those in the message are replaced or added, the others stay as they
// are.
void SeasonData::OnTaskChanged(const Ptr<Pb::PlayerTasks>& tasks) {
    if (!tasks) return;
    for (const Ptr<Pb::PlayerTask>& task : PartsOf(tasks, tasks->mutable_tasks()))
        ChangeTask(task);
}

void SeasonData::ChangeTask(const Ptr<Pb::PlayerTask>& task) {
    // The old record is looked up before taskDic gets the new one, because that pointer is what
    // finds its place in Tasks. With the order reversed, the lookup would return the new record
    // and the old one would stay in the list.
    const std::int32_t id = task->event_data().id();
    if (const Ptr<Pb::PlayerTask> old = GetPlayerTaskData(id))
        std::ranges::replace(Tasks, old, task);
    else
        Tasks.push_back(task);
    taskDic.Set(id, task);
}

// Changes the record in place, so IsCanGetAward refuses the task from now on while
// GetWeekTaskProcess goes on counting it as finished. A task id that isn't known is ignored.
void SeasonData::SetSeasonTaskStatue(std::int32_t taskId) {
    if (const Ptr<Pb::PlayerTask> task = GetPlayerTaskData(taskId))
        task->mutable_event_data()->set_status(Pb::rewarded);
}

Ptr<Pb::PlayerTask> SeasonData::GetPlayerTaskData(std::int32_t taskId) const {
    return Util::GetValueOrDefault(taskDic, taskId);
}

// A task is ready when it has been started, isn't rewarded yet and its progress has reached the
// target of the tables. The progress decides, not a status for being finished. A missing record or
// prototype means no.
bool SeasonData::IsCanGetAward(const Ptr<Pb::PlayerTask>& task,
                               const Ptr<SeasonTaskPrototype>& prototype) const {
    if (!task || !prototype) return false;
    const Pb::PlayerEventData& event = task->event_data();
    return event.status() != Pb::rewarded && event.status() != Pb::unstarted &&
           event.current_val() >= prototype->Target;
}

bool SeasonData::IsCanGetTaskAward(std::int32_t taskId) const {
    const Ptr<Pb::PlayerTask> task = GetPlayerTaskData(taskId);
    return task &&
           IsCanGetAward(task, ConfigManager::Instance()->TaskConfigMgr->GetSeasonTaskPrototype(taskId));
}

// Tasks whose reward was claimed count, too, since they are still finished. The rewards for a
// number of tasks depend on this: if claimed tasks dropped out, claiming one could take the player
// below a threshold he had reached.
std::int32_t SeasonData::GetWeekTaskProcess(const TaskPrototypes& prototypes) const {
    return static_cast<std::int32_t>(std::ranges::count_if(prototypes, [this](const auto& prototype) {
        const Ptr<Pb::PlayerTask> task = GetPlayerTaskData(prototype->Id);
        return task && task->event_data().status() != Pb::unstarted &&
               task->event_data().current_val() >= prototype->Target;
    }));
}

// --- rewards for finishing a number of tasks. Weekly tasks have a mark for each week, other kinds only one.

Ptr<Pb::SeasonTaskRewarded> SeasonData::GetSeasonTaskRewarded(std::int32_t week,
                                                              std::int32_t taskType) const {
    // The week matters for weekly tasks alone. For another kind, the one mark is found whatever
    // week is asked for, and the result is null until a mark exists.
    const bool isWeekly = taskType == static_cast<std::int32_t>(TaskType::SeasonWeek);
    return FindRecord(TaskRewardeds, [&](const auto& mark) {
        return mark->task_type() == taskType && (!isWeekly || mark->week_of_season() == week);
    });
}

// The index isn't needed to find the mark, since one mark holds the bits of all its reward
// indexes.
Ptr<Pb::SeasonTaskRewarded> SeasonData::GeSeasonTaskRewarded(std::int32_t week, std::int32_t /*index*/,
                                                             std::int32_t taskType) const {
    return GetSeasonTaskRewarded(week, taskType);
}

// Finds the mark or adds an empty one to the list, so the result is never null. The callers then
// write the mask into the shared record, and GetSeasonTaskRewarded sees the change.
Ptr<Pb::SeasonTaskRewarded> SeasonData::ConstructTaskRewarded(std::int32_t week, std::int32_t taskType) {
    Ptr<Pb::SeasonTaskRewarded> mark = GetSeasonTaskRewarded(week, taskType);
    if (!mark) {
        mark = MakePtr<Pb::SeasonTaskRewarded>();
        mark->set_task_type(taskType);
        TaskRewardeds.push_back(mark);
    }
    mark->set_update_at(OnlineManager::ServerNowTimestamp());
    // For a weekly mark that was found this is the week it already has. For a new one it is
    // needed, or the next lookup would miss the mark. For other kinds it just notes the latest
    // week.
    mark->set_week_of_season(week);
    return mark;
}

// Adds one bit and keeps the others: a mask of 1 (reward 1 claimed) becomes 5 after reward 3.
// Repeating the call changes nothing in the mask.
void SeasonData::GetExtraAwardSuccess(std::int32_t week, std::int32_t index, std::int32_t taskType) {
    const Ptr<Pb::SeasonTaskRewarded> mark = ConstructTaskRewarded(week, taskType);
    mark->set_rewarded_indexs(mark->rewarded_indexs() | RewardBit(index));
}

// Replaces the whole mask, unlike GetExtraAwardSuccess, which adds a single bit to it.
void SeasonData::SetExtraAwardSuccess(std::int32_t week, std::int64_t mask, std::int32_t taskType) {
    ConstructTaskRewarded(week, taskType)->set_rewarded_indexs(mask);
}

// Clears all claimed bits of an existing mark. Without a mark nothing was claimed, so none is
// created.
void SeasonData::SetDailyExtraData(std::int32_t week, std::int32_t /*index*/, std::int32_t taskType) {
    if (GetSeasonTaskRewarded(week, taskType)) SetExtraAwardSuccess(week, 0, taskType);
}

bool SeasonData::IsGetAward(std::int32_t index, std::int64_t mask) const {
    // Compares with the whole bit value instead of testing for non-zero, because the value for
    // index 32 has all the upper bits set after widening. With a mask of 5, index 3 gives 4 and is
    // claimed, while index 2 gives 0 and isn't.
    return (mask & RewardBit(index)) == RewardBit(index);
}

bool SeasonData::IsGetExtraAward(std::int32_t week, std::int32_t index, std::int32_t taskType) const {
    const Ptr<Pb::SeasonTaskRewarded> mark = GetSeasonTaskRewarded(week, taskType);
    return mark && IsGetAward(index, mark->rewarded_indexs());
}

// --- red dots

std::int32_t SeasonData::SeasonRedDot() const {
    return IsCanEnterSeason() ? SeasonAwardRedDot() + SeasonTaskRedDot() : 0;
}

// Adds the rewards of both seasons whichever one is shown, while GetSeasonAwardRedDot counts the
// shown one alone.
std::int32_t SeasonData::SeasonAwardRedDot() const {
    return season ? GetCurrentSeasonRedDot() + GetLastSeasonRedDot() : 0;
}

std::int32_t SeasonData::GetSeasonAwardRedDot() const {
    return isCurrentSeason ? GetCurrentSeasonRedDot() : GetLastSeasonRedDot();
}

std::int32_t SeasonData::GetCurrentSeasonRedDot() const {
    return season ? CountPassRewards(season->season_id(), SeasonLevel(), StandardPassRewards,
                                     PremiumPassRewards, isBuyPremiumBatlePass)
                  : 0;
}

// The last season is counted from its own record: the level comes from its experience and the
// premium flag from the record, not from isBuyPremiumBatlePass, which belongs to the current
// season.
std::int32_t SeasonData::GetLastSeasonRedDot() const {
    if (!lastPlayerSeason) return 0;
    return CountPassRewards(
        lastPlayerSeason->season_instance_id(),
        ConfigManager::Instance()->SeasonConfigMgr->GetSeasonPassLevel(lastPlayerSeason->battle_exp()),
        lastStandardPassRewards, lastPremiumPassRewards, lastPlayerSeason->premium_batle_pass());
}

// Adds two kinds of rewards: those of single tasks and those for having finished a number of them.
// Both work on the same list of season tasks.
std::int32_t SeasonData::GetSeasonTaskRedDot() const {
    if (!season) return 0;
    const std::int32_t id = season->season_id();
    const TaskPrototypes& tasks =
        ConfigManager::Instance()->TaskConfigMgr->GetTasksByType(id, TaskType::Season);
    return CalculateTaskCanGetAwardNum(tasks, TaskType::Season) +
           CalculateTaskExtraAwardNum(
               ConfigManager::Instance()->SeasonConfigMgr->GetTaskCountRewards(id, TaskType::Season), tasks,
               TaskType::Season);
}

std::int32_t SeasonData::GetSeasonWeekRedDot() const {
    if (!season) return 0;
    const std::int32_t id = season->season_id();
    return GetDailyWeekExtraAward(
        ConfigManager::Instance()->SeasonConfigMgr->GetTaskCountRewards(id, TaskType::SeasonWeek),
        ConfigManager::Instance()->TaskConfigMgr->GetTasksByType(id, TaskType::SeasonWeek));
}

std::int32_t SeasonData::LastTaskWeek() const {
    return season ? LastWeekOf(ConfigManager::Instance()->TaskConfigMgr->GetSeasonTasks(season->season_id()))
                  : 0;
}

// Counts single tasks only. The week's rewards for a number of tasks are added in
// GetDailyWeekExtraAward.
std::int32_t SeasonData::GetWeekTaskRedDot(std::int32_t week) const {
    if (!season) return 0;
    const TaskPrototypes& all =
        ConfigManager::Instance()->TaskConfigMgr->GetTasksByType(season->season_id(), TaskType::SeasonWeek);
    return CalculateTaskCanGetAwardNum(TasksOfWeek(all, week), TaskType::SeasonWeek);
}

std::int32_t SeasonData::CalculateTaskCanGetAwardNum(const TaskPrototypes& prototypes,
                                                     TaskType taskType) const {
    if (prototypes.empty()) return 0;
    // The season must be known from here on, since it is dereferenced. The callers in this file
    // check it first.
    const std::int32_t currentWeek = SeasonConfig::GetWeekOfSeason(*season);
    return static_cast<std::int32_t>(std::ranges::count_if(prototypes, [&](const auto& prototype) {
        // A weekly task tied to one day can't be claimed once its week is over, but one for the
        // whole week still can. In week 3, a task of week 2 with day 4 is left out and one with
        // day -1 counts.
        const bool isPastDay = taskType == TaskType::SeasonWeek && prototype->WeekOfSeason < currentWeek &&
                               prototype->DayOfWeek != kWholeWeek;
        return !isPastDay && IsCanGetAward(GetPlayerTaskData(prototype->Id), prototype);
    }));
}

std::int32_t SeasonData::CalculateTaskExtraAwardNum(const RecordList<SeasonWeekTaskReward>& rewards,
                                                    const TaskPrototypes& prototypes,
                                                    TaskType taskType) const {
    // The number of finished tasks is the same for each reward, so it is worked out once. With 5
    // finished, thresholds of 3, 5 and 10 and the first reward claimed, the count is 1.
    const std::int32_t done = GetWeekTaskProcess(prototypes);
    return static_cast<std::int32_t>(std::ranges::count_if(rewards, [&](const auto& reward) {
        return done >= reward->TaskCount &&
               !IsGetExtraAward(reward->Week, reward->RewardIndex, static_cast<std::int32_t>(taskType));
    }));
}

std::int32_t SeasonData::GetDailyWeekExtraAward(const RecordList<SeasonWeekTaskReward>& rewards,
                                                const TaskPrototypes& prototypes) const {
    std::int32_t count = 0;
    // Weeks that haven't begun are left out, and so are weeks after the last one with tasks. In
    // week 5 of a season whose tasks end in week 4, weeks 1 to 4 are counted. The season must be
    // known, as the caller checks.
    const std::int32_t last = std::min(SeasonConfig::GetWeekOfSeason(*season), LastWeekOf(prototypes));
    for (std::int32_t week = 1; week <= last; ++week) {
        RecordList<SeasonWeekTaskReward> ofWeek;
        std::ranges::copy_if(rewards, std::back_inserter(ofWeek),
                             [&](const auto& reward) { return reward->Week == week; });
        TaskPrototypes all; // tasks of other days count for these rewards, too
        std::ranges::copy_if(prototypes, std::back_inserter(all),
                             [&](const auto& task) { return task->WeekOfSeason == week; });
        // The two counts use different lists on purpose: single tasks must be open today, while
        // the progress towards the week's rewards takes in the tasks of all its days.
        count += CalculateTaskCanGetAwardNum(TasksOfWeek(prototypes, week), TaskType::SeasonWeek) +
                 CalculateTaskExtraAwardNum(ofWeek, all, TaskType::SeasonWeek);
    }
    return count;
}

SeasonData::TaskPrototypes SeasonData::TasksOfWeek(const TaskPrototypes& prototypes,
                                                   std::int32_t week) const {
    // Days are those of the phone, weeks those of the server.
    const auto today = static_cast<std::int32_t>(Date::LocalNow().GetDayOfWeek());
    // In a past week today's weekday says nothing, so a task of that day is dropped and the tasks
    // for the whole week remain.
    const bool isPast = week < SeasonConfig::GetWeekOfSeason(*season);
    TaskPrototypes tasks;
    std::ranges::copy_if(prototypes, std::back_inserter(tasks), [&](const auto& task) {
        return task->WeekOfSeason == week &&
               (task->DayOfWeek == kWholeWeek || (!isPast && task->DayOfWeek == today));
    });
    return tasks;
}
