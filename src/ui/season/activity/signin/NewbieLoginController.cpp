/*
 * Shows an activity's sign-in days as cards, the last one large and the others small. Redraws come
 * from a flush, from the page being enabled, from the "FlushActivityUI" notification, or from
 * OnFrame when the change count of ActivityData differs from the one drawn. They all end in
 * FlushLoginUI, which notes that count and reuses the cards it has. A click claims a finished day
 * or shows a tip for its reward.
 */
#include "ui/season/activity/signin/NewbieLoginController.h"

#include "data/config/ConfigManager.h"
#include "session/player/PlayerData.h"
#include "session/player/season/ActivityData.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/items/CommonItemTipUi.h"
#include "ui/shop/offers/PopUpWindowController.h"
#include "ui/tanks/TankMiNiStage.h"

using Assets::Scripts::Service::ServiceUtil;
using Client::UI::PopUpBox::PopUpWindowController;
using Engine::Ref;

namespace Client::UI::Activity {

void NewbieLoginController::Initialize() {
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    // Both handlers can be called while the page is hidden, so each checks IsActiveInScene before
    // it acts.
    events.AddObserver(this, "FlushActivityUI", &NewbieLoginController::FlushActivityUI);
    events.AddObserver(this, "OnMainMenuChanged", &NewbieLoginController::OnMenuChanged);
}

void NewbieLoginController::FlushUI(const Ptr<ActivityPrototype>& activityProt) {
    ActivityBase::FlushUI(activityProt);
    Presenter().FlushActivityTime(activityProt);
    FlushLoginUI();
}

void NewbieLoginController::PopUpFlushUI(const Ptr<ActivityPrototype>& activityPrototype) {
    ActivityBase::PopUpFlushUI(activityPrototype);
    FlushLoginUI();
    Presenter().FlushActivityTime(activityPrototype);
}

void NewbieLoginController::OpenResizeBackground() {
    ActivityBase::OpenResizeBackground();
    resizeImg->SetEnabled(true);
}

// A pop-up that is shown again has to redraw itself.
void NewbieLoginController::OnEnable() {
    // The page can be enabled before it was given an activity, and then there is nothing to draw.
    if (activity) FlushLoginUI();
}

void NewbieLoginController::OnDisable() {
    // The stage is shared, so it is hidden along with the page. The redraw in OnEnable brings it
    // back if the last day's reward needs it.
    if (const Ref<TankMiNiStage>& stage = TankMiNiStage::Instance) stage->ShowTankMiNi(false);
}

// No event tells an open pop-up of a new day, so it looks for changes.
void NewbieLoginController::OnFrame() {
    if (shownChanges != PlayerData::Instance().ActivityData->Changes()) FlushActivityUI();
}

// --- cards

void NewbieLoginController::FlushLoginUI() {
    // Without this note OnFrame would see a difference, and redraw, on every frame.
    shownChanges = PlayerData::Instance().ActivityData->Changes();
    // Held by value, so that the erasing below leaves the config's own list alone.
    RecordList<ActivitySignPrototype> days =
        ConfigManager::Instance()->ActivityConfigMgr->GetActivitySignByAId(activity->Id);
    // A card needs a first reward, so days without one go before the counting. If day 7 of 7 has
    // none, day 6 gets the large card.
    std::erase_if(days, [](const auto& day) { return day->Rewards.empty(); });
    // 7 days make 6 small cards. The test keeps an empty list from wrapping below 0.
    const std::size_t small = days.empty() ? 0 : days.size() - 1;
    while (newbieIcons.size() < small)
        newbieIcons.push_back(NewbieIconController::ShowNewbinIcon(Presenter().IconParent()));
    if (!newbieIcon) newbieIcon = NewbieIconController::ShowNewbinIcon(Presenter().BigAwardParent());

    // The outer lambda refers to locals and is used only within this call. The callback inside it
    // stays with the card, so it captures just this.
    const auto fill = [&](const Ref<NewbieIconController>& card, const Ptr<ActivitySignPrototype>& day) {
        card->SetIconData(
            day, [this](auto id, const auto& clicked, const auto& from) { OnIconClick(id, clicked, from); },
            activity->Id);
    };
    // Goes over all cards made so far, to hide those that a shorter list leaves over.
    for (std::size_t i = 0; i < newbieIcons.size(); ++i) {
        newbieIcons[i]->GetObject()->SetActive(i < small);
        if (i < small) fill(newbieIcons[i], days[i]);
    }
    newbieIcon->GetObject()->SetActive(!days.empty());
    // Has to come before days.back(), which must not be called on an empty list.
    if (days.empty()) return;
    fill(newbieIcon, days.back());
    newbieIcon->SetIconSize(540, 830);
}

void NewbieLoginController::OnIconClick(std::int32_t activityId, const Ptr<ActivitySignPrototype>& day,
                                        const Ref<NewbieIconController>& card) {
    // Looks the record up at the click, so a change since the last draw counts. Only a finished
    // day is claimed; a missing or already rewarded one gets the tip.
    const Ptr<Pb::PlayerActivity> own =
        PlayerData::Instance().ActivityData->GetPlayerActivity(activityId, day->ActivitySubId);
    if (own && own->event_data().status() == Pb::finished)
        ServiceUtil::GetActivityReward(activityId, day->ActivitySubId);
    else
        Common::CommonItemTipUi::ShowCommonItemTip(day->Rewards[0].id(), card->GetObject()->Position(), 80);
}

// --- changes

// A hidden page is drawn when it is shown again.
void NewbieLoginController::FlushActivityUI() {
    if (activity && GetObject()->IsActiveInScene()) PopUpFlushUI(activity);
}

// The reveal of a claimed reward opens below the pop-up, which makes room until the player goes back.
void NewbieLoginController::OnMenuChanged(NotificationArgs& args) {
    // Menus are compared by address, so the argument must point to BattleBox itself and not to an
    // equal copy. Any other menu, a hidden page or no active pop-up leaves things as they are.
    if (args.at(1).As<const MenuType*>() != &MenuType::BattleBox || !GetObject()->IsActiveInScene() ||
        !PopUpWindowController::PopupUIActive())
        return;
    PopUpWindowController::SetPopUpUIActive(false);
    // The lambda captures nothing, so it can still bring the pop-up back if this page is gone by
    // then.
    MainUIMenuManager::Instance().RegisExtraBackFunc([] { PopUpWindowController::SetPopUpUIActive(true); });
}

} // namespace Client::UI::Activity
