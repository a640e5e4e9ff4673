/*
 * Fills one row of a task list from the task's record and the player's own progress. Each flush
 * looks the progress up in PlayerData, derives one state from it, and lets that state pick the
 * visible object and go along to the reward icons. A click on the claim button changes nothing in
 * the row: it only hands the stored task back to the callback that the page gave.
 */
#include "ui/season/activity/AccumulateRechargeIconController.h"

#include <utility>

#include "engine/core/Format.h"
#include "session/player/PlayerData.h"
#include "ui/season/activity/RewardIcons.h"

namespace Client::UI::Activity {

namespace {

// A claimed task stays finished, whatever its counter says later.
ActivityState StateOf(const Ptr<Pb::PlayerActivity>& own, std::int32_t target) {
    if (own && own->event_data().status() == Pb::rewarded) return ActivityState::Finished;
    // No record means a progress of 0. With a target of 5, a value of 4 is unfinished, and 5 or
    // more can be claimed.
    const std::int32_t value = own ? own->event_data().current_val() : 0;
    return value < target ? ActivityState::NotFinish : ActivityState::CanGetAward;
}

} // namespace

void AccumulateRechargeIconController::FlushAccumulateRechargeIcon(const Ptr<ActivityTaskPrototype>& task,
                                                                   ClaimTask claim, std::int32_t activityId) {
    backFunc = std::move(claim);
    activityTask = task;
    const Ptr<Pb::PlayerActivity> own =
        PlayerData::Instance().ActivityData->GetPlayerActivity(activityId, task->Id);
    const std::int32_t value = own ? own->event_data().current_val() : 0;
    desTxt->SetText(TaskText(*task));
    // The counter isn't capped here, so the text may read 7/5.
    processTxt->SetText(Engine::Format("{0}/{1}", value, task->Target));
    processImg->SetFill(Progress(value, task->Target));

    const ActivityState state = StateOf(own, task->Target);
    getAwardObj->SetActive(state == ActivityState::CanGetAward);
    allReadyGetObj->SetActive(state == ActivityState::Finished);
    notFinishObj->SetActive(state == ActivityState::NotFinish);
    ShowRewards(activityBaseIcons, iconParent, AllRewards(*task), state,
                [this](const auto& item, const auto& position) { OnItemClick(item, position); });
}

void AccumulateRechargeIconController::OnGetAwardClick() {
    if (backFunc) backFunc(activityTask);
}

void AccumulateRechargeIconController::OnItemClick(const Pb::PlayerItem& item,
                                                   const Engine::Vector3& position) {
    ShowItemTip(item, position);
}

} // namespace Client::UI::Activity
