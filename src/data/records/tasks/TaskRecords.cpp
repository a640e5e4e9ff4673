/*
 * Plain lookups for tasks: an event type gives the name of its checker, and a rank gives the first
 * reward whose band holds it.
 */
#include "data/records/tasks/TaskRecords.h"

#include "data/records/activities/ActivityRecords.h"

namespace Corvane::Ironvale::Common::Prototype {

std::string_view ConditionChecker(EventTriggerType type) {
    switch (type) {
    case EventTriggerType::BattleResult:
    case EventTriggerType::TeamBattle: return "BattleResultChecker";
    case EventTriggerType::WeaponEvent: return "WeaponEventChecker";
    case EventTriggerType::BuffEvent: return "BuffEventChecker";
    case EventTriggerType::LoginEvent: return "LoginEventChecker";
    case EventTriggerType::FinishActivityTask:
    case EventTriggerType::RewardActivityTask:
    case EventTriggerType::FinishTask: return "FinishTaskChecker";
    default: return "";
    }
}

void EventCondition::SetPlayer(Value player, Ptr<ActivityTaskPrototype> task, Ptr<Pb::PlayerEventData> data) {
    // All three are taken by value and moved in, replacing whatever an earlier call linked.
    Player = std::move(player);
    TaskPrototype = std::move(task);
    Data = std::move(data);
}

Ptr<TaskReward> FindTaskReward(const std::vector<Ptr<TaskReward>>& rewards, std::int32_t rank) {
    // List order decides where bands overlap: with 1-10 before 5-20, rank 7 gets the first.
    for (const Ptr<TaskReward>& reward : rewards)
        if (reward->MinRank <= rank && rank <= reward->MaxRank) return reward;
    return nullptr;
}

} // namespace Corvane::Ironvale::Common::Prototype
