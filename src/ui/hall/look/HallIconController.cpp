/*
 * Fills one entry of the hall list and passes a tap on it, with the entry itself, to the callback
 * of the latest fill.
 */
#include "ui/hall/look/HallIconController.h"

#include <utility>

#include "ui/hall/look/ChangeHallController.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Hall {

void HallIconController::FlushHallIcon(const Ptr<SceneItemPrototype>& hall, bool owned, bool selected,
                                       ClickFunc callback) {
    sceneProt = hall;
    IconClickFunc = std::move(callback);
    lockObj->SetActive(!owned);
    SetIconSelect(selected);
    // Independent of "selected", so frame and mark can be on different entries.
    selectObj->SetActive(hall->Id == ChangeHallController::CurrentHall());
    bgImg->SetSprite(ClientUtil::GetSprite(atlas, hall->Icon));
}

} // namespace Client::UI::Hall
