#pragma once

#include <vector>

#include "engine/core/Ptr.h"
#include "engine/physics/Body.h"
#include "engine/scene/StageOrders.h"
#include "tank/fire/CannonBase.h"
#include "tank/fire/TurretStateData.h"

namespace Client::Battle {
class GameBaseObject;
}

namespace Client::Tank {

class Cannon_Fire_CS;
class TankBaseFireController;

// The main gun: lifts it, widens its cone by what the tank does and narrows it while it aims, gives each
// shell its direction, and tells the player where a shot would land.
class Cannon_Vertical_CS : public CannonBase {
public:
    void Initialize();

    Engine::Quaternion GetFireRotation() override;
    void OnCannonFire() { isFiring = true; } // a shot has left the gun

    // Degrees above the turret's plane that the target asks for, within the limits.
    float ElevationAngle(const Engine::Vector3& target);
    // Where a shot would land. For the player it also draws the way there.
    Engine::Vector3 GetAimPosition();
    // Where a shell is at the gun's present pitch, after flying this distance over the ground.
    Engine::Vector3 CalculatePositionByDistance(float distance) const;
    float ClaclualteRange(float pitch) const; // on flat ground
    Engine::Vector3 CalculateBallisticMissilePosition() const;
    float GetFireRotationAngleX(const Engine::Vector3& target) const; // degrees above the horizon
    Engine::Vector3 CalculateAimTargetPosition(const Engine::Vector3& target) const; // somewhere in the cone
    // Where to aim at something that moves.
    Engine::Vector3 GetPredictionPosition(const Battle::GameBaseObject& target) const;

    Engine::Ref<Cannon_Fire_CS> cannonFire() const; // the launcher in use
    // The target is too far, or the gun can't be raised or lowered so much.
    bool IsTargetUnreachable() const { return unreachable; }
    float CurrentAccuracy() const { return currentAccuracy; }
    float GetCurrentAccuracy() const { return currentAccuracy; }
    const Engine::Ref<Engine::Body>& Rigid() const { return cannonRigid; }
    const Engine::Vector2& CurrentAngleRange() const { return currentAngleRange; } // lowest, highest pitch

    float Turn_Rate = 0;          // how much of its speed the last step used, -1 to 1
    bool DownUnreachable = false; // the target lies below what the gun can point at
    bool IsDeviceBreakdown = false;
    bool IsHoldAccuracy = false; // the cone stays as narrow as at rest

protected:
    void OnStart() override { Initialize(); }
    void OnPhysicsStep() override;
    void OnPicture() override;
    int StageOrder() const override { return Engine::StageOrders::kGun; }

private:
    TankBaseFireController& FireCtrl() const;
    void Elevate();
    void UpdateAccuracy();
    float RangeNow() const; // over the ground to the aim point, or to where the gun reaches
    float Pitch() const;    // of the gun in the world
    void DrawWay(WeaponKind weapon, const Engine::Vector3& end);

    Engine::Vector2 currentAngleRange{0};
    Ptr<TurretStateData> stateData = MakePtr<TurretStateData>();
    std::vector<Engine::Ref<Cannon_Fire_CS>> cannonFires;
    float currentAccuracy = 0, targetAccuracy = 0;
    Engine::Ref<Engine::Body> cannonRigid;
    bool unreachable = false;
    bool isFiring = false;
};

} // namespace Client::Tank

using Client::Tank::Cannon_Vertical_CS;
