/*
 * Turns a launcher about the hull's up axis towards the target of the SkillWeaponCannon below it.
 * Each physics step with a living, unstunned tank in battle finds the wanted heading in the hull's
 * space, moves angleY towards it at turnSpeed at most, and sets the body's rotation from the
 * hull's.
 */
#include "tank/fire/SkillWeaponTurret.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/World.h"
#include "program/GameManager.h"
#include "tank/GameTank.h"
#include "tank/fire/Ballistics.h"
#include "tank/fire/SkillWeaponCannon.h"

using namespace Engine;

namespace Client::Tank {

void SkillWeaponTurret::Initialize() {
    angleY = GetObject()->LocalEuler().y;
    currentLocalAngles = {0, angleY, 0};
    tank = GetObject()->GetInParents<GameTank>();
    rigid = Get<Body>();
    if (!rigid) rigid = GetObject()->Add<Body>();
    rigid->SetKinematic(true); // it rides along with the turret
    rigid->SetGravity(false);
    rigid->SetDrag(0, 0);
    cannon = GetObject()->GetInChildren<SkillWeaponCannon>(true);
}

void SkillWeaponTurret::OnPhysicsStep() {
    if (!GameManager::IsInBattle() || !tank || !cannon || tank->IsDestroyed() || tank->IsStuned()) return;
    const float wanted = CalculateTargetAngle(cannon->TargetPosition(), cannon->GetObject()->Position());
    if (!std::isfinite(wanted)) return;
    // The gap goes the short way round: from 350 to 10 it is 20, not -340.
    const float gap = DeltaAngle(angleY, wanted), most = turnSpeed * kPhysicsStep;
    angleY += std::clamp(gap, -most, most);
    currentLocalAngles.y = angleY;
    // Built on the hull's rotation instead of the parent's, so a turning turret doesn't carry the
    // launcher round with it.
    rigid->SetRotation(tank->Rigid()->Rotation() * FromEuler(currentLocalAngles));
    IsReady = std::abs(gap) <= 1;
}

float SkillWeaponTurret::CalculateTargetAngle(const Vector3& target, const Vector3& launch) const {
    // Up to a tangent of 1, the direction of launch counts: 0.5 over a flat 80 units gives a rise
    // of 40.
    const float tangent = cannon->CalculateLaunchAngleTan(target, launch);
    const Ref<Object> hull = tank->GetObject();
    // On a leaning hull a steep direction says little about the heading, so the target's place itself counts.
    Vector3 way = tangent > 1
                      ? hull->ToLocalDirection(target - GetObject()->Position())
                      : hull->ToLocalDirection({target.x - launch.x, tangent * FlatDistance(launch, target),
                                                target.z - launch.z});
    // Without the height in hull space, only the turn about the hull's up axis is left.
    way.y = 0;
    return SignedAngle(kForward, way, kUp);
}

} // namespace Client::Tank
