/*
 * Answers a computer tank's questions about the battlefield and gives the leaves of its tree their
 * way to the tank's parts. The leaves climb from their own object through its parents to find
 * tank, driver and fire controller, so a tree has to sit within its tank. View works out its
 * answers on each call and stores none, but it holds the tank by reference and mustn't outlive it.
 * DriveTo only sets a destination; the driver brings the tank there in its own frames.
 */
#include "ai/TankTask.h"

#include "battle/field/Storm.h"
#include "battle/objects/GameBuilder.h"
#include "battle/session/BattleManager.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Physics.h"
#include "rules/StormShelter.h"
#include "tank/drive/TankDriveEngineController.h"
#include "ui/helpers/ClientUnits.h"

using Client::ClientUnits;
using Engine::Ref;
using Engine::Vector3;

namespace Tank::AI {

namespace {

// Tank hulls have a layer of their own that isn't in this mask, so no tank counts as cover.
// IsFriendInTheWay looks for hulls separately.
constexpr Engine::LayerMask kCover = Engine::Layers::Mask({"Terrain", "Rock", "Building", "Default"});

} // namespace

// --- the battlefield

View::Objects View::Of(bool ownSide) const {
    Objects found;
    // Empty entries are dropped here, so callers can use what they get without a test. Destroyed
    // objects stay in the list.
    for (const Ref<GameBaseObject>& object : BattleManager::Instance->AllGameObjects())
        if (object && (object->Alliance() == tank.Alliance()) == ownSide) found.push_back(object);
    return found;
}

bool View::Sees(const GameBaseObject& object) const {
    // The one who looks comes first, the one looked at second. CheckIsSelfLight asks the other way
    // round.
    return BattleManager::Instance->IsPlayerCanSeeObject(tank.PlayerId(), object.PlayerId());
}

bool View::IsLineOfFireBlocked(const GameBaseObject& object) const {
    const auto fire = tank.FireCtrl();
    const auto point = fire && fire->MainWeapon ? fire->MainWeapon->WeaponPoint() : nullptr;
    if (!point) return false; // a summon that has no gun
    const Vector3 muzzle = point->Position(), way = object.Center() - muzzle;
    // The ray is only as long as the way to the object's centre, so a rock behind the target
    // doesn't count as cover.
    return tank.GetWorld()
        .Part<Engine::Physics>()
        .Ray(muzzle, way, glm::length(way), kCover, Engine::Triggers::Ignore)
        .has_value();
}

// Fire controller, main weapon and its muzzle must be there, as nothing is tested here, unlike in
// IsLineOfFireBlocked. The cannon's present pitch goes into the result, so the answer can change
// while the gun is still being raised.
bool View::IsArcBlocked(const GameBaseObject& object) const {
    const TankBaseFireController& fire = *tank.FireCtrl();
    return !ClientUnits::NoObstacleOnTrajectory(
        fire.MainWeapon->WeaponPoint()->Position(), object.GetObject()->Position(),
        fire.MainWeapon->BulletVel, ClientUnits::RocketGravity(), fire.CannonTransform()->Euler().x);
}

bool View::HasClearShot(const GameBaseObject& object) const {
    const auto* const base = dynamic_cast<const GameBuilder*>(&object);
    if (base && base->CirclePlayers().empty()) return false; // its shield is up
    // This holds for rockets too: a friend on the straight line stops the shot even where the arc
    // would be free.
    if (IsFriendInTheWay(object)) return false;
    return TankBaseFireController::IsRocket(tank.FireCtrl()->WeaponType()) ? !IsArcBlocked(object)
                                                                           : !IsLineOfFireBlocked(object);
}

bool View::IsFriendInTheWay(const GameBaseObject& object) const {
    const Vector3 muzzle = tank.FireCtrl()->CannonTransform()->Position(), way = object.Center() - muzzle;
    const auto hit = tank.GetWorld().Part<Engine::Physics>().Ray(
        muzzle, way, glm::length(way), Engine::Layers::Mask({"TankHull"}), Engine::Triggers::Include);
    // A hull on the ray matters only if it is on the tank's own side. When the ray strikes the
    // target itself or another enemy, nobody is in the way.
    const auto struck = hit ? hit->Root()->Get<GameBaseObject>() : nullptr;
    return struck && struck->Alliance() == tank.Alliance();
}

float View::DistanceTo(const GameBaseObject& object) const {
    return glm::distance(tank.GetObject()->Position(), object.GetObject()->Position());
}

bool View::AimsWithHull() const {
    const auto drive = tank.Engine().As<Client::Tank::TankDriveEngineController>();
    return drive && drive->HorizontalAiming;
}

bool View::IsLost(const Vector3& point, float within) {
    const std::optional<float> left = Client::Battle::Storm::Radius();
    // Without a storm there is no radius, and the chain ends before it is read.
    return left && *left > Corvane::Ironvale::Common::kClosedStorm &&
           Client::Battle::Storm::IsAt(point, within);
}

Vector3 View::OutOfStorm(const Vector3& point) {
    if (!IsLost(point)) return point;
    const Vector3 shelter = Client::Battle::Storm::ShelterNear(point);
    // The shelter is moved to a place that tanks can drive to. If there is none within reach, the
    // shelter itself is returned, so the caller gets a point in every case.
    return Reachable(shelter).value_or(shelter);
}

std::optional<Vector3> View::Reachable(const Vector3& point, float within) {
    return Engine::Navigation::Current().Sample(point, within);
}

Ref<GameBaseObject> BattleObjectOf(const Ref<Engine::Object>& object) {
    // An unset target gives none, so leaves can pass theirs straight in and test only the result.
    return object ? object->GetInParents<GameBaseObject>() : nullptr;
}

// --- tasks

Ref<GameTank> Actions::TankAction::tank() const {
    return GetObject() ? GetObject()->GetInParents<GameTank>() : nullptr;
}

Ref<TankAIMoveController> Actions::TankAction::driver() const {
    return GetObject()->GetInParents<TankAIMoveController>();
}

Ref<TankBaseFireController> Actions::TankAction::fireCtrl() const {
    const auto own = tank();
    return own ? own->FireCtrl() : nullptr;
}

Ref<TankAIFireController> Actions::TankAction::aiFireCtrl() const {
    return fireCtrl().As<TankAIFireController>();
}

void Actions::TankAction::DriveTo(const Vector3& point, float within) const {
    const auto reachable = View::Reachable(point, within);
    // When no place is found, the earlier destination stays as it was and the tank keeps heading
    // there.
    if (const auto wheel = driver(); wheel && reachable) wheel->TargetPosition = *reachable;
}

Ref<GameTank> Conditionals::TankCondition::tank() const {
    return GetObject() ? GetObject()->GetInParents<GameTank>() : nullptr;
}

} // namespace Tank::AI
