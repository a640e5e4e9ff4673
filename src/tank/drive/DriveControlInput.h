#pragma once

#include "engine/core/Math.h"
#include "tank/TankControllerBase.h"
#include "tank/drive/TankDriveEngineController.h"

// Drives the player's own tank by his stick or cross pad. The drive engine adds it and calls it each frame.
class DriveControlInput : public Engine::Component {
public:
    void Prepare(const Engine::Ref<TankDriveEngineController>& engine);
    void Drive_Input();
    void RecoverSpeed(); // after a sharp turn

    bool InputEnabled = true; // off: the engine keeps its last input

private:
    bool HasObstacle(bool forward) const;
    void FollowCross(float horizontal, float vertical);
    void FollowStick(const Engine::Vector2& stick);
    void LimitSpeed(float turn);

    Engine::Ref<TankDriveEngineController> controlScript;
    Engine::Ref<Client::Tank::GameTank> tank;
    bool isLimitSpeed = false;
    float limitSpeed = 5;  // for a sharp turn, until the engine's next physics step
    float limitAngle = 50; // degrees from which a turn is sharp
    float originalMaxSpeed = 0, originalMaxBackSpeed = 0;
};
