#pragma once

#include <cstdint>
#include <vector>

#include "data/records/items/ItemPrototype.h"
#include "data/records/shops/Good.h"
#include "proto/shop.pb.h"
#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/shop/preview/BoxDescribePresenter.h"
#include "ui/shop/preview/DisPlayIconController.h"

namespace Client::UI::Shop {

// Describes a chest, a random one with its odds. Arguments: Ptr<ItemPrototype>; for a good of the shop its
// first item, then Ptr<Pb::PbGood>, which may be none, and Ptr<Good>.
class BoxDescribeController : public PanelController<BoxDescribePresenter, MenuBaseController> {
public:
    void Refresh(Arguments& args) override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    Ptr<ItemPrototype> ShowGood(); // returns the chest to describe, if there is one
    void OnItemClick(const Pb::PlayerItem& item, const DisPlayIconController::Cell& cell);
    void OnBuy();

    Ptr<Pb::PbGood> pbGood;
    Ptr<Good> good;
    DisPlayIconController::Cell curSelectCtrl;
    std::int32_t curSelectId = 0; // item id, 0 for none
    std::vector<DisPlayIconController::Cell> disPlayIcons;
};

} // namespace Client::UI::Shop
