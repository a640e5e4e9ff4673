#pragma once

#include "foundation/events/NotificationCenter.h"
#include "tank/fire/TankBaseFireController.h"

namespace Client::Tank {

class TankDriveEngineController;

// Fires the player's tank by what he touches, and tells the battle's screen which weapon is chosen.
class TankPlayerFireController : public TankBaseFireController {
public:
    // Whether the next press releases the skill: its weapon is in use, or its place is being looked for.
    bool IsChosen(const Ptr<Skill>& skill) const;

    void FinishedApplyProperties() override;
    void ResetToDefaultMainWeapon() override;
    void PrepareSummonSkill(const Ptr<Skill>& skill) override;
    std::vector<std::int64_t> CalculateSummonPosRotDataByType(TankType type) override;
    void CancelReleaseSummonSkill() override;
    void ReleaseSummonSkill(const Ptr<Skill>& skill) override;
    void ResetToMainWeapon() override;
    void SwitchMainWeapon() override;

protected:
    void OnStart() override;
    void OnDisable() override { CancelReleaseSummonSkill(); }
    void OnDestroy() override;
    void OnPhysicsStep() override {} // TankLockController aims
    void OnFrame() override;
    int StageOrder() const override { return Engine::StageOrders::kFireControl; }

private:
    void OnFireButtonClicked();
    void OnWeaponSkillButtonClicked(NotificationArgs& args);
    void OnUseSkill(NotificationArgs& args);
    void OpenRocketAim(NotificationArgs& args);
    void OnSnierButtonClicked(NotificationArgs& args);
    void OnSummonSkillButtonClicked(NotificationArgs& args);
    void AutoTurnWhenTurretUnreachable();
    void PostRefreshMainWeapon();

    Engine::Ref<TankDriveEngineController> engine;
    Ptr<Skill> summonSkill;      // the one prepared last
    bool looksFromAbove = false; // to find a place for it
};

} // namespace Client::Tank

using Client::Tank::TankPlayerFireController;
