#pragma once

#include <vector>

#include "ui/framework/PanelController.h"
#include "ui/shop/offers/PopUpBase.h"
#include "ui/shop/offers/PopUpTankGiftPresenter.h"

namespace Client::UI::PopUpBox {

// A tank and what comes with it, in a slanted column.
class PopUpTankGiftController : public PanelController<PopUpTankGiftPresenter, PopUpBase> {
public:
    void FlushUI(const Ptr<PopupPrototype>& popup, JumpAction jump) override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    static constexpr std::int32_t kMostIcons = 3;

    float iconHight = 298, iconBorder = 5;
    std::vector<Engine::Ref<ShopGiftIconController>> shopGiftIcons;
};

} // namespace Client::UI::PopUpBox
