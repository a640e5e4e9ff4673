#pragma once

#include "ui/framework/PanelController.h"
#include "ui/shop/reveal/ChestCurrencyInfoPresenter.h"
#include "ui/shop/reveal/ShowCard.h"

namespace Client::UI::BattleBox {

class ChestCurrencyInfoController : public PanelController<ChestCurrencyInfoPresenter> {
public:
    // "later" is how much of the item the results bring that are still to come.
    void SetCurrencyInfo(const ItemPrototype& item, const Pb::PlayerItem& received, std::int32_t later,
                         bool isTranslated) {
        ShowCard(*this).SetCurrencyInfo(item, received, later, isTranslated);
    }
    // Counts up to what the player has now.
    void FillMountMove(const ItemPrototype& item, std::int32_t later, const Pb::PlayerItem& received) {
        Presenter().FillMountMove(item, later, received);
    }
    void CloseEffect() { Presenter().CloseEffect(); }
};

} // namespace Client::UI::BattleBox
