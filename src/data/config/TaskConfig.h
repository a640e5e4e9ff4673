#pragma once

#include <cstdint>

#include "data/config/RecordLists.h"
#include "data/records/tasks/TaskRecords.h"

namespace Corvane::Ironvale::Common::Prototype {

// The tasks of the seasons. Lists are empty when there are none; the first two write a line into the log
// then.
class TaskConfig {
public:
    TaskConfig();

    const RecordList<SeasonTaskPrototype>& GetSeasonTasks(std::int32_t seasonId) const;
    const RecordList<SeasonTaskPrototype>& GetTasksByType(std::int32_t seasonId, TaskType type) const;
    const RecordList<SeasonTaskPrototype>& GetSeasonTasks(std::int32_t seasonInstanceId,
                                                          EventTriggerType type) const;
    Ptr<SeasonTaskPrototype> GetSeasonTaskPrototype(std::int32_t prototypeId) const; // none for an unknown id

    RecordsById<SeasonTaskPrototype> SeasonTaskById;
    // By season.
    RecordGroups<SeasonTaskPrototype> SeasonTaskBySeason;
    OrderedMap<std::int32_t, RecordGroups<SeasonTaskPrototype, TaskType>> SeasonTaskByType;
    OrderedMap<std::int32_t, RecordGroups<SeasonTaskPrototype, EventTriggerType>> SeasonTaskByTriggerType;
    RecordList<SeasonTaskPrototype> SeasonTaskPrototypes;
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::TaskConfig;
