/*
 * Carries out what an AI tank decides about its weapons: it aims at the target's transform, keeps
 * the main gun firing and uses skills, including those with launchers on the turret. The main gun
 * runs on a repeated call that ends itself, guarded by isConinuousFiring. Turret launchers are
 * given their targets by weapon type first and are then fired by weapon id.
 */
#include "tank/fire/TankAIFireController.h"

#include <algorithm>

#include "battle/session/BattleManager.h"
#include "engine/core/EngineLog.h"
#include "program/GameManager.h"
#include "tank/GameTank.h"
#include "tank/fire/SkillWeaponLauncher.h"
#include "ui/helpers/ClientExtensions.h"

using namespace Engine;

namespace Client::Tank {

using Corvane::Ironvale::Common::WeaponType;

// A flag left over from an interrupted series would make AITankContinuousFire return at once.
void TankAIFireController::OnEnable() { isConinuousFiring = false; }

void TankAIFireController::OnFrame() {
    const bool isOver = GameManager::IsInGameScene() && Battle::BattleManager::Instance->GameEnd;
    // Aims one unit above the target's origin; once the game is over, the target is ignored.
    if (!isOver && TargetTransform())
        TargetPosition(TargetTransform()->Position() + kUp);
    else if (cannon)
        AimAhead();
    else
        EngineLog::Error("TankAIFireController  cannon is null: {0}", true);
}

// --- the main weapon

void TankAIFireController::AITankContinuousFire() {
    if (isConinuousFiring) return;
    CancelCalls("ContinuousShot");
    isConinuousFiring = true;
    // Pulls the trigger as often as a held button does. One pull a pause might come just too early and cost a
    // whole pause.
    CallRepeatedly("ContinuousShot", MainWeapon->FireRate, 0.2f * MainWeapon->FireRate,
                   [this] { ContinuousShot(); });
}

// The series ends with the tank or an empty magazine. Clearing the flag lets AITankContinuousFire
// start another.
void TankAIFireController::ContinuousShot() {
    Fire();
    if (!tank()->IsDestroyed() && MainWeapon->Ammunition() > 0) return;
    CancelCalls("ContinuousShot");
    isConinuousFiring = false;
}

// --- weapons of skills

bool TankAIFireController::IsLaunchingMachineGunSkill() const {
    return std::ranges::any_of(turretSkillWeapons, [](const auto& launcher) {
        return launcher->WeaponType == WeaponType::MachineGun && launcher->Launching();
    });
}

void TankAIFireController::AIUseSkill(const Ptr<Skill>& skill) {
    if (ClientExtensions::IsWeaponSkill(*skill)) {
        // Returns before UseSkill, so a second machine gun skill isn't used while the first still
        // fires.
        if (GetSkillWeaponType(skill) == WeaponType::MachineGun && IsLaunchingMachineGunSkill()) return;
        SwitchToSkillWeapon(skill);
    }
    UseSkill(skill);
}

// The list must hold at least one target, since at() throws on an empty one when a launcher
// matches. Surplus launchers share the last target: with three launchers and two targets, the
// second and third both get the second.
void TankAIFireController::SpecifiedTargetSkillWeaponTarget(
    const std::vector<Ref<Battle::GameBaseObject>>& targets, WeaponKind type) {
    std::size_t next = 0;
    for (const auto& launcher : turretSkillWeapons) {
        if (launcher->WeaponType != type) continue;
        launcher->SpecifiedTarget = targets.at(next);
        next = std::min(next + 1, targets.size() - 1);
    }
}

// A series of AIContinuousShot stops at its next check once its target is taken away.
void TankAIFireController::UnsetSkillWeaponTarget(WeaponKind type) {
    for (const auto& launcher : turretSkillWeapons)
        if (launcher->WeaponType == type) launcher->SpecifiedTarget = nullptr;
}

Routine TankAIFireController::FireTurretSkillWeapons(std::int32_t weaponId) {
    const auto launchers = turretSkillWeapons; // the list changes when the tank's properties are applied
    for (const auto& launcher : launchers) {
        // Tested in each round, because a launcher may vanish during the waits.
        if (!launcher || launcher->WeaponId != weaponId) continue;
        // A machine gun starts a whole series here, the others are fired once.
        if (launcher->WeaponType == WeaponType::MachineGun)
            launcher->AIContinuousShot();
        else
            launcher->Fire();
        // Only matching launchers cost this pause, so three of them start at 0, 0.2 and 0.4
        // seconds.
        co_await Seconds{0.2f};
    }
}

} // namespace Client::Tank
