/*
 * Shows a cell for each group badge and announces the one pressed. Each cell carries its badge's
 * id as its object name, which the presenter reads back on a press and sends as the "badge"
 * command.
 */
#include "ui/social/group/SelectBadgeController.h"

#include "data/config/BaseConfigManager.h"
#include "engine/ui/Image.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::ArmyGroup {

void SelectBadgeController::Refresh(Arguments& args) {
    MenuBaseController::Refresh(args);
    std::size_t place = 0;
    for (const Ptr<ItemPrototype>& badge :
         BaseConfigManager::Instance()->GetItemsBySubFamily(ItemSubFamilyId::GroupBadge)) {
        // Cells are kept between openings: with 3 cells and 5 badges, three are reused and two
        // added. The reference below is taken after push_back, which may move the elements.
        if (place == badgeObjList.size()) badgeObjList.push_back(Presenter().AddCell());
        const Engine::Ref<Engine::Object>& cell = badgeObjList[place++];
        cell->SetActive(true);
        cell->SetName(std::to_string(badge->Id));
        const auto icon = ClientExtensions::GetChildByName<Engine::Image>(cell, "badgeIcon");
        icon->SetSprite(ClientUtil::GetGroupBadgeIcon(badge->Id));
        icon->SetNativeSize();
    }
}

void SelectBadgeController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<SelectBadgeController> commands{{"badge", &SelectBadgeController::Choose}};
    commands.Run(*this, command, args);
}

void SelectBadgeController::Choose(std::int32_t badgeId) {
    MainUIMenuManager::Instance().Back(true);
    NotificationCenter::DefaultCenter().PostNotification("SetGroupBadge", badgeId);
}

} // namespace Client::UI::ArmyGroup
