/*
 * Builds the row of tabs for a menu group, marks them with counts, and shows the currencies beside
 * them. CreateTabButtons sets the group and its buttons, and selection, clicks and counts then
 * work on that list. A button's object name is the key that links a tab to its menu. Currency
 * totals are read from PlayerData and counted up by tweens, and OnLateFrame shrinks their panel to
 * the room that the tabs leave.
 */
#include "ui/hall/top/TopMenuControllerPresenter.h"

#include <algorithm>
#include <cstdlib>
#include <functional>
#include <unordered_map>

#include "data/records/items/ItemIds.h"
#include "engine/sound/Sounds.h"
#include "engine/templates/Template.h"
#include "engine/ui/Phrases.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/TouchInput.h"
#include "foundation/effects/UIAudioName.h"
#include "session/player/BattleReportData.h"
#include "session/player/CrewData.h"
#include "session/player/FriendData.h"
#include "session/player/MailData.h"
#include "session/player/NewTanks.h"
#include "session/player/PlayerData.h"
#include "session/player/UiNoticeData.h"
#include "session/player/group/GroupData.h"
#include "session/player/season/ActivityData.h"
#include "session/player/season/SeasonData.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/hall/main/RedPoint.h"

namespace Client::UI {

using Engine::Image;
using Engine::Object;
using Engine::Ref;
using Engine::Text;
using TipsClickType = MainScene::MainTopMenuPresenter::TipsClickType;

namespace {

// The alpha of a hidden red point, as good as invisible: the image has to stay for the layout.
constexpr float kUnseen = 1 / 255.0f;

// How many things wait for the player in a menu. Other tabs keep the number that they were given.
const std::unordered_map<const MenuType*, std::function<std::int32_t(PlayerData&)>>& Counters() {
    using P = PlayerData;
    // The keys are the addresses of the MenuType objects. The functions read PlayerData at each
    // call, so nothing here goes stale.
    static const std::unordered_map<const MenuType*, std::function<std::int32_t(PlayerData&)>> counters{
        {&MenuType::MailUI, [](P& p) { return p.MailData->unReadMailCount; }},
        {&MenuType::Announcement, [](P& p) { return p.NoticeData->unReadNoticeCount; }},
        {&MenuType::Garage, [](P& p) { return p.GetGarageRedCount(); }},
        {&MenuType::Season, [](P& p) { return p.SeasonData->SeasonAwardRedDot(); }},
        {&MenuType::SeasonTask, [](P& p) { return p.SeasonData->SeasonTaskRedDot(); }},
        {&MenuType::GroupOperateUI, [](P& p) { return p.GroupData->GetNewNoticeCount(); }},
        {&MenuType::FriendUI,
         [](P& p) { return static_cast<std::int32_t>(p.FriendData->FriendInvitations().size()); }},
        {&MenuType::Crew, [](P& p) { return p.CrewData->GetCrewRedDot(); }},
        {&MenuType::Activity, [](P& p) { return p.ActivityData->ActivityRedDot(); }},
    };
    return counters;
}

std::int32_t Owned(std::int32_t item) {
    const Ptr<ItemEntityData>& items = PlayerData::Instance().ItemEntities;
    // The items may not be there yet, and then the player counts as owning none.
    return items ? items->GetItemCount(item) : 0;
}

} // namespace

// --- Tabs ---

void TopMenuControllerPresenter::CreateTabButtons(const MainTabMenu& group, const MenuType& menu) {
    // Within the same group the buttons stay, and only the selection and the counts change. This
    // also keeps the widening of a lone title below from being applied twice.
    if (&group == currentMenu) {
        SelectOnly(GetButton(menu));
        return JudgeRedPoint(group);
    }
    // Has to be set before the tabs are made, since MakeTab copies it into each of them.
    currentMenu = &group;
    for (const Ptr<TabButton>& tab : tabButtons)
        tab->Btn->GetObject()->Destroy();
    tabButtons.clear();
    // The place is the number of tabs made so far, not the index in the group, so an empty entry
    // leaves no gap: first, null, second gives places 0 and 1.
    for (const MenuType* one : group.Tabs())
        if (one) tabButtons.push_back(MakeTab(*one, static_cast<int>(tabButtons.size())));
    // A lone tab has nothing to switch to, so it serves as a plain title.
    if (tabButtons.size() == 1) {
        tabButtons.front()->Btn->SetUsable(false);
        const Ref<Text>& title = tabButtons.front()->Txt;
        title->SetAlign(Engine::HorizontalAlign::Left, Engine::VerticalAlign::Middle);
        // The title gets the room of the other tabs.
        Engine::Rectangle& place = title->GetRectangle();
        place.SetOffsets(place.OffsetMin(), place.OffsetMax() + Engine::Vector2(2 * TabButtonWidth, 0));
    }
    SelectOnly(GetButton(menu));
    JudgeRedPoint(group);
}

Ptr<TabButton> TopMenuControllerPresenter::MakeTab(const MenuType& menu, int place) {
    const Ref<Object> made = Engine::Instantiate(tabButtonProto, tabButtonProto->Parent());
    made->SetLocalPosition(tabButtonProto->LocalPosition() +
                           Engine::Vector3(static_cast<float>(place) * TabButtonWidth, 0, 0));
    // GetButton, ShowRedPoint, OnTabButtonClick and the controller's SwitchTab all find the menu
    // by this name.
    made->SetName(menu.ToString());
    made->SetActive(true);
    auto tab = MakePtr<TabButton>();
    tab->TabMenu = currentMenu;
    tab->Btn = made->Get<Engine::Button>();
    tab->Txt = made->ChildByName("Text")->Get<Text>();
    tab->Txt->SetText(Engine::Phrases::Get("LocalizedString" + menu.ToString()));
    tab->RedPoint = made->ChildByName("radpoint")->Get<Image>();
    tab->RedCount = made->ChildByPath("radpoint/count")->Get<Text>();
    tab->ImgNew = made->ChildByName("new")->Get<Image>();
    tab->TxtNew = made->ChildByPath("new/new")->Get<Text>();
    ShowRedPoint(tab, 0); // most tabs never get a count
    return tab;
}

Ptr<TabButton> TopMenuControllerPresenter::GetButton(const MenuType& menu) const {
    const auto found = std::ranges::find_if(
        tabButtons, [&](const auto& tab) { return tab->Btn->GetObject()->Name() == menu.ToString(); });
    // Null is a normal answer for a menu without a tab; SelectOnly and ShowRedPoint both accept
    // it.
    return found == tabButtons.end() ? nullptr : *found;
}

void TopMenuControllerPresenter::SelectTab(const Ptr<TabButton>& button, bool selected) {
    const bool single = tabButtons.size() == 1;
    const Ref<Image> picture = button->Btn->Get<Image>();
    // pressImage holds the selected picture at 0, the unselected at 1 and the one for a lone tab
    // at 2. The lone one also gets alpha 0 below, so just its title is seen.
    picture->SetSprite(pressImage.at(single ? 2 : selected ? 0 : 1));
    picture->SetAlpha(single ? 0 : 1);
    button->Txt->SetColor(selected && !single ? downColor : normalColor);
    button->Txt->SetFontSize(52);
    if (selected) currentTabButton = button;
}

void TopMenuControllerPresenter::SelectOnly(const Ptr<TabButton>& button) {
    // SelectTab sets this only for a chosen tab. Without the reset, a menu that has no tab would
    // leave the former one, perhaps already destroyed, as the current.
    currentTabButton = nullptr; // some menus have no tab
    for (const Ptr<TabButton>& tab : tabButtons)
        SelectTab(tab, tab == button);
}

void TopMenuControllerPresenter::OnTabButtonClick(const Ref<Engine::Button>& button) {
    const auto tapped = std::ranges::find(tabButtons, button, [](const auto& tab) { return tab->Btn; });
    if (tapped == tabButtons.end() || *tapped == currentTabButton) return;
    const MenuType* menu = MenuType::StringToMenu(button->GetObject()->Name());
    // Asked before anything changes, so a refused menu leaves the old tab selected.
    if (!MainUIMenuManager::Instance().CheckUIIsOpen(menu, true)) return;
    SelectOnly(*tapped);
    // SelectOnly has just made currentTabButton the tapped one, and the controller receives it as
    // its argument.
    Send("SwitchTab", currentTabButton);
    JudgeRedPoint(MainTabMenu::Info);
}

void TopMenuControllerPresenter::OnBtnDownClick(const Ref<Text>& label) {
    if (tabButtons.size() > 1) label->SetColor(downColor);
}

void TopMenuControllerPresenter::OnBtnUpClick(const Ref<Object>& button) {
    // The chosen tab keeps the pressed colour after the finger has left. There may be no chosen
    // tab at all.
    const bool isChosen = currentTabButton && currentTabButton->Btn->GetObject() == button;
    if (tabButtons.size() > 1 && !isChosen) button->ChildByName("Text")->Get<Text>()->SetColor(normalColor);
}

void TopMenuControllerPresenter::JudgeRedPoint(const MainTabMenu& group) {
    for (const MenuType* menu : group.Tabs()) {
        const auto counter = Counters().find(menu);
        // Menus without a counter are passed over, so a number set by event stays. Null entries of
        // the group are not among the keys either, which keeps the dereference below from reaching
        // them.
        if (counter != Counters().end())
            ShowRedPoint(GetButton(*menu), counter->second(PlayerData::Instance()));
    }
}

void TopMenuControllerPresenter::ShowTabCounts() {
    if (currentMenu) JudgeRedPoint(*currentMenu);
}

void TopMenuControllerPresenter::ShowRedPoint(const Ptr<TabButton>& button, std::int32_t count) {
    if (!button) return;
    // New tanks take precedence over the number: a garage with a count of 3 and a new tank shows
    // the new mark alone.
    const bool isNew = button->Btn->GetObject()->Name() == MenuType::Garage.ToString() && NewTanks::HasAny();
    button->ImgNew->SetAlpha(isNew ? 1 : 0);
    button->TxtNew->SetAlpha(isNew ? 1 : 0);
    const bool counts = count > 0 && !isNew;
    button->RedPoint->SetAlpha(counts ? 1 : kUnseen);
    button->RedCount->SetText(counts ? std::to_string(count) : "");
}

// --- Counters ---

void TopMenuControllerPresenter::SetMailReadCount(std::int32_t count) {
    // The qualifier is needed, since the member ShowRedPoint hides the free function. That one
    // switches the whole object off at zero, whereas tabs keep theirs and go transparent.
    MainScene::ShowRedPoint(objMailRedPoint, newMailLabel, count);
}

void TopMenuControllerPresenter::SetUnReadNewMessage(std::int32_t count) {
    MainScene::ShowRedPoint(ImageMessage, newMessageLabel, count);
}

void TopMenuControllerPresenter::SetFriendCount(std::int32_t count) {
    friendCount->SetText(std::to_string(count));
    onLineNumObj->SetActive(count > 0);
}

// --- Currencies ---

void TopMenuControllerPresenter::ShowCurrency(bool on) {
    currencyPanel->SetActive(on);
    if (on)
        SetPlayerData();
    else
        SetMoneyActive(TipsClickType::None);
}

void TopMenuControllerPresenter::SetPlayerData() {
    PlayerData& player = PlayerData::Instance();
    goodNum = Owned(ItemId::Golds);
    honorNum = Owned(ItemId::HonorPoint);
    // The gain is handed over by reference and CountTo sets it to zero, so each gain is celebrated
    // once.
    CountTo(goldTween, goodNum, player.ReportData->AddGoldNum);
    const Ptr<ItemEntityData>& items = player.ItemEntities;
    objHonor->SetActive(items && items->IsHasItem(ItemId::HonorPoint));
    CountTo(honorTween, honorNum, player.SeasonData->seasonHonorPoint);
    creditsTxt->SetText(std::to_string(Owned(ItemId::Credits)));
}

void TopMenuControllerPresenter::CountTo(const Ref<Engine::NumberTween>& tween, std::int32_t value,
                                         std::int32_t& gain) {
    const std::string shown = tween->Get<Text>()->GetText();
    // The count starts from what the label shows now: with 120 on it, a value of 150 and a gain of
    // 30, it runs from 120 to 150 in one second. Without a gain the duration is 0. A float holds
    // whole numbers exactly up to 16777216, so 16777217 would end one short.
    tween->SetEnds(std::strtof(shown.c_str(), nullptr), static_cast<float>(value));
    tween->SetDuration(gain >= 1 ? 1 : 0);
    if (gain >= 1) {
        gain = 0;
        GetWorld().Part<Engine::Sounds>().Play(UIAudioName::RockNumberAudio);
    }
    tween->Restart();
}

// The tweens are too coarse for large numbers, so the exact ones are written at the end.
void TopMenuControllerPresenter::OnTweenTextEnd() {
    // Both labels are written whichever tween has ended, from the totals that SetPlayerData stored
    // before starting them.
    goldCount->SetText(std::to_string(goodNum));
    honorCount->SetText(std::to_string(honorNum));
}

// Beside a notch, four tabs leave less room than the currencies would like to have. Each menu may make the
// bar longer or shorter after it has opened.
void TopMenuControllerPresenter::OnLateFrame() {
    if (!currencyPanel->IsActiveInScene()) return;
    const Engine::Rectangle& money = Engine::Rectangle::Need(*currencyPanel);
    constexpr float kGap = 16;
    const float tabsEnd = Engine::Rectangle::Need(*tabButtonProto).OffsetMin().x +
                          static_cast<float>(tabButtons.size()) * TabButtonWidth + kGap;
    // OffsetMax().x is negative when the money ends short of the panel's right edge. With tabs
    // ending at 916, a panel 1300 wide and an offset of -20, the room is 364; money 500 wide is
    // then scaled to 0.728.
    const float room = Engine::Rectangle::Need(*panel).Width() + money.OffsetMax().x - tabsEnd;
    // The limits keep the panel from growing beyond its own size and from vanishing or turning
    // over when the room is zero or negative.
    const Engine::Vector3 scale(std::clamp(room / money.Width(), 0.1f, 1.0f));
    if (currencyPanel->LocalScale() != scale) currencyPanel->SetLocalScale(scale);
}

void TopMenuControllerPresenter::SetMoneyActive(TipsClickType kind) {
    ShowTips(kind == TipsClickType::Gold, kind == TipsClickType::Diamond, kind == TipsClickType::Honor);
    const Ref<Object> container = goldTipsObj->Parent();
    // As the last child of its parent, the container comes after its siblings, so that they do not
    // cover the tips.
    container->SetSiblingIndex(container->Parent()->ChildCount() - 1);
}

void TopMenuControllerPresenter::OnGoldClick() {
    SetMoneyActive(isGoldClick ? TipsClickType::None : TipsClickType::Gold);
}

void TopMenuControllerPresenter::OnDiamondClick() {
    SetMoneyActive(isDiamndClick ? TipsClickType::None : TipsClickType::Diamond);
}

void TopMenuControllerPresenter::OnHonorClick() {
    SetMoneyActive(isHonorClick ? TipsClickType::None : TipsClickType::Honor);
}

void TopMenuControllerPresenter::OnFrame() {
    // Asking HasTip first spares the reordering in SetMoneyActive when there is nothing to close.
    if (HasTip() && IsPressedElsewhere()) SetMoneyActive(TipsClickType::None);
}

} // namespace Client::UI
