#pragma once

#include <cstdint>
#include <optional>
#include <unordered_map>
#include <vector>

#include "battle/objects/GameBaseObject.h"
#include "engine/draw/Camera.h"
#include "engine/physics/Layers.h"
#include "engine/physics/Physics.h"
#include "foundation/events/NotificationCenter.h"
#include "tank/TankControllerBase.h"

namespace Client::Tank {

// What the player aims at. It locks whoever stands under the crosshair, keeps the lock that he set himself,
// finds targets for his missiles, and tells his gun where to point.
class TankLockController : public TankControllerBase {
public:
    struct Constants {
        static constexpr float ManualLockAngle = 36, MissileLockAngle = 30; // degrees off the view
    };

    const Engine::Ref<Battle::GameBaseObject>& LockTank() const { return lockTarget; } // maybe an ally
    const Engine::Ref<Battle::GameBaseObject>& ManualLockTarget() const { return manualLockTaret; }
    const Engine::Ref<Engine::Object>& AimTarget() const { return aimTarget; } // stands at the aim point

protected:
    void OnStart() override;
    void OnLateFrame() override;
    void OnDestroy() override;
    int StageOrder() const override;

private:
    using Target = Engine::Ref<Battle::GameBaseObject>;
    using Hit = std::optional<Engine::RayHit>;

    static constexpr Engine::LayerMask armorLayers = Engine::Layers::Mask({"ArmorSurface", "TankModule"});

    // --- by itself
    Target CalculateAutoLockTarget();
    Target KeepInRocketAim() const;
    void OnAutoLockTargetChanged(Target before, Target target);

    // --- by hand
    void SwitchManualLockTarget();
    Target GetMinDistanceTank(bool ignoreAngle, bool ignoreObstacle) const;
    void SetManualLockTarget(const Target& target);
    void CheckManualLockTarget();

    // --- missiles (TankLockAiming.cpp)
    void CalculateMissileTargetIds();
    void FindMissileTargets();
    void MarkLocked(const Target& object) const; // whether anything has locked it

    // --- the aim point (TankLockAiming.cpp)
    void CalculateAimPointColor();
    Engine::Color ColorOf(const Target& target, bool& canAim);
    void CalculateAimTarget();
    Engine::Vector3 AimPointOn(const Target& target);
    Engine::Vector3 AimPointInView(const Engine::Camera& camera);

    void OnSinperModeChanged(NotificationArgs& args);
    void OpenRocketAim(NotificationArgs& args);
    void OnPlayerTankDead();
    void SwitchToSkillWeapon(NotificationArgs& args);

    Hit Cast(const Engine::Ray& ray, float length, Engine::LayerMask layers) const;
    Engine::Ray GunRay() const;
    Engine::Ray ViewRay(const Engine::Camera& camera) const;
    float GetTargetLockAngle(const Battle::GameBaseObject& object) const; // degrees off the view
    bool IsEnemy(const Target& object) const;
    bool CanLock(const Target& object) const; // another object, alive and in sight

    Target lockTarget, manualLockTaret;
    Engine::Ref<Engine::Object> aimTarget;
    Engine::Ray centerRay; // the last ray through the middle of the view
    float aimDistance = 0; // to what the aim met last
    float aimRange = 1000;
    std::unordered_map<std::int64_t, float> missileTargetIdAnglesDic;
    std::vector<std::int64_t> missileTargetIds; // the smallest angle first
    bool sniper = false;
    Engine::Color lastAimPointColor{0, 1, 0, 1};
    bool rocketAim = false;
};

} // namespace Client::Tank

using Client::Tank::TankLockController;
