/*
 * Answers which tasks a season has, whether all of them, those of a task type or those of a
 * trigger type, and finds a task by its id. The constructor hands the object to ConfigReader for
 * loading; the queries after that are const lookups. Those for lists go by season first and return
 * references into the object, or to one shared empty list.
 */
#include "data/config/TaskConfig.h"

#include "data/config/ConfigReader.h"
#include "data/config/SeasonTurns.h"
#include "foundation/logging/Log.h"
#include "foundation/util/EnumText.h"
#include "foundation/util/Util.h"

namespace Corvane::Ironvale::Common::Prototype {

namespace {

// Outlives the calls, so that a reference to it can be returned when nothing is found.
const RecordList<SeasonTaskPrototype> noTasks;

// Null when the season is missing and also when it has no group for the key; callers can't tell
// which.
template <class Key>
const RecordList<SeasonTaskPrototype>*
Find(const OrderedMap<std::int32_t, RecordGroups<SeasonTaskPrototype, Key>>& seasons, std::int32_t season,
     Key key) {
    const auto* groups = FindSeason(seasons, season);
    return groups ? groups->Find(key) : nullptr;
}

} // namespace

// In the body the members are constructed already, so the reader can use them through *this.
TaskConfig::TaskConfig() { SeasonTaskPrototypes = ConfigReader::LoadTaskPrototypes(*this); }

const RecordList<SeasonTaskPrototype>& TaskConfig::GetSeasonTasks(std::int32_t seasonId) const {
    if (const auto* tasks = FindSeason(SeasonTaskBySeason, seasonId)) return *tasks;
    logger->DebugFormat("GetSeasonTasks failed, invalid season id:[{0}]", seasonId);
    return noTasks;
}

const RecordList<SeasonTaskPrototype>& TaskConfig::GetTasksByType(std::int32_t seasonId,
                                                                  TaskType type) const {
    if (const auto* tasks = Find(SeasonTaskByType, seasonId, type)) return *tasks;
    logger->DebugFormat("GetTasksByType failed, season id:[{0}], task type:[{1}]", seasonId, EnumText(type));
    return noTasks;
}

const RecordList<SeasonTaskPrototype>& TaskConfig::GetSeasonTasks(std::int32_t seasonInstanceId,
                                                                  EventTriggerType type) const {
    const auto* tasks = Find(SeasonTaskByTriggerType, seasonInstanceId, type);
    return tasks ? *tasks : noTasks;
}

Ptr<SeasonTaskPrototype> TaskConfig::GetSeasonTaskPrototype(std::int32_t prototypeId) const {
    return Util::GetValueOrDefault(SeasonTaskById, prototypeId);
}

} // namespace Corvane::Ironvale::Common::Prototype
