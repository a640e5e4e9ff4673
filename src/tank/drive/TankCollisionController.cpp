/*
 * Records what the hull touches and corrects the driver's input so that the tank glides along
 * obstacles or backs out of gaps. Contact events fill the lists of touches and surfaces and start
 * the effects and ram hits. OnLateFrame then reads those lists, drops stale surfaces and rewrites
 * the drive's input through GiveWay and GlideInput. Apart from that, grass triggers tell the radar
 * whether the tank is in grass.
 */
#include "tank/drive/TankCollisionController.h"

#include <algorithm>
#include <cmath>

#include "ai/TankAIMoveController.h"
#include "battle/channel/VLObject.h"
#include "engine/physics/Physics.h"
#include "engine/scene/StageOrders.h"
#include "tank/GameTank.h"
#include "tank/drive/TankDriveEngineController.h"
#include "tank/effects/TankFXController.h"
#include "tank/hits/TankArmorController.h"
#include "tank/hits/TankRadarController.h"

namespace Client::Tank {

using Engine::Axes;
using Engine::Ref;
using Engine::Vector3;

namespace {

Vector3 Flat(const Vector3& way) { return {way.x, 0, way.z}; }

bool IsOn(const Engine::Collider& collider, std::string_view layer) {
    return collider.GetObject()->Layer() == Engine::Layers::Number(layer);
}

} // namespace

// OnLateFrame rewrites input that the drive already holds, so its place among the other components
// matters.
int TankCollisionController::StageOrder() const { return Engine::StageOrders::kInputCorrection; }

void TankCollisionController::OnCreate() {
    NotificationCenter::DefaultCenter().AddObserver(this, "OnSinperModeChanged",
                                                    &TankCollisionController::OnSinperModeChanged);
}

void TankCollisionController::OnDestroy() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

// --- contacts

void TankCollisionController::OnContactBegin(const Engine::Contact& contact) {
    // The methods below take the first point without asking, so a contact without points must stop
    // here.
    if (!contact.collider || contact.points.empty() || IsOn(*contact.collider, "Terrain")) return;
    touches.push_back({contact.collider, IsOn(*contact.collider, "VehiclePhysics")});
    RememberTank(contact);
    // A count still waiting from an earlier end is replaced by one made at once.
    CancelCalls("CountContacts");
    CountContacts();
    FindSurface(contact);
    RememberSurface(contact);
    // The lists above are kept for every tank, but impacts are acted on only where the tank is
    // simulated as one's own.
    if (!tank()->Player() || !tank()->tno()->isMine()) return;

    StartRoutine(Steady());
    if (const Ref<GameTank> other = contact.body ? contact.body->Get<GameTank>() : nullptr)
        HitTank(*other, contact.points.front());
    else
        HitObject(contact);
}

void TankCollisionController::OnContactStay(const Engine::Contact& contact) {
    if (!contact.collider || contact.points.empty() || IsOn(*contact.collider, "Terrain")) return;
    RememberSurface(contact);
    RememberTank(contact);
}

void TankCollisionController::OnContactEnd(const Engine::Contact& contact) {
    // Also drops colliders that have been destroyed in the meantime.
    std::erase_if(touches,
                  [&](const Touch& each) { return !each.collider || each.collider == contact.collider; });
    CancelCalls("CountContacts");
    // The touch is gone at once, but the flags hold for another second, so OnLateFrame goes on
    // correcting while a hull bounces off and on. Each new end starts the second again.
    CallLater("CountContacts", 1, [this] { CountContacts(); });
}

void TankCollisionController::CountContacts() {
    hasCollision = !touches.empty();
    hasCollisionOnTank = std::ranges::any_of(touches, &Touch::isTank);
}

void TankCollisionController::OnDisable() {
    touches.clear();
    surfaces.clear();
    CountContacts();
}

void TankCollisionController::FindSurface(const Engine::Contact& contact) {
    const Engine::ContactPoint& first = contact.points.front();
    collisionPoint = first.point;
    // The ray starts one unit outside the surface and goes 1.01 back, so a surface slightly below
    // the solver's point is still met. On a miss the solver's point stays.
    const auto hit =
        Engine::Physics::Current().RayOn(*contact.collider, first.point + first.normal, -first.normal, 1.01f);
    if (!hit) return;
    collisonNormal = hit->normal;
    collisionPoint = hit->point;
}

// The solver's normal may be that of the hull's own rounded end. The surface's own normal is steadier, so it
// counts where the two nearly agree.
void TankCollisionController::RememberSurface(const Engine::Contact& contact) {
    // Compared with the horizontal length of a unit normal: a slope of 10 degrees gives 0.17 and
    // counts as ground, one of 30 gives 0.5 and counts as an obstacle.
    constexpr float kUpright = 0.3f, kNearlySame = 12; // degrees
    // Each collider has at most one entry, its newest, so a long contact doesn't push the hull
    // away twice in GlideInput.
    std::erase_if(surfaces, [&](const Surface& each) { return each.collider == contact.collider; });
    const Engine::ContactPoint& first = contact.points.front();
    const auto hit =
        Engine::Physics::Current().RayOn(*contact.collider, first.point + first.normal, -first.normal, 1.01f);
    const bool isSteady = hit && Engine::Angle(hit->normal, first.normal) < kNearlySame;
    const Vector3 normal = Flat(isSteady ? hit->normal : first.normal);
    if (glm::length(normal) > kUpright) // otherwise the tank stands on it
        surfaces.push_back(
            {contact.collider, Engine::Normalized(normal), GetObject()->Position(), GetWorld().Time()});
}

// Surfaces are kept for a moment, as a gliding hull loses touch again and again.
void TankCollisionController::ForgetSurfaces() {
    // A surface still touched is entered anew with the current time and position, so these limits
    // concern only those the hull has left.
    constexpr double kLongest = 0.3; // seconds
    constexpr float kFarthest = 2;
    std::erase_if(surfaces, [&](const Surface& each) {
        return !each.collider || GetWorld().Time() - each.time > kLongest ||
               glm::distance(GetObject()->Position(), each.from) > kFarthest;
    });
}

void TankCollisionController::RememberTank(const Engine::Contact& contact) {
    if (IsOn(*contact.collider, "VehiclePhysics")) tankPoint = contact.points.front().point;
}

// An impact must not tip the hull over.
Engine::Routine TankCollisionController::Steady() {
    // Impacts can overlap. With two in the same step the count is 2, the first to wake leaves 1,
    // and only the last one frees the axes.
    ++steadying;
    Rigid()->Hold("impact", Axes::RotationX | Axes::RotationZ);
    co_await Engine::NextStep();
    if (--steadying == 0) Rigid()->Hold("impact", Axes::None);
}

void TankCollisionController::HitObject(const Engine::Contact& contact) {
    const Ref<Engine::Object> object = contact.collider->GetObject();
    // While an object is in the list, further bumps against it make no effect.
    if (std::ranges::find(otherCollision, object) != otherCollision.end()) return;
    otherCollision.push_back(object);
    tank()->FXCtrl()->OnCollisionOter(contact.points.front().point);
    CallLater("ForgetObjects", 1, [this] { otherCollision.clear(); });
}

void TankCollisionController::HitTank(const GameTank& other, const Engine::ContactPoint& place) {
    const bool isEnemy = other.Alliance() != tank()->Alliance();
    // An enemy counts as rammed once until the list is cleared, and each new ram restarts that
    // wait. Allies get the effect but never a hit.
    if (isEnemy && std::ranges::find(haveCollisionPlyerId, other.PlayerId()) != haveCollisionPlyerId.end())
        return;
    tank()->FXCtrl()->OnCollisionTank(place.point);
    if (!isEnemy) return;

    haveCollisionPlyerId.push_back(other.PlayerId());
    // The reversed normal points from this hull to the other. Straight ahead it gives 0 degrees
    // and the front, beside the hull 90 and the side.
    const float angle = Engine::Angle(GetObject()->Forward(), -Flat(place.normal));
    const ArmorDirection side = angle < 45    ? ArmorDirection::Front
                                : angle > 135 ? ArmorDirection::Back
                                              : ArmorDirection::Side;
    tank()->ArmorCtrl()->OnCollisionHit(other.PlayerId(), side, lastVel);
    CancelCalls("ForgetRams");
    CallLater("ForgetRams", myTime, [this] { haveCollisionPlyerId.clear(); });
}

// --- driving against something

void TankCollisionController::OnFrame() {
    // Keeps the sample before the newest one for ram hits, as the newest may already be slowed by
    // the impact.
    lastVel = currentVel;
    currentVel = Rigid()->Velocity();
}

void TankCollisionController::OnLateFrame() {
    const GameTank& self = *tank();
    if (!hasCollision || !self.Player() || self.IsBunker() || !self.tno()->isMine()) return;
    const auto drive = Engine().As<TankDriveEngineController>();
    if (!drive || drive->NoInput) return;

    // A computer-driven tank that touches another one steers away from the touched point: 1 to the
    // right and 3 ahead gives the input (-1, -3). A driver already seeking a way out goes through
    // the normal correction instead.
    if (!self.IsPlayerTank && hasCollisionOnTank) {
        const auto driver = self.Get<TankAIMoveController>();
        const Vector3 away = GetObject()->ToLocalPoint(tankPoint);
        if (!driver || !driver->SeeksWayOut()) return drive->UnsafeSetInputValues(-away.x, -away.z);
    }
    ForgetSurfaces();
    const Engine::Vector2 input = GiveWay(drive->inputData);
    drive->UnsafeSetInputValues(input.x, input.y);
}

// Keeps only the part of the driver's wish that leads along the obstacle: the hull turns that way and goes
// on. A driver who wants straight at the obstacle only turns.
Engine::Vector2 TankCollisionController::GlideInput(const Engine::Vector2& input) const {
    constexpr float kStraightAt = 5, kAlong = 4; // degrees
    // Without throttle the tank turns on the spot and there is no way to bend.
    if (input.y == 0) return input;
    const float ahead = input.y > 0 ? 1.0f : -1.0f;
    const Vector3 way = Flat(GetObject()->Forward() * ahead);
    // The driver's wish as an angle from the end that leads, mirrored in reverse: (0.5, 0.5) is 45
    // degrees from the nose, (0.5, -0.5) is -45 from the tail.
    const float turn = std::atan2(input.x, std::abs(input.y)) * ahead * Engine::kRadiansToDegrees;
    const Vector3 wanted = Engine::Normalized(Engine::AngleAxis(turn, Engine::kUp) * way);
    Vector3 free = wanted;
    for (int round = 0; round < 2; ++round) // the way along one surface may lead into another
        for (const Surface& each : surfaces)
            free -= each.normal * std::min(glm::dot(free, each.normal), 0.0f);
    if (free == wanted) return input;
    // The length left is the sine of the angle to the normal, so this catches wishes within 5
    // degrees of straight in.
    if (glm::length(free) <= std::sin(kStraightAt * Engine::kDegreesToRadians))
        return input.x == 0 ? input : Engine::Vector2(input.x, 0);
    const float gap = Engine::SignedAngle(way, free, Engine::kUp);
    if (std::abs(gap) <= kAlong) return {0, input.y};
    // The sine carries the throttle's sign, which mirrors the steer in reverse: a positive gap
    // gives 0.84 at full throttle and -0.84 at full reverse.
    return {(gap > 0 ? 1.0f : -1.0f) * std::sin(input.y), input.y};
}

// A tank in a gap that is too narrow can't turn there. It backs out until there is room.
Engine::Vector2 TankCollisionController::GiveWay(const Engine::Vector2& wanted) {
    constexpr float kDecided = 0.5f;               // from here on the driver wants to turn
    constexpr float kInPlace = 0.15f, kTurned = 3; // units and degrees; a held tank trembles
    constexpr double kPatience = 0.6, kLongest = 3;
    const double now = GetWorld().Time();
    const Vector3 place = GetObject()->Position(), way = GetObject()->Forward();
    // Letting go of the steer ends a retreat at once.
    if (std::abs(wanted.x) < kDecided) retreatEnd = 0;
    const bool retreats = now < retreatEnd && !HasRoomToTurn();
    const bool isHeld = std::abs(wanted.x) >= kDecided && !surfaces.empty() &&
                        glm::distance(place, heldPlace) < kInPlace && Engine::Angle(way, heldWay) < kTurned;
    // Place, heading and time start anew whenever the tank moves, turns or stops wanting to, so
    // heldTime marks the start of an unbroken standstill.
    if (retreats || !isHeld) {
        heldTime = now;
        heldPlace = place;
        heldWay = way;
    }
    if (retreats) return {0, wayOut};
    if (now - heldTime < kPatience) return GlideInput(wanted);
    // Normals that point against the heading mean obstacles ahead: a wall in front adds -1 and the
    // tank backs out. Two walls alongside add 0, and it goes forward.
    float ahead = 0;
    for (const Surface& each : surfaces)
        ahead += glm::dot(each.normal, way);
    wayOut = ahead < 0 ? -1.0f : 1.0f;
    // The retreat ends at this time even if no room was found.
    retreatEnd = now + kLongest;
    return {0, wayOut};
}

bool TankCollisionController::HasRoomToTurn() const {
    const Engine::BoxCollider& hull = *tank()->PhysicsCollider();
    // Half the diagonal of the hull's footprint, the circle its corners sweep: 2.5 for a hull of 3
    // by 4.
    const float radius = glm::length(Engine::Vector2(hull.Size().x, hull.Size().z)) / 2;
    return Engine::Physics::Current()
        .InBall(hull.GetObject()->ToWorldPoint(hull.Center()), radius,
                Engine::Layers::Mask({"Rock", "Building", "Boundary", "Default"}), Engine::Triggers::Ignore)
        .empty();
}

// --- grass

void TankCollisionController::OnTriggerEnter(Ref<Engine::Collider> other) {
    if (!IsOn(*other, "Grass")) return;
    // Patches can overlap, so each is listed, and the radar hears of leaving only when the last
    // one is gone.
    grass.push_back(other);
    if (Radar()) Radar()->InToGrass(true);
    CheckGrassAlpha(other->GetObject(), true);
}

void TankCollisionController::OnTriggerExit(Ref<Engine::Collider> other) {
    const auto isLeft = [&](const Ref<Engine::Collider>& each) { return !each || each == other; };
    // Nothing removed means that the collider wasn't grass. Destroyed patches are dropped here
    // too, which is why the collider may be empty below.
    if (std::erase_if(grass, isLeft) == 0) return;
    if (grass.empty() && Radar()) Radar()->InToGrass(false);
    CheckGrassAlpha(other ? other->GetObject() : nullptr, false);
}

void TankCollisionController::OnSinperModeChanged(NotificationArgs& args) {
    sniper = args.at(0).As<bool>();
    // Only the patch entered last is updated, and with the opposite of the sniper flag.
    if (!grass.empty() && grass.back()) CheckGrassAlpha(grass.back()->GetObject(), !sniper);
}

} // namespace Client::Tank
