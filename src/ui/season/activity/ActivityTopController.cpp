/*
 * Fills the header of an activity's page and runs its countdown and bubble. A flush first makes
 * the date text, then hands it to FlushTime, which fills the widgets that the layout has. Overseas
 * the text is the time left, and a repeated call refreshes it until the end, when a notification
 * lets the panel draw anew; elsewhere the dates are fixed text. The end is compared with the
 * server's clock, and the account's creation time goes into both begin and end.
 */
#include "ui/season/activity/ActivityTopController.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/scene/World.h"
#include "engine/ui/Phrases.h"
#include "engine/ui/TouchInput.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/timing/Date.h"
#include "program/GameImageLoaderManager.h"
#include "session/player/PlayerData.h"
#include "session/service/OnlineManager.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Format;
using Engine::Phrases;

namespace Client::UI::Activity {

namespace {

// Names the repeated call, so that CancelCalls can stop it.
constexpr const char* kCountdown = "StartDownTime";

std::int64_t RegisteredAt() { return PlayerData::Instance().Data->created_at(); }

} // namespace

void ActivityTopController::FlushActivityTime(const Ptr<ActivityPrototype>& activityProt) {
    FlushTime(*activityProt, ShowTime(*activityProt));
}

void ActivityTopController::FlushActivityStartTime(const Ptr<ActivityPrototype>& activityProt) {
    FlushTime(*activityProt, GetStartTime(activityProt));
}

std::int64_t ActivityTopController::GetActivityStartAt(const Ptr<ActivityPrototype>& activityPrototype) {
    return activityPrototype->GetBeginTimeAt(OnlineManager::ServerNowTimestamp(), RegisteredAt());
}

std::string ActivityTopController::ShowTime(const ActivityPrototype& activityProt) {
    // Stored first, since both TimeLeft and StartDownTime read it.
    endAt = activityProt.GetEndTimeAt(RegisteredAt());
    const std::int64_t now = OnlineManager::ServerNowTimestamp();
    if (PlayerData::Instance().IsOverSea()) {
        // Stops the countdown of an earlier flush before a new one may start.
        CancelCalls(kCountdown);
        // Observers of the end may draw this header again, so an end that is past isn't posted anew.
        if (now < endAt) CallRepeatedly(kCountdown, 0, 1, [this] { StartDownTime(); });
        return TimeLeft();
    }
    const DateTime begin = Date::ToLocalTime(activityProt.GetBeginTimeAt(now, RegisteredAt()));
    // An activity that ends at midnight has the day before as its last one.
    const DateTime end = Date::ToLocalTime(endAt - 1);
    return Format(Phrases::Get("L487-DownTime"), begin.Year(), begin.Month(), begin.Day(), end.Year(),
                  end.Month(), end.Day());
}

std::string ActivityTopController::GetStartTime(const Ptr<ActivityPrototype>& activityProt) {
    // The empty text also makes FlushTime hide the clock.
    if (PlayerData::Instance().IsOverSea()) return "";
    const DateTime start = Date::ToLocalTime(GetActivityStartAt(activityProt));
    return Format(Phrases::Get("L730-Date"), start.Year(), start.Month(), start.Day());
}

void ActivityTopController::StartDownTime() {
    if (dateTxt) dateTxt->SetText(TimeLeft());
    if (OnlineManager::ServerNowTimestamp() < endAt) return;
    // Stopped before the post, since an observer may draw this header with a later end and start a
    // new countdown, which a cancel after the post would stop too.
    CancelCalls(kCountdown);
    NotificationCenter::DefaultCenter().PostNotification("FlushActivityUI");
}

std::string ActivityTopController::TimeLeft() const {
    // Once the end is past, the current time takes its place, so no past time is passed on: with
    // an end of 1000 and a clock at 1005, it is 1005.
    return Phrases::Get("L782-ActivityEnd") +
           ClientUtil::ShowRmainTime(std::max(endAt, OnlineManager::ServerNowTimestamp()));
}

void ActivityTopController::FlushTime(const ActivityPrototype& activityProt, const std::string& date) {
    if (dateTxt) dateTxt->SetText(date);
    if (timeFlagObj) timeFlagObj->SetActive(!date.empty());
    if (activityNameTxt)
        activityNameTxt->SetText(ClientUtil::GetActivityLocalization(&activityProt.I18nTitle));
    if (subTitleTxt) subTitleTxt->SetText(ClientUtil::GetActivityLocalization(&activityProt.I18nSubTitle));
    SetBtnInfo(ClientUtil::GetActivityLocalization(&activityProt.I18nDesc));
    // An activity without a picture leaves bgImg as it is.
    if (!activityProt.PicUrl.empty())
        GameImageLoaderManager::instance->LoaderSpriteByPath(bgImg, activityProt.Id, activityProt.PicUrl,
                                                             LoaderType::Activity);
}

// --- the bubble

void ActivityTopController::SetBtnInfo(const std::string& description) {
    if (infoBtnObj) infoBtnObj->SetActive(!description.empty());
    if (describeTxt) describeTxt->SetText(description);
    // Each flush closes the bubble, even one that the player has open.
    if (desBgObj) desBgObj->SetActive(false);
}

void ActivityTopController::OnActivityInfoClick() { desBgObj->SetActive(!desBgObj->IsActive()); }

void ActivityTopController::OnFrame() {
    if (!desBgObj || !desBgObj->IsActive()) return;
    const auto& input = GetWorld().Part<Engine::TouchInput>();
    if (!input.PointerWentDown()) return;
    // The "About" button closes the bubble itself, when it is released.
    const Engine::Ref<Engine::Object> selected = input.Selected();
    // Closing it on this button's press as well would let the release open it again, because
    // OnActivityInfoClick toggles.
    if (!selected || selected->Name() != "About") desBgObj->SetActive(false);
}

} // namespace Client::UI::Activity
