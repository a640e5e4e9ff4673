#pragma once

#include <vector>

#include "data/inventory/TankEntity.h"
#include "data/records/skills/SkillPrototype.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/skills/SkillItemController.h"

namespace Client::UI::Garage {

// What the tips about a skill have in common: its name, what it does, its kind, and what the tank's next
// level changes about it.
class SkillTextPresenter : public PanelPresenter {
protected:
    void ShowSkill(const SkillPrototype& skill, std::int32_t level);
    // Rows of an earlier skill stay when the tank has no text about its next level.
    void ShowProperties(const Ptr<TankEntity>& tank, std::int32_t skillId);

    Engine::Ref<Engine::Text> skillName;
    Engine::Ref<Engine::Text> skillDescripe;
    Engine::Ref<Engine::Text> txtType;
    Engine::Ref<Engine::Image> imgTypeBg;
    std::vector<Ptr<Engine::Sprite>> sprTypeBg; // by SkillColor, the first for White
    Engine::Ref<SkillItem::SkillItemController> skillIcon;
    Engine::Ref<Engine::Object> infoItem; // a row with the texts "name" and "value", to copy
    std::vector<Engine::Ref<Engine::Object>> ListProperty;
    Ptr<TankEntity> myTankEntity;
};

} // namespace Client::UI::Garage
