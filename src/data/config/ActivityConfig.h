#pragma once

#include <cstdint>
#include <string>

#include "data/config/RecordLists.h"
#include "data/records/activities/ActivityRecords.h"
#include "engine/core/Lazy.h"

namespace Corvane::Ironvale::Common::Prototype {

// The campaigns. The client builds them from what the game service sends; the service reads them from the
// tables and makes that message of them. Look-ups that find nothing give none or an empty list.
class ActivityConfig {
public:
    ActivityConfig(); // empty, for the readers of the tables
    explicit ActivityConfig(const Pb::PbActivityConfig& config);
    ActivityConfig(const ActivityConfig&) = delete;
    ActivityConfig& operator=(const ActivityConfig&) = delete;

    Ptr<ActivityPrototype> GetActivityPrototypeById(std::int32_t activityId) const;
    bool ExistActivityWithType(ActivityType type) const { return ActivityByType.Contains(type); }
    const RecordList<ActivityPrototype>& GetActivityPrototypeByType(ActivityType type) const;
    ActivitySign IsSign(std::int32_t activityId) const;
    const RecordList<ActivityTaskPrototype>& GetActivityTaskByAId(std::int32_t activityId) const;
    Ptr<ActivityTaskPrototype> GetActivityTaskById(std::int32_t activitySubId) const;
    const RecordList<ActivityPrototype>& GetActivitysEventType(EventTriggerType type) const;
    const RecordList<ActivitySignPrototype>& GetActivitySignByAId(std::int32_t activityId) const;
    Ptr<ActivitySignPrototype> GetActivitySignById(std::int32_t activitySubId) const;

    void AddActivity(const Ptr<ActivityPrototype>& activity); // to the indexes by id and by type
    void AddActivityTask(const Ptr<ActivityTaskPrototype>& prototype);
    void AddSignActivityTask(const Pb::PbActivitySign& pbSign);
    // Makes the message, with its version, of what was read from the tables.
    void LoadPbActivityConfig();

    std::string Version;
    std::string PbConfigBytes; // deflated
    RecordList<ActivityPrototype> Activitys;
    RecordsById<ActivityPrototype> ActivityById;
    RecordGroups<ActivityPrototype, ActivityType> ActivityByType;
    Lazy<RecordGroups<ActivityPrototype, EventTriggerType>> ActivityByEvent;
    RecordsById<ActivityTaskPrototype> ActivityTaskById;
    RecordGroups<ActivityTaskPrototype> ActivityTaskByActId;
    RecordsById<ActivitySignPrototype> ActivitySignById;
    RecordGroups<ActivitySignPrototype> ActivitySignByAIds;
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::ActivityConfig;
