#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/config/RecordLists.h"
#include "ui/framework/PanelController.h"
#include "ui/season/activity/ActivityBase.h"
#include "ui/season/activity/camp/TrainingCampPresenter.h"

namespace Client::UI::Activity {

// Tasks for each of several days, which open one after the other.
class TrainingCampController : public PanelController<TrainingCampPresenter, ActivityBase> {
public:
    void FlushUI(const Ptr<ActivityPrototype>& activityPrototype) override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    using Tasks = RecordList<ActivityTaskPrototype>;

    static std::vector<std::int32_t> GetTaskDays(const Tasks& tasks); // each once, in their order
    void CreateActivityTasks(std::int32_t day);

    std::int32_t curSelectDay = 0; // the one that is listed
    Tasks activityTasks;
};

} // namespace Client::UI::Activity
