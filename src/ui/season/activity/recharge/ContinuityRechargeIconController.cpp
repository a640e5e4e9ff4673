/*
 * Runs one tile in either of two modes: a day with a single reward, or the final award with
 * several. Each flush stores the mode, callback, task and state, and the presenter draws from
 * them. A touch comes in as the "itemclick" command or from one of the reward icons, and both end
 * in OnItemClick, which hands the tile itself to the callback.
 */
#include "ui/season/activity/recharge/ContinuityRechargeIconController.h"

#include <algorithm>
#include <utility>

#include "session/player/PlayerData.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/season/activity/RewardIcons.h"

using Engine::Ref;
using Engine::Vector3;

namespace Client::UI::Activity {

Ref<ContinuityRechargeIconController>
ContinuityRechargeIconController::ShowContinuityRechargeIcon(const Ref<Engine::Object>& parent) {
    return ClientUtil::Create("UI/Activity/ContinuityRechargeIcon", parent)
        ->Get<ContinuityRechargeIconController>();
}

void ContinuityRechargeIconController::FlushRechargeIcon(const Ptr<ActivityTaskPrototype>& task,
                                                         ClickTile callback, std::int32_t index) {
    isBigAward = false;
    backFunc = std::move(callback);
    activityTask = task;
    // A day shows its first reward only; further ones aren't drawn here.
    playerItem = AllRewards(*task).at(0);
    activityState = PlayerData::Instance().ActivityData->GetActivityState(*task);
    Presenter().FlushItemIcon(playerItem, index, activityState);
}

void ContinuityRechargeIconController::FlushBigAwardRechargeIcon(const Ptr<ActivityTaskPrototype>& task,
                                                                 ClickTile callback,
                                                                 const Engine::Vector2& size,
                                                                 std::int32_t totleCnt) {
    isBigAward = true;
    backFunc = std::move(callback);
    activityTask = task;
    const ActivityData& activities = *PlayerData::Instance().ActivityData;
    // Capped at the target, so 8 finished of 7 is shown as 7 of 7.
    const std::int32_t finishCnt = std::min(totleCnt, activities.GetActivityFinishedCnt(task->ActivityId));
    const Ptr<Pb::PlayerActivity> own = activities.GetPlayerActivity(task->ActivityId, task->Id);
    // A claimed award stays Finished whatever the count is. Otherwise 6 of 7 gives NotFinish and 7
    // of 7 gives CanGetAward.
    if (own && own->event_data().status() == Pb::rewarded)
        activityState = ActivityState::Finished;
    else
        activityState = finishCnt < totleCnt ? ActivityState::NotFinish : ActivityState::CanGetAward;
    Presenter().SetSpecialItemIcon(size, activityState, finishCnt, totleCnt);
    ShowRewards(activityBaseIcons, Presenter().BigAwardParent(), AllRewards(*task), activityState,
                [this](const auto& item, const auto& position) { OnItemClick(item, position); });
}

void ContinuityRechargeIconController::ProcessUserInput(const std::string& command, Arguments&) {
    if (command != "itemclick") return;
    // This flush sets no playerItem for the large tile, so there is no item to give a tip for. The
    // reward icons skip this test, as they call OnItemClick directly with their own item.
    if (isBigAward && activityState != ActivityState::CanGetAward) return;
    OnItemClick(playerItem, GetObject()->Position());
}

void ContinuityRechargeIconController::OnItemClick(const Pb::PlayerItem& item, const Vector3& position) {
    if (backFunc) backFunc(this, item, position);
}

} // namespace Client::UI::Activity
