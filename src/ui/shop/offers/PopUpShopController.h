/*
 * Declares the controller that shows several goods at once, each in an icon of its own. The base
 * class supplies the handlers for closing and following the pop-up.
 */
#pragma once

#include <vector>

#include "data/config/RecordLists.h"
#include "data/records/shops/Good.h"
#include "ui/framework/PanelController.h"
#include "ui/shop/offers/PopUpBase.h"
#include "ui/shop/offers/PopUpShopIconController.h"
#include "ui/shop/offers/PopUpShopPresenter.h"

namespace Client::UI::PopUpBox {

// Offers of the shop beside each other, with their prices.
class PopUpShopController : public PanelController<PopUpShopPresenter, PopUpBase> {
public:
    void FlushUI(const Ptr<PopupPrototype>& popup, JumpAction jump) override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void CreatePlayerItemIcon(const RecordList<Good>& goods);

    // The icon at a position shows the good at the same position; spare ones are kept, but hidden.
    std::vector<Engine::Ref<PopUpShopIconController>> popUpShopIcons;
};

} // namespace Client::UI::PopUpBox
