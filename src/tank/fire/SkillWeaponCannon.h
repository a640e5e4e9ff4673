#pragma once

#include "engine/core/Ptr.h"
#include "engine/scene/StageOrders.h"
#include "tank/fire/CannonBase.h"
#include "tank/fire/TurretStateData.h"

namespace Client::Tank {

class SkillWeaponLauncher;
class SkillWeaponTurret;

// Aims a launcher on the turret: up and down, and for a mortar also in the eyes of the player.
class SkillWeaponCannon : public CannonBase {
public:
    Engine::Quaternion GetFireRotation() override;
    // The tangent of the launch angle, 1 when the target can't be reached. A mortar shoots steeply.
    float CalculateLaunchAngleTan(const Engine::Vector3& target, const Engine::Vector3& launch) const;

    float ElevationAngleOfLauncher = 0; // degrees, of missiles and smoke

protected:
    void OnStart() override;
    void OnPhysicsStep() override;
    void OnPicture() override;
    int StageOrder() const override { return Engine::StageOrders::kSkillMounts; }

private:
    void HotfixHook() {}
    Engine::Vector3 Target() const;
    float ElevationAngle() const;
    float WantedAngle() const;

    Engine::Ref<SkillWeaponLauncher> launcher;
    Engine::Ref<SkillWeaponTurret> skillWeaponTurret; // turns this launcher, if there is one
    Ptr<TurretStateData> stateData = MakePtr<TurretStateData>();
};

} // namespace Client::Tank

using Client::Tank::SkillWeaponCannon;
