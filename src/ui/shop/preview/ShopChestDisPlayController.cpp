/*
 * Lists the contents of a good in a row of cells over the hall's stage and runs the caller's
 * action when the player buys. One panel is created on first use and from then on shown and
 * hidden, so each opening has to set its state anew. The selected id and cell tie the row to the
 * stage: SetChestDisPlayData chooses them and OnItemClick moves them. The panel is hidden by its
 * own commands as well as by notifications from the menus.
 */
#include "ui/shop/preview/ShopChestDisPlayController.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "engine/ui/ScrollView.h"
#include "session/player/PlayerData.h"
#include "session/player/shop/ShopData.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/hall/crew/CrewDataController.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/items/CommonItemTipUi.h"

using Client::UI::Common::CommonItemTipUi;
using Engine::Ref;

namespace Client::UI::Shop {

Ref<ShopChestDisPlayController> ShopChestDisPlayController::playController;

Ref<ShopChestDisPlayController> ShopChestDisPlayController::ShowChestDisPlay(const Ptr<Pb::PbGood>& pbGood,
                                                                             const Ptr<Good>& good,
                                                                             std::function<void()> buy) {
    if (!playController)
        playController =
            ClientUtil::CreateUIPanel("UI/Shop/ShopChestDisPlay")->Get<ShopChestDisPlayController>();
    playController->GetObject()->SetActive(true);
    playController->SetChestDisPlayData(pbGood, good, std::move(buy));
    return playController;
}

void ShopChestDisPlayController::CloseShopCHestUI() {
    if (playController) playController->GetObject()->SetActive(false);
}

void ShopChestDisPlayController::Initialize() {
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    events.AddObserver(this, "HideUiClosed", &ShopChestDisPlayController::OnHideUiClosed);
    events.AddObserver(this, "OnMainMenuChanged", &ShopChestDisPlayController::OnMainMenuChanged);
}

void ShopChestDisPlayController::OnHideUiClosed() { GetObject()->SetActive(false); }

// The second argument carries the address of a menu type, so menus are told apart by identity.
void ShopChestDisPlayController::OnMainMenuChanged(NotificationArgs& args) {
    // Any other menu that opens, such as a reward, takes the stage away.
    if (args.at(1).As<const MenuType*>() != &MenuType::Hide) GetObject()->SetActive(false);
}

void ShopChestDisPlayController::SetChestDisPlayData(const Ptr<Pb::PbGood>& pbGood, const Ptr<Good>& good,
                                                     std::function<void()> buy) {
    buyFunc = std::move(buy);
    // The mask is the default; ShowOnStage below turns it off once it finds an item with a model.
    Presenter().SetMaskObjActive(true);
    Presenter().ShowCost(good, pbGood);
    // The panel is reused, so the row may still be scrolled from the good shown before.
    Presenter().iconParent()->GetInParents<Engine::ScrollView>()->SetHorizontalPosition(0);
    const ItemList items = PlayerData::Instance().ShopData->GetDisPlayItems(pbGood, *good);
    curSelectId = ShowOnStage(items);
    // Without a model the first chest is selected instead. If there is no chest either, the id
    // stays 0 and no cell is marked.
    if (curSelectId == 0) {
        const auto chest = std::ranges::find_if(items, [](const Pb::PlayerItem& item) {
            return ClientExtensions::IsChest(*ConfigManager::Instance()->GetItem(item.id()));
        });
        if (chest != items.end()) curSelectId = chest->id();
    }
    curSelectCtrl = DisPlayIconController::ShowItems(
        disPlayIcons, Presenter().iconParent(), items, curSelectId,
        [this](const Pb::PlayerItem& item, const DisPlayIconController::Cell& cell) {
            OnItemClick(item, cell);
        });
}

// Shows the first item that has a model, and returns its id, or 0.
std::int32_t ShopChestDisPlayController::ShowOnStage(const ItemList& items) {
    for (const Pb::PlayerItem& item : items) {
        if (!ClientUtil::ChckIs3DMode(item)) continue;
        MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::Hide, MenuType::Hide);
        ClientUtil::CheckIsShowTankModelStage(item);
        // The observers of the menu notifications can hide this panel, so it is activated again
        // after the change of menu.
        GetObject()->SetActive(true);
        Presenter().SetMaskObjActive(false);
        return item.id();
    }
    return 0;
}

void ShopChestDisPlayController::OnItemClick(const Pb::PlayerItem& item,
                                             const DisPlayIconController::Cell& cell) {
    const Ptr<ItemPrototype> prototype = ConfigManager::Instance()->GetItem(item.id());
    const bool hasModel = ClientUtil::ChckIs3DMode(item);
    // This comes before the check for the same item, so that a second tap on the selected cell
    // still brings up its tip, while the stage and the marking stay untouched.
    if (hasModel || prototype->IsCrew())
        CommonItemTipUi::RevertRecordPos();
    else
        CommonItemTipUi::ShowCommonItemTip(prototype, cell->GetObject()->Position(), 130);
    if (item.id() == curSelectId) return;
    curSelectId = item.id();
    if (hasModel) ClientUtil::CheckIsShowTankModelStage(item);
    if (prototype->IsCrew())
        Crew::CrewDataController::ShowCrewInfo(prototype.As<CrewPrototype>(), Crew::CrewBtnType::None);
    // No cell is selected yet if the good held neither a model nor a chest when the panel opened.
    if (curSelectCtrl) curSelectCtrl->SetSelectObjActive(false);
    cell->SetSelectObjActive(true);
    curSelectCtrl = cell;
}

void ShopChestDisPlayController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<ShopChestDisPlayController> commands{
        {"buygift", &ShopChestDisPlayController::OnBuyGift},
        {"close", &ShopChestDisPlayController::CloseHideUI},
    };
    commands.Run(*this, command, args);
}

void ShopChestDisPlayController::OnBuyGift() {
    CloseHideUI(); // first, as the closing menu would also close what the action opens
    if (buyFunc) buyFunc();
}

void ShopChestDisPlayController::CloseHideUI() {
    MainUIMenuManager& menus = MainUIMenuManager::Instance();
    // The Hide menu is entered only when there was something for the stage. Without it there is no
    // menu to leave, and going back would close whatever lies beneath the panel.
    if (menus.CheckUIActive(MenuType::Hide)) menus.Back(true);
    GetObject()->SetActive(false);
}

} // namespace Client::UI::Shop
