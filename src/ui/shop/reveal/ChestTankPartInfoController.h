#pragma once

#include "ui/framework/PanelController.h"
#include "ui/shop/reveal/ChestTankPartInfoPresenter.h"
#include "ui/shop/reveal/ShowCard.h"

namespace Client::UI::BattleBox {

class ChestTankPartInfoController : public PanelController<ChestTankPartInfoPresenter> {
public:
    // "later" is how much of the item the results bring that are still to come.
    void SetTankPartInfo(const ItemPrototype& item, const Pb::PlayerItem& received, std::int32_t later,
                         bool isTranslated) {
        ShowCard(*this).SetTankPartInfo(item, received, later, isTranslated);
    }
    void FlyAnimation(const Pb::PlayerItem& received) { ShowCard(*this).FlyAnimation(received); }
    void CloseEffect() { Presenter().CloseEffect(); }
};

} // namespace Client::UI::BattleBox
