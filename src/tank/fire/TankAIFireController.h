#pragma once

#include <vector>

#include "tank/fire/TankBaseFireController.h"

namespace Client::Tank {

// Fires a computer tank that this client simulates. Its behaviour tree chooses the targets and the moments.
class TankAIFireController : public TankBaseFireController {
public:
    void AITankContinuousFire(); // until the magazine is empty
    void AIUseSkill(const Ptr<Skill>& skill);
    // Gives the launchers of that kind one target after the other. Those left over get the last target.
    void SpecifiedTargetSkillWeaponTarget(const std::vector<Engine::Ref<Battle::GameBaseObject>>& targets,
                                          WeaponKind type);
    void UnsetSkillWeaponTarget(WeaponKind type);
    Engine::Routine FireTurretSkillWeapons(std::int32_t weaponId) override;

protected:
    void OnEnable() override;
    void OnFrame() override;
    int StageOrder() const override { return Engine::StageOrders::kFireControl; }

private:
    void ContinuousShot();
    bool IsLaunchingMachineGunSkill() const;

    bool isConinuousFiring = false;
};

} // namespace Client::Tank

using Client::Tank::TankAIFireController;
