/*
 * Shows a task's progress, its reward and the one button that fits its state; the controller works
 * out the values beforehand.
 */
#include "ui/season/tasks/TaskIconPresenter.h"

#include "engine/core/Format.h"
#include "engine/scene/Object.h"
#include "ui/framework/MainUIMenuManager.h"

namespace Client::UI::SeasonUI {

// The order matters: a finished task of a past week is still CanGetAward, so its reward stays
// within reach. Only an unfinished one becomes End.
TaskIconPresenter::eBtnType TaskIconPresenter::GetBtnType(bool isClaimed, bool isDone, bool isPast) {
    if (isClaimed) return eBtnType::AllReadyGetAward;
    if (isDone) return eBtnType::CanGetAward;
    return isPast ? eBtnType::End : eBtnType::GoAhead;
}

void TaskIconPresenter::SetTaskData(const View& view) {
    taskNameTxt->SetText(view.name);
    taskProcessTxt->SetText(Engine::Format("{0}/{1}", view.value, view.target));
    taskProcessTxt->SetColor(view.value < view.target ? normalColor : awardColor);
    // 3 of 4 gives 0.75. A target of 0 shows a full bar, in line with GetBtnType's caller, for
    // which such a task is done.
    taskSld->SetValue(view.target > 0 ? static_cast<float>(view.value) / static_cast<float>(view.target) : 1);
    awardNumTxt->SetText(view.award > 0 ? std::to_string(view.award) : "");
    canGetAardObj->SetActive(view.type == eBtnType::CanGetAward);
    goAheadObj->SetActive(view.type == eBtnType::GoAhead);
    getAwardObj->SetActive(view.type == eBtnType::AllReadyGetAward);
    endObj->SetActive(view.type == eBtnType::End);
}

void TaskIconPresenter::ShowTime(const std::string& left) {
    timeObj->SetActive(!left.empty());
    timeTxt->SetText(left);
}

void TaskIconPresenter::OnGoAheadClick() {
    MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::Main);
}

} // namespace Client::UI::SeasonUI
