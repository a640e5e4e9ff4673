#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "ui/framework/PanelController.h"
#include "ui/shop/preview/DisPlayIconController.h"
#include "ui/shop/preview/ShopChestDisPlayPresenter.h"

namespace Client::UI::Shop {

// Lists what a good gives, over the hall's stage, which shows the tank, paint or hall that was tapped last.
// There is one.
class ShopChestDisPlayController : public PanelController<ShopChestDisPlayPresenter> {
public:
    // pbGood is what the server says of the good, and may be none.
    static Engine::Ref<ShopChestDisPlayController>
    ShowChestDisPlay(const Ptr<Pb::PbGood>& pbGood, const Ptr<Good>& good, std::function<void()> buy);
    static void CloseShopCHestUI();

    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void SetChestDisPlayData(const Ptr<Pb::PbGood>& pbGood, const Ptr<Good>& good, std::function<void()> buy);
    std::int32_t ShowOnStage(const ItemList& items);
    void OnItemClick(const Pb::PlayerItem& item, const DisPlayIconController::Cell& cell);
    void OnBuyGift();
    void CloseHideUI();
    void OnHideUiClosed();
    void OnMainMenuChanged(NotificationArgs& args);

    static Engine::Ref<ShopChestDisPlayController> playController;

    std::function<void()> buyFunc;
    DisPlayIconController::Cell curSelectCtrl;
    std::int32_t curSelectId = 0; // item id, 0 for none
    std::vector<DisPlayIconController::Cell> disPlayIcons;
};

} // namespace Client::UI::Shop
