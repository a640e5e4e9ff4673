/*
 * Shows one tile for each task but the last, which is the final award and gets a large tile of its
 * own. A refresh reads the task list again and refills the tiles kept from earlier refreshes. A
 * touched tile comes back to OnItemIconClick, where its own task and state decide between claiming
 * and showing a tip.
 */
#include "ui/season/activity/recharge/ContinuityRechargeController.h"

#include "data/config/ConfigManager.h"
#include "session/service/ServiceUtil.h"
#include "ui/season/activity/RewardIcons.h"

using Assets::Scripts::Service::ServiceUtil;

namespace Client::UI::Activity {

void ContinuityRechargeController::FlushUI(const Ptr<ActivityPrototype>& activityPrototype) {
    ActivityBase::FlushUI(activityPrototype);
    Presenter().FlushActivityTime(activityPrototype);
    CreateContinuityRechargeIcon(*activityPrototype);
}

void ContinuityRechargeController::CreateContinuityRechargeIcon(const ActivityPrototype& activityProt) {
    const Tasks& tasks = ConfigManager::Instance()->ActivityConfigMgr->GetActivityTaskByAId(activityProt.Id);
    CreateNormalAward(tasks);
    CreateBigAwardIcon(tasks);
}

void ContinuityRechargeController::CreateNormalAward(const Tasks& tasks) {
    // The last task is left out, so 8 tasks make 7 day tiles. Without the test for an empty list,
    // the unsigned 0 - 1 would wrap to a huge count.
    const std::size_t days = tasks.empty() ? 0 : tasks.size() - 1;
    while (continuityRechargeIcons.size() < days)
        continuityRechargeIcons.push_back(
            ContinuityRechargeIconController::ShowContinuityRechargeIcon(Presenter().IconParent()));
    // Runs over all tiles and not just the days, so that tiles left from a longer list get hidden.
    for (std::size_t i = 0; i < continuityRechargeIcons.size(); ++i) {
        const Tile& tile = continuityRechargeIcons[i];
        // The index test must come first, as it guards tasks[i]. A day without rewards is hidden,
        // because FlushRechargeIcon needs a first one.
        const bool isShown = i < days && !AllRewards(*tasks[i]).empty();
        tile->GetObject()->SetActive(isShown);
        if (isShown) tile->FlushRechargeIcon(tasks[i], OnItemIconClick, static_cast<std::int32_t>(i));
    }
}

void ContinuityRechargeController::CreateBigAwardIcon(const Tasks& tasks) {
    const bool isShown = !tasks.empty() && !AllRewards(*tasks.back()).empty();
    if (!rechargeIcon && isShown)
        rechargeIcon =
            ContinuityRechargeIconController::ShowContinuityRechargeIcon(Presenter().BigAwardParent());
    if (!rechargeIcon) return;
    rechargeIcon->GetObject()->SetActive(isShown);
    // The final task doesn't count towards itself: with 8 tasks the tile asks for 7.
    if (isShown)
        rechargeIcon->FlushBigAwardRechargeIcon(tasks.back(), OnItemIconClick, {700, 900},
                                                static_cast<std::int32_t>(tasks.size()) - 1);
}

void ContinuityRechargeController::OnItemIconClick(const Tile& tile, const Pb::PlayerItem& item,
                                                   const Engine::Vector3& position) {
    const ActivityTaskPrototype& task = *tile->ActivityTask();
    if (tile->ActivityState() == ActivityState::CanGetAward)
        ServiceUtil::GetActivityReward(task.ActivityId, task.Id);
    else
        ShowItemTip(item, position);
}

} // namespace Client::UI::Activity
