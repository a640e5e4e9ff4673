#pragma once

#include <cstdint>
#include <functional>

#include "data/records/tasks/TaskRecords.h"
#include "ui/framework/IController.h"
#include "ui/framework/lists/IUListItemView.h"
#include "ui/season/tasks/TaskIconPresenter.h"

namespace Client::UI::SeasonUI {

// A task with what the player has done of it.
class TaskIconController : public QRVListView::IUListItemView, public IController {
public:
    using Callback =
        std::function<void(const Ptr<SeasonTaskPrototype>& task, const Engine::Ref<Engine::Object>& place)>;

    void SetSeasonTaskData(const Ptr<SeasonTaskPrototype>& task, Callback getAward, std::int32_t taskType,
                           std::int32_t week);
    void ProcessUserInput(const std::string& command, Arguments& args) override;

    // When the phone's day or week ends, by the server's clock.
    static std::int64_t GetDownTimeAt(std::int32_t dayOfWeek);
    static std::int32_t AwardOf(const SeasonTaskPrototype& task); // the amount of its first reward

protected:
    void OnCreate() override { Presenter().RegisterIController(this); }

private:
    TaskIconPresenter& Presenter();
    static bool CheckDownTime(const SeasonTaskPrototype& task, std::int32_t taskType, std::int32_t week);
    void ShowTime();

    Engine::Ref<TaskIconPresenter> presenter;
    Ptr<SeasonTaskPrototype> taskProt;
    Callback GetAwardFunc;
    std::int64_t downTime = 0; // 0 without a countdown
};

} // namespace Client::UI::SeasonUI
