/*
 * Applies skill effects to tanks, buffs and the report of a hit. Operations maps effect types to
 * the methods here, on top of the table of the base class; each takes the player and the numbers
 * of the effect and returns whether it took place. Effects on a hit rewrite UnderDamage, HitKills
 * or DeadReason while the hit is being handled, so they depend on that state being set before.
 * Lasting effects go to the tank and its modules, or are given as buffs through the record of the
 * player who releases the skill.
 */
#include "rules/skills/EffctHandler.h"

#include <algorithm>
#include <utility>

#include "data/records/Enumerations.h"
#include "engine/core/Math.h"
#include "foundation/timing/Date.h"
#include "rules/BattlePlayer.h"
#include "rules/SkillManager.h"
#include "rules/buffs/Buff.h"
#include "rules/hits/BattleCalculator.h"
#include "rules/hits/CollisionManager.h"

namespace Corvane::Ironvale::Common {

namespace {

using Engine::ToInteger;
using EffectParams = CliEffctHandler::EffectParams;

// Turns a null pointer into an exception that names the wanted type, for places where an effect
// can't go on without the object.
template <class T>
T& Need(T* wanted) {
    if (!wanted) Engine::ThrowNone(typeid(T));
    return *wanted;
}

std::int64_t Now() { return Date::NowTimestamp(); }

// Module types arrive as floats among the numbers of an effect. A tank without that module ends
// the effect with an exception.
BaseObject& ModuleOf(const BattlePlayer& player, float type) {
    return Need(player.Tank->GetModule(static_cast<ModuleType>(ToInteger(type))));
}

std::vector<BaseObject*> ModulesOf(const BattlePlayer& player, float type) {
    // The suspension type stands for both sides, any other type for one module. A side may be null
    // here, so the callers pass each pointer through Need.
    if (ToInteger(type) != static_cast<int>(ComponentType::Suspension)) return {&ModuleOf(player, type)};
    return {player.Tank->LeftSuspension().Get(), player.Tank->RightSuspension().Get()};
}

// Works on a copy, so the numbers of the effect itself stay whole for the next use. The list must
// hold more than "place" numbers.
std::vector<float> Without(std::vector<float> numbers, std::ptrdiff_t place) {
    numbers.erase(numbers.begin() + place);
    return numbers;
}

// "player" is who releases the skill: his record of changes tells the clients.
void Give(BattlePlayer& player, BattlePlayer* target, const Ptr<Pb::PbBuff>& buff) {
    // A missing target or buff is passed over, so callers can hand in the result of a search or of
    // CreateBuff unchecked. Only a debuff needs the target's consent.
    if (!target || !buff || (Buff::IsDebuff(buff->id()) && !target->CanReceiveDebuff())) return;
    player.AddChangedBuff(target, buff.Get(), 0, Now());
}

bool TakeBuff(BattlePlayer& player, float id) { return player.AddChangedBuff(nullptr, ToInteger(id), Now()); }

// Changes the report alone. A buff that the victim already has must be removed from him
// separately, as OutFire does.
template <class Unwanted>
void RemoveFromReport(BattlePlayer& victim, Unwanted isUnwanted) {
    auto& buffs = *victim.UnderDamage->mutable_buffs();
    buffs.erase(
        std::remove_if(buffs.begin(), buffs.end(),
                       [&](const Pb::PbBuff& buff) { return isUnwanted(static_cast<BuffId>(buff.id())); }),
        buffs.end());
}

bool ModifyShell(const BattlePlayer& player, const EffectParams& parameters,
                 std::int32_t (*propertyOf)(ShellType)) {
    // A missing attacker throws, while an attacker without a weapon only makes the effect fail.
    const Ptr<TankGunModule> weapon = Need(player.Atker).GetWeapon();
    if (!weapon) return false;
    // The property id is chosen by the shell in use, so the change goes to the property of that
    // shell type.
    weapon->ModifyHitProperty(propertyOf(weapon->UsingShellType), {parameters.X(), parameters.Y()});
    return true;
}

bool HasExploded(const BattlePlayer& player) { return player.DeadReason == Pb::AmmobaysBreakdown; }

// Damages modules of the victim beyond what the hit does.
bool Break(const BattlePlayer& attacker, const EffectParams& parameters, bool alsoUntouched) {
    // The attacked player and the attack packet are used without a check for null; both callers
    // ask IsHandlingAtker before they come here.
    BattlePlayer& victim = *attacker.Atkee;
    const Pb::UnderAttackPacket& report = *CliEffctHandler::GetUnderAttack(attacker);
    // A collision counts as done with the main weapon, whatever weapon the attacker has in use.
    const Ptr<TankGunModule> weapon =
        CollisionManager::IsCollisionPkg(report) ? attacker.Tank->MainWeapon() : attacker.GetWeapon();

    std::int32_t more = ToInteger(parameters.Y());
    // Only a Y of 0 breaks the module outright, not one that a weak blast reduces to 0 below.
    const bool isBroken = more == 0;
    // A blast weakens with distance: a Y of 100 and a factor of 0.5 leave 50. Without attack info
    // there is no distance to reckon with, and the effect fails.
    if (weapon->UsingShellType == ShellType::RangeShell) {
        if (!report.has_attack_info()) return false;
        more = ToInteger(more * BattleCalculator::Get().GetRangeFactor(
                                    report.attack_info().distance(),
                                    weapon->GetProperty(TankPropertyId::ExplosionRadius)));
    }
    // Breaking replaces the damage of the entry by the module's whole health; otherwise the extra
    // is added, so 30 from the hit and 50 more give 80. False means that the victim has no such
    // module.
    const auto damage = [&](Pb::PbModuleDamage& entry) {
        const BaseObject* const module = victim.Tank->GetModule(static_cast<ModuleType>(entry.module()));
        if (module) entry.set_damage(isBroken ? module->Health : entry.damage() + more);
        return module != nullptr;
    };

    auto& entries = *victim.UnderDamage->mutable_module_damages();
    const std::int32_t wanted = ToInteger(parameters.X());
    // An X of 0 means the modules that the hit has already touched. Ammunition bays are left out,
    // so a report with nothing but those gives false.
    if (wanted == 0) {
        bool isAnyChanged = false;
        for (Pb::PbModuleDamage& entry : entries) {
            if (BattleCalculator::IsAmmobays(entry.module())) continue;
            if (!damage(entry)) return false;
            isAnyChanged = true;
        }
        return isAnyChanged;
    }
    const auto place = std::ranges::find(entries, wanted, [](const auto& entry) { return entry.module(); });
    if (place != entries.end()) return damage(*place);
    // BreakModules ends here for a module that the hit didn't touch; ForceBreakModules goes on and
    // makes an entry for it.
    if (!alsoUntouched) return false;
    // The entry starts without damage and joins the report only after the module was found, so
    // none is added for a module that the victim lacks.
    Pb::PbModuleDamage entry;
    entry.set_module(wanted);
    entry.set_damage(0);
    if (!damage(entry)) return false;
    *entries.Add() = entry;
    return true;
}

} // namespace

// The first target number is the id of the weapon to mount; the other numbers describe a buff that
// goes along with it.
bool EffctHandler::ChangeMainWeapon(BattlePlayer& player, const EffectParams& parameters) {
    if (parameters.TargetParams.empty()) return false;
    const auto id = static_cast<std::int32_t>(parameters.TargetParams[0]);
    const Ptr<TankGunModule> weapon = player.Tank->GetWeapon(id);
    if (!weapon) return false;
    player.Tank->MountGun(weapon);
    // Without a second number no buff belongs to the change, and the mounted gun alone is the
    // success.
    if (parameters.Params.size() < 2) return true;
    // Going back to the first weapon takes the buff that the change had brought. With the numbers
    // {5, 31, 10} another weapon gives a buff made from {31, 10}, and the return takes buff 31.
    if (id == player.Tank->InitMainWeaponId)
        TakeBuff(player, parameters.Y());
    else
        Give(player, &player, SkillManager::CreateBuff(player.PlayerId(), Without(parameters.Params, 0)));
    return true;
}

bool EffctHandler::ReserveHealth(BattlePlayer& player, const EffectParams& parameters) {
    TankObject& tank = *player.Tank;
    // An X of 0 makes Y a share of the maximum: 0.2 of 1500 reserves 300. Any other X makes Y the
    // points themselves.
    const bool isShare = ToInteger(parameters.X()) == 0;
    const std::int32_t reserve =
        ToInteger(isShare ? parameters.Y() * static_cast<float>(tank.MaxHealth()) : parameters.Y());
    // With 300 reserved, a tank at 450 is left alone, while one at 280 or at exactly 300 goes on.
    if (tank.Health > reserve) return false;
    tank.SetHealth(reserve, Now());
    // With health left the hit no longer kills. A reserve of 0 leaves the mark as it is.
    if (reserve > 0) player.HitKills = false;
    // While a buff is being handled the report is left untouched.
    if (!IsHandlingBuff(player)) player.UnderDamage->set_health(reserve);
    return true;
}

bool EffctHandler::RepairModules(BattlePlayer& player, const EffectParams& parameters) {
    // An X other than 0 names one buff to take, and the result tells whether that worked. With 0
    // all breakdown debuffs go, and the result is true even if there were none.
    if (parameters.X() != 0) return TakeBuff(player, parameters.X());
    for (const Ptr<Buff>& buff : player.GetBreakdownDebufs())
        player.AddChangedBuff(nullptr, static_cast<std::int32_t>(buff->Id()), Now());
    return true;
}

// Returns true even when nobody received the buff, for instance because no target was found or a
// debuff was refused.
bool EffctHandler::AddBuff(BattlePlayer& player, const EffectParams& parameters) {
    const auto create = [&] { return SkillManager::CreateBuff(player.PlayerId(), parameters.Params); };
    // For the range targets the fourth number is the radius and no part of the buff. {31, 10, 0,
    // 200, 5} means a radius of 200 and a buff made from {31, 10, 0, 5}.
    const auto createForRange = [&] {
        return SkillManager::CreateBuff(player.PlayerId(), Without(parameters.Params, 3));
    };
    switch (parameters.BuffTarget) {
    case EffectTarget::Self: Give(player, &player, create()); break;
    case EffectTarget::Enemy: Give(player, player.GetEnemy(), create()); break;
    case EffectTarget::FriendlyTroop: {
        const Ptr<Pb::PbBuff> buff = create();
        for (BattlePlayer* const friendly : player.GetFriendlyTroops())
            Give(player, friendly, buff);
        break;
    }
    case EffectTarget::RangeEnemy: {
        const int radius = ToInteger(parameters.S());
        const Ptr<Pb::PbBuff> buff = createForRange();
        const BattlePlayer::Players near = player.GetRangeEnemy(radius);
        // The target numbers are player ids. Only those who are also within the radius get the
        // buff; the other ids are passed over.
        for (const std::int64_t id : parameters.TargetParams) {
            const auto place = std::ranges::find(near, id, &BattlePlayer::PlayerId);
            if (place != near.end()) Give(player, *place, buff);
        }
        break;
    }
    case EffectTarget::LockEnemy:
        // This target needs an id: at() throws for an empty list.
        Give(player, player.GetTargetEnemy(parameters.TargetParams.at(0)), create());
        break;
    case EffectTarget::RangeFriendly: {
        const int radius = ToInteger(parameters.S());
        const Ptr<Pb::PbBuff> buff = createForRange();
        for (BattlePlayer* const friendly : player.GetRangeFriendly(radius))
            Give(player, friendly, buff);
        break;
    }
    default: break; // the other targets get nothing
    }
    return true;
}

// X chooses the player, Y his module, Z the property, and S and P form the change. A missing
// player or module throws instead of returning false.
bool EffctHandler::ModifyProperty(BattlePlayer& player, const EffectParams& parameters) {
    ModuleOf(Need(GetTargetPlayer(player, parameters.X())), parameters.Y())
        .ModifyProperty(ToInteger(parameters.Z()), {parameters.S(), parameters.P()});
    return true;
}

// Reads its numbers like ModifyProperty, but changes the hit properties of the module, the same
// kind that ModifyShell changes on a weapon.
bool EffctHandler::ModifyHitProperty(BattlePlayer& player, const EffectParams& parameters) {
    ModuleOf(Need(GetTargetPlayer(player, parameters.X())), parameters.Y())
        .ModifyHitProperty(ToInteger(parameters.Z()), {parameters.S(), parameters.P()});
    return true;
}

bool EffctHandler::ModifyDamage(BattlePlayer& player, const EffectParams& parameters) {
    // The damage of an ammunition bay explosion isn't altered.
    if (HasExploded(player)) return false;
    Pb::DamagePacket& result = Need(GetDamageResult(player));
    const auto damage = static_cast<float>(result.damage());
    const ModifyValue change(parameters.X(), parameters.Y());
    // The floor of 0 keeps a strong reduction from turning the damage negative.
    result.set_damage(std::max(0, ToInteger(change.GetModifyValue(damage, damage))));
    return true;
}

bool EffctHandler::ModifyMaxDamage(BattlePlayer& player, const EffectParams& parameters) {
    const std::int32_t less = ToInteger(parameters.X());
    // The reduction must leave at least one point of damage: an X of 100 turns 250 into 150, but
    // does nothing to a hit of 100.
    if (HasExploded(player) || less >= player.UnderDamage->damage()) return false;
    player.UnderDamage->set_damage(player.UnderDamage->damage() - less);
    return true;
}

bool EffctHandler::ModifyHealth(BattlePlayer& player, const EffectParams& parameters) {
    player.Tank->ModifyHealth({parameters.X(), parameters.Y()}, Now());
    return true;
}

// The same change goes to the durability first and then to the present health.
bool EffctHandler::ModifyMaxHealth(BattlePlayer& player, const EffectParams& parameters) {
    const ModifyValue change(parameters.X(), parameters.Y());
    BaseObject& tank = *player.Tank;
    tank.ModifyProperty(TankPropertyId::Durability, change);
    tank.ModifyHealth(change, Now());
    return true;
}

bool EffctHandler::ModifyModuleHealth(BattlePlayer& player, const EffectParams& parameters) {
    for (BaseObject* const module : ModulesOf(player, parameters.X()))
        Need(module).ModifyHealth({parameters.Y(), parameters.Z()}, Now());
    return true;
}

// Like ModifyMaxHealth for a module, with X as its type; the suspension type changes both sides.
bool EffctHandler::ModifyModuleMaxHealth(BattlePlayer& player, const EffectParams& parameters) {
    const ModifyValue change(parameters.Y(), parameters.Z());
    for (BaseObject* const module : ModulesOf(player, parameters.X())) {
        Need(module).ModifyProperty(TankPropertyId::Durability, change);
        module->ModifyHealth(change, Now());
    }
    return true;
}

bool EffctHandler::ModifyFireEffect(BattlePlayer& player, const EffectParams& parameters) {
    const Ptr<Buff> fire = player.GetBuff(BuffId::DebuffFire);
    // Works only for the attacked player, and only while he has a fire buff that carries its
    // second number.
    if (!IsHandlingAtkee(player) || !fire || !fire->HasData(1)) return false;
    // X and Y are shares on top of the normal value. With a fire damage of 40 an X of 0.25 gives
    // 50.
    const auto damage = static_cast<float>(
        ToInteger(player.Tank->GetProperty(TankPropertyId::FireDamage) * (parameters.X() + 1)));
    const int time = ToInteger(player.Tank->GetProperty(TankPropertyId::FireTime)) * 1000;
    fire->SetData(0, damage);
    // The time runs anew from now, not from the start of the fire. A fire time of 10 seconds and a
    // Y of -0.5 let it burn for 5000 ms more.
    fire->SetExpiredAt(Now() + ToInteger((parameters.Y() + 1) * static_cast<float>(time)));
    for (Pb::PbBuff& buff : *player.UnderDamage->mutable_buffs()) // the clients learn it from there
        if (buff.id() == static_cast<std::int32_t>(BuffId::DebuffFire)) buff = fire->GetPbBuff();
    return true;
}

// This and the next two methods differ only in which property of the shell they look up.
bool EffctHandler::ModifyHitPentration(BattlePlayer& player, const EffectParams& parameters) {
    return ModifyShell(player, parameters, TankGunModule::GetShellPenetrationId);
}

bool EffctHandler::ModifyHitDamage(BattlePlayer& player, const EffectParams& parameters) {
    return ModifyShell(player, parameters, TankGunModule::GetShellDamageId);
}

bool EffctHandler::ModifyHitModuleDamage(BattlePlayer& player, const EffectParams& parameters) {
    return ModifyShell(player, parameters, TankGunModule::GetShellModuleDamageId);
}

// Spares players of the same alliance and reaches only modules that the report already lists.
bool EffctHandler::BreakModules(BattlePlayer& player, const EffectParams& parameters) {
    return !IsHandlingBuff(player) && IsHandlingAtker(player) && player.Alliance != player.Atkee->Alliance &&
           Break(player, parameters, false);
}

// Unlike BreakModules it doesn't ask for the alliance.
bool EffctHandler::ForceBreakModules(BattlePlayer& player, const EffectParams& parameters) {
    return !IsHandlingBuff(player) && IsHandlingAtker(player) && Break(player, parameters, true);
}

bool EffctHandler::OutFire(BattlePlayer& player, const EffectParams&) {
    BattlePlayer* const victim = player.Atkee;
    // Without a fire to remove, the report stays as it is and the effect counts as not done.
    if (!victim || !victim->RemoveBuff(BuffId::DebuffFire, Now())) return false;
    RemoveFromReport(*victim, [](BuffId id) { return id == BuffId::DebuffFire; });
    return true;
}

bool EffctHandler::StopAmmobaysBreakdown(BattlePlayer& player, const EffectParams&) {
    BattlePlayer* const victim = player.Atkee;
    if (!victim || !HasExploded(*victim)) return false;
    for (Pb::PbModuleDamage& entry : *victim->UnderDamage->mutable_module_damages()) {
        if (!BattleCalculator::IsAmmobays(entry.module())) continue;
        // Leaves the bay one point: with a health of 60 the damage becomes 59.
        entry.set_damage(ModuleOf(*victim, static_cast<float>(entry.module())).Health - 1);
        // The hit falls back to its own damage and the death loses its reason. The first bay in
        // the report settles it, and later entries aren't looked at.
        victim->UnderDamage->set_damage(victim->HitDamage);
        victim->DeadReason = Pb::Nomarl;
        return true;
    }
    return false;
}

bool EffctHandler::ViolentCollision(BattlePlayer& player, const EffectParams& parameters) {
    if (IsHandlingBuff(player)) return false;
    // X is the share for the player as victim, Y the one for him as attacker.
    const bool isAttacker = IsHandlingAtker(player);
    const BattlePlayer& victim = isAttacker ? *player.Atkee : player;
    const float share = isAttacker ? parameters.Y() : parameters.X();
    // The share is taken from HitDamage and not from the sum so far, so repeated effects add up
    // without compounding: 0.5 of 200 adds 100 each time.
    victim.UnderDamage->set_damage(victim.UnderDamage->damage() +
                                   ToInteger(share * static_cast<float>(victim.HitDamage)));
    return true;
}

bool EffctHandler::AddInvincible(BattlePlayer& player, const EffectParams& parameters) {
    // One point less than the present health, so that the tank survives with 1.
    const std::int32_t damage = player.Tank->Health - 1;
    if (parameters.TargetParams.empty()) {
        // A deadly hit has already taken all but the last point of health.
        const bool isTaken = std::exchange(player.HitKills, false);
        if (!isTaken && player.UnderDamage) player.UnderDamage->set_damage(damage);
    } else if (const Ptr<Buff> buff = player.GetBuff(static_cast<BuffId>(parameters.TargetParams[0]))) {
        // Here the damage comes from a buff that the target number names, so its damage is limited
        // instead of the report's.
        buff->Damage = damage;
    }
    return true;
}

bool EffctHandler::ModifyBuff(BattlePlayer& player, const EffectParams& parameters) {
    if (parameters.TargetParams.empty()) return false;
    // A first target number of 1 gives the buff to the player himself; any other number takes the
    // buff whose id is X.
    if (parameters.TargetParams[0] != 1) return TakeBuff(player, parameters.X());
    const Ptr<Pb::PbBuff> buff = SkillManager::CreateBuff(player.PlayerId(), parameters.Params);
    Give(player, &player, buff);
    // Tells whether a buff could be made, not whether Give passed it on.
    return buff != nullptr;
}

// Replaces the breakdown of a suspension by that of a wheel, which changes the speed limit by X
// and Y.
bool EffctHandler::SwitchWheelBreakdown(BattlePlayer& player, const EffectParams& parameters) {
    if (!IsHandlingAtkee(player)) return false;
    constexpr std::pair<BuffId, BuffId> kSides[] = {
        {BuffId::DebuffLeftSuspensionBreakdown, BuffId::DebuffLeftWheelBreakdown},
        {BuffId::DebuffRightSuspensionBreakdown, BuffId::DebuffRightWheelBreakdown}};
    // Both sides leave the report before the wheel buffs are added to it below.
    RemoveFromReport(player, [&](BuffId id) { return id == kSides[0].first || id == kSides[1].first; });
    const auto suspension = player.Tank->LeftSuspension();
    if (!suspension) return false;
    // The left suspension sets the duration for both sides.
    const float seconds = suspension->GetProperty(TankPropertyId::RepaireSpeed);
    for (const auto& [broken, lost] : kSides) {
        // Only a side that is broken gets the wheel buff in exchange.
        if (!player.GetBuff(broken)) continue;
        player.RemoveBuff(broken, Now());
        const Ptr<Pb::PbBuff> buff = SkillManager::CreateBuff(
            player.PlayerId(),
            {static_cast<float>(lost), seconds, 0, static_cast<float>(ComponentType::General),
             static_cast<float>(TankPropertyId::SpeedLimit), parameters.X(), parameters.Y()});
        // The buff goes to the player and into the report, so that both agree.
        player.AddBuff(*buff);
        *player.UnderDamage->add_buffs() = *buff;
    }
    return true;
}

std::unordered_map<EffectType, OnEffectHandler> EffctHandler::Operations() {
    using Operation = bool (EffctHandler::*)(BattlePlayer&, const EffectParams&);
    constexpr std::pair<EffectType, Operation> kOwn[] = {
        {EffectType::ReserveHealth, &EffctHandler::ReserveHealth},
        {EffectType::RepairModules, &EffctHandler::RepairModules},
        {EffectType::AddBuff, &EffctHandler::AddBuff},
        {EffectType::ModifyProperty, &EffctHandler::ModifyProperty},
        {EffectType::ModifyDamage, &EffctHandler::ModifyDamage},
        {EffectType::ModifyHealth, &EffctHandler::ModifyHealth},
        {EffectType::ModifyModuleHealth, &EffctHandler::ModifyModuleHealth},
        {EffectType::ModifyHitProperty, &EffctHandler::ModifyHitProperty},
        {EffectType::ModifyFireEffect, &EffctHandler::ModifyFireEffect},
        {EffectType::ModifyHitPentration, &EffctHandler::ModifyHitPentration},
        {EffectType::ModifyHitDamage, &EffctHandler::ModifyHitDamage},
        {EffectType::ModifyHitModuleDamage, &EffctHandler::ModifyHitModuleDamage},
        {EffectType::ModifyModuleMaxHealth, &EffctHandler::ModifyModuleMaxHealth},
        {EffectType::ModifyMaxHealth, &EffctHandler::ModifyMaxHealth},
        {EffectType::ModifyMaxDamage, &EffctHandler::ModifyMaxDamage},
        {EffectType::BreakModules, &EffctHandler::BreakModules},
        {EffectType::OutFire, &EffctHandler::OutFire},
        {EffectType::StopAmmobaysBreakdown, &EffctHandler::StopAmmobaysBreakdown},
        {EffectType::ViolentCollision, &EffctHandler::ViolentCollision},
        {EffectType::SummonNpc, &EffctHandler::SummonNpc},
        {EffectType::AddInvincible, &EffctHandler::AddInvincible},
        {EffectType::ForceBreakModules, &EffctHandler::ForceBreakModules},
        {EffectType::ModifyBuff, &EffctHandler::ModifyBuff},
        {EffectType::SwitchWheelBreakdown, &EffctHandler::SwitchWheelBreakdown},
    };
    // The entries of the base class come first; an own entry for the same type would replace one
    // of them.
    auto operations = CliEffctHandler::Operations();
    for (const auto& [type, operation] : kOwn)
        operations[type] = [this, operation](BattlePlayer& player, const EffectParams& parameters) {
            // The method pointer was captured by value, so the call doesn't depend on the local
            // table.
            return (this->*operation)(player, parameters);
        };
    return operations;
}

} // namespace Corvane::Ironvale::Common
