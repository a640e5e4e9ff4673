#pragma once

#include <cstdint>
#include <vector>

#include "battle/objects/GameBaseObject.h"
#include "data/records/Enumerations.h"
#include "engine/core/Math.h"
#include "engine/scene/Object.h"
#include "engine/scene/StageOrders.h"
#include "rules/records/Skill.h"
#include "rules/tank/TankObject.h"
#include "tank/fire/Cannon_Vertical_CS.h"
#include "tank/fire/TankShots.h"
#include "tank/fire/Turret_Horizontal_CS.h"

namespace Client::Tank {

class SecondaryCannonFire;
class SkillWeaponCannon;
class SkillWeaponLauncher;

// Aims and fires whatever a tank carries: puts the numbers of its weapons into the launchers of its model,
// holds the aim point that turret and gun follow, and knows which weapon is chosen, the main one or that of a
// skill. Tanks that another client simulates have just this; their aim and their shots come from there.
class TankBaseFireController : public TankShots {
public:
    using WeaponKind = Corvane::Ironvale::Common::WeaponType;

    // --- aim

    const Engine::Vector3& TargetPosition() const { return targetPosition; }
    void TargetPosition(const Engine::Vector3& point);
    const Engine::Ref<Engine::Object>& TargetTransform() const { return target; } // what it aims at, if any
    void TargetTransform(const Engine::Ref<Engine::Object>& object) { target = object; }
    Engine::Vector3 GetPredictionPosition(const Battle::GameBaseObject& object) const; // where it will be hit
    // The aim that another client sent, and when it did, in ms on the server's clock.
    void SetRemoteTargetPosition(const Engine::Vector3& point, std::int64_t timestamp);

    // --- weapons

    // These take over the tank's record: the turret first, then the main weapon.
    void ApplyTurretProperties(const Ptr<TankComponent>& turretData);
    void ApplyGunProperties(const Ptr<TankGunModule>& gunData);
    virtual void FinishedApplyProperties() {}
    virtual void SwitchMainWeapon(); // the record has another main weapon now
    virtual void ResetToDefaultMainWeapon();
    virtual void ResetToMainWeapon(); // back from the weapon of a skill
    bool Fire();                      // the main weapon; whether that fired
    void ResetGun();

    void SetGunBreakdown(bool broken);
    void SetRotatorBreakdown(bool broken);
    void SetDeviceBreakdown(bool broken);
    void SetTurretAmmobayBreakdown(bool broken);
    void ResetTurretRotation();
    bool IsHoldAccuracy() const { return cannon && cannon->IsHoldAccuracy; }
    void IsHoldAccuracy(bool hold);
    void PlayReloadAnimation();
    void OnAngerFull();

    // --- skills (TankSkillUse.cpp)

    // Asks the battle server, which answers all clients. Returns 0, or the reason for which it would refuse.
    std::uint16_t UseSkill(const Ptr<Skill>& skill);
    std::uint16_t CanUseSkill(const Ptr<Skill>& skill) const;
    // The tank's skill of that kind, or none.
    Ptr<Skill> GetAngerSkill() const;
    Ptr<Skill> GetMainActiveSkill() const;
    Ptr<Skill> GetSecondaryActiveSkill() const;
    void SwitchToSkillWeapon(const Ptr<Skill>& skill);
    WeaponKind GetSkillWeaponType(const Ptr<Skill>& skill) const;
    Ptr<TankGunModule> GetSkillWeapon(const Ptr<Skill>& skill) const; // none for a skill without one
    virtual void FireSkillWeapon(std::int32_t weaponId);              // the server has allowed it
    virtual Engine::Routine FireTurretSkillWeapons(std::int32_t weaponId);
    virtual void PrepareSummonSkill(const Ptr<Skill>& /*skill*/) { summonSkillReady = true; }
    virtual std::vector<std::int64_t> CalculateSummonPosRotDataByType(TankType type);
    virtual void CancelReleaseSummonSkill() { summonSkillReady = false; }
    virtual void ReleaseSummonSkill(const Ptr<Skill>& skill);

    // --- what others ask

    WeaponKind CurrentWeaponType() const { return currentWeaponType; } // of the chosen weapon
    bool IsMainWeapon() const { return MainWeapon && currentWeaponId == MainWeapon->WeaponId; }
    bool CurrentWeaponUseMainWeaponCannon() const; // the chosen weapon aims with the main gun
    static bool IsRocket(WeaponKind weapon) {
        return weapon == WeaponKind::Rocket || weapon == WeaponKind::EMP;
    }
    // These speak of the main weapon.
    WeaponKind WeaponType() const { return MainWeapon ? MainWeapon->WeaponType : WeaponKind{}; }
    Tank::LaunchType LaunchType() const { return MainWeapon ? MainWeapon->launchType : Tank::LaunchType{}; }
    float AttackRange() const { return MainWeapon ? MainWeapon->AttackRange : 0; }
    // Ranges of the skills' launchers: of the one on the gun, and of those on the turret.
    float SkillAttackRange() const;
    float TurretSkillAttackRange() const;
    int SkillWeaponCount() const;
    const Engine::Ref<SkillWeaponLauncher>& CannonSkillWeapon() const { return cannonSkillWeapon; }
    bool SkillWeaponLaunching() const;
    int MissileWeaponCount() const; // launchers of the chosen weapon that need a target

    const Engine::Ref<Turret_Horizontal_CS>& Turret() const { return turret; }
    Engine::Ref<Engine::Object> TurretTransform() const { return turret ? turret->GetObject() : nullptr; }
    Engine::Ref<Engine::Object> CannonTransform() const { return cannon ? cannon->GetObject() : nullptr; }
    Engine::Ref<Engine::Body> CannonRigid() const { return cannon ? cannon->Rigid() : nullptr; }
    Engine::Quaternion TurretLocalRotation() const;
    float TurretTargetAngle() const { return turret ? turret->TargetAngle() : 0; }
    bool IsTurretTurnReady() const { return turret && turret->Is_Ready; }
    bool IsGunTurnReady() const { return cannon && cannon->Is_Ready; }
    float Accuracy() const { return cannon ? cannon->CurrentAccuracy() : 0; } // now
    bool IsTargetUnreachable() const { return cannon && cannon->IsTargetUnreachable(); }
    bool IsDeviceBreakdown() const { return cannon && cannon->IsDeviceBreakdown; }
    bool IsReloadAnimationEnd() const { return isReloadAnimationEnd; }

    Engine::Ref<Engine::Object> AttackerTransform;    // the last enemy that damaged this tank
    Engine::Ref<Engine::Object> UnderAttackTransform; // the last enemy that it damaged

protected:
    static std::vector<std::int64_t> SummonPlace(const Engine::Vector3& place, const Engine::Vector3& angles);

    void OnEnable() override;
    void OnPhysicsStep() override;
    void AimAhead(); // at nothing
    int StageOrder() const override { return Engine::StageOrders::kRemoteInput; }

    Engine::Ref<Turret_Horizontal_CS> turret;
    Engine::Ref<Cannon_Vertical_CS> cannon;
    Engine::Ref<Cannon_Fire_CS> normalWeapon;
    Engine::Ref<SecondaryCannonFire> secondaryWeapon;
    Engine::Ref<SkillWeaponLauncher> cannonSkillWeapon;
    std::vector<Engine::Ref<SkillWeaponLauncher>> turretSkillWeapons;
    std::vector<Engine::Ref<SkillWeaponCannon>> turretSkillCannons; // one for each launcher, in order
    WeaponKind currentWeaponType{};
    std::int32_t currentWeaponId = -1;
    bool summonSkillReady = false;

private:
    void Init();
    void ApplyGun(const Ptr<TankGunModule>& gun, const Engine::Ref<LauncherBase>& launcher,
                  const Engine::Ref<CannonBase>& barrel);
    float GetRocketMaxElevationAngle(float range, float velocity, float gravity) const;
    Engine::Ref<Cannon_Fire_CS> LauncherFor(const TankGunModule& gun) const;
    void UseMainWeapon(const Engine::Ref<Cannon_Fire_CS>& launcher, const Ptr<TankGunModule>& gun);
    void PlayReloadedAnimation();

    void Request(std::int32_t skillId, const std::vector<std::int64_t>& parameters) const;
    void ShowSkillError(const char* key) const; // to the player
    std::vector<std::int64_t> EnemiesInSight() const;
    void UseLaserBlindingSkill(std::int32_t skillId);
    void UseWeaknessUfuncSkill(std::int32_t skillId);
    Engine::Ref<GameTank> GetNearestPlayerId(const std::vector<std::int64_t>& players) const;
    Engine::Routine ResetAfterLaunch();

    Engine::Ref<Engine::Object> target;
    Engine::Vector3 targetPosition{0};
    Engine::Vector3 lastSyncPos{0}, targetSyncPos{0}; // as another client aims, and will soon
    std::int64_t lastSyncTimestamp = 0;
    bool isReloadAnimationEnd = true;
};

} // namespace Client::Tank

using Client::Tank::TankBaseFireController;
