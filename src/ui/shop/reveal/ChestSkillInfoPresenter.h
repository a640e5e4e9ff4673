#pragma once

#include "data/records/items/ItemKinds.h"
#include "ui/shop/reveal/ChestCardPresenter.h"

namespace Client::UI::Garage {
class SkillTipController;
}

namespace Client::UI::BattleBox {

// A new skill of one of the player's tanks.
class ChestSkillInfoPresenter : public ChestCardPresenter {
public:
    void SetTankSkilInfo(const SkillMaterialPrototype& material);
    void CloseEffect();

private:
    Engine::Ref<Engine::Image> infoSkillLinkTank;
    Engine::Ref<Engine::Object> objSkillParent;
    Engine::Ref<Garage::SkillTipController> skillTipCtr; // made at first use
    Engine::Ref<Engine::Object> objShare;

    // The small card, shared with tanks.
    Engine::Ref<Engine::Object> showItem;
    Engine::Ref<Engine::Image> itemTankBg, itemTankIcon, itemTankType;
    Engine::Ref<Engine::Object> itemNewTank, itemDecoration;
    Engine::Ref<Engine::Object> skillItem;
    Engine::Ref<Engine::Image> itemSkillIcon;
    Engine::Ref<Engine::Text> itemSkillName;
};

} // namespace Client::UI::BattleBox
