/*
 * Fills one decoration card and reports taps on it. A tap comes in as a command and goes out as a
 * notification with the card's decoration, so the card needs no knowledge of who listens.
 */
#include "ui/hall/garage/DecorationItemController.h"

#include "data/config/ConfigManager.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::DecorationItem {

void DecorationItemController::SetData(const Ptr<DecorationPrototype>& decoration) {
    data = decoration;
    // With none the old picture stays, so SetDefalutIcon has to be called for the tank's own look.
    if (data)
        Presenter().Show(ClientUtil::GetSprite("decoration", data->Icon),
                         ClientUtil::GetItemQualitySprite(data->Id));
}

void DecorationItemController::SetDefalutIcon(std::int32_t tankId) {
    Presenter().Show(
        ClientUtil::GetSprite("decoration", ConfigManager::Instance()->GetTank(tankId)->DefaultDecoration),
        ClientUtil::GetSprite("shopiconbg", "kuangbai_01"));
}

void DecorationItemController::ProcessUserInput(const std::string& command, Arguments&) {
    // The data is empty when the card stands for the tank's own look, and listeners must allow for
    // that.
    if (command == "OnClick")
        NotificationCenter::DefaultCenter().PostNotification("OnClickDecorationItemIcon", data);
}

} // namespace Client::UI::DecorationItem
