/*
 * Aims and fires a summoned turret on the client that simulates it. In each frame it first aims at
 * the target it already has, then takes over the master's latest victim, replaces a target that is
 * lost, and fires once the gun, the turret and the line of fire are ready. SetTarget keeps the
 * target and TargetTransform in step, which FollowMaster relies on to notice a new victim.
 */
#include "tank/fire/SummonWeaponFireController.h"

#include "ai/TankTask.h"
#include "battle/channel/VLObject.h"
#include "battle/session/BattleManager.h"
#include "program/GameManager.h"
#include "tank/GameTank.h"

using namespace Engine;

namespace Client::Tank {

using Battle::BattleManager;
using Battle::GameBaseObject;

void SummonWeaponFireController::OnStart() {
    Initialize();
    TankBaseFireController::OnStart();
}

void SummonWeaponFireController::Initialize() {
    if (!BattleManager::Instance) return;
    const BattleManager& battle = *BattleManager::Instance;
    // Without a master, FollowMaster does nothing and the turret lives on CheckCurrentTarget
    // alone.
    master = battle.GetTankOrSummonNPC(battle.GetNpcMasterId(tank()->PlayerId()));
}

void SummonWeaponFireController::SetTarget(const Ref<GameBaseObject>& object) {
    target = object;
    TargetTransform(object ? object->GetObject() : nullptr);
}

// On other clients the aim and the shots come from the one that simulates the turret.
void SummonWeaponFireController::OnFrame() {
    if (!GameManager::IsInGameScene() || !tno() || !tno()->isMine()) return;
    // After the end of the game it neither picks targets nor fires.
    if (BattleManager::Instance->GameEnd) return AimAhead();
    if (target)
        TargetPosition(GetPredictionPosition(*target));
    else
        AimAhead();
    // The master's victim is taken first, so if it is out of sight or range, the check that
    // follows can replace it in the same frame.
    FollowMaster();
    CheckCurrentTarget();
    if (target && MainWeapon && MainWeapon->CanFire() && IsTurretTurnReady() && IsGunTurnReady() &&
        CanHit(*target))
        Fire();
}

// --- whom it shoots at

void SummonWeaponFireController::FollowMaster() {
    const auto fire = master ? master->FireCtrl() : nullptr;
    const Ref<Object> victim = fire ? fire->UnderAttackTransform : nullptr;
    if (victim && victim != TargetTransform()) SetTarget(victim->Get<GameBaseObject>());
}

// A wreck is a target like any other, until it has gone.
bool SummonWeaponFireController::IsThere(const GameBaseObject& object) {
    return object.GetObject()->IsActive();
}

bool SummonWeaponFireController::CanSee(const GameBaseObject& object) const {
    return BattleManager::Instance->IsPlayerCanSeeObject(tank()->PlayerId(), object.PlayerId());
}

float SummonWeaponFireController::DistanceTo(const GameBaseObject& object) const {
    return glm::distance(GetObject()->Position(), object.GetObject()->Position());
}

bool SummonWeaponFireController::CanHit(const GameBaseObject& object) const {
    // The test for a clear shot runs only for an object that is there, seen and in range.
    return IsThere(object) && CanSee(object) && DistanceTo(object) < AttackRange() &&
           ::Tank::AI::View(*tank()).HasClearShot(object);
}

// A lost target is replaced by the nearest enemy in sight, if there is one.
void SummonWeaponFireController::CheckCurrentTarget() {
    // A target exactly at AttackRange is kept, though CanHit fires only below that distance.
    if (target && !target->IsDestroyed() && CanSee(*target) && DistanceTo(*target) <= AttackRange()) return;
    Ref<GameBaseObject> nearest;
    for (const Ref<GameBaseObject>& each : BattleManager::Instance->AllGameObjects()) {
        // Range is not asked for here: a distant enemy may be chosen and aimed at, while CanHit
        // holds the fire until it is close enough.
        if (!each || !IsThere(*each) || each->Alliance() == tank()->Alliance() || !CanSee(*each)) continue;
        if (!nearest || DistanceTo(*each) < DistanceTo(*nearest)) nearest = each;
    }
    // If nobody is found, the old target stays.
    if (nearest) SetTarget(nearest);
}

} // namespace Client::Tank
