#pragma once

#include "data/records/items/ItemPrototype.h"
#include "data/records/shops/Good.h"
#include "rules/records/Skill.h"
#include "ui/framework/PanelController.h"
#include "ui/items/CommonItemTipPresenter.h"

namespace Client::UI::Common {

// The box that tells what a tapped icon stands for. CommonItemTipUi holds the only one.
class CommonItemTipController : public PanelController<CommonItemTipPresenter> {
public:
    void ShowItem(const ItemPrototype& item, const Engine::Vector3& position, float offsetY);
    void ShowGood(const Good& good, const Engine::Vector3& position, float offsetY);
    void ShowSkill(const SkillPrototype& skill, std::int32_t level, const Engine::Vector3& position,
                   float offsetY);
    void CloseTip() { Presenter().CloseTip(); }
    void RevertRecordPos() { Presenter().RevertRecordPos(); }
};

} // namespace Client::UI::Common
