#pragma once

#include "ui/framework/PanelController.h"
#include "ui/shop/reveal/ChestCrewPresenter.h"
#include "ui/shop/reveal/ShowCard.h"

namespace Client::UI::BattleBox {

class ChestCrewController : public PanelController<ChestCrewPresenter> {
public:
    // "later" is how much of the item the results bring that are still to come.
    void SetCrewExpInfo(const ItemPrototype& item, const Pb::PlayerItem& received, std::int32_t later,
                        bool isTranslated) {
        ShowCard(*this).SetCrewExpInfo(item, received, later, isTranslated);
    }
    void FlyAnimation(const Pb::PlayerItem& received, std::int32_t later) {
        ShowCard(*this).FlyAnimation(received, later);
    }
    void CloseEffect() { Presenter().CloseEffect(); }
};

} // namespace Client::UI::BattleBox
