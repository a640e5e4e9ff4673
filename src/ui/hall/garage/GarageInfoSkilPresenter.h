/*
 * Declares the view of a tank's skills: a fixed set of icons, and a panel whose single tip is
 * filled anew for the skill that was tapped.
 */
#pragma once

#include <vector>

#include "ui/framework/PanelPresenter.h"
#include "ui/skills/SkillItemController.h"
#include "ui/skills/SkillTipController.h"

namespace Client::UI::Garage {

class GarageInfoController;

class GarageInfoSkilPresenter : public PanelPresenter {
public:
    void SetSkillInfo(const Ptr<TankEntity>& tank);
    void SetSkillTip(const UnlockableSkillInfo& skill, std::int32_t level);
    // Hides the panel but keeps the tip, so it needn't be made again.
    void HideTip() { objSkillPanel->SetActive(false); }

private:
    std::vector<Engine::Ref<SkillItem::SkillItemController>> ListSkill; // as many as any tank can have
    Engine::Ref<Engine::Object> objSkillPanel;
    Engine::Ref<GarageInfoController> garageInfoCtr;
    Ptr<TankEntity> myTankEntity;
    Engine::Ref<SkillTipController> skillTipCtr; // made at the first tap
};

} // namespace Client::UI::Garage
