#pragma once

#include <string>
#include <vector>

#include "engine/navigation/NavAgent.h"
#include "tank/drive/DriveEngineBaseController.h"
#include "tank/drive/TankOtherWheel.h"
#include "tank/drive/TankRoadWheel.h"

class DriveControlInput;

namespace Client::Tank {

class Turret_Horizontal_CS;

// Drives a tank on its wheels, by the rules of DriveRules.h. Whoever drives it only gives it input: the
// player's sticks, another client, a computer player or the hall's stage. It also turns the wheels that are
// seen and puts back a tank that has left the ground.
class TankDriveEngineController : public DriveEngineBaseController {
public:
    // Brings the pair to length 1.
    void SetValues(float horizontal, float vertical) override;
    // Takes the pair as it is, even while TurnEnabled is off, until the next SetValues or AimHull.
    void UnsafeSetInputValues(float horizontal, float vertical) { inputData = {horizontal, vertical}; }
    void ApplyProperties(float maxSpeed, float maxBackSpeed, float power, float maxAngularSpeed,
                         float acce) override;
    // A broken engine has half its power and half its speed.
    void SetEngineBreakdown(bool broken) override;
    void OverrideMaxSpeed(float forward, float back); // only until the next physics step
    void Brake();
    bool IsWheeled() const { return !gear.steerWheels.empty(); }

    // Set by the template.
    bool IsHydraulic = false;      // lies on its suspension: doesn't nod, and aims finer
    bool HorizontalAiming = false; // the hull turns to aim while nobody steers
    bool VerticalAiming = false;

    bool IsSuspensionBreakdown = false; // a track is broken: the tank can't drive
    bool NoInput = true;
    bool TurnEnabled = true; // off: SetValues doesn't steer

protected:
    void OnCreate() override;
    void OnStart() override;
    void OnPhysicsStep() override;
    void OnFrame() override;
    int StageOrder() const override;

private:
    bool Fights() const; // the tank belongs to a participant of a battle, not to a stage
    bool MustStand() const;
    void ReduceWheels();
    void ShowSpeed();
    void TurnVisibleWheels();
    void StayOnTheGround();

    DriveGear gear;
    std::vector<Engine::Ref<TankRoadWheel>> allRoadWheels, leftRoadWheels, rightRoadWheels;
    std::vector<Engine::Ref<TankOtherWheel>> allOtherWheels;
    Engine::Ref<DriveControlInput> inputScript; // of the player's own tank
    Engine::Ref<Engine::NavAgent> agent;
    Engine::Ref<Turret_Horizontal_CS> turret;
    double refreshVelTimer = 0;
    double uprightTime = 0; // when it last stood on its wheels
    std::string currentVelocityStringValue;
    bool propertiesApplied = false;
};

} // namespace Client::Tank

using Client::Tank::TankDriveEngineController;
