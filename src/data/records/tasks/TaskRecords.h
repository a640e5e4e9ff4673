#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "data/records/items/ItemList.h"
#include "engine/core/Ptr.h"
#include "engine/core/Value.h"
#include "proto/task.pb.h"

struct ActivityTaskPrototype;

namespace Corvane::Ironvale::Common::Prototype {

enum class TaskType : std::int32_t { Normal = 0, Season = 1, SeasonWeek = 3 };

// How progress is measured against the target.
enum class EventTargetValType : std::int32_t { None = 0, Once = 1, Accumulate = 2, OnceMore = 3 };

// What a task counts.
enum class EventTriggerType : std::int32_t {
    BattleResult = 1,
    WeaponEvent = 2,
    BuffEvent = 3,
    TeamBattle = 4,
    LoginEvent = 5,
    Share = 6,
    GainItem = 8,
    FinishActivityTask = 9,
    RewardActivityTask = 10,
    FinishTask = 11,
    InviteCode = 12,
    GrowthFund = 13,
    OpenChest = 14,
    ConsumeItem = 16,
};

// The name of the rule by which the game service tests such events; empty for none.
std::string_view ConditionChecker(EventTriggerType type);

// Which events count for a task. The keys are filters; their meaning depends on the type.
struct EventCondition {
    // Links the player's progress while events are counted. The tables leave all three empty.
    void SetPlayer(Value player, Ptr<ActivityTaskPrototype> task, Ptr<Pb::PlayerEventData> data);

    EventTriggerType TriggerType{};
    std::vector<std::int64_t> Key1;
    std::int64_t Key2 = 0;
    std::int64_t Key3 = 0;
    std::int64_t Key4 = 0;
    Ptr<Pb::PlayerEventData> Data;
    Value Player;
    Ptr<ActivityTaskPrototype> TaskPrototype;
};

// One event, as it is counted.
struct EventData {
    EventData() = default;
    EventData(std::vector<std::int64_t> params, std::int32_t value)
        : Params(std::move(params)),
          Value(value) {}

    std::vector<std::int64_t> Params;
    std::int32_t Value = 0;
};

// The reward for players whose rank lies in the band, both ends included.
struct TaskReward {
    std::int32_t MinRank = 0;
    std::int32_t MaxRank = 0;
    ItemList Items;
};

// None when no band holds the rank.
Ptr<TaskReward> FindTaskReward(const std::vector<Ptr<TaskReward>>& rewards, std::int32_t rank);

// What tasks of seasons and activities have in common.
struct EventPrototype {
    virtual ~EventPrototype() = default;

    std::int32_t Id = 0;
    std::string Name;
    std::string I18NName;
    std::string I18NDetail;
    std::vector<std::string> I18NDetailParams; // fill the placeholders of the description
    std::string Link;
    std::int32_t Order = 0;
    Ptr<EventCondition> Condition; // none for activities that the server sent
    EventTargetValType TargetValType = EventTargetValType::None;
    std::int32_t Target = 0;
};

struct SeasonTaskPrototype : EventPrototype {
    Ptr<TaskReward> GetTaskReward(std::int32_t rank) const { return FindTaskReward(Rewards, rank); }

    TaskType Category = TaskType::Normal;
    std::int32_t SeasonInstanceId = 0;
    std::int32_t WeekOfSeason = 0;
    static constexpr std::int32_t WholeWeek = -1;
    std::int32_t DayOfWeek = 0; // 0 is Sunday; or WholeWeek
    std::int32_t RankLimit = 0;
    std::vector<Ptr<TaskReward>> Rewards;
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::EventCondition;
using Corvane::Ironvale::Common::Prototype::EventData;
using Corvane::Ironvale::Common::Prototype::EventPrototype;
using Corvane::Ironvale::Common::Prototype::EventTargetValType;
using Corvane::Ironvale::Common::Prototype::EventTriggerType;
using Corvane::Ironvale::Common::Prototype::SeasonTaskPrototype;
using Corvane::Ironvale::Common::Prototype::TaskReward;
using Corvane::Ironvale::Common::Prototype::TaskType;
