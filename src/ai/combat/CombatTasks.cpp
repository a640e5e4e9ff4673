/*
 * Lets a tree fire the main gun, notice hits on the tank and wait for the battle to begin.
 * AITankFire and AITankAttackDetection keep running until the tree ends them, and do their work
 * anew at each update. AISetAttackerAsTarget only writes a tree variable, which firing tasks can
 * then read as their target.
 */
#include "ai/combat/CombatTasks.h"

#include "battle/session/BattleManager.h"
#include "engine/scene/World.h"

using Engine::Ref;
using Engine::TreeResult;
using Engine::Vector3;

namespace Tank::AI::Actions {

// --- the main gun

TreeResult AITankFire::OnUpdate() {
    const Ref<GameBaseObject> enemy = BattleObjectOf(target.Get());
    const Ref<GameTank> own = tank();
    const Ref<TankAIFireController> fire = aiFireCtrl();
    if (!enemy || !fire || own->IsDestroyed() || enemy->IsDestroyed() || !View(*own).Sees(*enemy))
        return TreeResult::Running;
    // The gun may still point at the target before this one.
    const bool isAimedAt = fire->TargetTransform() == target.Get();
    // A new target costs at least one update: isAimedAt was read before this assignment, so the
    // shot waits until the readiness of gun and turret refers to the new target.
    fire->TargetTransform(target.Get());
    if (!isAimedAt || !fire->IsGunTurnReady() || !fire->IsTurretTurnReady() || fire->IsTargetUnreachable() ||
        !View(*own).HasClearShot(*enemy))
        return TreeResult::Running;
    if (fire->LaunchType() == Client::Tank::LaunchType::ContinuousShot)
        fire->AITankContinuousFire();
    else
        fire->Fire();
    return TreeResult::Running;
}

TreeResult AITankShootTarget::OnUpdate() {
    if (const auto fire = fireCtrl(); fire && target.Get()) {
        fire->TargetTransform(target.Get());
        fire->Fire();
    }
    // Success says nothing about a shot: it also comes without a controller or target.
    return TreeResult::Success;
}

// --- hits

void AITankAttackDetection::OnStart() {
    BeingAttack.Set(false);
    // The callback holds this task's address, so OnEnd has to remove it.
    damageCallback = tank()->AddTakeDamageCallback([this](const Pb::DamagePacket&) {
        BeingAttack.Set(true);
        _timer = tank()->GetWorld().Time();
    });
}

TreeResult AITankAttackDetection::OnUpdate() {
    // Each hit restarts the second: after hits at 10.0 and 10.6 the flag stays up until the time
    // has passed 11.6.
    if (BeingAttack.Get() && tank()->GetWorld().Time() - _timer > 1) BeingAttack.Set(false);
    return TreeResult::Running;
}

void AITankAttackDetection::OnEnd() {
    if (const auto own = tank()) own->RemoveTakeDamageCallback(damageCallback);
}

TreeResult AISetAttackerAsTarget::OnUpdate() {
    // Without a known attacker the present target is kept.
    if (const auto fire = fireCtrl(); fire && fire->AttackerTransform) target.Set(fire->AttackerTransform);
    return TreeResult::Failure;
}

TreeResult WaitUntilGameStart::OnUpdate() {
    const BattleManager& battle = *BattleManager::Instance;
    // Once the battle has ended, this is running again rather than successful.
    return battle.GameStart && !battle.GameEnd ? TreeResult::Success : TreeResult::Running;
}

} // namespace Tank::AI::Actions
