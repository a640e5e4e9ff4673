/*
 * Shows one reward for a number of finished tasks and passes taps on it to the callback.
 * FlushTaskProcessData stores the reward, the callback and the type that the two click methods use
 * later.
 */
#include "ui/season/tasks/TaskProcessController.h"

#include "engine/scene/Object.h"
#include "session/player/PlayerData.h"
#include "session/player/season/SeasonData.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::SeasonUI {

void TaskProcessController::FlushTaskProcessData(const Ptr<SeasonWeekTaskReward>& reward,
                                                 std::int32_t finished, std::int32_t taskType,
                                                 Callback callback) {
    seasonWeekTask = reward;
    OnExtraClick = std::move(callback);
    const bool isClaimed =
        PlayerData::Instance().SeasonData->IsGetExtraAward(reward->Week, reward->RewardIndex, taskType);
    // Claimed comes first, whatever the count. For a reward at 10 tasks, 9 finished give GoAhead
    // and 10 give CanGetAward.
    type = isClaimed                      ? eBtnType::AllReadyGetAward
           : finished < reward->TaskCount ? eBtnType::GoAhead
                                          : eBtnType::CanGetAward;
    const bool isThere = !reward->Rewards.empty();
    processTxt->SetText(std::to_string(reward->TaskCount));
    // The first reward stands for all of them. The check for an empty list must come before the
    // access to its first entry.
    awardImg->SetSprite(isClaimed || !isThere ? huiSp
                                              : ClientUtil::GetItemProtSprite(reward->Rewards[0].id()));
    awardTxt->SetText(isThere ? std::to_string(reward->Rewards[0].value()) : "");
    awardTxt->SetColor(isClaimed ? grayColor : Engine::Color());
    cangetObj->SetActive(type == eBtnType::CanGetAward);
}

void TaskProcessController::OnExtraAwardClick() {
    // Called for each type, so the receiver has to decide whether the reward can be claimed.
    if (OnExtraClick) OnExtraClick(seasonWeekTask, awardImg->GetObject());
}

void TaskProcessController::OnGoAheadClick() {
    if (type == eBtnType::GoAhead) MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::Main);
}

} // namespace Client::UI::SeasonUI
