/*
 * Fills the skill icons from the tank's prototype, compares them with the skills that the tank
 * has, and opens the tip for one of them.
 */
#include "ui/hall/garage/GarageInfoSkilPresenter.h"

#include <algorithm>

#include "engine/core/EngineLog.h"
#include "engine/scene/Object.h"
#include "ui/hall/garage/GarageInfoController.h"

namespace Client::UI::Garage {

void GarageInfoSkilPresenter::SetSkillInfo(const Ptr<TankEntity>& tank) {
    myTankEntity = tank;
    for (const auto& slot : ListSkill)
        slot->GetObject()->SetActive(false);
    const std::vector<UnlockableSkillInfo>& skills = tank->Prototype()->UnlockableSkills;
    // Slots are never added, so surplus skills are logged and left out.
    if (skills.size() > ListSkill.size())
        Engine::EngineLog::Error("No room for {0} skills of tank {1}", skills.size(), tank->PrototypeId());
    for (std::size_t i = 0; i < std::min(skills.size(), ListSkill.size()); ++i) {
        // The prototype lists what can be had, the tank what it has. A skill missing from the tank
        // is shown locked at level 1.
        const auto own = std::ranges::find(tank->Skills(), skills[i].SkillId, &Pb::TankSkill::skill_id);
        const bool unlocked = own != tank->Skills().end();
        ListSkill[i]->GetObject()->SetActive(true);
        ListSkill[i]->SetData(skills[i], unlocked ? own->level() : 1, unlocked);
    }
}

void GarageInfoSkilPresenter::SetSkillTip(const UnlockableSkillInfo& skill, std::int32_t level) {
    // Other tips close first, then the button behind is switched on for this one.
    garageInfoCtr->CloseAllHaveTip();
    garageInfoCtr->SetBgBtnRaycast(true);
    objSkillPanel->SetActive(true);
    // Later taps reuse this tip; if none came back, the next tap tries again.
    if (!skillTipCtr) skillTipCtr = SkillTipController::ShowSkillTipInfo(objSkillPanel);
    if (skillTipCtr) skillTipCtr->SetSkillTip(skill, level, garageInfoCtr->ShownTank(), false);
}

} // namespace Client::UI::Garage
