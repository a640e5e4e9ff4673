/*
 * Keeps the one token bar of the scene and the flights of icons that end in it or at another
 * target. The static functions get the bar from Widget, which makes it when there is none, and
 * TakeFlight lends them an idle flight or a new copy of the template. A landed flight goes back
 * through PutBack. Token flights then update the count and share one timer for what follows, while
 * star flights block clicks until shortly after they land.
 */
#include "ui/hall/fly/TokenAwardController.h"

#include <algorithm>
#include <utility>

#include "engine/core/EngineLog.h"
#include "engine/templates/Template.h"
#include "engine/tween/Tweens.h"
#include "foundation/timing/TimerManager.h"
#include "foundation/util/Numbers.h"
#include "session/player/BattleReportData.h"
#include "session/player/PlayerData.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/hall/fly/TokenAnimController.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

using namespace Engine;

namespace Client::UI::MainScene {

namespace {

// Counted anew from each landing, see OnTokensLanded.
constexpr std::int64_t kRestAfterLanding = 500; // ms

// Cuts the time to whole seconds.
float Seconds(std::int32_t milliseconds) {
    // The division drops the rest: 1500 gives 1, and 999 gives 0, with which a fade is done at
    // once.
    const std::int32_t seconds = milliseconds / 1000;
    return static_cast<float>(seconds);
}

bool InHall() { return MainUIMenuManager::Instance().CheckUIActive(MenuType::Main); }

} // namespace

Ref<TokenAwardController> TokenAwardController::awardCtrl;
std::int64_t TokenAwardController::hideWaitTime = 0;

// --- The widget ---

void TokenAwardController::OnCreate() {
    PanelController::OnCreate();
    NotificationCenter::DefaultCenter().AddObserver(this, "RefreshMainChestIcon",
                                                    &TokenAwardController::RefreshMainChestIcon);
    // The template stays hidden; TakeFlight switches on the copies made from it.
    Presenter().FlightTemplate()->SetActive(false);
    Presenter().ShowClickBlocker(false);
    // Without this data the icon is left until RefreshMainChestIcon brings one.
    if (const Ptr<Pb::PlayerExtraData>& extra = PlayerData::Instance().ExtraData)
        Presenter().SetChestIcon(extra->token_chest_id());
}

// Leaves an existing bar as it is, whereas CreateCupsAward would also show it, reset its count and
// drop the tap callback.
Ref<TokenAwardController> TokenAwardController::Widget() { return awardCtrl ? awardCtrl : CreateCupsAward(); }

Ref<TokenAwardController> TokenAwardController::CreateCupsAward() {
    if (!awardCtrl) {
        const Ref<Object> made = ClientUtil::CreateUIPanel("UI/TokenAward/TokenAward");
        // Callers must be ready for null: without a panel there is no bar, and the next call tries
        // again.
        if (!made) return nullptr;
        awardCtrl = made->Get<TokenAwardController>();
    }
    awardCtrl->Show();
    awardCtrl->Presenter().ShowClickBlocker(false);
    // The gains of the last battle are left out: they are added when their flight lands.
    const PlayerData& player = PlayerData::Instance();
    // With 120 tokens, 20 of them from the last battle, the bar starts at 100. The number is
    // widened before the minus, so that even the smallest 32-bit value can be negated.
    awardCtrl->Presenter().SetTokenCount(
        SaturatingSum(player.Tokens(), -std::int64_t{player.ReportData->ShowAwardCups}),
        awardCtrl->maxTokenCnt, false);
    // A tap callback has to be set after this call, or it is lost here.
    awardCtrl->func = nullptr;
    return awardCtrl;
}

void TokenAwardController::Show() {
    GetObject()->SetActive(true);
    // Outside the hall the bar is only to be looked at, and touches go through it.
    Presenter().SetTouchable(InHall());
    Presenter().CrossFade(1, 0);
}

void TokenAwardController::SetCupsAwardBackFunc(const std::function<void()>& callback) {
    // Widget comes first because making the bar clears func.
    if (const Ref<TokenAwardController> widget = Widget()) widget->func = callback;
}

void TokenAwardController::HideCupsAward() {
    if (!awardCtrl || !awardCtrl->GetObject()->IsActive()) return;
    // Also stops a fade that is still running, so that it can't bring the bar back to view later.
    awardCtrl->Presenter().CrossFade(0, 0);
    awardCtrl->Presenter().ShowClickBlocker(false);
    awardCtrl->GetObject()->SetActive(false);
}

void TokenAwardController::SetClickActive(bool blocked) {
    if (awardCtrl) awardCtrl->Presenter().ShowClickBlocker(blocked);
}

void TokenAwardController::RefreshMainChestIcon(NotificationArgs& args) {
    // The first argument must be the item id of the chest as a 32-bit integer.
    Presenter().SetChestIcon(args.at(0).As<std::int32_t>());
}

void TokenAwardController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<TokenAwardController> commands{
        {"ClickTokensBox", &TokenAwardController::OnBoxClick}};
    commands.Run(*this, command, args);
}

void TokenAwardController::OnBoxClick() {
    // The hall is checked again at the tap, as the menu may have changed since the bar was made
    // touchable.
    if (func && InHall()) func();
}

// --- Flights ---

Ref<TokenAnimController> TokenAwardController::TakeFlight(const Vector3& origin) {
    // Drops references that have become empty, so that the one taken from the front below can be
    // used.
    std::erase_if(hideCtrlList, [](const Ref<TokenAnimController>& one) { return !one; });
    Ref<TokenAnimController> flight;
    if (hideCtrlList.empty()) {
        const Ref<Object> made = Instantiate(Presenter().FlightTemplate(), Presenter().FlightParent());
        ClientExtensions::ResetUI(made);
        flight = made->Get<TokenAnimController>();
    } else {
        // The flight that has been idle longest goes first.
        flight = hideCtrlList.front();
        hideCtrlList.erase(hideCtrlList.begin());
    }
    flight->GetObject()->SetActive(true);
    flight->GetObject()->SetPosition(origin);
    // The flight counts as flying until PutBack. PlayTokenFlyAnim and AfterFlights tell by this
    // list whether others are still on their way.
    activeCtrlList.push_back(flight);
    return flight;
}

bool TokenAwardController::PutBack(const Ref<TokenAnimController>& flight) {
    const bool flew = std::erase(activeCtrlList, flight) > 0;
    // The object is not hidden here; AfterFlights does that for all idle flights together.
    hideCtrlList.push_back(flight);
    return flew;
}

void TokenAwardController::PlayTokenFlyAnim(const Vector3& origin, std::int32_t count, std::int32_t showTime,
                                            bool hideAfterwards, std::int32_t hideTime,
                                            const std::function<void()>& callback) {
    const Ref<TokenAwardController> widget = Widget();
    if (!widget) return;
    TokenAwardPresenter& view = widget->Presenter();
    // The bar fades in only for the first flight. Further ones find it in view, and starting the
    // fade anew would make it flicker.
    if (widget->activeCtrlList.empty()) view.SetChestTokenAlpha(1, Seconds(showTime));
    widget->GetObject()->SetActive(true);
    view.SetTouchable(InHall());
    // The icon stays enlarged until OnTokensLanded brings it back to 1.
    view.ScaleToken(1.5f, 0.2f);
    const Ref<TokenAnimController> flight = widget->TakeFlight(origin);
    flight->SetTokenAnimTarget(view.TokenIcon(), count, AwardType::DoubleToken, [=] {
        // Two steps: the landing updates the bar at once, while hiding it and the callback wait
        // for the timer.
        widget->OnTokensLanded(flight, [=] {
            widget->AfterFlights(hideAfterwards, hideTime);
            if (callback) callback();
        });
    });
}

void TokenAwardController::OnTokensLanded(const Ref<TokenAnimController>& flight,
                                          std::function<void()> afterwards) {
    Presenter().ScaleToken(1, 0.2f);
    // Takes the player's whole total and not the count of this flight, so when two are in the air,
    // the first landing already shows the tokens of both if the total has them.
    Presenter().SetTokenCount(PlayerData::Instance().Tokens(), maxTokenCnt, true);
    if (!PutBack(flight)) EngineLog::Error("删除结果：False");
    // The timer is shared. If one flight lands at 0 ms and another at 300 ms, the first wait is
    // given up and only the second action runs, at 800 ms.
    TimerManager::Instance().Restart(hideWaitTime, this, kRestAfterLanding, std::move(afterwards));
}

void TokenAwardController::AfterFlights(bool hideAfterwards, std::int32_t hideTime) {
    // While another flight is in the air the bar must stay, so the last one to land decides. In
    // the hall the bar remains fully visible; elsewhere it fades out.
    if (hideAfterwards && activeCtrlList.empty()) {
        if (InHall()) {
            Presenter().CrossFade(1, 0);
        } else {
            Presenter().CrossFade(0, Seconds(hideTime));
            Presenter().HideReadyPoint();
        }
    }
    for (const Ref<TokenAnimController>& idle : hideCtrlList)
        idle->GetObject()->SetActive(false);
}

void TokenAwardController::PlayStarTokenFlyAnim(const Vector3& origin, const Ref<Object>& target,
                                                std::int32_t count, AwardType type,
                                                const std::function<void()>& callback) {
    // These flights exist only in the hall. Elsewhere, or without a bar, the callback runs at
    // once, so that a caller waiting for it can go on.
    const Ref<TokenAwardController> widget = InHall() ? Widget() : nullptr;
    if (!widget) {
        if (callback) callback();
        return;
    }
    widget->Show();
    // Stays on until a quarter of a second after the landing, just before the callback, which may
    // therefore put it on again.
    widget->Presenter().ShowClickBlocker(true);
    const Ref<TokenAnimController> flight = widget->TakeFlight(origin);
    flight->SetTokenAnimTarget(target, count, type, [=] {
        // Goes past OnTokensLanded: the count of the bar and the shared timer are not touched.
        widget->PutBack(flight);
        Tweens::Later(
            widget, 0.25f,
            [=] {
                widget->Presenter().ShowClickBlocker(false);
                if (callback) callback();
            },
            true);
    });
}

} // namespace Client::UI::MainScene
