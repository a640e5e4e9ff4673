#pragma once

#include "proto/task.pb.h"
#include "session/service/callbacks/HandlerBase.h"

namespace Assets::Scripts::Service::Callbacks {

// Answers and pushes of the service "Task": the tasks of the season.
class TaskCallback : public HandlerBase {
public:
    void GetTaskInfo(const Ptr<Pb::PlayerTasks>& tasks);
    void ReceiveTaskReward(const Ptr<Pb::ReceiveTaskRewardResponse>& response);
    void TaskChanged(const Ptr<Pb::PlayerTasks>& tasks);
};

} // namespace Assets::Scripts::Service::Callbacks
