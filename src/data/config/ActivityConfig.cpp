/*
 * Holds activities, their tasks and their signs in tables for lookup by id and by group, filled
 * from a protobuf config. The grouping by event is derived from these tables through a lambda set
 * up in the default constructor, which also attaches the tasks to their activities.
 * LoadPbActivityConfig goes the other way and turns the activities and tasks into compressed bytes
 * and a version.
 */
#include "data/config/ActivityConfig.h"

#include "foundation/logging/Log.h"
#include "foundation/util/Protobuf.h"
#include "foundation/util/Util.h"

namespace Corvane::Ironvale::Common::Prototype {

namespace {

template <class Key, class Record>
const RecordList<Record>& Group(const RecordGroups<Record, Key>& groups, Key key) {
    // The list getters return references, so an unknown key needs a list that outlives the call;
    // this empty one is shared and never changes.
    static const RecordList<Record> none;
    const auto* list = groups.Find(key);
    return list ? *list : none;
}

} // namespace

// The lambda must not run until the tables are filled: the other constructor calls this one first
// and adds the records afterwards. It captures this, so the object has to stay in place until
// then.
ActivityConfig::ActivityConfig()
    : ActivityByEvent([this] {
          RecordGroups<ActivityPrototype, EventTriggerType> events;
          for (const Ptr<ActivityPrototype>& activity : Activitys) {
              activity->Tasks = GetActivityTaskByAId(activity->Id);
              for (const Ptr<ActivityTaskPrototype>& task : activity->Tasks) {
                  // A task without a condition stays in the activity's Tasks but leads to no
                  // event.
                  if (!task->Condition) continue;
                  RecordList<ActivityPrototype>& list = events[task->Condition->TriggerType];
                  // Looking at the last entry is enough, as the tasks of one activity come in a
                  // row: trigger types A, B, A put the activity once under A and once under B.
                  if (list.empty() || list.back() != activity) list.push_back(activity);
              }
          }
          return events;
      }) {}

ActivityConfig::ActivityConfig(const Pb::PbActivityConfig& config) : ActivityConfig() {
    for (const Pb::PbActivity& act : config.acts()) {
        Activitys.push_back(MakePtr<ActivityPrototype>(act));
        // The tables get the same object as Activitys, so Tasks attached later show up in lookups
        // by id or type as well.
        AddActivity(Activitys.back());
    }
    for (const Pb::PbActivityTask& task : config.tasks())
        AddActivityTask(MakePtr<ActivityTaskPrototype>(task));
    for (const Pb::PbActivitySign& sign : config.signs())
        AddSignActivityTask(sign);
}

Ptr<ActivityPrototype> ActivityConfig::GetActivityPrototypeById(std::int32_t activityId) const {
    return Util::GetValueOrDefault(ActivityById, activityId);
}

const RecordList<ActivityPrototype>& ActivityConfig::GetActivityPrototypeByType(ActivityType type) const {
    return Group(ActivityByType, type);
}

ActivitySign ActivityConfig::IsSign(std::int32_t activityId) const {
    const Ptr<ActivityPrototype> activity = GetActivityPrototypeById(activityId);
    if (!activity) return ActivitySign::None;
    switch (activity->AType) {
    case ActivityType::WeekSign:
    case ActivityType::NewbieLogin: return ActivitySign::Sign;
    case ActivityType::FirstRecharge:
    case ActivityType::DoubleRecharge: return ActivitySign::OneRecharge;
    default: return ActivitySign::Other;
    }
}

const RecordList<ActivityTaskPrototype>& ActivityConfig::GetActivityTaskByAId(std::int32_t activityId) const {
    return Group(ActivityTaskByActId, activityId);
}

Ptr<ActivityTaskPrototype> ActivityConfig::GetActivityTaskById(std::int32_t activitySubId) const {
    return Util::GetValueOrDefault(ActivityTaskById, activitySubId);
}

const RecordList<ActivityPrototype>& ActivityConfig::GetActivitysEventType(EventTriggerType type) const {
    return Group(*ActivityByEvent, type);
}

const RecordList<ActivitySignPrototype>& ActivityConfig::GetActivitySignByAId(std::int32_t activityId) const {
    return Group(ActivitySignByAIds, activityId);
}

Ptr<ActivitySignPrototype> ActivityConfig::GetActivitySignById(std::int32_t activitySubId) const {
    return Util::GetValueOrDefault(ActivitySignById, activitySubId);
}

void ActivityConfig::AddActivity(const Ptr<ActivityPrototype>& activity) {
    ActivityById.Set(activity->Id, activity);
    ActivityByType[activity->AType].push_back(activity);
}

void ActivityConfig::AddActivityTask(const Ptr<ActivityTaskPrototype>& prototype) {
    ActivityTaskById.Set(prototype->Id, prototype);
    ActivityTaskByActId[prototype->ActivityId].push_back(prototype);
}

void ActivityConfig::AddSignActivityTask(const Pb::PbActivitySign& pbSign) {
    const Ptr<ActivitySignPrototype> sign = MakePtr<ActivitySignPrototype>(pbSign);
    ActivitySignById.Set(sign->ActivitySubId, sign);
    ActivitySignByAIds[sign->ActivityId].push_back(sign);
}

void ActivityConfig::LoadPbActivityConfig() {
    // Without activities the bytes and the version stay what they were.
    if (Activitys.empty()) return;
    Pb::PbActivityConfig config;
    for (const Ptr<ActivityPrototype>& activity : Activitys)
        *config.add_acts() = activity->ToPb();
    for (const auto& [id, task] : ActivityTaskById) {
        const Ptr<SignTaskPrototype> sign = task.As<SignTaskPrototype>();
        // Both must hold: the task is of the sign type and its activity counts as Sign. Otherwise
        // it is written as a plain task, so each task goes into exactly one of the two lists.
        if (sign && IsSign(task->ActivityId) == ActivitySign::Sign)
            *config.add_signs() = sign->ToPbSign();
        else
            *config.add_tasks() = task->ToPb();
    }
    const std::string bytes = Protobuf::Serialize(config);
    PbConfigBytes = Util::CompressBytes(bytes);
    // Hashed before compression, so the version depends on the content and its order, not on how
    // it was packed.
    Version = Util::MD5(bytes, true);
    logger->DebugFormat("Activity Event Type Count：{0}, sign:{1}", ActivityByEvent->size(),
                        config.signs_size());
}

} // namespace Corvane::Ironvale::Common::Prototype
