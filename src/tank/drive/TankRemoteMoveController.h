#pragma once

#include <vector>

#include "engine/core/Math.h"
#include "tank/TankControllerBase.h"
#include "tank/drive/TankRoadWheel.h"

namespace Client::Tank {

// Moves the copies of tanks that another client simulates: they drive on their own wheels by that client's
// input and are set right by the states that it sends. It also switches every tank's physics on and off.
class TankRemoteMoveController : public TankControllerBase {
public:
    void SetSyncInput(float x, float y);

    // Takes the other client's position, but keeps the present height when the two hardly differ.
    void SetRigidPosition(const Engine::Vector3& position);
    void SetRigidRotation(const Engine::Vector3& euler);
    void SetRigidVelocity(const Engine::Vector3& velocity);

    void EnablePhysics();
    void DisablePhysics();

    bool Stop() const;
    Engine::Vector3 CurrentVelocity() const { return Rigid()->Velocity(); }

protected:
    void OnPhysicsStep() override;
    int StageOrder() const override;

private:
    bool Follows() const;
    void SwitchPhysics(bool on);

    std::vector<Engine::Ref<TankRoadWheel>> allRoadWheels;
    bool initialize = false; // the wheels have been collected
    Engine::Vector2 syncInput{0};
};

} // namespace Client::Tank

using Client::Tank::TankRemoteMoveController;
