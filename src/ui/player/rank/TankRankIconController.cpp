/*
 * Fills one cell of the tank list with picture, name and mark, and passes a tap on to the callback
 * it was given.
 */
#include "ui/player/rank/TankRankIconController.h"

#include "data/config/ConfigManager.h"
#include "engine/scene/Object.h"
#include "ui/helpers/ClientExtensions.h"

namespace Client::UI::Rank {

void TankRankIconController::SetTankIconData(const Ptr<TankPrototype>& tank, bool isSelected, Click click) {
    prototype = tank;
    IconClick = std::move(click);
    imgIcon->SetImageScale(ClientExtensions::GetTankSprite(*tank, -1));
    tankNameTxt->SetText(ConfigManager::Instance()->GetLocalization(tank->I18NName));
    SetSelectActive(isSelected);
}

void TankRankIconController::SetSelectActive(bool shown) { selectObj->SetActive(shown); }

void TankRankIconController::OnItemClick() {
    // Marked before the callback, which may compare this cell with the one marked earlier.
    SetSelectActive(true);
    if (IconClick) IconClick(prototype, Engine::Ref(this));
}

} // namespace Client::UI::Rank
