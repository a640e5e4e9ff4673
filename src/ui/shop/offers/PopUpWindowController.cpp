/*
 * Runs the single pop-up window. ShowPopUpWindow creates or reuses it, and FlushPopUpWindowUI
 * swaps the content for the one that the pop-up's property names: an activity page or a PopUpBase
 * layout. The content reports back through two callbacks: OnIconClick leads to the season or the
 * shop, and CloseUI records the pop-up and runs the caller's action.
 */
#include "ui/shop/offers/PopUpWindowController.h"

#include <utility>

#include "data/config/ConfigManager.h"
#include "foundation/util/Numbers.h"
#include "session/player/PlayerData.h"
#include "session/player/PopUpData.h"
#include "session/player/season/ActivityData.h"
#include "session/player/season/SeasonData.h"
#include "session/player/shop/ShopData.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/season/activity/ActivityBase.h"
#include "ui/season/pass/SeasonAwardController.h"

using Engine::Object;
using Engine::Ref;

namespace Client::UI::PopUpBox {

namespace {

// Null when the tables have no such property, which both callers check for.
Ptr<PopupPropertyPrototype> PropertyOf(const PopupPrototype& popup) {
    return ConfigManager::Instance()->PopupConfigMgr->GetPopupProperty(popup.PopupPropertyId);
}

} // namespace

Ref<PopUpWindowController> PopUpWindowController::windowController;

// Null is returned for no pop-up or when the panel can't be created. Otherwise the same window is
// returned each time, with its content replaced.
Ref<PopUpWindowController> PopUpWindowController::ShowPopUpWindow(const Ptr<PopupPrototype>& popup,
                                                                  std::function<void()> closed) {
    if (!popup) return nullptr;
    if (!windowController) {
        const Ref<Object> panel = ClientUtil::CreateUIPanel("UI/PopUpBox/PopUpWindow");
        if (!panel) return nullptr;
        windowController = panel->Get<PopUpWindowController>();
    }
    // A reused window is still hidden from the last pop-up, so it is switched on before it is
    // filled.
    windowController->GetObject()->SetActive(true);
    windowController->FlushPopUpWindowUI(popup, std::move(closed));
    return windowController;
}

void PopUpWindowController::SetPopUpUIActive(bool on) {
    if (windowController) windowController->GetObject()->SetActive(on);
}

// Asks for the state in the scene, so a window below an inactive parent doesn't count as shown.
bool PopUpWindowController::PopupUIActive() {
    return windowController && windowController->GetObject()->IsActiveInScene();
}

// --- what it shows

void PopUpWindowController::FlushPopUpWindowUI(const Ptr<PopupPrototype>& popup,
                                               std::function<void()> closed) {
    // If another pop-up is still open, its action is dropped here without being run.
    closeBackFunc = std::move(closed);
    popUpProt = popup;
    if (obj) {
        obj->SetActive(false); // now, so that it gives the small stage back before the next one takes it
        obj->Destroy();
    }
    // Empty when no content could be made; the next call then has nothing to tear down.
    obj = CreatePopUpIcon(popup);
}

Ref<Object> PopUpWindowController::CreatePopUpIcon(const Ptr<PopupPrototype>& popup) {
    const Ptr<PopupPropertyPrototype> property = PropertyOf(*popup);
    if (!property) return nullptr;
    // Activities have pages of their own that don't derive from PopUpBase, so they get neither of
    // the callbacks below.
    if (property->Type == PopupType::Activity) return CreateActivity(*property);
    const Ref<PopUpBase> content = Presenter().CreateContent(property->Template);
    if (!content) return nullptr;
    // Both callbacks hold a bare pointer to this window, so the content must not outlive it; the
    // content is created below the window's own parent object.
    content->FlushUI(popup, [this](const Ptr<PopupPrototype>& followed) { OnIconClick(followed); });
    content->RegistCloseFunc([this] { CloseUI(); });
    return content->GetObject();
}

Ref<Object> PopUpWindowController::CreateActivity(const PopupPropertyPrototype& property) {
    // Condition1 holds the activity's id as text. Text that isn't a number gives no activity, and
    // so no content.
    const auto id = NumberFromText<std::int32_t>(property.Condition1);
    const Ptr<ActivityPrototype> activity =
        id ? PlayerData::Instance().ActivityData->GetActivityPrototype(*id) : nullptr;
    if (!activity) return nullptr;
    const Ref<Activity::ActivityBase> page =
        Activity::ActivityBase::CreatePage(property.Template, Presenter().IconParent());
    if (!page) return nullptr;
    page->PopUpFlushUI(activity);
    page->OpenResizeBackground();
    return page->GetObject();
}

// --- what the player does

void PopUpWindowController::ProcessUserInput(const std::string& command, Arguments&) {
    if (command == "close") CloseUI();
}

// Hides the window first: its content gives the small stage back, which the season's screen then takes.
void PopUpWindowController::OnIconClick(const Ptr<PopupPrototype>& popup) {
    GetObject()->SetActive(false);
    const Ptr<PopupPropertyPrototype> property = PropertyOf(*popup);
    if (!property) return;
    MainUIMenuManager& menus = MainUIMenuManager::Instance();
    if (property->Type == PopupType::Season) {
        // Both flags are set before the menu changes, so that the season's screen finds them when
        // it opens.
        PlayerData::Instance().SeasonData->isCurrentSeason = true; // he may have looked at the last season
        SeasonUI::SeasonAwardController::flushScrollRect = true;
        menus.ChangeToMainTabMenu(MainTabMenu::Season, MenuType::Season);
    } else if (property->Type == PopupType::Shop) {
        // The shop gets the id of the good to jump to. Any type other than season and shop just
        // hides the window.
        menus.ChangeToMainTabMenu(MainTabMenu::Shop, MenuType::Shop, {GetShopJumpId(*property)});
    }
}

// Takes the first good of the condition that the shop currently displays: if the first of three is
// not displayed and the second is, the second's id is returned. Without any it gives 0.
std::int32_t PopUpWindowController::GetShopJumpId(const PopupPropertyPrototype& property) {
    const PlayerData& player = PlayerData::Instance();
    for (const Ptr<Good>& good : player.PopUpData->AnalysisConditionTwo(property.Condition2))
        if (player.ShopData->CheckPbGoodIsDisPlay(good)) return good->GoodId;
    return 0;
}

void PopUpWindowController::CloseUI() {
    // Hiding comes first because the action below may open the next pop-up in this same window,
    // which would otherwise be hidden again at once.
    GetObject()->SetActive(false);
    // Also before the action, as that may put another pop-up into popUpProt.
    if (popUpProt) PlayerData::Instance().PopUpData->SetPopUpTime(*popUpProt);
    // The action may show the next pop-up, which brings an action of its own.
    if (const auto closed = std::exchange(closeBackFunc, nullptr)) closed();
}

} // namespace Client::UI::PopUpBox
