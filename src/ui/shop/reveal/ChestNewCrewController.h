/*
 * Opens the crew card through ShowCard, while CloseEffect goes straight to the presenter, as it
 * only ends what is already showing.
 */
#pragma once

#include "ui/framework/PanelController.h"
#include "ui/shop/reveal/ChestNewCrewPresenter.h"
#include "ui/shop/reveal/ShowCard.h"

namespace Client::UI::BattleBox {

class ChestNewCrewController : public PanelController<ChestNewCrewPresenter> {
public:
    void SetNewCrew(const ItemPrototype& item) { ShowCard(*this).SetNewCrew(item); }
    void CloseEffect() { Presenter().CloseEffect(); }
};

} // namespace Client::UI::BattleBox
