/*
 * Works out what one hit does to a victim and writes it into the victim's damage packet.
 * CalculateTankDamage leads: it resets the cached state, lets skills act at three points, and
 * sends the hit to the collision or the shell calculation. The shell type then picks the rules for
 * armour and damage, and DamageModules does the modules for all of them. The helpers share their
 * state through the two players: UnderAttack holds the report, UnderDamage the result and
 * HitDamage the shell's own damage, so the calculations can't run before the reset.
 */
#include "rules/hits/BattleCalculator.h"

#include <algorithm>

#include "engine/core/Math.h"
#include "engine/core/Sandbox.h"
#include "foundation/logging/Log.h"
#include "foundation/timing/Date.h"
#include "foundation/util/Util.h"
#include "rules/SkillManager.h"
#include "rules/buffs/Buff.h"
#include "rules/hits/CollisionManager.h"
#include "rules/hits/HitNotes.h"

namespace Corvane::Ironvale::Common {

namespace {

// Adding a half rounds to the nearest whole for values from 0 up: 12.5 becomes 13.
std::int32_t Rounded(double value) { return Engine::ToInteger(value + 0.5); }

// A factor around 1 that differs by up to so many percent.
double Spread(float percent) { return 1 + Util::RandomRange(-percent, percent) / 100; }

bool Penetrated(const BattlePlayer& victim) { return victim.UnderDamage->breakdown_type() == Pb::Breakdwon; }

bool IsSuspension(std::int32_t module) {
    const auto type = static_cast<ModuleType>(module);
    return type == ModuleType::LeftSuspension || type == ModuleType::RightSuspension;
}

// Skills may have changed a buff of this hit after it had started on the victim. The result has to carry it
// as it is now.
void RefreshBuffs(const BattlePlayer& victim) {
    for (Pb::PbBuff& buff : *victim.UnderDamage->mutable_buffs()) {
        const Ptr<Buff> active = victim.GetBuff(static_cast<BuffId>(buff.id()));
        // The id alone could match a buff of the same kind from another hit; creation time and
        // producer tell them apart.
        if (active && active->CreatedAt() == buff.created_at() && active->Producer() == buff.producer())
            buff = active->GetPbBuff();
    }
}

// The last skills may have healed the victim, or made him invincible.
void SettleHealth(BattlePlayer& victim) {
    victim.UnderDamage->set_health(victim.Tank->Health);
    // HitKills is cleared here but not set. At one point of health it can stay as it was, since a
    // tank on its last point can still be killed.
    if (victim.Tank->Health > 1 || !victim.CanReceiveDamage()) victim.HitKills = false;
}

// A hit on a tank's last point of health takes nothing, and kills all the same; a grenade on a track only
// stuns.
bool HasEffect(const BattlePlayer& victim) {
    const Pb::DamagePacket& result = *victim.UnderDamage;
    return result.damage() != 0 || !result.module_damages().empty() || !result.buffs().empty() ||
           result.breakdown_type() == Pb::JumpBomb || victim.HitKills;
}

} // namespace

BattleCalculator& BattleCalculator::Get() {
    static BattleCalculator calculator;
    return Engine::Sandbox::Own(calculator);
}

Ptr<Pb::DamagePacket> BattleCalculator::CalculateTankDamage(const Ptr<Report>& report, BattlePlayer& attacker,
                                                            BattlePlayer& victim,
                                                            Pb::PbPlayerChangedList& changed,
                                                            const Report* other) {
    const std::int64_t now = Date::NowTimestamp();
    // Refused before the reset, so the cached state of both players is left alone.
    if (!IsVaildAttack(*report, attacker, victim)) {
        HitNotes::Because("a base takes no harm from its own side, nor from ramming");
        return nullptr;
    }
    // A skill that makes the victim invincible during this hit protects him only from the next ones.
    const bool canBeHurt = victim.CanReceiveDamage();
    // The calculations below dereference UnderAttack and UnderDamage, so the reset comes before
    // them.
    attacker.ResetDamageTemp(victim);
    victim.ResetDamageCache(attacker, report, now);
    // Runs before the numbers are read, so what a skill changes in the gun or the armour counts
    // for this hit.
    SkillManager::ReleaseSkills(attacker, &victim, EffectPos::BefCalcDamage, &changed);
    if (canBeHurt && CollisionManager::IsCollisionPkg(*report))
        CalculateCollisionDamage(attacker, victim, other);
    else if (canBeHurt)
        CalculateDamageByShell(attacker, victim);
    SkillManager::ReleaseSkills(attacker, &victim, EffectPos::AftCalcDamage, &changed);
    Pb::DamagePacket& result = *victim.UnderDamage;
    if (!canBeHurt) { // skills may have added damage
        HitNotes::Because("the victim is invincible");
        // Only damage goes; buffs and the breakdown type stay in the packet and can still give the
        // hit an effect.
        result.set_damage(0);
        result.clear_module_damages();
    }
    victim.DecrDamages();
    // A tank that is destroyed by now gets neither fire nor stun.
    if (!victim.Tank->Destroyed && victim.CanReceiveDebuff()) {
        CalculateTankFire(attacker, victim, now);
        CalculateTankStunGrenades(attacker, victim, now);
    }
    SkillManager::ReleaseSkills(attacker, &victim, EffectPos::OnDecrHealth, &changed);
    SettleHealth(victim);

    if (!HasEffect(victim)) {
        // A hit without effect leaves no temporary state behind. Otherwise the state is kept, and
        // the caller gets the victim's packet itself, not a copy.
        victim.ClearDamageTemp();
        attacker.ClearDamageTemp();
        return nullptr;
    }
    RefreshBuffs(victim);
    result.set_a_type(report->a_type());
    return victim.UnderDamage;
}

bool BattleCalculator::IsVaildAttack(const Report& report, const BattlePlayer& attacker,
                                     const BattlePlayer& victim) {
    return !victim.IsBuilder() ||
           (attacker.Alliance != victim.Alliance && !CollisionManager::IsCollisionPkg(report));
}

void BattleCalculator::CalculateDamageByShell(BattlePlayer& attacker, BattlePlayer& victim) {
    const Ptr<TankGunModule> gun = attacker.GetWeapon();
    if (!gun) return HitNotes::Because("the attacker has no such weapon");
    // Only a note: the hit goes on, and TeamFactor is applied to its damage later.
    if (attacker.Alliance == victim.Alliance) HitNotes::Because("allies do little harm");
    switch (gun->UsingShellType) {
    case ShellType::KineticShell:
    case ShellType::ExplosiveShell: CalculateShellDamage(attacker, victim); break;
    case ShellType::RangeShell: CalculateRangeDamage(attacker, victim); break;
    case ShellType::HESHShell: CalculateHESHDamage(attacker, victim); break;
    }
    CalculateAnger(attacker, victim);
}

BattleCalculator::ComponentHit BattleCalculator::FindHit(const BattlePlayer& attacker,
                                                         const BattlePlayer& victim) {
    const Pb::AttackInfo& info = victim.UnderAttack->attack_info();
    ComponentHit hit;
    hit.component = victim.Tank->GetUnderAttackComponent(static_cast<ComponentType>(info.component()));
    // The early return leaves the gun empty too, so callers need only test hit.gun to know that
    // both are there.
    if (!hit.component) {
        HitNotes::Because("it met neither hull nor turret");
        return hit;
    }
    hit.gun = attacker.GetWeapon();
    if (hit.gun) hit.defence = victim.Tank->GetShellDefense(hit.gun->UsingShellType);
    hit.direction = static_cast<ArmorDirection>(info.armor_direction());
    return hit;
}

double BattleCalculator::TeamFactor(const BattlePlayer& attacker, const BattlePlayer& victim) const {
    return attacker.Alliance == victim.Alliance ? _temmateDamageFactor : 1;
}

void BattleCalculator::SetHitDamage(BattlePlayer& victim, std::int32_t damage) {
    // The two can differ later: an exploding ammunition rack changes the packet's damage but
    // leaves HitDamage.
    victim.HitDamage = damage;
    victim.UnderDamage->set_damage(damage);
}

// --- plain shells

void BattleCalculator::CalculateShellDamage(BattlePlayer& attacker, BattlePlayer& victim) {
    // With component 0, armour isn't tested and only the listed modules take damage.
    if (victim.UnderAttack->attack_info().component() != 0)
        CalcShellComponentDamage(attacker, victim);
    else
        CalcShellModuleDamage(attacker, victim);
}

void BattleCalculator::CalcShellComponentDamage(BattlePlayer& attacker, BattlePlayer& victim) {
    const ComponentHit hit = FindHit(attacker, victim);
    if (!hit.gun) return;
    const Pb::BreakdownType breakdown = CalcPentration(*hit.component, hit.defence, *hit.gun, hit.direction,
                                                       victim.UnderAttack->attack_info().incidence_angle());
    // Set before the return, because a ricochet counts as an effect although it has no damage.
    victim.UnderDamage->set_breakdown_type(breakdown);
    if (breakdown == Pb::JumpBomb) return;
    // A DamageRange of 25 gives a factor from 0.75 to 1.25: with 1.1, 400 shell damage and a
    // damage parameter of 0.5, the result is 220 before the team factor.
    const double damage = Spread(hit.gun->GetProperty(TankPropertyId::DamageRange)) *
                          hit.gun->GetShellDamage() *
                          GetDamageParam(hit.gun->UsingShellType, hit.component->Type(), breakdown);
    SetHitDamage(victim, Rounded(TeamFactor(attacker, victim) * damage));
    if (breakdown == Pb::Breakdwon) CalcShellModuleDamage(attacker, victim);
}

void BattleCalculator::CalcShellModuleDamage(BattlePlayer& attacker, BattlePlayer& victim) {
    DamageModules(attacker, victim, 1, false);
}

Pb::BreakdownType BattleCalculator::CalcPentration(const TankComponent& component, float defence,
                                                   const TankGunModule& gun, ArmorDirection direction,
                                                   float incidenceAngle) const {
    // Angles from 89.5 to just under 90.5 end here, before the armour is worked out or a ricochet
    // is rolled.
    if (Engine::ToInteger(incidenceAngle + 0.5) == 90) {
        HitNotes::Because("it only grazes the armour");
        return Pb::NoBreakdown;
    }
    const float correction = gun.GetProperty(TankPropertyId::GunCorrectLaunchAngle);
    // A positive correction makes the impact steeper: 60 degrees with a correction of 5 counts as
    // 55.
    const float armor = component.GetEquivalentArmor(direction, incidenceAngle - correction) * defence;
    const float penetration = gun.GetShellPenetration();
    HitNotes::Compare(penetration, armor);
    const GunJumpbombParams* const ricochet = GetJumpbombParam(gun.UsingShellType);
    // No ricochet for shell types without parameters or with a rate below 1.
    if (ricochet && ricochet->JumpbombRate >= 1) {
        const float ratio = gun.GetProperty(TankPropertyId::JumpbombRatio);
        // From 100 up the shell ricochets whatever the armour.
        if (ratio >= 100) return Pb::JumpBomb;
        // Chance matters only against enough armour: with a caliber ratio of 2 and a penetration
        // of 100, that is 200 or more.
        if (armor >= penetration * ricochet->NoJumpbombCaliberRatio &&
            Util::RandomRange(0, 100) <= ratio / 100 + ricochet->JumpbombRate)
            return Pb::JumpBomb;
    }
    return penetration >= armor ? Pb::Breakdwon : Pb::NoBreakdown;
}

// --- shells that burst

float BattleCalculator::GetRangeFactor(float distance, float explosionRadius) const {
    // Written as a negation so that a NaN radius ends here like a zero or negative one, ahead of
    // the division.
    if (!(explosionRadius > 0)) return _minRangeFactor;
    // Radius 5 and distance 2 give 0.6, if the minimum is lower. Beyond the radius the minimum
    // still holds, and a negative distance is capped at 1.
    return std::min(1.0f, std::max(_minRangeFactor, 1 - distance / explosionRadius));
}

void BattleCalculator::CalculateRangeDamage(BattlePlayer& attacker, BattlePlayer& victim) {
    // The armour comes first, since the module step reads the breakdown type that it sets.
    CalcComponentRangeDamage(attacker, victim);
    CalcModuleRangeDamage(attacker, victim);
}

void BattleCalculator::CalcComponentRangeDamage(BattlePlayer& attacker, BattlePlayer& victim) {
    if (!HasAttackInfo(attacker, victim)) return;
    const ComponentHit hit = FindHit(attacker, victim);
    if (!hit.gun) return;
    const float distance = victim.UnderAttack->attack_info().distance();
    // Logged but not refused: with a positive radius, GetRangeFactor turns it into full strength.
    if (distance < 0)
        logger->ErrorFormat("atker:{0} range hit atkee:{1} report distance:{2} !!!", attacker.PlayerId(),
                            victim.PlayerId(), distance);
    // Distance weakens both penetration and damage: at 0.75, a penetration of 200 counts as 150
    // and the damage is three quarters.
    const float range = GetRangeFactor(distance, hit.gun->GetProperty(TankPropertyId::ExplosionRadius));
    const Pb::BreakdownType breakdown =
        CalcRangePentration(*hit.component, hit.defence, *hit.gun, hit.direction, range);
    victim.UnderDamage->set_breakdown_type(breakdown);
    const double damage = Spread(hit.gun->GetProperty(TankPropertyId::DamageRange)) *
                          hit.gun->GetShellDamage() *
                          GetDamageParam(hit.gun->UsingShellType, hit.component->Type(), breakdown) * range;
    SetHitDamage(victim, Rounded(TeamFactor(attacker, victim) * damage));
}

Pb::BreakdownType BattleCalculator::CalcRangePentration(const TankComponent& component, float defence,
                                                        const TankGunModule& gun, ArmorDirection direction,
                                                        float rangeFactor) {
    // A blast has no angle of incidence, so the armour is taken at 0 degrees.
    const float armor = component.GetEquivalentArmor(direction, 0) * defence;
    const float penetration = gun.GetShellPenetration() * rangeFactor;
    HitNotes::Compare(penetration, armor);
    return armor <= penetration ? Pb::Breakdwon : Pb::NoBreakdown;
}

void BattleCalculator::CalcModuleRangeDamage(BattlePlayer& attacker, BattlePlayer& victim) {
    if (!victim.UnderAttack->has_attack_info()) return;
    const Ptr<TankGunModule> gun = attacker.GetWeapon();
    if (!gun) return;
    const float range = GetRangeFactor(victim.UnderAttack->attack_info().distance(),
                                       gun->GetProperty(TankPropertyId::ExplosionRadius));
    DamageModules(attacker, victim, range, !Penetrated(victim));
}

// --- squash heads

void BattleCalculator::CalculateHESHDamage(BattlePlayer& attacker, BattlePlayer& victim) {
    CalcComponentHESHDamage(attacker, victim);
}

void BattleCalculator::CalcComponentHESHDamage(BattlePlayer& attacker, BattlePlayer& victim) {
    if (!HasAttackInfo(attacker, victim)) return;
    const ComponentHit hit = FindHit(attacker, victim);
    if (!hit.gun) return;
    // GetArmor gets only the direction, so neither the angle of incidence nor the gun's correction
    // counts here.
    const double armor = hit.defence * hit.component->GetArmor(hit.direction);
    const double penetration = hit.gun->GetShellPenetration();
    HitNotes::Compare(penetration, armor);
    const bool through = penetration >= armor;
    victim.UnderDamage->set_breakdown_type(through ? Pb::Breakdwon : Pb::NoBreakdown);
    // Too little penetration still does part of the damage: 120 against 200 gives 0.6. The
    // division happens only when the armour is greater, so with a penetration of 0 or more it is
    // never by 0.
    const double share = through ? 1 : penetration / armor;
    const double damage =
        Spread(hit.gun->GetProperty(TankPropertyId::DamageRange)) * hit.gun->GetShellDamage() * share;
    SetHitDamage(victim, Rounded(TeamFactor(attacker, victim) * damage));
    // The share goes on to the modules, so they can be damaged even when the armour held.
    CalcModuleHESHDamage(attacker, victim, share);
}

void BattleCalculator::CalcModuleHESHDamage(BattlePlayer& attacker, BattlePlayer& victim, double penetrated) {
    DamageModules(attacker, victim, penetrated, false);
}

// --- what all shells do

bool BattleCalculator::HasAttackInfo(const BattlePlayer& attacker, const BattlePlayer& victim) {
    // Callers stop on false, because without this message the component and distance would be mere
    // defaults.
    if (victim.UnderAttack->has_attack_info()) return true;
    HitNotes::Because("the report doesn't say where it struck");
    logger->ErrorFormat(
        "atker:{0}/{1} use weapType：{2} hit atkee:{3} report range damage invalild,  attackInfo "
        "is NUll!!! ",
        attacker.PlayerId(), attacker.TankId(), victim.UnderAttack->weapon_type(), victim.PlayerId());
    return false;
}

bool BattleCalculator::IsAmmobays(std::int32_t module) {
    const auto type = static_cast<ModuleType>(module);
    return type == ModuleType::HullAmmobays || type == ModuleType::TurretAmmobays;
}

void BattleCalculator::DamageModules(BattlePlayer& attacker, BattlePlayer& victim, double factor,
                                     bool suspensionsOnly) {
    const Ptr<TankGunModule> gun = attacker.GetWeapon();
    if (!gun) return;
    const Report& report = *victim.UnderAttack;
    // Each listed module is judged by itself, with its own roll and spread, and gets its own
    // entry.
    for (const std::int32_t type : report.hit_modules()) {
        if (suspensionsOnly && !IsSuspension(type)) continue;
        const TankModule* const module = victim.Tank->GetModule(static_cast<ModuleType>(type), {});
        if (!module || module->Destroyed) {
            HitNotes::Because("a module is broken or missing");
            continue;
        }
        // HitChance is a percentage: at 30, rolls above 30 miss.
        if (Util::RandomRange(0, 100) > module->GetProperty(TankPropertyId::HitChance)) {
            HitNotes::Because("a module is missed by chance");
            continue;
        }
        const double damage = Spread(gun->GetProperty(TankPropertyId::ModuleDamageRange)) *
                              gun->GetShellModuleDamage() * TeamFactor(attacker, victim) * factor;
        // The entry only records damage; the module is const here and keeps its health. It is
        // added even when the damage rounds to 0.
        Pb::PbModuleDamage& entry = *victim.UnderDamage->add_module_damages();
        entry.set_module(type);
        entry.set_damage(Rounded(damage));
        // Past this point comes only an ammunition rack that an enemy's damage would use up: 80
        // damage against 80 health is enough.
        if (!IsAmmobays(type) || entry.damage() < module->Health || attacker.Alliance == victim.Alliance)
            continue;

        // HitDamage keeps the shell's own damage: a skill may still save the tank from its ammunition.
        victim.UnderDamage->set_damage(victim.Tank->Health);
        victim.DeadReason = Pb::AmmobaysBreakdown;
        logger->DebugFormat("atker:{0} atkType：{1} atkee:{2} 殉爆:{3} destroyed!tankHealth={4}",
                            attacker.PlayerId(), report.weapon_type(), victim.PlayerId(), type,
                            victim.Tank->Health);
        // The tank's whole health is already taken, so the modules left in the list are passed
        // over.
        return;
    }
}

float BattleCalculator::GetDamageParam(ShellType shell, ComponentType component,
                                       Pb::BreakdownType breakdown) const {
    constexpr float kOtherwise = 0.5f;
    const auto factors = _damageParamsByType.find(shell);
    if (factors == _damageParamsByType.end()) return kOtherwise;
    const auto place = factors->second.DamamageFactorsByComp.find(component);
    if (place == factors->second.DamamageFactorsByComp.end()) return kOtherwise;
    const std::vector<float>& list = place->second.DamamageFactors;
    // The breakdown type is the index into the list. A short list gives 0.5, and a negative number
    // turns into a huge one and does too.
    return static_cast<std::size_t>(breakdown) < list.size() ? list[breakdown] : kOtherwise;
}

const BattleCalculator::GunJumpbombParams* BattleCalculator::GetJumpbombParam(ShellType shell) const {
    const auto place = _jumpbombParams.find(shell);
    // Null tells CalcPentration that this shell can't ricochet. The pointer leads into the map, so
    // it holds only while that entry stays.
    return place == _jumpbombParams.end() ? nullptr : &place->second;
}

} // namespace Corvane::Ironvale::Common
