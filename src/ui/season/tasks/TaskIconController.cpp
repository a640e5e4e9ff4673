/*
 * Fills one row of the task list from a task's record and the player's progress, and keeps its
 * countdown running. SetSeasonTaskData does the whole row and can be called again for another
 * task, so it first stops the countdown of the one before. The end of the countdown is kept in
 * downTime, which ShowTime compares with the server's time at each tick. A tap on the reward comes
 * back through ProcessUserInput and goes to the callback given with the task.
 */
#include "ui/season/tasks/TaskIconController.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "foundation/timing/Date.h"
#include "session/player/PlayerData.h"
#include "session/player/season/SeasonData.h"
#include "session/service/OnlineManager.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::SeasonUI {

namespace {

std::string NameOf(const SeasonTaskPrototype& task) {
    const ConfigManager& tables = *ConfigManager::Instance();
    std::vector<std::string> words; // the arguments only point to them
    words.reserve(task.I18NDetailParams.size());
    for (const std::string& key : task.I18NDetailParams)
        words.push_back(tables.GetLocalization(key));
    // Made after the loop, when words no longer grows and its strings stay where they are.
    const std::vector<Engine::FormatArg> places(words.begin(), words.end());
    return Engine::FormatList(tables.GetLocalization(task.I18NDetail), places);
}

// After the season's end this is a week after its last one, even when it ended within a week.
std::int32_t CurrentWeek() {
    const SeasonData& seasons = *PlayerData::Instance().SeasonData;
    const Ptr<Pb::Season>& season = seasons.seasonData();
    if (!season) return 0;
    const std::int32_t week = SeasonConfig::GetWeekOfSeason(*season);
    const bool isOver = OnlineManager::ServerNowTimestamp() >= season->end_at();
    // In a season of 10 weeks that is over, this gives at least 11, so week 10 counts as past too.
    return isOver ? std::max(week, seasons.MaxWeek() + 1) : week;
}

} // namespace

// Found at first use, which may be OnCreate or SetSeasonTaskData, whichever comes first.
TaskIconPresenter& TaskIconController::Presenter() {
    if (!presenter) presenter = Get<TaskIconPresenter>();
    return *presenter;
}

void TaskIconController::SetSeasonTaskData(const Ptr<SeasonTaskPrototype>& task, Callback getAward,
                                           std::int32_t taskType, std::int32_t week) {
    taskProt = task;
    GetAwardFunc = std::move(getAward);
    const Ptr<Pb::PlayerTask> own = PlayerData::Instance().SeasonData->GetPlayerTaskData(task->Id);
    // A task without an entry in the player's data has no progress yet.
    const std::int32_t value = own ? own->event_data().current_val() : 0;
    // Tasks of the whole season are never past here, whatever week is given.
    const bool isPast = taskType == static_cast<std::int32_t>(TaskType::SeasonWeek) && week < CurrentWeek();
    Presenter().SetTaskData(
        {.name = NameOf(*task),
         .value = value,
         .target = task->Target,
         .award = AwardOf(*task),
         .type = TaskIconPresenter::GetBtnType(own && own->event_data().status() == Pb::rewarded,
                                               value >= task->Target, isPast)});

    CancelCalls("Countdown");
    downTime = CheckDownTime(*task, taskType, week) ? GetDownTimeAt(task->DayOfWeek) : 0;
    ShowTime();
    if (downTime != 0) CallRepeatedly("Countdown", 1, 1, [this] { ShowTime(); });
}

void TaskIconController::ShowTime() {
    // Once the time is reached the text is empty and the clock disappears; the calls go on until
    // the row is filled again.
    const bool isRunning = downTime > OnlineManager::ServerNowTimestamp();
    Presenter().ShowTime(isRunning ? ClientUtil::ShowRmainTime(downTime) : "");
}

bool TaskIconController::CheckDownTime(const SeasonTaskPrototype& task, std::int32_t taskType,
                                       std::int32_t week) {
    if (taskType != static_cast<std::int32_t>(TaskType::SeasonWeek)) return false;
    // Overseas, tasks of the running week or a later one count down; elsewhere, those bound to a
    // day do.
    return PlayerData::Instance().IsOverSea() ? week >= CurrentWeek()
                                              : task.DayOfWeek != SeasonTaskPrototype::WholeWeek;
}

std::int64_t TaskIconController::GetDownTimeAt(std::int32_t dayOfWeek) {
    const DateTime today = Date::ToLocalTime(Date::NowTimestamp()).Date();
    constexpr int kWeek = 7;
    // On a Wednesday (3) this is 4. On a Sunday (0) the remainder turns 7 into 0, so the week ends
    // that same day.
    const int untilSunday = (kWeek - static_cast<int>(today.GetDayOfWeek())) % kWeek;
    const DateTime lastDay = today.AddDays(dayOfWeek == SeasonTaskPrototype::WholeWeek ? untilSunday : 0);
    // 86399 seconds after midnight is 23:59:59, still within the day.
    constexpr std::int64_t kLastSecond = 24 * 60 * 60 - 1;
    return Date::UnixTimestamp(lastDay.AddMilliseconds(kLastSecond * 1000).As(DateTime::Kind::Unspecified));
}

std::int32_t TaskIconController::AwardOf(const SeasonTaskPrototype& task) {
    // A task without rewards or items gives 0, which the presenter shows as no number.
    return task.Rewards.empty() || task.Rewards[0]->Items.empty() ? 0 : task.Rewards[0]->Items[0].value();
}

void TaskIconController::ProcessUserInput(const std::string& command, Arguments& args) {
    if (command == "getaward" && GetAwardFunc)
        GetAwardFunc(taskProt, args.at(0).As<Engine::Ref<Engine::Object>>());
}

} // namespace Client::UI::SeasonUI
