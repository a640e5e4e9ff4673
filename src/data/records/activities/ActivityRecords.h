#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/records/tasks/TaskRecords.h"
#include "proto/activity.pb.h"

enum class ActivityType : std::int32_t {
    None = 0,
    WeekSign = 1,
    NewbieLogin = 2,
    FirstRecharge = 3,
    DoubleRecharge = 4,
    BattleSummarize = 5,
    AccumulateRecharge = 6,
    TrainingCamp = 7,
    ContinuityRecharge = 8,
    ContinuityActivity = 9,
    RecommendCode = 10,
    GrowthFund = 11,
    WebActivity = 12,
};

enum class ActivityLable : std::int32_t { None = 0, Hot = 1, Recommend = 2, TimeLimit = 3 };
enum class ActivityTimeType : std::int32_t { None = 0, SpecifiedTime = 1, RegistrationTime = 2 };
enum class ActivityLink : std::int32_t { None = 0, Popup = 1 };
enum class ActivitySign : std::int32_t { None = 0, Sign = 1, OneRecharge = 2, Other = 3 };

// A goal of an activity; its Id is unique only within the activity.
struct ActivityTaskPrototype : EventPrototype {
    ActivityTaskPrototype() = default;
    explicit ActivityTaskPrototype(const Pb::PbActivityTask& pb);
    Pb::PbActivityTask ToPb() const;

    Ptr<TaskReward> GetTaskReward(std::int32_t rank) const { return FindTaskReward(Rewards, rank); }

    std::int32_t ActivityId = 0;
    TaskType Category = TaskType::Normal;
    std::int32_t Day = 0; // of the activity; 0 for any
    std::int32_t RankLimit = 0;
    Pb::I18NLanguage TaskI18NDetail;
    std::vector<Ptr<TaskReward>> Rewards;
};

// A sign-in day as the tables have it.
struct SignTaskPrototype : ActivityTaskPrototype {
    SignTaskPrototype();
    Pb::PbActivitySign ToPbSign() const;

    void SetReards(const ItemList& items);
    void SetConsumes(const ItemList& items); // set SignDay first
    const ItemList& GetRewardItems() const;  // empty when there are none

    ItemList Consumes; // what signing in costs
    std::int32_t SignDay = 0;
};

// A sign-in day as the server sends it.
struct ActivitySignPrototype {
    explicit ActivitySignPrototype(const Pb::PbActivitySign& pb);

    std::int32_t ActivityId = 0;
    std::int32_t ActivitySubId = 0;
    std::int32_t SignNum = 0;
    ItemList Consumes;
    ItemList Rewards;
};

// A campaign that runs for a time, either the same for all or counted from a player's registration. Times are
// milliseconds since 1970 by the server's clock.
struct ActivityPrototype {
    ActivityPrototype() = default;
    explicit ActivityPrototype(const Pb::PbActivity& pb);
    Pb::PbActivity ToPb() const;

    bool IsShowing(std::int64_t now, std::int64_t registAt) const;
    bool IsProgressing(std::int64_t now, std::int64_t registAt) const;
    // The begin and the end of the current period.
    std::int64_t GetBeginTimeAt(std::int64_t now, std::int64_t registAt) const;
    std::int64_t GetEndTimeAt(std::int64_t registAt) const;
    // True on the given day of the period, counted from 1; 0 is every day.
    bool CheckTaskDay(std::int64_t now, std::int64_t registAt, std::int32_t day) const;
    std::int32_t GetPreviousTaskId(std::int32_t taskId) const; // 0 for the first

    std::int32_t Id = 0;
    std::string Name;
    Pb::I18NLanguage I18nName;
    Pb::I18NLanguage I18nTitle;
    Pb::I18NLanguage I18nSubTitle;
    Pb::I18NLanguage I18nDesc;
    ActivityType AType = ActivityType::None;
    ActivityLable ALable = ActivityLable::None;
    std::string ATemplate; // the page that shows it
    ActivityLink link = ActivityLink::None;
    bool AutoSwitch = false; // closes when all its tasks are done
    std::int32_t Priority = 0;
    std::string PicUrl;
    bool Status = false; // switched on
    ActivityTimeType TimeType = ActivityTimeType::None;
    std::int64_t ShowTime = 0;
    std::int64_t BeginTime = 0;
    std::int64_t EndTime = 0;
    std::int64_t SaleDuration = 0; // counted from the registration
    ItemList Rewards;
    std::string LinkUrl;
    std::int64_t ResetPeriod = 0;                  // begins anew after so long; 0 for never
    std::vector<Ptr<ActivityTaskPrototype>> Tasks; // filled when activities are first looked up by event

private:
    std::int64_t Base(std::int64_t registAt) const;
    std::int64_t End(std::int64_t registAt) const;
};
