/*
 * Runs the panel that asks before a purchase. ShowConfirmBuyUI creates it once, then activates it
 * and fills it again for each good, while closing merely hides it. The good, the server's offer
 * and the purchase callback stay in the fields from SetConfirmBuyData until the next call replaces
 * them. A purchase goes through that callback, either from the panel's own button or from the
 * preview.
 */
#include "ui/shop/ConfirmBuyController.h"

#include "data/config/ConfigManager.h"
#include "data/records/ErrorCode.h"
#include "engine/scene/World.h"
#include "session/player/PlayerData.h"
#include "session/player/shop/ShopData.h"
#include "ui/framework/DoubleTap.h"
#include "ui/framework/tips/TipsUIController.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/items/CommonItemTipUi.h"
#include "ui/tanks/TankMiNiStage.h"

using Engine::Ref;

namespace Client::UI::Shop {

// Empty until the first offer is shown, then used again for later ones.
Ref<ConfirmBuyController> ConfirmBuyController::confirmBuy;

Ref<ConfirmBuyController> ConfirmBuyController::ShowConfirmBuyUI(const Ptr<Good>& good,
                                                                 const Ptr<Pb::PbGood>& pbGood, BuyFunc buy) {
    if (!confirmBuy)
        confirmBuy = ClientUtil::CreateUIPanel("UI/Shop/ConfirmBuy")->Get<ConfirmBuyController>();
    confirmBuy->GetObject()->SetActive(true);
    confirmBuy->SetConfirmBuyData(good, pbGood, std::move(buy));
    return confirmBuy;
}

void ConfirmBuyController::Initialize() {
    // The panel closes when a menu opens by itself, such as a reward, which it would cover.
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    events.AddObserver(this, "OnMainMenuChanged", &ConfirmBuyController::OnMainMenuChanged);
    events.AddObserver(this, "TablesChanged", &ConfirmBuyController::OnTablesChanged);
}

void ConfirmBuyController::SetConfirmBuyData(const Ptr<Good>& good, const Ptr<Pb::PbGood>& offer,
                                             BuyFunc buy) {
    itemGood = good;
    pbGood = offer;
    BuyBackFunc = std::move(buy);
    // OnBuy measures from here whether the offer has been up long enough to be read.
    shownAt = GetWorld().Time();
    Presenter().FlushUI(good, offer);
    PlayerData::Instance().ShopData->SetGoodWatchTime(*good);
}

void ConfirmBuyController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<ConfirmBuyController> commands{
        {"close", &ConfirmBuyController::Close},
        {"buy", &ConfirmBuyController::OnBuy},
        {"display", &ConfirmBuyController::OnDisplay},
        {"IconTips", &ConfirmBuyController::OnIconTips},
    };
    commands.Run(*this, command, args);
}

void ConfirmBuyController::OnMainMenuChanged(NotificationArgs&) { Close(); }

// The price may have changed.
void ConfirmBuyController::OnTablesChanged() {
    // The hidden panel still gets this notice. Without the check the tip would appear while no
    // offer is open.
    if (!GetObject()->IsActive()) return;
    Close();
    TipsUIController::ShowTips(ConfigManager::Instance()->GetErrorLocalization(ErrorCode::ErrGoodNotInList));
}

void ConfirmBuyController::Close() { GetObject()->SetActive(false); }

// Hiding the panel also hides the small tank stage, which is an object of its own and may not
// exist.
void ConfirmBuyController::OnDisable() {
    if (const Ref<TankMiNiStage> stage = TankMiNiStage::Instance) stage->ShowTankMiNi(false);
}

void ConfirmBuyController::OnBuy(Arguments& args) {
    if (DoubleTap::IsUnread(shownAt)) return; // a second tap on the offer, which may lie below this button
    // The count comes with the command; the controller keeps none itself.
    if (BuyBackFunc) BuyBackFunc(itemGood, ClientExtensions::ToInt32(args.at(0)));
    Close();
}

void ConfirmBuyController::OnDisplay() {
    // The callback holds this panel and may run after Close, which works because Close doesn't
    // destroy it. It reads itemGood when it runs, not when it is made.
    PlayerData::Instance().ShopData->DisPlayModel(pbGood, itemGood, [this] { OnItemBuyClick(); });
    Close();
}

void ConfirmBuyController::OnItemBuyClick() {
    if (BuyBackFunc) BuyBackFunc(itemGood, 1);
    Close();
}

void ConfirmBuyController::OnIconTips(Arguments& args) {
    Common::CommonItemTipUi::ShowGoodsItemTip(itemGood, args.at(0).As<Engine::Vector3>(), 0);
}

} // namespace Client::UI::Shop
