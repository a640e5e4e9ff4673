/*
 * Fills the invite page and carries out its commands. FlushUI turns the activity's tasks into one
 * ordered list, which feeds the bar, its marks and the reward icons alike. The numbers come from
 * the player's data, while claiming a reward and entering a friend's code go to the service.
 */
#include "ui/season/activity/invite/RecommendCodeController.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/device/Device.h"
#include "engine/ui/Phrases.h"
#include "session/player/PlayerData.h"
#include "session/service/ServiceUtil.h"
#include "ui/season/activity/ConfirmInputDialogController.h"
#include "ui/season/activity/RewardIcons.h"

using Assets::Scripts::Service::ServiceUtil;
using Engine::Ref;

namespace Client::UI::Activity {

void RecommendCodeController::FlushUI(const Ptr<ActivityPrototype>& activityPrototype) {
    ActivityBase::FlushUI(activityPrototype);
    Presenter().FlushActivityStartTime(activityPrototype);
    RecordList<ActivityTaskPrototype> tasks =
        ConfigManager::Instance()->ActivityConfigMgr->GetActivityTaskByAId(activityPrototype->Id);
    // A task without items has nothing to show as an icon, so it gets no mark on the bar either.
    std::erase_if(tasks, [](const auto& task) { return AllRewards(*task).empty(); });
    // The order matters beyond the display, as the last task sets the full length of the bar.
    // Tasks with equal Order keep their configured order.
    std::ranges::stable_sort(tasks, {}, [](const auto& task) { return task->Order; });

    // The last one asks for the most friends.
    const std::int32_t count = tasks.empty() ? 0 : GetTaskProcess(*tasks.back());
    // With targets 1, 3 and 5 and a progress of 2 on the last task, the page shows 2/5.
    const std::int32_t total = tasks.empty() ? 0 : tasks.back()->Target;
    // A code that was entered is stored in the player's data, which closes the entry.
    const bool canWrite = PlayerData::Instance().ExtraData->used_invite_code().empty();
    Presenter().FlushUI(OwnCode(), canWrite, count, total);
    Presenter().FlushTargetSld(count, total, tasks);
    CreateActivityAwardIcon(tasks);
    constexpr std::size_t kInSight = 5;
    // Five tasks stay fixed; from the sixth on the row can be scrolled.
    Presenter().SetScrollRectSlide(tasks.size() > kInSight);
}

std::string RecommendCodeController::OwnCode() {
    const Ptr<Pb::PlayerAccounts>& accounts = PlayerData::Instance().Accounts;
    // Takes the code of the first account, or an empty text if there is none.
    return accounts && accounts->accounts_size() > 0 ? accounts->accounts(0).invite_code() : "";
}

std::int32_t RecommendCodeController::GetTaskProcess(const ActivityTaskPrototype& task) {
    const Ptr<Pb::PlayerActivity> own =
        PlayerData::Instance().ActivityData->GetPlayerActivity(task.ActivityId, task.Id);
    // Without a record of the player for this task, the progress counts as 0.
    return own ? own->event_data().current_val() : 0;
}

// --- rewards

void RecommendCodeController::CreateActivityAwardIcon(const RecordList<ActivityTaskPrototype>& tasks) {
    // The list view calls back with a cell and the task it has to show.
    listView->SetData(QRVListView::MakeListData(tasks),
                      [this](const auto& cell, const Value& data) { RefreshItemIcon(cell, data); });
}

void RecommendCodeController::RefreshItemIcon(const Ref<QRVListView::IUListItemView>& cell,
                                              const Value& data) {
    const auto& task = data.As<Ptr<ActivityTaskPrototype>>();
    cell->Get<ActivityIconController>()->FlushActivityIcon(
        task, Engine::Format(Engine::Phrases::Get("L739-RecommondNum"), task->Target), OnActivityIconClick);
}

void RecommendCodeController::OnActivityIconClick(const Ref<ActivityIconController>& icon) {
    const ActivityTaskPrototype& task = *icon->ActivityTask();
    // A tap claims the reward only while it is ready; in the other states it explains the item.
    if (icon->ActivityState() == ActivityState::CanGetAward)
        ServiceUtil::GetActivityReward(task.ActivityId, task.Id);
    else
        ShowItemTip(icon->PlayerItem(), icon->GetObject()->Position());
}

// --- codes

void RecommendCodeController::ProcessUserInput(const std::string& command, Arguments& args) {
    // The names have to match those that the presenter sends.
    static const Commands<RecommendCodeController> commands{
        {"writecdk", &RecommendCodeController::WriteCDKClick},
        {"copy", &RecommendCodeController::CopyToClipboard},
    };
    commands.Run(*this, command, args);
}

void RecommendCodeController::WriteCDKClick() {
    constexpr int kLongest = 200;
    // The callback captures nothing of the page, so it stays valid in the shared dialog even if
    // the page is gone.
    ConfirmInputDialogController::Show("L731-WriteCDK", "L732-OK", kLongest, [](const std::string& code) {
        ServiceUtil::GetInviteCodeAward(code);
    });
}

void RecommendCodeController::CopyToClipboard() { Engine::Device::Current().SetClipboard(OwnCode()); }

} // namespace Client::UI::Activity
