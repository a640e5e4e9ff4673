/*
 * Keeps the tasks in the season data up to date from the full list, from pushed changes and from
 * claimed rewards.
 */
#include "session/service/callbacks/TaskCallback.h"

#include "engine/core/EngineLog.h"
#include "proto/common.pb.h"
#include "session/player/season/SeasonData.h"
#include "ui/framework/MainUIMenuManager.h"

namespace Assets::Scripts::Service::Callbacks {

void TaskCallback::GetTaskInfo(const Ptr<Pb::PlayerTasks>& tasks) {
    if (tasks)
        Player().SeasonData->SetSeasonTask(tasks);
    else
        Engine::EngineLog::Error("获取赛季任务失败！");
}

// The answer isn't read, as the request holds the id of the task.
void TaskCallback::ReceiveTaskReward(const Ptr<Pb::ReceiveTaskRewardResponse>&) {
    if (const auto request = Request<Pb::PbInt32>())
        Player().SeasonData->SetSeasonTaskStatue(request->value());
    Post("GetTaskAwardSuccess");
}

void TaskCallback::TaskChanged(const Ptr<Pb::PlayerTasks>& tasks) {
    if (!Has(tasks)) return;
    Player().SeasonData->OnTaskChanged(tasks);
    // The data is updated in any case, but the event goes out only while the screen is active.
    if (Client::UI::MainUIMenuManager::Instance().CheckUIActive(MenuType::SeasonTask)) Post("OnTaskChange");
}

} // namespace Assets::Scripts::Service::Callbacks
