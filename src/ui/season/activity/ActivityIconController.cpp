/*
 * Looks up the first reward and the state of a task, lets the presenter draw them, and returns a
 * click to whoever filled the cell.
 */
#include "ui/season/activity/ActivityIconController.h"

#include <utility>

#include "session/player/PlayerData.h"
#include "ui/season/activity/RewardIcons.h"

namespace Client::UI::Activity {

void ActivityIconController::FlushActivityIcon(const Ptr<ActivityTaskPrototype>& task,
                                               const std::string& title, ClickIcon func) {
    backFunc = std::move(func);
    activityTask = task;
    playerItem = AllRewards(*task).at(0);
    activityState = PlayerData::Instance().ActivityData->GetActivityState(*task);
    Presenter().FlushItemIcon(playerItem, activityState, title);
    Presenter().SetItemIconStateDes("L508-CanGet", "L458-AllReadyGet", "L630-NotLock");
}

void ActivityIconController::ProcessUserInput(const std::string& command, Arguments&) {
    // The command is the text that ActivityIconPresenter sends on a click; a cell without a
    // callback ignores it.
    if (command == "IconClick" && backFunc) backFunc(this);
}

} // namespace Client::UI::Activity
