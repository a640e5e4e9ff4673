#pragma once

#include <functional>
#include <string>

#include "engine/core/Ptr.h"
#include "engine/draw/Sprite.h"
#include "proto/item.pb.h"
#include "ui/framework/PanelController.h"
#include "ui/shop/buy/BuyUIPresenter.h"

namespace Client::UI::Buy {

// Asks over every screen whether the player wants to buy one thing for its price. Whether he can pay, and the
// purchase itself, are up to the caller's action. There is one, which is filled anew.
class BuyUIController : public PanelController<BuyUIPresenter> {
public:
    using BuyAction = std::function<void(const Pb::PlayerItem&)>; // gets the price

    // All texts are in the player's language. Without an action, buying only closes the panel.
    static void ShowBuyUI(const std::string& uiName, const Ptr<Engine::Sprite>& iconSp,
                          const std::string& iconName, const std::string& iconDes,
                          const Pb::PlayerItem& playerItem, const BuyAction& onBuyClick);

    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    static Engine::Ref<BuyUIController> CreateBuyUI();
    void SetData(const std::string& uiName, const Ptr<Engine::Sprite>& iconSp, const std::string& iconName,
                 const std::string& iconDes, const Pb::PlayerItem& price, const BuyAction& onBuyClick);
    void Buy();
    void Close();

    static Engine::Ref<BuyUIController> buyCtrl;
    BuyAction OnBuyClick;
    Pb::PlayerItem playerItem;
};

} // namespace Client::UI::Buy
