#pragma once

#include <cstdint>

#include "battle/NotYet.h"
#include "data/records/Enumerations.h"
#include "engine/core/Math.h"
#include "engine/scene/Object.h"
#include "rules/tank/TankObject.h"
#include "tank/TankControllerBase.h"
#include "tank/fire/Cannon_Fire_CS.h"

namespace Client::Tank {

// Aims and fires whatever a tank carries.
class TankBaseFireController : public TankControllerBase {
public:
    Engine::Vector3 TargetPosition() const { return targetPosition; }
    void TargetPosition(const Engine::Vector3& value) { targetPosition = value; }
    Corvane::Ironvale::Common::WeaponType WeaponType() const { return {}; } // of the main weapon
    Corvane::Ironvale::Common::WeaponType CurrentWeaponType() const { return currentWeaponType; }
    Engine::Quaternion TurretLocalRotation() const { return Engine::kNoRotation; }
    bool Fire() {
        NotYet("TankBaseFireController.Fire");
        return false;
    }
    void ApplyTurretProperties(const Ptr<TankComponent>&) {
        NotYet("TankBaseFireController.ApplyTurretProperties");
    }
    void ApplyGunProperties(const Ptr<TankGunModule>&) {
        NotYet("TankBaseFireController.ApplyGunProperties");
    }
    virtual void FinishedApplyProperties() { NotYet("TankBaseFireController.FinishedApplyProperties"); }
    void SetRemoteTargetPosition(const Engine::Vector3&, std::int64_t) {
        NotYet("TankBaseFireController.SetRemoteTargetPosition");
    }
    void SetGunBreakdown(bool) { NotYet("TankBaseFireController.SetGunBreakdown"); }
    void SetRotatorBreakdown(bool) { NotYet("TankBaseFireController.SetRotatorBreakdown"); }
    void SetDeviceBreakdown(bool) { NotYet("TankBaseFireController.SetDeviceBreakdown"); }
    void SetTurretAmmobayBreakdown(bool) { NotYet("TankBaseFireController.SetTurretAmmobayBreakdown"); }
    void ResetTurretRotation() { NotYet("TankBaseFireController.ResetTurretRotation"); }
    virtual void ResetToDefaultMainWeapon() { NotYet("TankBaseFireController.ResetToDefaultMainWeapon"); }
    void ResetGun() { NotYet("TankBaseFireController.ResetGun"); }
    virtual void FireSkillWeapon(std::int32_t) { NotYet("TankBaseFireController.FireSkillWeapon"); }
    virtual void SwitchMainWeapon() { NotYet("TankBaseFireController.SwitchMainWeapon"); }
    void PlayReloadAnimation() { NotYet("TankBaseFireController.PlayReloadAnimation"); }
    void OnAngerFull() { NotYet("TankBaseFireController.OnAngerFull"); }

    Engine::Ref<Cannon_Fire_CS> MainWeapon;
    Engine::Ref<Engine::Object> AttackerTransform;    // the last enemy that damaged this tank
    Engine::Ref<Engine::Object> UnderAttackTransform; // the last one that it damaged
    std::vector<std::int64_t> MissileTargetIds;
    std::int32_t CurrentProjectileId = 0;

protected:
    Engine::Vector3 targetPosition{0};
    Corvane::Ironvale::Common::WeaponType currentWeaponType{};
};

} // namespace Client::Tank

using Client::Tank::TankBaseFireController;
