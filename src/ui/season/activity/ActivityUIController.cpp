#include "ui/season/activity/ActivityUIController.h"

#include <algorithm>
#include <tuple>
#include <utility>

#include "foundation/timing/Date.h"
#include "session/player/PlayerData.h"
#include "session/player/PopUpData.h"
#include "session/player/season/ActivityData.h"
#include "session/service/OnlineManager.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/framework/MenuType.h"
#include "ui/shop/offers/PopUpWindowController.h"

using Assets::Scripts::Service::ServiceUtil;
using Engine::Ref;

namespace Client::UI::Activity {

namespace {

ActivityData& Model() { return *PlayerData::Instance().ActivityData; }

} // namespace

void ActivityUIController::OnCreate() {
    PanelController::OnCreate();
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    events.AddObserver(this, "FlushActivityUI", &ActivityUIController::FlushActivityUI);
    events.AddObserver(this, "DownLoadActivitySuccess", &ActivityUIController::DownLoadActivitySuccess);
}

void ActivityUIController::Refresh(Arguments& args) {
    MenuBaseController::Refresh(args);
    isOpening = true;
    shownChanges = Model().Changes();
    ServiceUtil::GetActivityConfig();
}

// The configuration may also come after the panel was left, or because the hall has asked for it at midnight.
// Only a panel that was just opened selects the first activity.
void ActivityUIController::DownLoadActivitySuccess() {
    const bool isOpened = std::exchange(isOpening, false);
    const bool selectsFirst = std::exchange(isFlush, true) && isOpened;
    if (GetObject()->IsActiveInScene()) ShowActivities(!selectsFirst);
}

void ActivityUIController::FlushActivityUI() {
    if (!GetObject()->IsActiveInScene()) return;
    isFlush = false;
    ShowActivities(true);
}

// Midnight may pass, or an activity end, while the panel is open.
void ActivityUIController::OnFrame() {
    // The player's progress may come after the configuration, such as the sign-in for a new day.
    if (shownChanges != Model().Changes()) ShowActivities(true);
    if (OnlineManager::ServerNowTimestamp() < changesAt) return;
    changesAt = kNever;
    // The answer may bring a new round of the selected activity, so the selection is kept for it.
    isFlush = false;
    ServiceUtil::GetActivityConfig();
}

std::int64_t ActivityUIController::NextChange(const Activities& activities) {
    const std::int64_t now = OnlineManager::ServerNowTimestamp();
    std::int64_t next = Date::UnixTimestamp(Date::DayStart(Date::ServerNow(), 1));
    for (const auto& activity : activities) {
        const std::int64_t end = activity->GetEndTimeAt(PlayerData::Instance().Data->created_at());
        if (end > now) next = std::min(next, end);
    }
    return next;
}

void ActivityUIController::ShowActivities(bool keepsSelection) {
    shownChanges = Model().Changes();
    const Activities activities = InitUI();
    // A change that is due is left to OnFrame: a header may have announced the same end first.
    if (OnlineManager::ServerNowTimestamp() < changesAt) changesAt = NextChange(activities);
    Presenter().ShowActivities(!activities.empty());
    MainUIMenuManager::Instance().SetRedPointCount(MenuType::Activity, Model().ActivityRedDot());
    if (activities.empty()) {
        activityId = 0;
        return;
    }
    if (!keepsSelection ||
        std::ranges::none_of(activities, [&](const auto& a) { return a->Id == activityId; })) {
        activityId = activities.front()->Id;
        Presenter().ShowFirstTab();
    }
    CreateBtn(activities);
    CreateActivity();
}

ActivityUIController::Activities ActivityUIController::InitUI() {
    Activities activities = Model().SelectOpenActivity();
    std::ranges::stable_sort(activities, {}, [](const auto& activity) {
        return std::tuple(activity->Priority, -activity->BeginTime);
    });
    constexpr std::size_t kInSight = 6;
    Presenter().SetScrollable(activities.size() > kInSight);
    return activities;
}

// --- tabs

void ActivityUIController::CreateBtn(const Activities& activities) {
    while (activityBtns.size() < activities.size())
        activityBtns.push_back(Presenter().CreateButton());
    for (std::size_t i = 0; i < activityBtns.size(); ++i) {
        const Ref<ActivityBtnController>& button = activityBtns[i];
        button->GetObject()->SetActive(i < activities.size());
        if (i >= activities.size()) continue;
        const bool isSelected = activities[i]->Id == activityId;
        if (isSelected) selectBtn = button;
        button->SetBtnData(activities[i], isSelected, [this](const auto& activity, const auto& clicked) {
            OnBtnClick(activity, clicked);
        });
    }
}

void ActivityUIController::OnBtnClick(const Ptr<ActivityPrototype>& activity,
                                      const Ref<ActivityBtnController>& button) {
    if (activity->Id == activityId) return;
    activityId = activity->Id;
    if (selectBtn) selectBtn->SetSelectActive(false);
    selectBtn = button;
    CreateActivity();
}

// --- the page

void ActivityUIController::CreateActivity() {
    const Ptr<ActivityPrototype> activity = Model().GetActivityPrototype(activityId);
    Model().SetActivetyRedDot(activityId, true);
    // Other pages are hidden before the new one is drawn: they put away the stage or web page that all share.
    for (const auto& [id, other] : activityDic)
        if (other && id != activityId) other->GetObject()->SetActive(false);

    Ref<ActivityBase>& page = activityDic[activityId];
    if (page && page->Activity()->ATemplate != activity->ATemplate) {
        page->GetObject()->SetActive(false);
        page->GetObject()->Destroy();
    }
    if (!page) page = ActivityBase::CreatePage(activity->ATemplate, Presenter().ActivityParent());
    if (!page) return;
    page->GetObject()->SetActive(true);
    page->FlushUI(activity);
    if (activity->link != ActivityLink::None)
        page->RegistJumpFunc(
            [this](const auto& shown, const auto& from) { OnJumpFuncCallBack(shown, from); });
}

void ActivityUIController::OnJumpFuncCallBack(const Ptr<ActivityPrototype>& activity,
                                              const Ref<ActivityBase>&) {
    if (activity->link != ActivityLink::Popup) return;
    const Ptr<PopupPrototype> popup = PlayerData::Instance().PopUpData->FindPopUpByPopupType(
        static_cast<std::int32_t>(PopupType::Activity));
    if (popup)
        PopUpBox::PopUpWindowController::ShowPopUpWindow(popup, [self = Ref<ActivityUIController>(this)] {
            if (self) self->OnRefreshUI();
        });
}

void ActivityUIController::OnRefreshUI() {
    const Ref<ActivityBase>* const page = activityDic.Find(activityId);
    if (page && *page) (*page)->FlushUI((*page)->Activity());
}

} // namespace Client::UI::Activity
