#pragma once

#include <cmath>

#include "engine/core/Math.h"
#include "engine/navigation/NavAgent.h"
#include "tank/TankControllerBase.h"

namespace Client::Tank {

// Drives a computer tank of this client to where its tree wants it: it turns on the spot until it looks along
// the way, then goes straight on.
class TankAIMoveController : public TankControllerBase {
public:
    Engine::Vector3 TargetPosition{0}; // zero: nowhere
    bool Astern = false;               // full reverse; other ways out where that doesn't help
    bool IsCirclingTarget = false;     // it steers while it drives

    // Its way leads rather to the side than ahead.
    bool IsTurning() const { return std::abs(horizontal) > std::abs(vertical); }

protected:
    void OnStart() override;
    void OnFrame() override;

private:
    void BackOff();
    void Drive(float steer, float throttle);
    void Follow(const Engine::Vector3& course);

    Engine::Ref<DriveEngineBaseController> engine;
    Engine::Ref<Engine::NavAgent> agent;
    Engine::Ref<Engine::NavObstacle> obstacle;
    float backDistance = 30;
    float vertical = 0, horizontal = 0;
    // While it backs off: what it tries, from where on, and how far it has come.
    bool backsOff = false;
    float turnBack = 0;
    std::size_t attempt = 0;
    Engine::Vector3 attemptPlace{0};
    float farthest = 0;
    double farthestTime = 0;
};

} // namespace Client::Tank

using Client::Tank::TankAIMoveController;
