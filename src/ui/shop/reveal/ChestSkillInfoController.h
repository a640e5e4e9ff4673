/*
 * Opens the card for a skill material through ShowCard; CloseEffect acts on the presenter
 * directly, to hide what that call turned on.
 */
#pragma once

#include "ui/framework/PanelController.h"
#include "ui/shop/reveal/ChestSkillInfoPresenter.h"
#include "ui/shop/reveal/ShowCard.h"

namespace Client::UI::BattleBox {

class ChestSkillInfoController : public PanelController<ChestSkillInfoPresenter> {
public:
    void SetTankSkilInfo(const SkillMaterialPrototype& material) {
        ShowCard(*this).SetTankSkilInfo(material);
    }
    void CloseEffect() { Presenter().CloseEffect(); }
};

} // namespace Client::UI::BattleBox
