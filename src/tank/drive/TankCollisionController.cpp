#include "tank/drive/TankCollisionController.h"

#include <algorithm>
#include <cmath>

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

int TankCollisionController::StageOrder() const { return Engine::StageOrders::kInputCorrection; }

void TankCollisionController::OnCreate() {
    NotificationCenter::DefaultCenter().AddObserver(this, "OnSinperModeChanged",
                                                    &TankCollisionController::OnSinperModeChanged);
}

void TankCollisionController::OnDestroy() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

// --- contacts

void TankCollisionController::OnContactBegin(const Engine::Contact& contact) {
    if (!contact.collider || contact.points.empty() || IsOn(*contact.collider, "Terrain")) return;
    touches.push_back({contact.collider, IsOn(*contact.collider, "VehiclePhysics")});
    CancelCalls("CountContacts");
    CountContacts();
    FindSurface(contact);
    if (!tank()->Player() || !tank()->tno()->isMine()) return;

    StartRoutine(Steady());
    if (const Ref<GameTank> other = contact.body ? contact.body->Get<GameTank>() : nullptr)
        HitTank(*other, contact.points.front());
    else
        HitObject(contact);
}

void TankCollisionController::OnContactEnd(const Engine::Contact& contact) {
    std::erase_if(touches,
                  [&](const Touch& each) { return !each.collider || each.collider == contact.collider; });
    CancelCalls("CountContacts");
    CallLater("CountContacts", 1, [this] { CountContacts(); });
}

void TankCollisionController::CountContacts() {
    hasCollision = !touches.empty();
    hasCollisionOnTank = std::ranges::any_of(touches, &Touch::isTank);
}

void TankCollisionController::OnDisable() {
    touches.clear();
    CountContacts();
}

void TankCollisionController::FindSurface(const Engine::Contact& contact) {
    const Engine::ContactPoint& first = contact.points.front();
    collisionPoint = first.point;
    const auto hit =
        Engine::Physics::Current().RayOn(*contact.collider, first.point + first.normal, -first.normal, 1.01f);
    if (!hit) return;
    collisonNormal = hit->normal;
    collisionPoint = hit->point;
}

// An impact must not tip the hull over.
Engine::Routine TankCollisionController::Steady() {
    ++steadying;
    Rigid()->Hold("impact", Axes::RotationX | Axes::RotationZ);
    co_await Engine::NextStep();
    if (--steadying == 0) Rigid()->Hold("impact", Axes::None);
}

void TankCollisionController::HitObject(const Engine::Contact& contact) {
    const Ref<Engine::Object> object = contact.collider->GetObject();
    if (std::ranges::find(otherCollision, object) != otherCollision.end()) return;
    otherCollision.push_back(object);
    tank()->FXCtrl()->OnCollisionOter(contact.points.front().point);
    CallLater("ForgetObjects", 1, [this] { otherCollision.clear(); });
}

void TankCollisionController::HitTank(const GameTank& other, const Engine::ContactPoint& place) {
    const bool isEnemy = other.Alliance() != tank()->Alliance();
    if (isEnemy && std::ranges::find(haveCollisionPlyerId, other.PlayerId()) != haveCollisionPlyerId.end())
        return;
    tank()->FXCtrl()->OnCollisionTank(place.point);
    if (!isEnemy) return;

    haveCollisionPlyerId.push_back(other.PlayerId());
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
    lastVel = currentVel;
    currentVel = Rigid()->Velocity();
}

void TankCollisionController::OnLateFrame() {
    const GameTank& self = *tank();
    if (!hasCollision || !self.Player() || self.IsBunker() || !self.tno()->isMine()) return;
    const auto drive = Engine().As<TankDriveEngineController>();
    if (!drive || drive->NoInput) return;

    if (!self.IsPlayerTank && hasCollisionOnTank) { // away from it
        const Vector3 away = GetObject()->ToLocalPoint(collisionPoint);
        return drive->UnsafeSetInputValues(-away.x, -away.z);
    }
    const Engine::Vector2 input = GlideInput(drive->inputData);
    drive->UnsafeSetInputValues(input.x, input.y);
}

// Of where the driver wants to go only that part is left which leads along the surface: the hull turns there
// and goes on. Who wants straight at it only turns.
Engine::Vector2 TankCollisionController::GlideInput(const Engine::Vector2& input) const {
    constexpr float straightAt = 5, along = 4; // degrees
    if (input.y == 0 || !IsBesideSurface()) return input;
    const float ahead = input.y > 0 ? 1.0f : -1.0f;
    const Vector3 way = Flat(GetObject()->Forward() * ahead), normal = Flat(collisonNormal);
    const float turn = std::atan2(input.x, std::abs(input.y)) * ahead * Engine::kRadiansToDegrees;
    const Vector3 wanted = Engine::AngleAxis(turn, Engine::kUp) * way;
    const float angle = Engine::Angle(-normal, wanted);
    if (angle >= 90) return input;
    if (angle <= straightAt) return input.x == 0 ? input : Engine::Vector2(input.x, 0);
    const Vector3 free = wanted - normal * (glm::dot(wanted, normal) / glm::dot(normal, normal));
    const float gap = Engine::SignedAngle(way, free, Engine::kUp);
    if (std::abs(gap) <= along) return {0, input.y};
    return {(gap > 0 ? 1.0f : -1.0f) * std::sin(input.y), input.y};
}

// It counts as touched for a while longer.
bool TankCollisionController::IsBesideSurface() const {
    const GameTank& self = *tank();
    return Engine::Physics::Current()
        .Ray(self.Center(), -Flat(collisonNormal), self.Length() / 2 + 1, Engine::Layers::kScenery,
             Engine::Triggers::Ignore)
        .has_value();
}

// --- grass

void TankCollisionController::OnTriggerEnter(Ref<Engine::Collider> other) {
    if (!IsOn(*other, "Grass")) return;
    grass.push_back(other);
    if (Radar()) Radar()->InToGrass(true);
    CheckGrassAlpha(other->GetObject(), true);
}

void TankCollisionController::OnTriggerExit(Ref<Engine::Collider> other) {
    const auto isLeft = [&](const Ref<Engine::Collider>& each) { return !each || each == other; };
    if (std::erase_if(grass, isLeft) == 0) return;
    if (grass.empty() && Radar()) Radar()->InToGrass(false);
    CheckGrassAlpha(other ? other->GetObject() : nullptr, false);
}

void TankCollisionController::OnSinperModeChanged(NotificationArgs& args) {
    sniper = args.at(0).As<bool>();
    if (!grass.empty() && grass.back()) CheckGrassAlpha(grass.back()->GetObject(), !sniper);
}

} // namespace Client::Tank
