/*
 * Keeps one purchase panel, fills it for each offer and runs the caller's action when the player
 * agrees. ShowBuyUI fetches the panel, which is created on first use and held in a static
 * reference; SetData then stores the action and the price and lets the presenter draw the offer.
 * The player's taps come back through ProcessUserInput as the commands "buy" and "close".
 */
#include "ui/shop/buy/BuyUIController.h"

#include "ui/helpers/ClientUtil.h"

using Engine::Ref;

namespace Client::UI::Buy {

Ref<BuyUIController> BuyUIController::buyCtrl;

void BuyUIController::ShowBuyUI(const std::string& uiName, const Ptr<Engine::Sprite>& iconSp,
                                const std::string& iconName, const std::string& iconDes,
                                const Pb::PlayerItem& playerItem, const BuyAction& onBuyClick) {
    if (const Ref<BuyUIController> panel = CreateBuyUI())
        panel->SetData(uiName, iconSp, iconName, iconDes, playerItem, onBuyClick);
}

Ref<BuyUIController> BuyUIController::CreateBuyUI() {
    // Close only deactivates the panel, so later offers reuse it and it has to be activated again
    // below.
    if (!buyCtrl) {
        const Ref<Engine::Object> panel = ClientUtil::CreateOverlayUIPanel("UI/BuyUI/BuyUI");
        // buyCtrl stays empty, so ShowBuyUI shows nothing this time and the next offer tries
        // again.
        if (!panel) return nullptr;
        buyCtrl = panel->Get<BuyUIController>();
    }
    buyCtrl->GetObject()->SetActive(true);
    return buyCtrl;
}

void BuyUIController::Initialize() {
    // The season whose pass is offered here may be over.
    NotificationCenter::DefaultCenter().AddObserver(this, "OnRequestSeasonSuccess", &BuyUIController::Close);
}

void BuyUIController::SetData(const std::string& uiName, const Ptr<Engine::Sprite>& iconSp,
                              const std::string& iconName, const std::string& iconDes,
                              const Pb::PlayerItem& price, const BuyAction& onBuyClick) {
    OnBuyClick = onBuyClick;
    playerItem = price;
    Presenter().InitUI(uiName, iconSp, iconName, iconDes, price);
}

void BuyUIController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<BuyUIController> commands{{"buy", &BuyUIController::Buy},
                                                    {"close", &BuyUIController::Close}};
    commands.Run(*this, command, args);
}

void BuyUIController::Buy() {
    // Copies: the action may show the next offer.
    const BuyAction action = OnBuyClick;
    const Pb::PlayerItem price = playerItem;
    // Calling an empty std::function throws, so an offer without an action skips the call.
    if (action) action(price);
    Close();
}

void BuyUIController::Close() { GetObject()->SetActive(false); }

} // namespace Client::UI::Buy
