/*
 * Answers a tree's questions about its target: whether it can be hit, how far away it is and how
 * much health it has left. The shooting and distance checks read the target anew at each update.
 * The two health checks instead settle on a tank in OnStart and keep to it, even if the tree's
 * target changes meanwhile.
 */
#include "ai/conditions/TargetConditions.h"

#include <limits>

using Engine::TreeResult;

namespace Tank::AI::Conditionals {

namespace {

float Distance(const GameTank& tank, const Engine::Ref<Engine::Object>& target) {
    // Comparisons with NaN by <= or >= are false, so without a target both "less than" and "more
    // than" fail. Infinity would let the latter succeed.
    return target ? glm::distance(tank.GetObject()->Position(), target->Position())
                  : std::numeric_limits<float>::quiet_NaN(); // neither near nor far
}

} // namespace

TreeResult CheckCanShootTarget::OnUpdate() {
    const auto enemy = BattleObjectOf(target.Get());
    const View view(*tank());
    // Looks only at sight and cover; friends in the way and a base's shield are left to
    // View::HasClearShot.
    return Answer(enemy && view.Sees(*enemy) && !view.IsLineOfFireBlocked(*enemy));
}

TreeResult CheckRocketCanShootTarget::OnUpdate() {
    const auto enemy = BattleObjectOf(target.Get());
    const auto fire = tank()->FireCtrl();
    const View view(*tank());
    // IsArcBlocked uses weapon and muzzle without a test, so they have to be checked before it is
    // called.
    if (!enemy || !fire || !fire->MainWeapon || !fire->MainWeapon->WeaponPoint() || !view.Sees(*enemy) ||
        view.DistanceTo(*enemy) > fire->AttackRange())
        return TreeResult::Failure;
    return Answer(!view.IsArcBlocked(*enemy));
}

TreeResult CheckGunReaches::OnUpdate() {
    const auto fire = tank()->FireCtrl();
    // While the turret is still turning, the gun is taken to reach; only with the turret in place
    // does an unreachable target count.
    return Answer(fire && !(fire->IsTurretTurnReady() && fire->IsTargetUnreachable()));
}

TreeResult CheckIsCloseToTarget::OnUpdate() { return Answer(Distance(*tank(), target.Get()) <= 120); }

TreeResult CheckTargetDistanceLessThan::OnUpdate() {
    return Answer(Distance(*tank(), target.Get()) <= range);
}

TreeResult CheckTargetDistanceMoreThan::OnUpdate() {
    return Answer(Distance(*tank(), target.Get()) >= range);
}

void CheckTargetHpComparison::OnStart() {
    // This writes to the tree's variable, so other tasks that share it find the tank itself as
    // target from then on.
    if (!target.Get()) target.Set(tank()->GetObject());
    compared = target.Get()->GetInParents<GameTank>();
}

TreeResult CheckTargetHpComparison::OnUpdate() {
    if (!compared) return TreeResult::Failure;
    // Despite its name, percent is a fraction: with a maximum of 2000 and 0.3 the bound is 600. At
    // exactly 600 LessThan says no and LessThanOrEqualTo yes.
    const float health = compared->Durability(), bound = compared->MaxDurability() * percent;
    switch (operation) {
    case Operation::LessThan: return Answer(health < bound);
    case Operation::LessThanOrEqualTo: return Answer(health <= bound);
    case Operation::EqualTo: return Answer(health == bound);
    case Operation::NotEqualTo: return Answer(health != bound);
    case Operation::GreaterThanOrEqualTo: return Answer(health >= bound);
    case Operation::GreaterThan: return Answer(health > bound);
    }
    // Reached only when operation holds a number outside the enum.
    return TreeResult::Failure;
}

void CheckIsTargetAlive::OnStart() {
    // With isSelf set, the target is ignored even if there is one.
    watched = isSelf         ? tank()
              : target.Get() ? target.Get()->GetInParents<GameTank>()
                             : Engine::Ref<GameTank>();
}

TreeResult CheckIsTargetAlive::OnUpdate() { return Answer(watched && watched->Durability() > 0); }

} // namespace Tank::AI::Conditionals
