/*
 * Lays out the shop's tabs, scrolls the strip of blocks, and keeps the two in step.
 * CalculateBtnSizePos must run before CalculateIconLeftPosition, which stores each shop's scroll
 * position and then selects the matching tab. Afterwards control runs both ways: a tap on a tab
 * moves the strip, and scrolling selects the tab of the nearest shop. isCanCheck breaks that
 * circle during a tap, and broughtTo remembers where the code last sent the strip, to tell the
 * player's own scrolling from it.
 */
#include "ui/shop/ShopMainPresenter.h"

#include <algorithm>
#include <cmath>

#include "data/config/ConfigManager.h"
#include "engine/templates/Template.h"
#include "engine/ui/Text.h"
#include "foundation/util/Numbers.h"
#include "session/player/PlayerData.h"
#include "session/player/shop/ShopData.h"
#include "ui/helpers/ClientExtensions.h"

using Engine::Object;
using Engine::Ref;

namespace Client::UI::Shop {

void ShopMainPresenter::OnCreate() { scrollRectSizeX = scrollRect->Get<Engine::Rectangle>()->Width(); }

// The window may change its shape while the shop is open.
void ShopMainPresenter::OnLateFrame() {
    // CalculateIconLeftPosition stores the new width, so one change leads to one new layout and
    // not to one in every frame.
    if (shopStructs.empty() || scrollRect->Get<Engine::Rectangle>()->Width() == scrollRectSizeX) return;
    // These calls pass the presenter's own fields, which are then assigned to themselves. The
    // methods mustn't clear those fields before the assignment.
    CalculateBtnSizePos(shopNavigations);
    CalculateIconLeftPosition(processList, shopStructs, shopIconList);
}

void ShopMainPresenter::ScrollToStart() {
    // A move still running would go on setting the position and undo the jump to the start.
    moving.Stop();
    scrollRect->StopMovement();
    scrollRect->SetHorizontalPosition(0);
    broughtTo = 0;
}

// --- tabs

void ShopMainPresenter::CalculateBtnSizePos(const RecordList<ShopNavigationPrototype>& tabs) {
    objDic.Clear();
    shopNavigations = tabs;
    const auto count = static_cast<float>(tabs.size());
    const Engine::Vector2 room = btnParentRect->Size();
    // The tabs share the width left by the spaces between them. 1000 of room, 4 tabs and a space
    // of 2 give (1000 - 6) / 4 = 248.5. Positions count from the middle: the first tab is at
    // (248.5 - 1000) / 2 = -375.75, the last at 375.75. No tabs would mean a division by zero.
    const float width = tabs.empty() ? 0 : (room.x - interval * (count - 1)) / count;
    firstPos = (width - room.x) / 2;
    for (std::size_t i = 0; i < tabs.size(); ++i) {
        if (i == btnObjList.size())
            btnObjList.push_back(Engine::Instantiate(btnObj, btnParentRect->GetObject()));
        Object& button = *btnObjList[i];
        button.SetActive(true);
        auto& place = Engine::Rectangle::Need(button);
        place.SetSize({width, room.y});
        place.SetAnchoredPosition({firstPos, 0});
        firstPos += width + interval;
        ShowTab(button, *tabs[i]);
        objDic.Set(tabs[i]->Id, btnObjList[i]);
    }
    for (std::size_t i = tabs.size(); i < btnObjList.size(); ++i)
        btnObjList[i]->SetActive(false);
    // Has to wait until objDic holds a button for each tab, because ShowMarks looks all of them
    // up.
    ShowMarks();
}

void ShopMainPresenter::ShowTab(Object& button, const ShopNavigationPrototype& tab) const {
    button.SetName(std::to_string(tab.Id));
    const std::string name = ConfigManager::Instance()->GetLocalization(tab.I18NName);
    for (const char* text : {"SelectTxt", "NotSelectTxt"})
        button.ChildByName(text)->Get<Engine::Text>()->SetText(name);
}

void ShopMainPresenter::ShowMarks() {
    for (const Ptr<ShopNavigationPrototype>& tab : shopNavigations) {
        const Object& button = *objDic.At(tab->Id);
        // One value decides both marks, so a tab never shows "Free" and "New" together.
        const auto mark =
            static_cast<ShopData::ShopRedDotType>(PlayerData::Instance().ShopData->GetShopTypeRedDot(*tab));
        button.ChildByName("Free")->SetActive(mark == ShopData::ShopRedDotType::Free);
        button.ChildByName("New")->SetActive(mark == ShopData::ShopRedDotType::New);
    }
}

void ShopMainPresenter::SetBtnSelect(std::int32_t tabId) {
    for (const auto& [id, button] : objDic) {
        button->ChildByName("SelectTxt")->SetActive(id == tabId);
        button->ChildByName("NotSelectTxt")->SetActive(id != tabId);
    }
}

void ShopMainPresenter::OnShopBtnClick(const Ref<Object>& button) {
    // The strip passes other shops on its way, whose tabs mustn't be selected.
    isCanCheck = false;
    // A second tap starts the wait anew; the first tap's call would otherwise let the tabs follow
    // while the strip is still moving. The 0.6 seconds outlast the move, which takes 0.5.
    CancelCalls("isCanCheck");
    CallLater("isCanCheck", 0.6f, [this] { isCanCheck = true; });
    // ShowTab has stored the tab's id as the button's name.
    const std::int32_t tabId = std::stoi(button->Name());
    SetBtnSelect(tabId);
    SetScrollRectProcess(GetSelectIndex(tabId));
    // Set last, because SetScrollRectProcess writes its own target here. The negative value makes
    // IsElsewhere true, so new offers won't drag the strip away from the chosen tab.
    broughtTo = -1;
}

// Prefers the block of the shop in Link, provided that the tab lists that shop, then takes the
// first block of any listed shop. For shops 3, 5, 7 with Link 5 and blocks 7, 5 the result is 1;
// without a block for 5 it is 0. An unknown tab or one without blocks also gives 0.
std::int32_t ShopMainPresenter::GetSelectIndex(std::int32_t tabId) const {
    const auto tab = std::ranges::find_if(shopNavigations, [&](const auto& one) { return one->Id == tabId; });
    if (tab == shopNavigations.end()) return 0;
    const auto indexOf = [this](const auto& isWanted) {
        return static_cast<std::size_t>(std::ranges::find_if(shopStructs, isWanted) - shopStructs.begin());
    };
    const std::vector<std::int32_t>& shops = (*tab)->Shops;
    std::size_t index = indexOf([&](const auto& block) {
        return block->shopId == (*tab)->Link && std::ranges::find(shops, block->shopId) != shops.end();
    });
    if (index == shopStructs.size())
        index = indexOf(
            [&](const auto& block) { return std::ranges::find(shops, block->shopId) != shops.end(); });
    return index == shopStructs.size() ? 0 : static_cast<std::int32_t>(index);
}

// --- the strip

void ShopMainPresenter::CalculateIconLeftPosition(const std::vector<float>& ends,
                                                  const RecordList<ShopStructData>& blocks,
                                                  const std::vector<Ref<ShopIconController>>& icons) {
    scrollPosDic.Clear();
    processList = ends;
    shopStructs = blocks;
    shopIconList = icons;
    // No tab counts as selected now, so the next check marks one even if its id is the same as
    // before. The buttons may have been given to other tabs.
    curSelectNavId = -1;
    // The screen can have become narrower since, by a notch.
    scrollRectSizeX = scrollRect->Get<Engine::Rectangle>()->Width();
    for (std::size_t i = 0; i < blocks.size(); ++i)
        scrollPosDic.Set(blocks[i]->shopId, GetProcess(static_cast<std::int32_t>(i), ends.back()));
    if (isCanCheck) OnScrollRectChanged(scrollRect->NormalizedPosition());
}

// The block's left end as a share of the way that the strip can go.
float ShopMainPresenter::GetProcess(std::int32_t index, float maxSize) {
    const auto place = static_cast<std::size_t>(index);
    const float way = maxSize - scrollRectSizeX;
    // All blocks fit into the view, so there is no way to go and nothing to divide by.
    if (way <= 0) return 0;
    const float width = shopIconList.at(place)->GetItemSize(shopStructs.at(place)).x;
    // Ends of 340, 880 and 1420 in a view of 1020 leave a way of 400. The second block, 500 wide
    // with a space of 40, begins at 340, which gives 0.85. The third, equally wide, begins at 880
    // and is cut to 1, as the strip can't go further.
    return std::clamp((processList.at(place) - width - invertSize) / way, 0.0f, 1.0f);
}

void ShopMainPresenter::SetScrollRectProcess(std::int32_t index) {
    // Without blocks there is no last end to measure the way by.
    if (processList.empty()) return;
    scrollRect->StopMovement();
    moving.Stop();
    broughtTo = GetProcess(index, processList.back());
    moving = Engine::Tweens::Value(this, scrollRect->HorizontalPosition(), broughtTo,
                                   [this](float position) { scrollRect->SetHorizontalPosition(position); },
                                   {.seconds = 0.5f});
}

bool ShopMainPresenter::IsElsewhere() const {
    constexpr float kSame = 0.01f;
    // While the strip is being moved by code, its distance from the target doesn't count as the
    // player's doing. Afterwards small differences up to 0.01 are ignored.
    return broughtTo < 0 ||
           (!moving.IsRunning() && std::abs(scrollRect->HorizontalPosition() - broughtTo) > kSame);
}

void ShopMainPresenter::OnScrollRectChanged(const Engine::Vector2& position) {
    if (!isCanCheck) return;
    // The position is limited to the range in which the shops' places are stored.
    const std::int32_t tabId = CalculateNavId(GetProcessShopId(std::clamp(position.x, 0.0f, 1.0f)));
    if (tabId == curSelectNavId) return;
    curSelectNavId = tabId;
    SetBtnSelect(tabId);
}

std::int32_t ShopMainPresenter::GetProcessShopId(float position) const {
    std::int32_t nearest = 0;
    float distance = 1;
    for (const auto& [shopId, place] : scrollPosDic) {
        // On a tie the later entry wins, which matters at the end of the strip, where several
        // shops can share the place 1. With places 0, 0.85 and 1, a position of 0.9 finds the
        // second. The starting distance of 1 is the largest possible, so any entry can be found.
        if (std::abs(position - place) > distance) continue;
        distance = std::abs(position - place);
        nearest = shopId;
    }
    return nearest;
}

std::int32_t ShopMainPresenter::CalculateNavId(std::int32_t shopId) const {
    // Before the tabs are set, the configured ones serve instead. The first tab that lists the
    // shop wins, and 0 means that none does.
    const auto& tabs =
        shopNavigations.empty() ? ConfigManager::Instance()->ShopConfigMgr->ShopNavigation : shopNavigations;
    for (const Ptr<ShopNavigationPrototype>& tab : tabs)
        if (std::ranges::find(tab->Shops, shopId) != tab->Shops.end()) return tab->Id;
    return 0;
}

} // namespace Client::UI::Shop
