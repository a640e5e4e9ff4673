/*
 * Feeds the last input received from the simulating client into the drive at each physics step,
 * and writes the states it sends straight into the body. The setters for the body don't ask whose
 * tank it is, so the caller has to. The physics switch serves every tank and respects wheels that
 * have been turned off.
 */
#include "tank/drive/TankRemoteMoveController.h"

#include <cmath>

#include "battle/channel/VLObject.h"
#include "engine/physics/Layers.h"
#include "engine/scene/StageOrders.h"
#include "program/GameManager.h"
#include "tank/GameTank.h"
#include "tank/drive/DriveEngineBaseController.h"

namespace Client::Tank {

using Engine::Vector3;

namespace {
constexpr float kSameHeight = 0.2f; // springs and ground differ a little between clients
constexpr float kStandstill = 0.1f;
} // namespace

int TankRemoteMoveController::StageOrder() const { return Engine::StageOrders::kRemoteInput; }

bool TankRemoteMoveController::Follows() const { return !tank()->tno()->isMine(); }

void TankRemoteMoveController::OnPhysicsStep() {
    const GameTank& self = *tank();
    // Set anew at each step, because the drive may have replaced it to aim the hull.
    if (Follows() && GameManager::IsInBattle() && !self.IsSummonGameObject() && !self.IsDestroyed())
        Engine()->SetValues(syncInput.x, syncInput.y);
}

void TankRemoteMoveController::SetSyncInput(float x, float y) {
    syncInput = {x, y};
    if (Follows()) Engine()->SetValues(x, y);
}

void TankRemoteMoveController::SetRigidPosition(const Vector3& position) {
    const Engine::Ref<Engine::Body> body = Rigid();
    const float height = body->Position().y;
    // At a height of 5.0 a received 5.1 is ignored, while 5.3 is taken. Otherwise each record
    // would jolt the springs.
    const bool isSame = std::abs(position.y - height) < kSameHeight;
    body->SetPosition({position.x, isSame ? height : position.y, position.z});
}

void TankRemoteMoveController::SetRigidRotation(const Vector3& euler) {
    const Engine::Ref<Engine::Body> body = Rigid();
    // Pitch and roll stay as this client's own wheels and ground have made them; only the heading
    // is taken over.
    const Vector3 own = Engine::ToEuler(body->Rotation());
    body->SetRotation(Engine::FromEuler({own.x, euler.y, own.z}));
}

void TankRemoteMoveController::SetRigidVelocity(const Vector3& velocity) { Rigid()->SetVelocity(velocity); }

bool TankRemoteMoveController::Stop() const { return glm::length(CurrentVelocity()) <= kStandstill; }

void TankRemoteMoveController::EnablePhysics() {
    SwitchPhysics(true);
    if (const auto& shape = tank()->PhysicsCollider())
        shape->GetObject()->SetLayer(Engine::Layers::Number("VehiclePhysics"));
}

void TankRemoteMoveController::DisablePhysics() { SwitchPhysics(false); }

void TankRemoteMoveController::SwitchPhysics(bool on) {
    // Collected at the first switch, whether on or off, and kept from then on.
    if (!initialize) allRoadWheels = GetObject()->GetAllInChildren<TankRoadWheel>(true);
    initialize = true;
    Rigid()->SetKinematic(!on);
    // Wheels that ReduceWheels has switched off stay off when the physics comes on.
    for (const Engine::Ref<TankRoadWheel>& wheel : allRoadWheels)
        wheel->Wheel->SetEnabled(on && wheel->WheelEnabled());
}

} // namespace Client::Tank
