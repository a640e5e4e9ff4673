/*
 * Lists the tasks of one day of an activity that runs over several. FlushUI loads the tasks of all
 * days, has the day buttons made and lists today's tasks. A "Day" command then filters the same
 * loaded tasks for another day.
 */
#include "ui/season/activity/camp/TrainingCampController.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "ui/helpers/ClientExtensions.h"

namespace Client::UI::Activity {

void TrainingCampController::FlushUI(const Ptr<ActivityPrototype>& activityPrototype) {
    ActivityBase::FlushUI(activityPrototype);
    Presenter().FlushActivityTime(activityPrototype);
    activityTasks = ConfigManager::Instance()->ActivityConfigMgr->GetActivityTaskByAId(activityPrototype->Id);
    // At the very start of the first day GetDayOfActivity still returns 0.
    const std::int32_t today =
        std::max(GetDayOfActivity(TrainingCampPresenter::GetActivityStartAt(activityPrototype)), 1);
    Presenter().CreateDayBtn(GetTaskDays(activityTasks), today, *activityPrototype);
    // today is at least 1, so 0 differs from it and the list is built anew, even if that day was
    // listed before.
    curSelectDay = 0;
    CreateActivityTasks(today);
}

void TrainingCampController::ProcessUserInput(const std::string& command, Arguments& args) {
    if (command == "Day") CreateActivityTasks(ClientExtensions::ToInt32(args.at(0)));
}

std::vector<std::int32_t> TrainingCampController::GetTaskDays(const Tasks& tasks) {
    std::vector<std::int32_t> days;
    // Keeps the order of first appearance: tasks of days 1, 1, 2, 1 give 1, 2.
    for (const Ptr<ActivityTaskPrototype>& task : tasks)
        if (std::ranges::find(days, task->Day) == days.end()) days.push_back(task->Day);
    return days;
}

void TrainingCampController::CreateActivityTasks(std::int32_t day) {
    if (day == curSelectDay) return;
    curSelectDay = day;
    Tasks ofDay;
    for (const Ptr<ActivityTaskPrototype>& task : activityTasks)
        if (task->Day == day) ofDay.push_back(task);
    CreateAccumulateRechargeIcon(ofDay);
}

} // namespace Client::UI::Activity
