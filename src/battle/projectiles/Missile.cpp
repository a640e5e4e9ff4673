/*
 * Steers a physics body towards a target player and keeps AttackingPlayerMissileCollecter informed
 * of which missiles are in flight. Launch sets the body moving straight ahead; each physics step
 * then either waits for IsTimeToTrack or turns the nose by a limited angle, and looks for hits
 * afterwards. Tracking, once begun, lasts until the next Launch.
 */
#include "battle/projectiles/Missile.h"

#include <algorithm>

#include "battle/projectiles/AttackingPlayerMissileCollecter.h"
#include "battle/session/BattleManager.h"
#include "rules/buffs/Buff.h"
#include "tank/GameTank.h"

using namespace Engine;

namespace Client::Battle {

Vector3 Missile::CurrentVelocity() const { return rigid ? rigid->Velocity() : Vector3(0); }

void Missile::Launch() {
    despawnTime = 0.8f;
    rigid = Get<Body>();
    Initialize();
    launchAt = GetWorld().Time();
    isTracking = false;
    // A pooled missile may come back kinematic from MakeProjectileStill, so the body is released
    // before it gets its velocity.
    rigid->SetKinematic(false);
    rigid->SetAngularVelocity(Vector3(0));
    rigid->SetVelocity(GetObject()->Forward() * Velocity);
    WaitForDespawn(LifeTime);
    auto& inFlight = AttackingPlayerMissileCollecter::Instance();
    inFlight.Remove(*this); // it may have been in flight towards somebody else
    inFlight.Add(this);
}

void Missile::OnPhysicsStep() {
    if (!isDetecting) return;
    if (isTracking)
        TrackTarget();
    else
        isTracking = IsTimeToTrack();
    Detecting();
}

bool Missile::IsTimeToTrack() const {
    const double flown = GetWorld().Time() - launchAt;
    // Time adds up in steps that aren't exact, so a hair less counts as the whole time.
    constexpr double kHair = 1e-4;
    if (!IsAntiTankMissile) return flown >= 0.1 - kHair;
    return GetTargetHorizontalDistance() <= DiveDistance || flown >= ClimbTime - kHair;
}

void Missile::TrackTarget() {
    const Quaternion desired = LookRotation(GetTargetPosition() - rigid->Position());
    // At 45 degrees a second and a step of 0.02 s, most is 0.9 degrees; if the target is 9 degrees
    // off, Slerp goes 0.1 of the way. The first case also keeps an angle of zero out of the
    // division.
    const float angle = Angle(rigid->Rotation(), desired), most = TurnSpeed * kPhysicsStep;
    rigid->SetRotation(angle <= most ? desired : Slerp(rigid->Rotation(), desired, most / angle));
    rigid->SetVelocity(GetObject()->Forward() * Velocity);
}

Vector3 Missile::GetTargetPosition() const {
    if (!BattleManager::Instance) return Vector3(0);
    const Ref<GameBaseObject> target = BattleManager::Instance->GetGameObject(TargetPlayerId);
    if (!target) return TargetPos;
    if (target->IsBuilder()) return target->Center();

    const float height = target->Height();
    Vector3 aim = target->Center() - Vector3(0, height * lockPositionFactor, 0);
    // Distance is taken before the lead is added: 100 m at a Velocity of 50 is 2 s, so a target
    // moving at 10 m/s is aimed at 20 m ahead.
    const float distance = glm::distance(rigid->Position(), aim);
    if (const auto body = target->Get<Body>()) aim += body->Velocity() * (distance / Velocity);
    const Ptr<Buff> decoy = target->Player()->GetBuff(BuffId::BuffDisturbMissile);
    if (decoy && decoy->HasData(1) && distance < decoy->Data()[0]) {
        // The decoy's point lies above the target and beyond it: a missile that dives past a point right
        // above the target would still hit the roof.
        const Vector3 way = aim - rigid->Position();
        // For a tank 2.5 m high and 7 m long, the aim moves 7 m further along the flight and 5 m
        // up.
        aim += Normalized(Vector3(way.x, 0, way.z)) * target->Length() + kUp * (2 * height);
    }
    return aim;
}

float Missile::GetTargetHorizontalDistance() const {
    // Height is left out, so the climb itself doesn't delay the dive at DiveDistance.
    const Vector3 way = GetTargetPosition() - rigid->Position();
    return glm::length(Vector2(way.x, way.z));
}

// --- its end

void Missile::WaitForDespawn(float seconds) {
    Bullet_Control_CS::WaitForDespawn(seconds);
    // Launch also comes through here to arm the lifetime. Only a cleared isDetecting marks the end
    // of the flight, so whoever reports a hit must clear it before calling.
    if (!isDetecting) AttackingPlayerMissileCollecter::Instance().Remove(*this);
}

void Missile::Despawn() {
    AttackingPlayerMissileCollecter::Instance().Remove(*this);
    Bullet_Control_CS::Despawn();
}

void Missile::MakeProjectileStill() {
    if (!rigid) return;
    rigid->SetVelocity(Vector3(0));
    rigid->SetKinematic(true);
    rigid->SetPosition(hitPoint);
}

void Missile::OnDestroy() {
    AttackingPlayerMissileCollecter::Instance().Remove(*this);
    Bullet_Control_CS::OnDestroy();
}

} // namespace Client::Battle
