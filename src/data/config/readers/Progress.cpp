// Steps, ranks, seasons and tasks: how a player rises, and what he gets for it.
#include "data/config/ConfigReader.h"
#include "data/config/SeasonConfig.h"
#include "data/config/TaskConfig.h"
#include "engine/core/Text.h"
#include "foundation/logging/Log.h"
#include "foundation/timing/Date.h"

namespace Corvane::Ironvale::Common::Prototype {

// Each step gets one bit of a 64-bit number, so that a set of steps fits into a single value.
RecordList<NewbieStepPrototype> ConfigReader::LoadNewbieSteps() {
    return DbReadList("SelectNewbieSteps", [](Row& row) {
        const Ptr<NewbieStepPrototype> step = MakePtr<NewbieStepPrototype>();
        step->Order = GetInt(row, "order");
        // Order 1 has place 0 and bit value 1, order 3 has place 2 and value 4. Orders 1 to 64
        // have distinct bits. The mask keeps the place below 64, since a wider shift would be
        // undefined, and the unsigned subtraction keeps order 0 defined too: it comes to place 63.
        const std::uint32_t place = (static_cast<std::uint32_t>(step->Order) - 1) & 63;
        // The shift is done unsigned. Order 64 reaches the top bit, which makes the stored signed
        // value negative, so test it with a bitwise and rather than with "> 0".
        step->Bit = static_cast<std::int64_t>(std::uint64_t{1} << place);
        step->Keyname = GetString(row, "keyname");
        step->Name = GetString(row, "name");
        return step;
    });
}

// Ranks keep the order of the query. Nothing here sorts them or checks that the required
// experience rises with the rank.
RecordList<PlayerRankPrototype> ConfigReader::LoadPlayerRanks() {
    return DbReadList("SelectPlayerRankPrototypes", [](Row& row) {
        const Ptr<PlayerRankPrototype> rank = MakePtr<PlayerRankPrototype>();
        rank->Rewards = GetItems(row, "rewards");
        rank->Rank = GetInt(row, "rank");
        rank->Keyname = GetString(row, "keyname");
        rank->Name = GetString(row, "name");
        rank->I18NName = GetString(row, "i18n_name");
        rank->Experience = GetInt(row, "required_experience");
        return rank;
    });
}

RecordList<MilitaryRankPrototype> ConfigReader::LoadMilitaryRanks() {
    return DbReadList("SelectMilitaryRanks", [](Row& row) {
        const Ptr<MilitaryRankPrototype> rank = MakePtr<MilitaryRankPrototype>();
        rank->Rank = GetInt(row, "rank");
        rank->Cups = GetInt(row, "required_cups");
        rank->Keyname = GetString(row, "keyname");
        rank->Name = GetString(row, "name");
        rank->I18NName = GetString(row, "i18n_name");
        return rank;
    });
}

RecordList<TankHonorPrototype> ConfigReader::LoadTankHonorRanks() {
    return DbReadList("SelectTankHonors", [](Row& row) {
        const Ptr<TankHonorPrototype> rank = MakePtr<TankHonorPrototype>();
        rank->Rank = GetInt(row, "rank");
        rank->Cups = GetInt(row, "required_cups");
        rank->Keyname = GetString(row, "keyname");
        rank->Name = GetString(row, "name");
        rank->I18NName = GetString(row, "i18n_name");
        rank->HonorPoint = GetInt(row, "honor_point");
        return rank;
    });
}

RecordList<TankHonorPointPrototype> ConfigReader::LoadTankHonorPointPrototypes() {
    return DbReadList("SelectTankHonorPointPrototype", [](Row& row) {
        const Ptr<TankHonorPointPrototype> points = MakePtr<TankHonorPointPrototype>();
        points->TankCups = GetInt(row, "cups");
        points->HonorPoint = GetInt(row, "honor_point");
        return points;
    });
}

RecordList<GrowthPrototype> ConfigReader::LoadGrowthPrototypes() {
    return DbReadList("SelectGrowthPrototypes", [](Row& row) {
        const Ptr<GrowthPrototype> step = MakePtr<GrowthPrototype>();
        step->RewardId = GetInt(row, "reward_id");
        step->ShowOrder = GetInt(row, "order");
        step->Cups = GetInt(row, "cups");
        step->BasicRewards = GetItems(row, "basic_rewards");
        step->Unlock = GetString(row, "unlock");
        step->Show = GetFlag(row, "show");
        return step;
    });
}

// Works in two passes, because a season's RefreshAt depends on the one after it, which is unknown
// while rows are still being read. The neighbour in the list is taken as the successor, so the
// query has to deliver the seasons in order of time.
RecordList<SeasonPrototype> ConfigReader::LoadSeasonPrototypes(RecordsById<SeasonPrototype>& dict) {
    const RecordList<SeasonPrototype> seasons = DbReadList("SelectSeasonPrototypes", [&](Row& row) {
        const Ptr<SeasonPrototype> season = MakePtr<SeasonPrototype>();
        season->Id = GetInt(row, "id");
        season->Theme = GetString(row, "theme");
        season->Status = GetString(row, "status");
        season->BeginAt = GetLong(row, "begin_at");
        season->EndAt = GetLong(row, "end_at");
        season->BigRewards = GetIntList(row, "big_rewards");
        season->BigRewardPic = GetString(row, "big_rewards_pic");
        // The dictionary shares its objects with the list, so the RefreshAt set in the second pass
        // shows up there as well.
        dict.Set(season->Id, season);
        return season;
    });
    // Stands for a season with no successor. It lies a little below the latest DateTime and is
    // still turned into text for the log.
    const std::int64_t never = Date::UnixTimestamp(DateTime::Max()) - 1000;
    for (std::size_t i = 0; i < seasons.size(); ++i) {
        SeasonPrototype& season = *seasons[i];
        // Only the very next season counts, and only if its status is "enable"; the search does
        // not go on past it. The first test keeps the last season from reading beyond the end of
        // the list.
        const bool isFollowed = i + 1 < seasons.size() && seasons[i + 1]->Status == "enable";
        // If seasons 1 and 2 begin at 1000 and 2000 and both are enabled, season 1 refreshes at
        // 2000 and season 2 at never. EndAt plays no part in this.
        season.RefreshAt = isFollowed ? seasons[i + 1]->BeginAt : never;
        const auto text = [](std::int64_t time) { return Date::FromUnixTimestamp(time).ToText(); };
        logger->InfoFormat("load season prototype, season:[{0}], begin:[{1}], end:[{2}], refreshAt:[{3}]",
                           season.Id, text(season.BeginAt), text(season.EndAt), text(season.RefreshAt));
    }
    return seasons;
}

// Besides returning the levels, this fills the dictionary and both maxima in the season config.
RecordList<BattlePassLevelPrototype> ConfigReader::LoadBattlePassLevelPrototypes(SeasonConfig& config) {
    return DbReadList("SelectBattlePassLevelPrototypes", [&](Row& row) {
        const Ptr<BattlePassLevelPrototype> level = MakePtr<BattlePassLevelPrototype>();
        level->Level = GetInt(row, "level");
        level->Experience = GetInt(row, "experience");
        level->BuyCost = GetItems(row, "buy_cost");
        // The maxima start from what the config holds and can only rise, so the order of the rows
        // does not matter. Level and experience are compared apart and may come from different
        // rows.
        config.BattlePassMaxLevel = std::max(config.BattlePassMaxLevel, level->Level);
        config.BattlePassMaxExp = std::max(config.BattlePassMaxExp, level->Experience);
        config.BattlePassLevelDict.Set(level->Level, level);
        return level;
    });
}

// There is one row for each level, and rows with the same season are gathered in one pass.
RecordsById<BattlePassPrototype> ConfigReader::LoadBattlePassPrototypes() {
    RecordsById<BattlePassPrototype> passes;
    DbWhileRead("SelectBattlePassPrototypes", [&](Row& row) {
        const std::int32_t season = GetInt(row, "season_instance_id");
        // A reference to the slot, which is empty for a season seen for the first time. The object
        // created below must land in the map itself.
        Ptr<BattlePassPrototype>& pass = passes[season];
        if (!pass) pass = MakePtr<BattlePassPrototype>();
        pass->SeasonInstanceId = season;
        pass->Levels.push_back(
            {GetInt(row, "level"), GetItems(row, "normal_rewards"), GetItems(row, "premium_rewards")});
    });
    return passes;
}

// A season has several rows, which are grouped under its id. The group comes into being with its
// first row, so a season without rows has no key at all.
RecordGroups<SeasonSummarizePrototype> ConfigReader::LoadSeasonSummarize() {
    RecordGroups<SeasonSummarizePrototype> summaries;
    DbWhileRead("SelectSeasonSummarizePrototypes", [&](Row& row) {
        const Ptr<SeasonSummarizePrototype> summary = MakePtr<SeasonSummarizePrototype>();
        summary->SeasonInstanceId = GetInt(row, "season_instance_id");
        summary->Cups = GetInt(row, "cups");
        summary->Rewards = GetItems(row, "rewards");
        summaries[summary->SeasonInstanceId].push_back(summary);
    });
    return summaries;
}

// Rewards are nested by season and then by category of task, with a list at the end. Neither key
// is stored in the reward itself, so it can only be told from the path that leads to it.
OrderedMap<std::int32_t, RecordGroups<SeasonWeekTaskReward, TaskType>> ConfigReader::LoadSeasonTaskRewards() {
    OrderedMap<std::int32_t, RecordGroups<SeasonWeekTaskReward, TaskType>> seasons;
    DbWhileRead("SelectSeasonWeekTaskPrototypes", [&](Row& row) {
        const Ptr<SeasonWeekTaskReward> reward = MakePtr<SeasonWeekTaskReward>();
        reward->Week = GetInt(row, "week");
        reward->RewardIndex = GetInt(row, "reward_index");
        reward->TaskCount = GetInt(row, "task_count");
        reward->Rewards = GetItems(row, "rewards");
        // Both lookups create what is missing, so the first reward of a new season or category
        // needs no preparation.
        seasons[GetInt(row, "season_instance_id")][GetEnum<TaskType>(row, "category")].push_back(reward);
    });
    return seasons;
}

// The task id serves only as the key of the group. LoadTaskPrototypes uses it to hand each task
// its rewards, one entry for each range of ranks.
RecordGroups<TaskReward> ConfigReader::LoadTaskRewards() {
    RecordGroups<TaskReward> rewards;
    DbWhileRead("SelectTaskRewards", [&](Row& row) {
        const Ptr<TaskReward> reward = MakePtr<TaskReward>();
        reward->MinRank = GetInt(row, "min_rank");
        reward->MaxRank = GetInt(row, "max_rank");
        reward->Items = GetItems(row, "rewards");
        rewards[GetInt(row, "task_id")].push_back(reward);
    });
    return rewards;
}

// Cuts at commas, trims each piece and drops the blank ones: "a, b,,c" gives a, b and c. An empty
// field gives an empty list.
std::vector<std::string> ConfigReader::GetWords(Row& row, std::string_view field) {
    std::vector<std::string> words;
    // The pieces are views into this text, so it has to live until they have been copied into the
    // words.
    const std::string text = GetText(row, field);
    for (const std::string_view piece : Split(text, ','))
        if (!Engine::Trimmed(piece).empty()) words.emplace_back(Engine::Trimmed(piece));
    return words;
}

// Reads the columns of a condition from the same row as the task that owns it. Key1 can name
// several values, as in "5,8", and is empty for a blank field; the other keys are single numbers.
Ptr<EventCondition> ConfigReader::GetCondition(Row& row) {
    const Ptr<EventCondition> condition = MakePtr<EventCondition>();
    condition->TriggerType = GetEnum<EventTriggerType>(row, "trigger_type");
    for (const std::string& key : GetWords(row, "key1"))
        condition->Key1.push_back(ParseLong(key));
    condition->Key2 = GetInt(row, "key2");
    condition->Key3 = GetInt(row, "key3");
    condition->Key4 = GetInt(row, "key4");
    return condition;
}

// Fills a task from its row alone. Rewards come from another table and are added by
// LoadTaskPrototypes, which also enters the task in the lookups.
Ptr<SeasonTaskPrototype> ConfigReader::GetTask(Row& row) {
    const Ptr<SeasonTaskPrototype> task = MakePtr<SeasonTaskPrototype>();
    task->SeasonInstanceId = GetInt(row, "season_instance_id");
    task->Id = GetInt(row, "task_id");
    task->WeekOfSeason = GetInt(row, "week_of_season");
    task->DayOfWeek = GetInt(row, "day_of_week");
    task->Name = GetString(row, "name");
    task->I18NName = GetString(row, "i18n_name");
    task->I18NDetail = GetString(row, "i18n_detail");
    task->I18NDetailParams = GetWords(row, "i18n_detail_params");
    task->Category = GetEnum<TaskType>(row, "category");
    task->RankLimit = GetInt(row, "min_rank");
    task->Link = GetString(row, "link");
    task->Condition = GetCondition(row);
    task->TargetValType = GetNamed<EventTargetValType>(row, "target_type");
    task->Target = GetInt(row, "target_value");
    task->Order = GetInt(row, "order");
    return task;
}

RecordList<SeasonTaskPrototype> ConfigReader::LoadTaskPrototypes(TaskConfig& config) {
    // Read in full before the tasks, so that each task can pick its rewards by id without a query
    // of its own.
    const RecordGroups<TaskReward> rewards = LoadTaskRewards();
    return DbReadList("SelectTaskPrototypes", [&](Row& row) {
        const Ptr<SeasonTaskPrototype> task = OrLeaveOut(row, GetTask);
        // A row for which no task comes back must not reach the lookups below, as they use the
        // fields of the task and of its condition.
        if (!task) return task;
        // The list is copied, because the groups are local and gone when the method returns. A
        // task without rewards keeps its list as it was created.
        if (const RecordList<TaskReward>* list = rewards.Find(task->Id)) task->Rewards = *list;
        // One task object goes into four lookups: by id, by season, by season and category, and by
        // season and trigger. The keys are taken now, so changing a task's season, category or
        // trigger later would leave it filed under the old ones.
        config.SeasonTaskById.Set(task->Id, task);
        config.SeasonTaskBySeason[task->SeasonInstanceId].push_back(task);
        config.SeasonTaskByType[task->SeasonInstanceId][task->Category].push_back(task);
        config.SeasonTaskByTriggerType[task->SeasonInstanceId][task->Condition->TriggerType].push_back(task);
        return task;
    });
}

} // namespace Corvane::Ironvale::Common::Prototype
