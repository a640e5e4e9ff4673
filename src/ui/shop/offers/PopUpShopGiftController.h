/*
 * Declares the controller for a bundle of goods, which shows the things inside them instead of the
 * goods themselves. Its icons follow the order of the flattened items.
 */
#pragma once

#include <vector>

#include "data/config/RecordLists.h"
#include "data/records/shops/Good.h"
#include "ui/framework/PanelController.h"
#include "ui/shop/offers/PopUpBase.h"
#include "ui/shop/offers/PopUpShopGiftPresenter.h"

namespace Client::UI::PopUpBox {

// Shows everything that some goods give together.
class PopUpShopGiftController : public PanelController<PopUpShopGiftPresenter, PopUpBase> {
public:
    void FlushUI(const Ptr<PopupPrototype>& popup, JumpAction jump) override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void CreateShopGiftIcon(const RecordList<Good>& goods);
    void CheckIsExtraAward(const RecordList<Good>& goods);

    // Its size before an icon is added is the index that the icon receives.
    std::vector<Engine::Ref<ShopGiftIconController>> shopGiftIcons;
};

} // namespace Client::UI::PopUpBox
