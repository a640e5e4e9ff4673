#include "ai/TankAIMoveController.h"

#include <cmath>

#include "ai/TankTask.h"
#include "battle/session/BattleManager.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "tank/GameTank.h"
#include "tank/drive/DriveEngineBaseController.h"
#include "tank/drive/TankCollisionController.h"

using Engine::Vector3;

namespace Client::Tank {

namespace {

constexpr float kArrived = 5;     // from the destination
constexpr float kStraightOn = 8;  // degrees off the way
constexpr float kBehind = 0.01f;  // this little to the left of straight back it still turns right
constexpr float kNoSteering = 15; // degrees from straight ahead or back
// While a tank circles, it turns to places that lie behind it by less than this share of their distance.
constexpr float kBeside = 0.3f;
constexpr float kSlowing = 150;    // degrees a second that a hull's turn loses each second
constexpr float kInPlace = 3;      // a tank that stays within this has got nowhere
constexpr double kLongestRest = 7; // seconds without getting anywhere; the heaviest tanks turn round in six

// While a tank that is stuck looks for a way out.
constexpr float kHeadway = 1; // metres that it has to gain within kPatience, or it tries something else
constexpr double kPatience = 1;
constexpr float kMetresADegree = 0.1f; // of headway that a turn by a degree counts for
constexpr float kAway = 6;             // from where it was stuck
constexpr double kLongestTry = 10;     // seconds, unless its tree wants more

} // namespace

void TankAIMoveController::OnStart() {
    TankControllerBase::OnStart();
    engine = tank()->Engine();
    agent = GetObject()->GetInChildren<Engine::NavAgent>(true);
    obstacle = GetObject()->GetInChildren<Engine::NavObstacle>(true);
    if (obstacle) obstacle->SetEnabled(false);
    if (!agent) return;
    agent->SetEnabled(true);
    agent->radius = 1.5f * tank()->Length();
    agent->height = 3;
    agent->speed = 0.8f * engine->MaxSpeed();
    agent->Place(tank()->BornPosition);
}

bool TankAIMoveController::HasArrived() const {
    return TargetPosition != Vector3(0) && glm::distance(GetObject()->Position(), TargetPosition) < kArrived;
}

void TankAIMoveController::OnFrame() {
    if (!engine || !agent) return;
    const bool stops = BattleManager::Instance->StopAI, wantsOn = TargetPosition != Vector3(0);
    // The tank doesn't drive out into the storm, whatever it is after.
    if (wantsOn) TargetPosition = ::Tank::AI::View::OutOfStorm(TargetPosition);
    const Vector3 place = GetObject()->Position();
    if (stops || !wantsOn || HasArrived() || glm::distance(place, restingPlace) > kInPlace) {
        restingPlace = place;
        restingTime = GetWorld().Time();
    }
    if (stops) return Drive(0, 0);
    if (Astern || (backsOff && !IsAway())) return BackOff();
    backsOff = false;
    if (!wantsOn) return;
    if (HasArrived()) return Drive(0, 0);
    if (GetWorld().Time() - restingTime > kLongestRest) return BackOff();
    agent->SetDestination(TargetPosition);
    agent->swing = Swing();
    Follow(agent->DesiredVelocity());
}

// How far the hull still turns once the steering ends. Without it the tank would overshoot and wag.
float TankAIMoveController::Swing() const {
    const float turning =
        glm::dot(tank()->Rigid()->AngularVelocity(), GetObject()->Up()) * Engine::kRadiansToDegrees;
    return turning * std::abs(turning) / (2 * kSlowing);
}

// Whether the tank is away from where it was stuck, or has tried for long enough. It goes on until then, even
// when its tree thinks sooner that it is free.
bool TankAIMoveController::IsAway() const {
    return glm::distance(GetObject()->Position(), stuckPlace) > kAway ||
           GetWorld().Time() - stuckTime > kLongestTry;
}

// First the tank backs away. When something stands behind it, too, it tries the way ahead, and then turns in
// the middle between the two: first against the way it turned before, as it may have jammed itself.
void TankAIMoveController::BackOff() {
    const double now = GetWorld().Time();
    if (!backsOff) {
        backsOff = true;
        stuckPlace = GetObject()->Position();
        stuckTime = now;
        turnBack = horizontal > 0 ? -1.0f : 1.0f;
        return Try(WayOut::Back);
    }
    const float turned = Engine::Angle(GetObject()->Forward(), triedAhead);
    const float way =
        wayOut == WayOut::Turn ? turned * kMetresADegree : glm::distance(GetObject()->Position(), triedPlace);
    if (way > farthest + kHeadway) {
        farthest = way;
        farthestTime = now;
    }
    const bool isDone = wayOut == WayOut::Middle ? way > room / 2 : wayOut == WayOut::Turn && turned > 90;
    if (!isDone && now - farthestTime < kPatience) return Drive(horizontal, vertical);
    switch (wayOut) {
    case WayOut::Back: return Try(WayOut::Ahead);
    case WayOut::Ahead: room = way; return Try(WayOut::Middle);
    case WayOut::Middle: return Try(WayOut::Turn);
    case WayOut::Turn: turnBack = -turnBack; return Try(WayOut::Back);
    }
}

void TankAIMoveController::Try(WayOut way) {
    wayOut = way;
    triedPlace = GetObject()->Position();
    triedAhead = GetObject()->Forward();
    farthest = 0;
    farthestTime = GetWorld().Time();
    if (way == WayOut::Turn) return Drive(turnBack, 0);
    Drive(0, way == WayOut::Ahead ? 1.0f : -1.0f);
}

void TankAIMoveController::Drive(float steer, float throttle) {
    horizontal = steer;
    vertical = throttle;
    engine->SetValues(horizontal, vertical);
}

// Steers in the plane of the tank: the course is level, but the hull need not be.
void TankAIMoveController::Follow(const Vector3& course) {
    Vector3 way = Engine::AngleAxis(-agent->swing, Engine::kUp) * GetObject()->ToLocalDirection(course);
    way.y = 0;
    if (!(glm::length(way) > 1e-4f)) return Drive(0, 0);
    way = Engine::Normalized(way);
    float steer = way.x, throttle = way.z;
    // A tank that touches something can't steer while it drives, and would only turn more slowly.
    const auto collisions = IsCirclingTarget ? tank()->Get<TankCollisionController>() : nullptr;
    const bool steers = IsCirclingTarget && !(collisions && collisions->Touches());
    if (!steers && Engine::Angle(way, Engine::kForward) > kStraightOn) {
        steer = way.x > -kBehind ? 1.0f : -1.0f;
        throttle = 0;
    }
    const float fromRight = Engine::Angle(Vector3(steer, 0, throttle), Engine::kRight);
    if (fromRight > 90 - kNoSteering && fromRight < 90 + kNoSteering) steer = 0;
    // The tank turns instead of backing to a place that lies beside it or far behind.
    if (steers && throttle < 0 &&
        (throttle > -kBeside || glm::distance(GetObject()->Position(), TargetPosition) > backDistance)) {
        steer = steer >= 0 ? 1 : -1;
        throttle = 0;
    }
    Drive(steer, throttle);
}

} // namespace Client::Tank
