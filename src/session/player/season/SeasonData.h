#pragma once

#include <cstdint>
#include <unordered_map>
#include <vector>

#include "data/config/RecordLists.h"
#include "data/records/seasons/SeasonRecords.h"
#include "data/records/tasks/TaskRecords.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ptr.h"
#include "proto/season.pb.h"
#include "proto/task.pb.h"
#include "session/player/Renewal.h"

enum class eSeasonType : std::int32_t { None = 0, SeasonAward = 1, SeasonTask = 2 };

// The current season with its pass and tasks, and the last season in review. The "shown" season is the one of
// the two that isCurrentSeason selects. Weeks and reward indexes count from 1. Main thread only.
// SeasonTasks.cpp has the tasks, and the counts of rewards that can be claimed.
class SeasonData {
public:
    using Levels = std::vector<std::int32_t>; // the pass levels whose reward was claimed
    using TaskPrototypes = RecordList<SeasonTaskPrototype>;

    void SetSeasonInfo(const Ptr<Pb::SeasonInfo>& info);
    void SetSeasonTask(const Ptr<Pb::PlayerTasks>& tasks);
    void CheckSeasonIsReset();
    void RecovedLastSeasonData(const Ptr<Pb::PbSeasonArchive>& archive);
    void ResetSeason(const Ptr<Pb::Season>& newSeason);
    void SetPassRewardsInfo(bool isPremium, std::int32_t level);
    void BuyPremiumPassRewardsSuccess() { isBuyPremiumBatlePass = true; }
    void GetExtraAwardSuccess(std::int32_t week, std::int32_t index, std::int32_t taskType);
    void SetExtraAwardSuccess(std::int32_t week, std::int64_t mask, std::int32_t taskType);
    void SetDailyExtraData(std::int32_t week, std::int32_t index, std::int32_t taskType);
    void SetSeasonTaskStatue(std::int32_t taskId); // the task's reward was claimed
    void OnTaskChanged(const Ptr<Pb::PlayerTasks>& tasks);

    const Ptr<Pb::Season>& seasonData() const { return season; } // none until known
    std::int64_t RefreshTime() const { return season ? season->refresh_at() : 0; }
    // Whether to ask the server for the next season now: this one is over, or the player is in another one.
    bool TakeRenewal();
    bool IsCanEnterSeason() const { return season && season->season_id() > 0; }
    const Ptr<Pb::PlayerSeasonData>& PlayerSeason() const; // of the shown season
    const Ptr<Pb::PlayerSeasonData>& GetPlayerSeason(eSeasonType type) const;
    const Ptr<Pb::PlayerSeasonData>& lastSeason() const { return lastPlayerSeason; }
    bool isBuyPremium() const; // of the shown season
    bool IsBuyPremium(eSeasonType type) const;
    std::int32_t SeasonLevel() const; // of the current season
    std::int32_t GetSeasonLevel(eSeasonType type) const;
    std::int32_t GetSeasonLevel() const { return GetSeasonLevel(eSeasonType::SeasonTask); }
    std::int32_t SeasonId() const; // of the shown season
    bool isMaxLevel() const;
    std::int32_t MaxWeek() const;      // the season's length in weeks, rounded up
    std::int32_t LastTaskWeek() const; // the last week that has tasks
    bool IsGetStandardPassRewards(std::int32_t level) const;
    bool IsGetPremiumPassRewards(std::int32_t level) const;

    Ptr<Pb::PlayerTask> GetPlayerTaskData(std::int32_t taskId) const;
    bool IsCanGetAward(const Ptr<Pb::PlayerTask>& task, const Ptr<SeasonTaskPrototype>& prototype) const;
    bool IsCanGetTaskAward(std::int32_t taskId) const;
    std::int32_t GetWeekTaskProcess(const TaskPrototypes& prototypes) const; // how many are finished
    Ptr<Pb::SeasonTaskRewarded> GeSeasonTaskRewarded(std::int32_t week, std::int32_t index,
                                                     std::int32_t taskType) const;
    Ptr<Pb::SeasonTaskRewarded> GetSeasonTaskRewarded(std::int32_t week, std::int32_t taskType) const;
    bool IsGetAward(std::int32_t index, std::int64_t mask) const;
    bool IsGetExtraAward(std::int32_t week, std::int32_t index, std::int32_t taskType) const;

    // How many rewards can be claimed, counted at every call.
    std::int32_t SeasonRedDot() const;
    std::int32_t SeasonAwardRedDot() const;
    std::int32_t GetSeasonAwardRedDot() const; // of the shown season
    std::int32_t GetCurrentSeasonRedDot() const;
    std::int32_t GetLastSeasonRedDot() const;
    std::int32_t SeasonTaskRedDot() const { return GetSeasonTaskRedDot() + GetSeasonWeekRedDot(); }
    std::int32_t GetSeasonTaskRedDot() const;
    std::int32_t GetSeasonWeekRedDot() const;
    std::int32_t GetWeekTaskRedDot(std::int32_t week) const;
    std::int32_t CalculateTaskCanGetAwardNum(const TaskPrototypes& prototypes, TaskType taskType) const;
    std::int32_t CalculateTaskExtraAwardNum(const RecordList<SeasonWeekTaskReward>& rewards,
                                            const TaskPrototypes& prototypes, TaskType taskType) const;
    std::int32_t GetDailyWeekExtraAward(const RecordList<SeasonWeekTaskReward>& rewards,
                                        const TaskPrototypes& prototypes) const;

    std::int32_t GetTankTotleHonor() const; // honour points of all the player's tanks
    // The tank's cups when the last season ended, for which its honour is given.
    std::int32_t CupsAtSeasonEnd(std::int32_t tankId) const;
    bool CheckSeasonHonorAwardIsPopUp() const;

    bool isCurrentSeason = true;
    std::int32_t seasonHonorPoint = 0; // won in the last season; the top bar shows it and sets it to 0
    bool isPopUp = false;              // the season changed at the login: the honour award is to be shown

private:
    void ArchiveSeason();
    void ChangeTask(const Ptr<Pb::PlayerTask>& task);
    Ptr<Pb::SeasonTaskRewarded> ConstructTaskRewarded(std::int32_t week, std::int32_t taskType);
    // The week's tasks: those for the whole week and, unless the week is over, today's.
    TaskPrototypes TasksOfWeek(const TaskPrototypes& prototypes, std::int32_t week) const;

    Ptr<Pb::PlayerSeasonData> lastPlayerSeason;
    Levels lastStandardPassRewards;
    Levels lastPremiumPassRewards;
    // Each tank's cups at the end of the last season, if this client saw it end.
    std::unordered_map<std::int32_t, std::int32_t> lastCups;
    Ptr<Pb::Season> season;
    Renewal renewal;
    Ptr<Pb::PlayerSeasonData> playerSeasonData;
    Levels StandardPassRewards;
    Levels PremiumPassRewards;
    bool isBuyPremiumBatlePass = false;
    RecordList<Pb::SeasonTaskRewarded> TaskRewardeds;
    RecordList<Pb::PlayerTask> Tasks;
    OrderedMap<std::int32_t, Ptr<Pb::PlayerTask>> taskDic; // the records of Tasks by id
};
