/*
 * Shows a tank gift: title, tips and a short column of reward icons. The tips come from the
 * pop-up's description, the rewards from the goods in its second condition.
 */
#include "ui/shop/offers/PopUpTankGiftController.h"

#include "data/config/ConfigManager.h"
#include "session/player/PlayerData.h"
#include "session/player/PopUpData.h"

namespace Client::UI::PopUpBox {

void PopUpTankGiftController::FlushUI(const Ptr<PopupPrototype>& popup, JumpAction jump) {
    PopUpBase::FlushUI(popup, std::move(jump));
    const PopupPropertyPrototype& property = Property();
    Presenter().SetTitle(property);
    Presenter().CreateTankTips(ConfigManager::Instance()->GetLocalization(property.I18NDesc));
    const auto goods = PlayerData::Instance().PopUpData->AnalysisConditionTwo(property.Condition2);
    for (const Pb::PlayerItem& item : ShopGiftIconController::ItemsOf(goods)) {
        const auto index = static_cast<std::int32_t>(shopGiftIcons.size());
        // Further rewards are left out, as the column has room for three.
        if (index == kMostIcons) break;
        // Each icon sits 303 below the last and shifts sideways in proportion: index 2 gives y =
        // -606 and x = -606 * 13 / 305, about -25.8.
        const float y = -(iconHight + iconBorder) * static_cast<float>(index);
        shopGiftIcons.push_back(Presenter().AddIcon({y * 13 / 305, y, 0}));
        shopGiftIcons.back()->FlushGiftIcon(item, index);
    }
}

void PopUpTankGiftController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<PopUpTankGiftController> commands{{"close", &PopUpBase::OnClose},
                                                            {"goahead", &PopUpBase::OnIconClick}};
    commands.Run(*this, command, args);
}

} // namespace Client::UI::PopUpBox
