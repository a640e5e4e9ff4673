/*
 * Lets the player look through the halls and choose one. selectId is the hall being looked at,
 * CurrentHall() the one in the player's data; they differ while he browses. A tap on an icon
 * changes the selection, the details and the stage at once, whereas "use" merely sends a request,
 * and the screen takes over the new hall when the notification of success arrives.
 */
#include "ui/hall/look/ChangeHallController.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "session/player/PlayerData.h"
#include "session/service/ServiceUtil.h"
#include "ui/tanks/TankModelStage.h"

using Engine::Ref;

namespace Client::UI::Hall {

std::int32_t ChangeHallController::CurrentHall() { return PlayerData::Instance().ExtraData->hall_scene(); }

bool ChangeHallController::IsOwned(const ItemPrototype& hall) {
    // The hall in use and the initial ones count as owned even when the player has no item for
    // them.
    return PlayerData::Instance().ItemEntities->GetItemCount(hall.Id) >= 1 || hall.Id == CurrentHall() ||
           hall.Origin == OriginType::Init;
}

void ChangeHallController::Initialize() {
    NotificationCenter::DefaultCenter().AddObserver(this, "ChangeHallSuccess",
                                                    &ChangeHallController::ChangeHallSuccess);
}

void ChangeHallController::Refresh(Arguments& args) {
    MenuBaseController::Refresh(args);
    Presenter().ShowFullScene(false);
    // WayBack hands out selectId as the argument, so coming back restores the hall that was being
    // looked at rather than the player's own.
    selectId = args.empty() ? CurrentHall() : args[0].As<std::int32_t>();
    if (const auto stage = TankModelStage::Instance) {
        stage->CreateTank(PlayerData::Instance().CurrentTankId(), -1, false);
        // The player comes back here: a tank that he looked at meanwhile has put his own hall on the stage.
        if (!args.empty()) stage->ChangeModelBackGround(selectId);
    }
    CreateHallList();
    ShowSelected();
}

void ChangeHallController::CreateHallList() {
    RecordList<SceneItemPrototype> halls;
    for (const Ptr<ItemPrototype>& item :
         ConfigManager::Instance()->GetItemsBySubFamily(ItemSubFamilyId::HallScene))
        if (const auto hall = item.As<SceneItemPrototype>(); hall && hall->CanPreview())
            halls.push_back(hall);
    // A stable sort leaves halls with the same Order as the config lists them.
    std::ranges::stable_sort(halls, {}, [](const auto& hall) { return hall->Order; });
    listView->SetData(QRVListView::MakeListData(halls),
                      [this](const auto& cell, const Value& data) { OnItemRefresh(cell, data); });
}

void ChangeHallController::OnItemRefresh(const Ref<QRVListView::IUListItemView>& cell, const Value& data) {
    const auto& hall = data.As<Ptr<SceneItemPrototype>>();
    const Ref<HallIconController> icon = cell->Get<HallIconController>();
    // A cell can be filled again with another hall. curSelectIcon has to be let go then, or the
    // next click would unmark an icon that now belongs to a different hall.
    const bool isSelected = hall->Id == selectId;
    if (isSelected)
        curSelectIcon = icon;
    else if (curSelectIcon == icon)
        curSelectIcon = nullptr; // the cell of the selected hall has left the screen
    icon->FlushHallIcon(hall, IsOwned(*hall), isSelected,
                        [this](const auto& clicked, const auto& from) { OnIconClick(clicked, from); });
}

void ChangeHallController::OnIconClick(const Ptr<SceneItemPrototype>& hall,
                                       const Ref<HallIconController>& icon) {
    if (!hall->CanPreview() || hall->Id == selectId) return;
    selectId = hall->Id;
    if (curSelectIcon) curSelectIcon->SetIconSelect(false);
    icon->SetIconSelect(true);
    curSelectIcon = icon;
    ShowSelected();
    if (const auto stage = TankModelStage::Instance) stage->ChangeModelBackGround(selectId);
}

void ChangeHallController::ShowSelected() {
    // A selectId that the config doesn't know leaves the details as they were.
    if (const Ptr<ItemPrototype> hall = ConfigManager::Instance()->GetItem(selectId))
        Presenter().ShowHall(hall, IsOwned(*hall), selectId == CurrentHall());
}

void ChangeHallController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<ChangeHallController> commands{{"use", &ChangeHallController::Use}};
    commands.Run(*this, command, args);
}

void ChangeHallController::Use() {
    if (selectId != CurrentHall()) ServiceUtil::ChangeHallScene(selectId);
}

void ChangeHallController::ChangeHallSuccess() {
    // Whatever was selected while the request was under way gives way to the hall now in use. The
    // list is built again because its marks depend on the selection and on the current hall.
    selectId = CurrentHall();
    CreateHallList();
    ShowSelected();
}

} // namespace Client::UI::Hall
