/*
 * Runs the page of season tasks: it picks the tab and week, lists the tasks with the rewards for
 * finishing enough of them, and sends the claims. FlushUI starts the page anew, while OnTaskChange
 * only fills the present tab again; both end in SetSeasonTaskIcon. A claim first stores the
 * player's level, and for a single reward also its place and amount. The success event then uses
 * them for the display, and AfterClaim brings red dots and lists up to date.
 */
#include "ui/season/tasks/SeasonTaskController.h"

#include <algorithm>
#include <iterator>

#include "data/config/ConfigManager.h"
#include "engine/tween/Tweens.h"
#include "foundation/timing/Date.h"
#include "session/player/Own.h"
#include "session/player/season/SeasonData.h"
#include "session/service/OnlineManager.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/season/tasks/TaskIconController.h"

using Assets::Scripts::Service::ServiceUtil;
using Engine::Ref;

namespace Client::UI::SeasonUI {

namespace {

// Compared with DayOfWeek of the tasks, so both have to number the days alike.
std::int32_t Today() { return static_cast<std::int32_t>(Date::LocalNow().GetDayOfWeek()); }

} // namespace

void SeasonTaskController::Initialize() {
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    using Self = SeasonTaskController;
    events.AddObserver(this, "OnRequestSeasonSuccess", &Self::OnRequestSeasonSuccess);
    events.AddObserver(this, "OnTaskChange", &Self::OnTaskChange);
    events.AddObserver(this, "GetTaskAwardSuccess", &Self::GetTaskAwardSuccess);
    events.AddObserver(this, "OneClickReceiveSuccess", &Self::OneClickReceiveSuccess);
    // After a lost connection the player may have got the experience of a claim whose answer never came.
    for (const char* const change : {"BuyPremiumBattlePassSuccess", "FlushMainUI"})
        events.AddObserver(this, change, &Self::FlushSeasonLevel);
}

// On the way back here progress may have changed, for example by a chest that came with a mail.
void SeasonTaskController::Show() {
    MenuBaseController::Show();
    // A tab number of 0 means that FlushUI hasn't filled the page yet, so there is nothing to
    // bring up to date.
    if (curTaskBtnType != 0) OnTaskChange();
}

void SeasonTaskController::Refresh(Arguments&) {
    Own::Season().isCurrentSeason = true; // the pass may have shown the last one
    FlushUI();
}

void SeasonTaskController::OnRequestSeasonSuccess() {
    if (GetObject()->IsActiveInScene()) FlushUI();
}

// A change may come at any time, so the player's tab and week stay.
void SeasonTaskController::OnTaskChange() {
    if (!GetObject()->IsActiveInScene()) return;
    Presenter().FlushTaskBtnRedDot();
    // Called directly, since FlushSeasonTaskIcon would return early for the tab and week already
    // shown.
    SetSeasonTaskIcon(static_cast<TaskType>(curTaskBtnType), curSelectWeek);
}

// Midnight may pass while the page is open.
void SeasonTaskController::OnFrame() {
    // FlushUI stores the new day, so this fires once for each change of day. It also leads back to
    // the tab of the current week.
    if (curTaskBtnType != 0 && shownDay != Today()) FlushUI();
}

// --- tabs

// The season's record is taken anew every time: the one before may be over.
void SeasonTaskController::FlushUI() {
    season = Own::Season().seasonData();
    infoCtrl->Refresh(eSeasonType::SeasonTask, season);
    // Without this reset FlushSeasonTaskIcon could take the page for one already shown and keep
    // the old season's lists.
    curTaskBtnType = curSelectWeek = curWeek = 0;
    shownDay = Today();
    isSeasonEnd = false;
    if (season) {
        const std::int64_t now = OnlineManager::ServerNowTimestamp();
        // The end itself belongs to this span and the refresh doesn't. In between the tasks can
        // still be seen, but the season counts as over.
        isSeasonEnd = now >= season->end_at() && now < season->refresh_at();
        curWeek = SeasonConfig::GetWeekOfSeason(*season);
        // After the end the week by the calendar is replaced by the last one with tasks.
        if (isSeasonEnd) curWeek = Own::Season().LastTaskWeek();
    }
    FlushSeasonTaskIcon(TaskType::SeasonWeek, curWeek);
}

// Opens a tab, and does nothing if it is open already. The week matters only for the weekly tab:
// another week there counts as a change, in other tabs it doesn't.
void SeasonTaskController::FlushSeasonTaskIcon(TaskType type, std::int32_t week) {
    week = std::min(week, Own::Season().MaxWeek()); // weeks go on behind the season's end, its tasks don't
    const auto number = static_cast<std::int32_t>(type);
    const bool isShown = number == curTaskBtnType && (type != TaskType::SeasonWeek || week == curSelectWeek);
    if (isShown) return;
    curTaskBtnType = number;
    curSelectWeek = week;
    Presenter().SetTaskBtnActive(type == TaskType::SeasonWeek);
    SetSeasonTaskIcon(type, week);
    // Only a change of tab or week moves the list to its start; an update through OnTaskChange
    // leaves the position alone.
    listView->MoveToCenter(0, 0);
}

void SeasonTaskController::SetSeasonTaskIcon(TaskType type, std::int32_t week) {
    const ConfigManager& tables = *ConfigManager::Instance();
    Tasks tasks;
    RecordList<SeasonWeekTaskReward> rewards;
    // Without a season both lists stay empty, which clears the page.
    if (season) {
        tasks = tables.TaskConfigMgr->GetTasksByType(season->season_id(), type);
        rewards = tables.SeasonConfigMgr->GetTaskCountRewards(season->season_id(), type);
    }
    if (type == TaskType::SeasonWeek) {
        // The tables give the tasks and rewards of the whole season, so other weeks are dropped
        // here.
        std::erase_if(tasks, [&](const auto& task) { return task->WeekOfSeason != week; });
        std::erase_if(rewards, [&](const auto& reward) { return reward->Week != week; });
        Presenter().CreateSeasonWeek(week);
    }
    // Counted over all tasks of the week, before ShownTasks leaves out those of other days;
    // otherwise finished ones would be missing from the progress. It also has to come before the
    // tasks are moved away.
    const std::int32_t finished = Own::Season().GetWeekTaskProcess(tasks);
    ShowTasks(type == TaskType::SeasonWeek ? ShownTasks(tasks, week) : std::move(tasks));
    ShowCountRewards(std::move(rewards), finished);
}

// Tasks of a single day are shown only on that day, by the phone's calendar.
SeasonTaskController::Tasks SeasonTaskController::ShownTasks(const Tasks& ofWeek, std::int32_t week) const {
    const std::int32_t today = Today();
    // With the current week at 3, week 2 lists only tasks for the whole week. Week 3 adds those of
    // today, until the season ends.
    const bool isPast = week < curWeek || isSeasonEnd;
    Tasks shown;
    std::ranges::copy_if(ofWeek, std::back_inserter(shown), [&](const auto& task) {
        return task->DayOfWeek == SeasonTaskPrototype::WholeWeek || (!isPast && task->DayOfWeek == today);
    });
    return shown;
}

// --- lists

std::int32_t SeasonTaskController::GetSeasonTaskSortValue(const SeasonTaskPrototype& task) {
    // Puts claimable tasks first and claimed ones last: with an Order of 5 they get -995 and 1005,
    // and an unfinished one keeps 5. The groups stay apart as long as the Orders lie less than
    // 1000 from each other.
    constexpr std::int32_t kGroup = 1000;
    const Ptr<Pb::PlayerTask> own = Own::Season().GetPlayerTaskData(task.Id);
    // A task without a record of the player counts as not started.
    if (!own || own->event_data().status() == Pb::unstarted) return task.Order;
    if (own->event_data().status() == Pb::rewarded) return task.Order + kGroup;
    return own->event_data().current_val() >= task.Target ? task.Order - kGroup : task.Order;
}

void SeasonTaskController::ShowTasks(Tasks tasks) {
    // Stable, so tasks with equal values keep the order of the table.
    std::ranges::stable_sort(tasks, {}, [](const auto& task) { return GetSeasonTaskSortValue(*task); });
    listView->SetData(QRVListView::MakeListData(tasks),
                      [this](const Ref<QRVListView::IUListItemView>& cell, const Value& task) {
                          cell->Get<TaskIconController>()->SetSeasonTaskData(
                              task.As<Ptr<SeasonTaskPrototype>>(),
                              [this](const auto& tapped, const Place& place) { OnTaskClick(tapped, place); },
                              curTaskBtnType, curSelectWeek);
                      });
}

void SeasonTaskController::ShowCountRewards(RecordList<SeasonWeekTaskReward> rewards, std::int32_t finished) {
    std::ranges::stable_sort(rewards, std::greater<>(),
                             [](const auto& reward) { return reward->RewardIndex; });
    // After the descending sort the first reward has the highest index, and its TaskCount is the
    // goal shown for the whole row.
    Presenter().SetFinished(finished, rewards.empty() ? 0 : rewards[0]->TaskCount);
    // Icons are only ever added. A tab with fewer rewards hides the surplus below, and a later one
    // uses them again.
    while (taskProceIcons.size() < rewards.size()) {
        const Place made = ClientUtil::Create("UI/Season/TaskProcess", Presenter().TaskParent());
        made->SetSiblingIndex(0); // the highest reward comes last
        taskProceIcons.push_back(made->Get<TaskProcessController>());
    }
    for (std::size_t i = 0; i < taskProceIcons.size(); ++i) {
        taskProceIcons[i]->GetObject()->SetActive(i < rewards.size());
        if (i < rewards.size())
            taskProceIcons[i]->FlushTaskProcessData(
                rewards[i], finished, curTaskBtnType,
                [this](const auto& reward, const Place& place) { OnExtraAwardClick(reward, place); });
    }
}

// --- claims

void SeasonTaskController::ProcessUserInput(const std::string& command, Arguments& args) {
    using Self = SeasonTaskController;
    static const Commands<Self> commands{{"SeasonTask", &Self::OnSeasonTask},
                                         {"WeekTask", &Self::OnWeekTask},
                                         {"week", &Self::OnWeekTask},
                                         {"OneKeyGet", &Self::OneKeyGet}};
    commands.Run(*this, command, args);
}

void SeasonTaskController::OnTaskClick(const Ptr<SeasonTaskPrototype>& task, const Place& place) {
    // A tap on a task that can't be claimed does nothing.
    if (!Own::Season().IsCanGetAward(Own::Season().GetPlayerTaskData(task->Id), task)) return;
    // The level has to be read before the request, because the success event compares it with the
    // new one.
    curSeasonLevel = Own::Season().GetSeasonLevel();
    startTran = place;
    awardNum = TaskIconController::AwardOf(*task);
    ServiceUtil::ReceiveTaskReward(task->Id);
}

// The server decides whether enough tasks are finished.
void SeasonTaskController::OnExtraAwardClick(const Ptr<SeasonWeekTaskReward>& reward, const Place& place) {
    if (Own::Season().IsGetExtraAward(reward->Week, reward->RewardIndex, curTaskBtnType)) return;
    startTran = place;
    // Only the first reward's amount goes into the display; without rewards it is 0.
    awardNum = reward->Rewards.empty() ? 0 : reward->Rewards[0].value();
    curSeasonLevel = Own::Season().GetSeasonLevel();
    ServiceUtil::GetExtraBoxAward(reward->Week, reward->RewardIndex, curTaskBtnType);
}

void SeasonTaskController::OneKeyGet() {
    // No place or amount is stored, as the answer opens the screen of unlocked rewards instead of
    // starting from a tapped icon.
    curSeasonLevel = Own::Season().GetSeasonLevel();
    ServiceUtil::SeasonTaskOneKeyGet();
}

void SeasonTaskController::GetTaskAwardSuccess() {
    // The display is skipped on a hidden page or without a stored place, but AfterClaim runs in
    // either case.
    if (startTran && GetObject()->IsActiveInScene()) // the player may have gone on
        infoCtrl->OnSeasonExpProcess(startTran, awardNum, Own::Season().GetSeasonLevel(), curSeasonLevel);
    AfterClaim();
}

void SeasonTaskController::OneClickReceiveSuccess() {
    // False stands for a risen level, not an opened premium pass.
    infoCtrl->ShowSeasonUnLock(Own::Season().GetSeasonLevel(), curSeasonLevel, false);
    AfterClaim();
}

void SeasonTaskController::AfterClaim() {
    Presenter().FlushTaskBtnRedDot();
    MainUIMenuManager::Instance().SetRedPointCount(MenuType::SeasonTask, Own::Season().SeasonTaskRedDot());
    // The red dots change at once, the lists only after the delay. Tab and week are read when it
    // ends, so a player who has switched meanwhile stays on the new tab.
    Engine::Tweens::Later(
        Ref<SeasonTaskController>(this), 0.7f,
        [this] {
            SetSeasonTaskIcon(static_cast<TaskType>(curTaskBtnType), curSelectWeek);
            listView->MoveToCenter(0, 0);
        },
        true);
}

} // namespace Client::UI::SeasonUI
