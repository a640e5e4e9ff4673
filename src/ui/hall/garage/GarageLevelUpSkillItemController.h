#pragma once

#include "data/records/tanks/TankPrototype.h"
#include "proto/tank.pb.h"
#include "ui/framework/PanelController.h"
#include "ui/hall/garage/GarageLevelUpSkillItemPresenter.h"

namespace Client::UI::Garage {

// What the next level does for one skill. Its object's name is its number on the panel.
class GarageLevelUpSkillItemController : public PanelController<GarageLevelUpSkillItemPresenter> {
public:
    void SetInfo(const Pb::TankSkill& skill, const std::vector<UISkillDes>& details);
    void SetPreLockSkllInfo(const UnlockableSkillInfo& skill, const std::vector<UISkillDes>& details);

private:
    void Show(std::int32_t skillId, std::int32_t level, const std::vector<UISkillDes>& details);
};

} // namespace Client::UI::Garage
