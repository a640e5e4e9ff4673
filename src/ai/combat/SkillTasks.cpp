/*
 * Uses a tank's two active skills when they are ready and the situation calls for them. Each task
 * fetches its skill once on loading; at each update it asks CanUseSkill, where 0 means yes, then
 * weighs the situation and calls AIUseSkill. Targets are handed to the fire controller before that
 * call. Both tasks report success whether or not the skill was used, so a sequence goes on after
 * them.
 */
#include "ai/combat/CombatTasks.h"
#include "battle/projectiles/AttackingPlayerMissileCollecter.h"
#include "battle/session/BattleManager.h"
#include "tank/fire/Ballistics.h"
#include "ui/helpers/ClientExtensions.h"

using Client::Tank::FlatDistance;
using Corvane::Ironvale::Common::WeaponType;
using Engine::Ref;
using Engine::TreeResult;

namespace Tank::AI::Actions {

namespace {

// The attacker remembered by the controller may have been destroyed since, so its mere presence
// isn't enough.
bool HasLivingAttacker(const TankBaseFireController& fire) {
    const auto attacker = BattleObjectOf(fire.AttackerTransform);
    return attacker && !attacker->IsDestroyed();
}

bool IsAimed(const TankBaseFireController& fire) { return fire.IsTurretTurnReady() && fire.IsGunTurnReady(); }

} // namespace

// --- the first skill

void AITankUseMainActiveSkill::OnLoad() {
    if (const auto fire = fireCtrl()) skill = fire->GetMainActiveSkill();
}

TreeResult AITankUseMainActiveSkill::OnUpdate() {
    const Ref<TankAIFireController> fire = aiFireCtrl();
    if (!skill || !fire || fire->CanUseSkill(skill) != 0) return TreeResult::Success;
    // A skill that costs anger waits for the full gauge, however little it requires.
    if (skill->RequiredAnger() > 0 && !tank()->Player()->AngerIsFull()) return TreeResult::Success;
    // A skill without a weapon is used at once. PrepareWeapon relies on this order, since it reads
    // the weapon's kind without a test.
    if (!fire->GetSkillWeapon(skill) || PrepareWeapon(*fire)) fire->AIUseSkill(skill);
    return TreeResult::Success;
}

bool AITankUseMainActiveSkill::PrepareWeapon(TankAIFireController& fire) const {
    const Ref<GameBaseObject> enemy = BattleObjectOf(target.Get());
    const View view(*tank());
    const auto kind = static_cast<WeaponType>(
        static_cast<std::int32_t>(fire.GetSkillWeapon(skill)->GetProperty(TankPropertyId::GunType)));
    switch (kind) {
    // Smoke needs neither target nor aim, just someone alive who has attacked the tank.
    case WeaponType::SmokeGrenade: return HasLivingAttacker(fire);
    case WeaponType::AntiTankMissileAllShot:
        // The list outlives the use of the skill, so old ids have to go first. Then come all
        // visible enemies less than 60 degrees from where the turret looks: one at 50 degrees is
        // taken, one at 70 isn't.
        fire.MissileTargetIds.clear();
        for (const Ref<GameBaseObject>& each : view.Enemies())
            if (view.Sees(*each) &&
                Engine::Angle(fire.TurretTransform()->Forward(),
                              each->GetObject()->Position() - tank()->GetObject()->Position()) < 60)
                fire.MissileTargetIds.push_back(each->PlayerId());
        return true;
    case WeaponType::AntiTankMissile:
    case WeaponType::GunshotMissile:
        // The plain missile needs no more than a target; the one shot from the gun also needs the
        // turret and gun on it and the enemy in sight.
        if (!enemy || (kind == WeaponType::GunshotMissile && (!IsAimed(fire) || !view.Sees(*enemy))))
            return false;
        fire.MissileTargetIds = {enemy->PlayerId()};
        return true;
    case WeaponType::Mortar:
        // A mortar needs aim and reach but no sight, and the controller's target is left as it is.
        return enemy && IsAimed(fire) &&
               FlatDistance(tank()->GetObject()->Position(), enemy->GetObject()->Position()) <=
                   fire.TurretSkillAttackRange();
    case WeaponType::Rocket:
    case WeaponType::BallisticMissile:
    case WeaponType::DepletedUraniumAmmunition:
    case WeaponType::EMP:
    case WeaponType::HESH:
        // These are used on an enemy out of sight, too; the default case below differs only in
        // asking for sight.
        if (!enemy || !IsAimed(fire)) return false;
        fire.TargetTransform(target.Get());
        return true;
    default:
        if (!enemy || !IsAimed(fire) || !view.Sees(*enemy)) return false;
        fire.TargetTransform(target.Get());
        return true;
    }
}

// --- the second

void AITankUseSecondaryActiveSkill::OnLoad() {
    if (const auto fire = fireCtrl()) skill = fire->GetSecondaryActiveSkill();
}

TreeResult AITankUseSecondaryActiveSkill::OnUpdate() {
    const Ref<TankAIFireController> fire = aiFireCtrl();
    // IsWorthIt has to come last: it reads the skill without a test, and for a machine gun it also
    // changes the controller's targets.
    if (skill && fire && fire->CanUseSkill(skill) == 0 && IsWorthIt(*fire)) fire->AIUseSkill(skill);
    return TreeResult::Success;
}

bool AITankUseSecondaryActiveSkill::IsWorthIt(TankAIFireController& fire) {
    constexpr std::int32_t kAgainstAttackers = 230003, kAgainstMissiles = 200002;
    if (skill->Id() == kAgainstAttackers && !HasLivingAttacker(fire)) return false;
    if (skill->Id() == kAgainstMissiles) {
        // The collector may have no list at all for this tank, which means the same as an empty
        // one: nothing to defend against.
        const auto* missiles =
            AttackingPlayerMissileCollecter::Instance().GetAttackingMissiles(tank()->PlayerId());
        if (!missiles || missiles->empty()) return false;
    }
    // Changing weapons is put off while the main gun has a round loaded.
    if (ClientExtensions::IsSwitchWeaponSkill(*skill) && fire.MainWeapon && fire.MainWeapon->Is_Loaded)
        return false;
    const auto weapon = fire.GetSkillWeapon(skill);
    // A skill that has passed so far is worth using if it has no weapon or any but a machine gun.
    // Only the machine gun needs targets picked for it.
    if (!weapon || static_cast<WeaponType>(static_cast<std::int32_t>(
                       weapon->GetProperty(TankPropertyId::GunType))) != WeaponType::MachineGun)
        return true;

    skillWeaponTargets.clear();
    const View view(*tank());
    // Takes tanks of other sides nearer than 75 metres. Cover rules out only those in sight: a
    // visible tank at 40 metres behind a rock is left out, one at 40 metres that isn't seen is
    // kept.
    for (const Ref<GameTank>& other : BattleManager::Instance->AllTanks())
        if (other && other->Alliance() != tank()->Alliance() && view.DistanceTo(*other) < 75 &&
            !(view.Sees(*other) && view.IsLineOfFireBlocked(*other)))
            skillWeaponTargets.push_back(other);
    // The controller keeps targets from an earlier use, so an empty list has to be cleared there
    // explicitly.
    if (skillWeaponTargets.empty())
        fire.UnsetSkillWeaponTarget(WeaponType::MachineGun);
    else
        fire.SpecifiedTargetSkillWeaponTarget(skillWeaponTargets, WeaponType::MachineGun);
    return !skillWeaponTargets.empty();
}

} // namespace Tank::AI::Actions
