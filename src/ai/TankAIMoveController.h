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

    bool HasArrived() const;                      // where it was sent: it stops there
    bool SeeksWayOut() const { return backsOff; } // it is stuck
    // Whether the tank turns rather than drives.
    bool IsTurning() const { return std::abs(horizontal) > std::abs(vertical); }

protected:
    void OnStart() override;
    void OnFrame() override;

private:
    enum class WayOut { Back, Ahead, Middle, Turn };

    bool IsAway() const;
    void BackOff();
    void Try(WayOut way);
    void Drive(float steer, float throttle);
    float Swing() const; // degrees that the hull goes on turning without steering
    void Follow(const Engine::Vector3& course);

    Engine::Ref<DriveEngineBaseController> engine;
    Engine::Ref<Engine::NavAgent> agent;
    Engine::Ref<Engine::NavObstacle> obstacle;
    float backDistance = 30;
    float vertical = 0, horizontal = 0;
    Engine::Vector3 restingPlace{0}; // the place that the tank hasn't left since, though it wants to
    double restingTime = 0;
    // While it backs off: since when and from where, what it tries, and how far it has come with that.
    bool backsOff = false;
    Engine::Vector3 stuckPlace{0};
    double stuckTime = 0;
    WayOut wayOut = WayOut::Back;
    float turnBack = 0;
    Engine::Vector3 triedPlace{0}, triedAhead{0};
    float farthest = 0, room = 0;
    double farthestTime = 0;
};

} // namespace Client::Tank

using Client::Tank::TankAIMoveController;
