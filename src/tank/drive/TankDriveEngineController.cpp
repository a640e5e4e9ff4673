/*
 * Stores the input it is given and acts on it at the next physics step, where the tank either
 * brakes or drives; each frame it turns the visible wheels and sets a lost or overturned tank back
 * on the ground. OnCreate sorts the wheels into the shared gear, which OnStart and all later steps
 * work on. Physics steps do nothing until ApplyProperties has run once.
 */
#include "tank/drive/TankDriveEngineController.h"

#include <algorithm>
#include <cmath>

#include "battle/channel/VLObject.h"
#include "battle/objects/VLCreater.h"
#include "battle/session/BattleManager.h"
#include "engine/core/EngineLog.h"
#include "engine/physics/Physics.h"
#include "engine/scene/StageOrders.h"
#include "foundation/events/NotificationCenter.h"
#include "program/GameManager.h"
#include "tank/GameTank.h"
#include "tank/drive/DriveControlInput.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/fire/Turret_Horizontal_CS.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::Tank {

using Engine::Ref;
using Engine::Vector3;
using Engine::Layers::Mask;

namespace {

// Speed divided by radius gives radians a second, and this turns them into degrees: speed 5 on a
// radius of 0.5 is 10 radians, or about 573 degrees, a second.
constexpr float kTurn = 360 / (2 * 3.14159265f); // degrees that a wheel turns on a way of its radius
constexpr float kSunk = 2, kHovering = 3;        // how far below and above the ground a tank is put back
// The up axis has length 1, so 0.3 is reached at a tilt of about 73 degrees.
constexpr float kOnItsSide = 0.3f; // a tank whose up axis rises no more than this lies on its side
constexpr double kLiesFor = 3;     // seconds, then it is put on its wheels

// Sorts the wheels from back to front.
void Sort(std::vector<Ref<TankRoadWheel>>& wheels, const Engine::Object& tank) {
    // Measured in the tank's own space, so the order doesn't depend on where it stands or faces.
    // ReduceWheels relies on this order to find the ends of each side.
    const auto place = [&](const Ref<TankRoadWheel>& wheel) {
        return tank.ToLocalPoint(wheel->Wheel->GetObject()->Position()).z;
    };
    std::ranges::stable_sort(wheels, {}, place);
}

} // namespace

int TankDriveEngineController::StageOrder() const { return Engine::StageOrders::kDrive; }

bool TankDriveEngineController::Fights() const { return GameManager::IsInGameScene() && tank()->Player(); }

void TankDriveEngineController::OnCreate() {
    allRoadWheels = GetObject()->GetAllInChildren<TankRoadWheel>(true);
    allOtherWheels = GetObject()->GetAllInChildren<TankOtherWheel>(true);
    for (const Ref<TankRoadWheel>& wheel : allRoadWheels) {
        (wheel->IsLeft ? leftRoadWheels : rightRoadWheels).push_back(wheel);
        // A steering wheel is also kept in the list of its side. One is enough to make IsWheeled()
        // true.
        if (wheel->IsSteerWheel) gear.steerWheels.push_back(wheel->Wheel);
    }
    Sort(leftRoadWheels, *GetObject());
    Sort(rightRoadWheels, *GetObject());
    // Copied only after the sorting, so that the gear's lists run from back to front as well.
    for (const Ref<TankRoadWheel>& wheel : leftRoadWheels)
        gear.leftWheels.push_back(wheel->Wheel);
    for (const Ref<TankRoadWheel>& wheel : rightRoadWheels)
        gear.rightWheels.push_back(wheel->Wheel);
    gear.body = Rigid();
    gear.boxLength = tank()->PhysicsCollider()->Size().z;
    agent = GetObject()->GetInChildren<Engine::NavAgent>(true);
    turret = GetObject()->GetInChildren<Turret_Horizontal_CS>(true);
}

void TankDriveEngineController::OnStart() {
    // A tank on a stage gets neither branch: it keeps all its wheels and waits for input from
    // outside.
    if (Fights() && tank()->IsPlayerTank) {
        inputScript = tank()->AddComponent<DriveControlInput>();
        inputScript->Prepare(this);
    } else if (Fights()) {
        ReduceWheels();
    }
    HotfixHook();
}

// Every tank but the player's own stands on the wheels at its ends, on those that steer and on those that
// leave marks. These few grip as well as all of them would.
void TankDriveEngineController::ReduceWheels() {
    // Counts both sides together, because the friction below is shared out over the whole tank.
    int kept = 0;
    for (const auto* side : {&leftRoadWheels, &rightRoadWheels})
        for (const Ref<TankRoadWheel>& wheel : *side) {
            const bool isEnd = wheel == side->front() || wheel == side->back();
            if (isEnd || wheel->IsSteerWheel || wheel->HasWheeSkid())
                ++kept;
            else
                wheel->WheelEnabled(false);
            wheel->SetWheelSuspensionRigidConnection();
        }
    // The wheels that are left take over the grip of the others: with 14 wheels of which 4 are
    // kept, each gets 14 / 4 = 3.5 times its friction.
    for (const Ref<TankRoadWheel>& wheel : allRoadWheels)
        if (wheel->WheelEnabled())
            wheel->SetFrictionMultiple(static_cast<float>(allRoadWheels.size()) / static_cast<float>(kept));
}

// --- input and limits

void TankDriveEngineController::SetValues(float horizontal, float vertical) {
    // Dropped before NoInput is worked out, so a mere turn counts as no input while TurnEnabled is
    // off.
    if (!TurnEnabled) horizontal = 0;
    NoInput = horizontal == 0 && vertical == 0;
    inputData = Engine::Normalized(Engine::Vector2(horizontal, vertical));
}

void TankDriveEngineController::ApplyProperties(float forwardLimit, float backLimit, float power,
                                                float turnLimit, float acce) {
    gear.turnLength = tank()->Length() * tank()->RootScale();
    SetDriveProperties(*this, gear, forwardLimit, backLimit, power, turnLimit,
                       ClientUtil::GetGameVelocityByWorld(32) / acce);
    // From here on OnPhysicsStep works; before, the gear has no properties to drive by.
    propertiesApplied = true;
    if (tank()->IsPlayerTank)
        Engine::EngineLog::Normal("acce: {0}, time: {1} maxSpeed {2}", accelaration, maxSpeed / accelaration,
                                  maxSpeed);
}

void TankDriveEngineController::SetEngineBreakdown(bool broken) {
    IsBreakdown = broken;
    // Always a share of the originals, so breaking twice doesn't halve twice: 10 becomes 5 and
    // stays 5, and a repair brings back 10. The forces are computed last because they have to
    // follow the new limits.
    const float share = broken ? 0.5f : 1;
    maxSpeed = share * originalMaxSpeed;
    maxBackSpeed = share * originalMaxBackSpeed;
    enginePower = share * originalPower;
    ComputeForces(*this, gear);
}

// Leaves the originals and the forces as they are, so SetEngineBreakdown replaces these limits by
// its own.
void TankDriveEngineController::OverrideMaxSpeed(float forward, float back) {
    maxSpeed = forward;
    maxBackSpeed = back;
}

// --- a physics step

void TankDriveEngineController::Brake() { Tank::Brake(*this, gear); }

// A tank on a stage is never held. In a fight any one of these conditions is enough, and the fire
// controller may be missing.
bool TankDriveEngineController::MustStand() const {
    if (!Fights()) return false;
    const GameTank& self = *tank();
    return IsSuspensionBreakdown || !GameManager::IsInBattle() || self.IsDestroyed() || self.IsStuned() ||
           (self.FireCtrl() && self.FireCtrl()->SkillWeaponLaunching());
}

void TankDriveEngineController::OnPhysicsStep() {
    if (!propertiesApplied) return;
    if (MustStand()) return Brake();
    const bool fights = Fights();
    // Has to come before Drive, since AimHull replaces the input that Drive then uses. Any
    // steering clears NoInput and so takes precedence over aiming.
    if (NoInput && HorizontalAiming && fights && turret)
        AimHull(*this, gear, turret->CalculateHorizontalTargetAngle());
    // Without a battle, as in the hall, the default rates serve.
    const BattleManager* battle = BattleManager::Instance.Get();
    const TurnRates rates = battle ? TurnRates{battle->minSpeed, battle->moveSpeed} : TurnRates();
    Drive(*this, gear, !IsHydraulic && fights && tank()->tno()->isMine(), rates);
}

// --- a frame

void TankDriveEngineController::OnFrame() {
    // Keeps the agent's object at the tank's origin, so that it goes where the hull goes.
    if (agent && agent->GetObject()->LocalPosition() != Vector3(0)) {
        agent->GetObject()->SetLocalPosition(Vector3(0));
        agent->GetObject()->SetLocalRotation(Engine::kNoRotation);
    }
    if (inputScript) {
        inputScript->Drive_Input();
        ShowSpeed();
    }
    if (!GameManager::IsInGameScene() || GameManager::IsInBattle()) TurnVisibleWheels();
    // Only the client that simulates the tank puts it back; the others receive the new position
    // with its records.
    if (Fights() && GameManager::IsInBattle() && tank()->tno()->isMine()) StayOnTheGround();
}

void TankDriveEngineController::ShowSpeed() {
    const double now = GetWorld().Time();
    if (now - refreshVelTimer <= 0.1) return;
    refreshVelTimer = now;
    // Only motion along the hull counts, so sliding sideways shows nothing, and driving astern
    // shows as a positive speed.
    const float speed = std::abs(glm::dot(gear.body->Velocity(), GetObject()->Forward()));
    currentVelocityStringValue = std::to_string(Engine::ToInteger(ClientUtil::GetWorldVelocityByGame(speed)));
    NotificationCenter::DefaultCenter().PostNotification("RefreshVelocity", currentVelocityStringValue);
}

void TankDriveEngineController::TurnVisibleWheels() {
    // The radius below is read from the first left wheel, so there has to be one.
    if (gear.leftWheels.empty() || (!tank()->IsPlayerTank && !tank()->InCameraView())) return;
    float left = 0, right = 0;
    const float radius = gear.leftWheels.front()->radius;
    const bool fights = Fights();
    // A tank that is held keeps both spins at 0, but its wheels are still placed on the ground
    // below.
    if (!fights || !(IsSuspensionBreakdown || tank()->IsDestroyed() || tank()->IsStuned())) {
        left = right = glm::dot(gear.body->Velocity(), GetObject()->Forward()) / radius * kTurn;
        const bool aims =
            fights && HorizontalAiming && tank()->FireCtrl() && !tank()->FireCtrl()->IsTurretTurnReady();
        if ((inputData.x != 0 && inputData.y == 0) || aims) {
            // On the spot the sides turn against each other at 0.3 of top speed: with maxSpeed 10
            // and radius 0.5 that is about 344 degrees a second, the left side ahead when x is
            // positive.
            left = maxSpeed / radius * kTurn * 0.3f * (inputData.x >= 0 ? 1.0f : -1.0f);
            right = -left;
        }
    }
    for (const Ref<TankRoadWheel>& wheel : allRoadWheels)
        wheel->ApplyLocalPositionToVisulas(wheel->IsLeft ? left : right, tank()->IsPlayerTank);
    for (const Ref<TankOtherWheel>& wheel : allOtherWheels)
        wheel->ApplyLocalPositionToVisulas(wheel->IsLeft ? left : right);
}

// A tank that fell through the ground, was thrown above it or lies on its side is set down where there is
// room.
void TankDriveEngineController::StayOnTheGround() {
    const GameTank& self = *tank();
    const double now = GetWorld().Time();
    // A wreck counts as upright, so it may stay on its side.
    if (GetObject()->Up().y > kOnItsSide || self.IsDestroyed()) uprightTime = now;
    const bool lies = now - uprightTime > kLiesFor;
    const Vector3 center = self.Center();
    const float bottom = center.y - self.Height() * 0.5f;
    // Starts 100 above the center and reaches 100 below it, so the ground is found even when the
    // tank is underneath it.
    const auto below = [&](std::string_view layer) {
        return Engine::Physics::Current().Ray(center + Vector3(0, 100, 0), -Engine::kUp, 200, Mask({layer}),
                                              Engine::Triggers::Ignore);
    };
    const std::optional<Engine::RayHit> ground = below("Terrain");
    if (!ground) return;
    const float above = bottom - ground->point.y;
    // With its bottom 2.5 under the terrain a tank is put back, at 0.5 above it is left alone, and
    // at 5 above it is put back unless there is a bridge in the same column.
    if (!lies && above >= -kSunk && (above <= kHovering || below("Bridge"))) return;

    Engine::Body& body = *gear.body;
    const Vector3 speed = body.Velocity();
    // Without this it would go on falling at its old speed; the level part is kept.
    body.SetVelocity({speed.x, 0, speed.z});
    body.SetPosition(VLCreater::CalculateBornPosition(GetObject(), ground->point));
    // Only the heading survives. Pitch and roll go to 0, which sets the tank on its wheels.
    body.SetRotation(Engine::FromEuler({0, GetObject()->Euler().y, 0}));
}

} // namespace Client::Tank
