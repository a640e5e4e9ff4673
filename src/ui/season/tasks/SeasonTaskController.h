#pragma once

#include <cstdint>
#include <vector>

#include "data/config/RecordLists.h"
#include "data/records/tasks/TaskRecords.h"
#include "proto/season.pb.h"
#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListView.h"
#include "ui/season/pass/SeasonInfoController.h"
#include "ui/season/tasks/SeasonTaskPresenter.h"
#include "ui/season/tasks/TaskProcessController.h"

namespace Client::UI::SeasonUI {

// The tasks of the season and of its weeks, with the rewards for finishing several of them.
class SeasonTaskController : public PanelController<SeasonTaskPresenter, MenuBaseController> {
public:
    void Initialize() override;
    void Show() override;
    void Refresh(Arguments& args) override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

protected:
    void OnFrame() override;

private:
    using Tasks = RecordList<SeasonTaskPrototype>;
    using Place = Engine::Ref<Engine::Object>;

    void FlushUI();
    void FlushSeasonTaskIcon(TaskType type, std::int32_t week); // does nothing when these tasks are shown
    void SetSeasonTaskIcon(TaskType type, std::int32_t week);
    Tasks ShownTasks(const Tasks& ofWeek, std::int32_t week) const;
    void ShowTasks(Tasks tasks);
    void ShowCountRewards(RecordList<SeasonWeekTaskReward> rewards, std::int32_t finished);
    static std::int32_t GetSeasonTaskSortValue(const SeasonTaskPrototype& task);

    void OnTaskClick(const Ptr<SeasonTaskPrototype>& task, const Place& place);
    void OnExtraAwardClick(const Ptr<SeasonWeekTaskReward>& reward, const Place& place);
    void OnSeasonTask() { FlushSeasonTaskIcon(TaskType::Season, 0); }
    void OnWeekTask(std::int32_t week) { FlushSeasonTaskIcon(TaskType::SeasonWeek, week); }
    void OneKeyGet();

    void OnRequestSeasonSuccess();
    void OnTaskChange();
    void GetTaskAwardSuccess();
    void OneClickReceiveSuccess();
    void AfterClaim();
    void FlushSeasonLevel() { infoCtrl->FlushSeasonLevel(); }

    Engine::Ref<QRVListView::IUListView> listView;
    Engine::Ref<SeasonInfoController> infoCtrl;

    Ptr<Pb::Season> season;          // none when there is no season
    std::int32_t curTaskBtnType = 0; // a TaskType; 0 before the first tab is shown
    std::int32_t curSelectWeek = 0;  // 0 for the tasks of the whole season
    std::int32_t curWeek = 0;
    std::int32_t shownDay = 0; // of the week
    bool isSeasonEnd = false;  // the next one hasn't begun
    // For the last claim: the level before it, its amount, and where its icons fly from.
    std::int32_t curSeasonLevel = 0, awardNum = 0;
    Place startTran;
    std::vector<Engine::Ref<TaskProcessController>> taskProceIcons;
};

} // namespace Client::UI::SeasonUI
