/*
 * Works out what a hit does besides the shell's own damage. The steps share the result in
 * victim.UnderDamage, so their order matters: fire needs the breakdown type and anger the damage
 * that earlier steps have put there. Ramming sets damage itself, out of both tanks' reports. Fire
 * and stun put a debuff on the victim, while anger raises counters that the players keep beyond
 * the hit.
 */
#include <algorithm>
#include <cmath>

#include "engine/core/Math.h"
#include "foundation/util/Util.h"
#include "rules/hits/BattleCalculator.h"
#include "rules/hits/CollisionManager.h"
#include "rules/hits/HitNotes.h"
#include "rules/packets/PbVector3.h"

namespace Corvane::Ironvale::Common {

namespace {

std::int32_t RoundedUp(float value) { return Engine::ToInteger(std::ceil(value)); }

// Adds to the damage that the hit has done to the module already, if any.
void AddModuleDamage(Pb::DamagePacket& result, ModuleType type, std::int32_t damage) {
    const auto number = static_cast<std::int32_t>(type);
    auto& entries = *result.mutable_module_damages();
    const auto place = std::ranges::find(entries, number, &Pb::PbModuleDamage::module);
    // A new entry starts with damage 0, so the sum below fits both cases.
    Pb::PbModuleDamage& entry = place == entries.end() ? *entries.Add() : *place;
    entry.set_module(number);
    entry.set_damage(entry.damage() + damage);
}

void AddDebuff(BattlePlayer& victim, const Pb::PbBuff& buff) {
    *victim.UnderDamage->add_buffs() = buff;
    // The message only tells of the debuff; this puts it on the victim himself.
    victim.AddBuff(buff);
}

bool HitsWhatBurns(const Pb::UnderAttackPacket& report) {
    return std::ranges::any_of(report.hit_modules(), [](std::int32_t number) {
        const auto type = static_cast<ModuleType>(number);
        return type == ModuleType::Engine || type == ModuleType::HullFuel;
    });
}

} // namespace

void BattleCalculator::CalculateCollisionDamage(BattlePlayer& attacker, BattlePlayer& victim,
                                                const Report* other) {
    if (!other || !attacker.Tank->Hull || !victim.Tank->Hull) return;
    const Pb::AttackInfo& mine = victim.UnderAttack->attack_info();
    const Pb::AttackInfo& his = other->attack_info();
    const auto direction = [](const Pb::AttackInfo& info) {
        return static_cast<ArmorDirection>(info.armor_direction());
    };
    // The other report has the attacker as the one hit, so its direction gives the side of his
    // hull that was struck; the victim's report gives the victim's side.
    const float armor = attacker.Tank->Hull->GetArmor(direction(his));
    const float bothArmors = armor + victim.Tank->Hull->GetArmor(direction(mine));
    const double speed = PbVector3::Distance(his.velocity(), mine.velocity());
    if (speed < _collisionDamage.RelativeVelocity) HitNotes::Because("they met too slowly");
    // The attacker's weight counts by his share of both armours: weight 400 with armour 100
    // against 300 gives 400 * 0.25 = 100. Without any armour there is no share to take, and the
    // force is 0.
    const double force =
        bothArmors > 0 ? attacker.Tank->GetProperty(TankPropertyId::Weight) * (armor / bothArmors) : 0;

    const auto harm = [&](const CollisionDamageParams& params, double damage) {
        // A constant of 0 switches the damage off and must not reach the division.
        const bool harmful = speed >= params.RelativeVelocity && params.Constant > 0;
        return harmful ? Engine::ToInteger(damage / params.Constant + 0.5) : 0;
    };
    // Speed counts in full here but under the root for the suspensions. With speed 10, force 100
    // and constants 10 and 1.5, the hull takes 100 / 10 = 10 and each suspension 31.6 / 1.5,
    // rounded to 21.
    SetHitDamage(victim, harm(_collisionDamage, speed * std::sqrt(force)));
    const std::int32_t suspension = harm(_collisionSuspensionDamage, std::sqrt(speed * force));
    AddModuleDamage(*victim.UnderDamage, ModuleType::LeftSuspension, suspension);
    AddModuleDamage(*victim.UnderDamage, ModuleType::RightSuspension, suspension);
}

void BattleCalculator::CalculateTankFire(BattlePlayer& attacker, BattlePlayer& victim, std::int64_t now) {
    const Report& report = *victim.UnderAttack;
    // Only a breakdown that met the engine or hull fuel can light a fire, and a tank that burns
    // already doesn't get a second one.
    if (CollisionManager::IsCollisionPkg(report) || victim.Tank->Destroyed ||
        victim.BuffExist(BuffId::DebuffFire) || victim.UnderDamage->breakdown_type() != Pb::Breakdwon ||
        !HitsWhatBurns(report))
        return;
    const Ptr<TankGunModule> gun = attacker.GetWeapon();
    if (!gun) return;

    const TankObject& tank = *victim.Tank;
    const Ptr<TankModule> fuel = tank.HullFuel();
    float chance =
        gun->GetProperty(TankPropertyId::FireChance) + tank.GetProperty(TankPropertyId::FireChance);
    if (fuel && fuel->Destroyed) chance += tank.GetProperty(TankPropertyId::ExtraFireRate);
    // The chance is in percent, and the resistance takes its share of the sum: 15 from the gun and
    // 10 from the tank with a resistance of 20 leave 25 * 0.8 = 20.
    chance *= 1 - tank.GetProperty(TankPropertyId::FireResistanceRate) / 100;
    if (gun->UsingShellType == ShellType::RangeShell) {
        // Without attack info there is no distance to weaken the chance by, so a range shell then
        // lights nothing.
        if (!report.has_attack_info()) return;
        chance *= GetRangeFactor(report.attack_info().distance(),
                                 gun->GetProperty(TankPropertyId::ExplosionRadius));
    }
    // A chance of 0 or less never passes, since the roll isn't below 0.
    if (Util::RandomRange(0, 100) < chance)
        AddDebuff(victim, victim.CreateFireDebuBuff(report.attack_player_id(), now));
}

void BattleCalculator::CalculateTankStunGrenades(BattlePlayer& attacker, BattlePlayer& victim,
                                                 std::int64_t now) {
    const Report& report = *victim.UnderAttack;
    const auto weapon = static_cast<WeaponType>(report.weapon_type());
    if (weapon != WeaponType::StunGrenades && weapon != WeaponType::EMP) return;
    if (attacker.Alliance == victim.Alliance) return;
    const Ptr<TankGunModule> gun = attacker.GetWeapon();
    const std::int32_t seconds = gun ? Engine::ToInteger(gun->GetProperty(TankPropertyId::VertigoTime)) : 0;
    if (seconds == 0) return;
    // EMP isn't held to this and works at any distance.
    if (weapon == WeaponType::StunGrenades && report.attack_info().distance() != 0)
        return; // only a direct hit stuns
    AddDebuff(victim, victim.CreateVibrateDebuff(report.attack_player_id(), now, seconds));
}

void BattleCalculator::CalculateAnger(BattlePlayer& attacker, BattlePlayer& victim) {
    Pb::DamagePacket& result = *victim.UnderDamage;
    // Harming an ally or a builder, or doing no damage, earns neither side anger.
    if (victim.IsBuilder() || attacker.Alliance == victim.Alliance || result.damage() < 1) return;
    const auto damage = static_cast<float>(result.damage());
    const float initialHealth = attacker.Tank->GetInitProperty(TankPropertyId::Health);
    // The attacker's gain is measured by his own initial health, not the victim's: 250 damage at
    // 1000 health and a coefficient of 0.5 gives 12.5, rounded up to 13.
    if (!attacker.IsNpc && !attacker.AngerIsFull() && initialHealth > 0)
        attacker.IncrAnger(RoundedUp(damage / initialHealth * 100 *
                                     attacker.GetWeapon()->GetProperty(TankPropertyId::AngerCoefficient)));
    // Set after the increase so that it carries the new value; an NPC or a player with full anger
    // reports what he has.
    result.set_anger(attacker.Anger);

    const Ptr<TankGunModule> gun = victim.Tank->MainWeapon();
    const std::int32_t health = victim.Tank->MaxHealth();
    // The victim gains anger only under this buff, measured by his maximum health. Otherwise
    // other_params gets no value from here.
    if (!victim.BuffExist(BuffId::BuffAddAngerSpeed) || victim.AngerIsFull() || !gun || health < 1) return;
    victim.IncrAnger(RoundedUp(damage / static_cast<float>(health) * 100 *
                               gun->GetProperty(TankPropertyId::AngerCoefficient)));
    result.add_other_params(static_cast<float>(victim.Anger));
}

} // namespace Corvane::Ironvale::Common
