/*
 * Carries one hit through the victim's tank and writes the outcome into UnderDamage.
 * ResetDamageTemp on the attacker and ResetDamageCache on the victim begin a hit, the Decr methods
 * take the health, and ClearDamageTemp ends it. Those methods replace the damage asked for with
 * what DecrHealth returned and put the remaining health beside it. UpdateTankByDamage works out
 * nothing and sets the values of a finished packet.
 */
#include <algorithm>

#include "foundation/timing/Date.h"
#include "rules/BattlePlayer.h"

namespace Corvane::Ironvale::Common {

Ptr<TankGunModule> BattlePlayer::GetWeapon() const {
    // The weapon's id stands in the victim's report, so ResetDamageCache must have run on the
    // victim first.
    if (!Atkee || !Atkee->UnderAttack) return nullptr;
    return Tank->GetWeapon(Atkee->UnderAttack->weapon_id());
}

// Outside of a hit both are null, and so is the result. Who hits himself is his own enemy here.
BattlePlayer* BattlePlayer::GetEnemy() const { return Atker == this ? Atkee : Atker; }

void BattlePlayer::ResetAtkerAtkee(BattlePlayer* attacker, BattlePlayer* victim) {
    Atker = attacker;
    Atkee = victim;
}

void BattlePlayer::ResetDamageTemp(BattlePlayer& victim) {
    ResetAtkerAtkee(this, &victim);
    Tank->ClearHitProperties();
    ++Tank->HitTimes;
}

Pb::DamagePacket& BattlePlayer::ResetDamageCache(BattlePlayer& attacker,
                                                 const Ptr<Pb::UnderAttackPacket>& report, std::int64_t now) {
    ResetAtkerAtkee(&attacker, this);
    DeadReason = Pb::Nomarl;
    Tank->ClearHitProperties();
    ++Tank->UnderHitTimes;
    UnderAttack = report;
    HitDamage = 0;
    HitKills = false;
    HitBreaks.clear();

    const bool located = report->has_attack_info();
    // The same message serves every hit, so whoever needs a result beyond the next hit must copy
    // it.
    Pb::DamagePacket& result = *UnderDamage;
    result.Clear();
    result.set_attack_player_id(report->attack_player_id());
    result.set_under_attack_player_id(report->under_attack_player_id());
    result.set_weapon_type(report->weapon_type());
    result.set_launcher_id(report->launcher_id());
    if (report->has_location()) *result.mutable_location() = report->location();
    result.set_a_type(report->a_type());
    result.set_at(now);
    result.set_health(Tank->Health);
    result.set_destroyed(Tank->Destroyed);
    result.set_anger(attacker.Anger);
    // -1 keeps a hit without attack info apart from one on armor id 0.
    result.set_hit_armor_id(located ? report->attack_info().armor_id() : -1);
    // Without attack info this reads the default, 0, and then DecrTankHealth and
    // DecrComponentHealth take nothing.
    result.set_component(report->attack_info().component());
    return result;
}

void BattlePlayer::DecrDamages() {
    // Modules go first because they append their breakdown buffs to UnderDamage, which AddBuffs
    // then reads. Death comes last, so that it also clears buffs that were just added.
    DecrModuleHealth();
    DecrTankHealth();
    AddBuffs(UnderDamage->buffs());
    if (Tank->Destroyed) Death(Date::NowTimestamp());
}

void BattlePlayer::DecrModuleHealth() {
    for (Pb::PbModuleDamage& entry : *UnderDamage->mutable_module_damages()) {
        const auto type = static_cast<ModuleType>(entry.module());
        TankModule* const module = Tank->GetModule(type, {});
        if (!module) continue;
        // Must be asked before DecrHealth changes the health: 40 damage on 30 health breaks the
        // module. One that is already broken isn't listed again.
        if (!module->Destroyed && entry.damage() >= module->Health) HitBreaks.push_back(type);
        entry.set_damage(module->DecrHealth(entry.damage(), UnderDamage->at()));
        entry.set_health(module->Health);
        // Looks at the state after the hit, so a module that was broken before gets a breakdown
        // buff, too.
        if (module->Destroyed)
            *UnderDamage->add_buffs() =
                CreateBreakdownDebuBuff(type, UnderDamage->attack_player_id(), UnderDamage->at(),
                                        module->GetProperty(TankPropertyId::RepaireSpeed));
    }
}

void BattlePlayer::DecrTankHealth() {
    if (UnderDamage->component() == 0 || UnderDamage->damage() == 0) return;
    TakeHealth(UnderDamage->damage());
}

void BattlePlayer::TakeHealth(std::int32_t damage) {
    // Judged by the health before the hit: 120 damage on 100 health kills.
    HitKills = !Tank->Destroyed && damage >= Tank->Health;
    UnderDamage->set_damage(Tank->DecrHealth(damage, UnderDamage->at()));
    UnderDamage->set_health(Tank->Health);
    UnderDamage->set_destroyed(Tank->Destroyed);
}

void BattlePlayer::DecrComponentHealth() {
    if (UnderDamage->component() == 0 || UnderDamage->damage() == 0) return;
    const auto type = static_cast<ComponentType>(UnderDamage->component());
    const Ptr<TankComponent> component = Tank->GetUnderAttackComponent(type);
    if (!component) return;
    const std::int32_t taken = component->DecrHealth(UnderDamage->damage(), UnderDamage->at());
    Pb::PbModuleDamage& entry = *UnderDamage->add_module_damages();
    // Component numbers share this field with module numbers; UpdateTankByDamage looks for a
    // component first.
    entry.set_module(UnderDamage->component());
    entry.set_damage(taken);
    entry.set_health(component->Health);
    // The tank pays what the component's DecrHealth returned, not the damage first asked for.
    TakeHealth(taken);
}

void BattlePlayer::ClearDamageTemp() {
    // UnderDamage, HitKills and HitBreaks stay readable until the next ResetDamageCache.
    HitDamage = 0;
    ResetAtkerAtkee(nullptr, nullptr);
    UnderAttack = nullptr;
}

void BattlePlayer::UpdateTankByDamage(const Pb::DamagePacket& packet) {
    Tank->SetHealth(packet.health(), packet.at());
    for (const Pb::PbModuleDamage& entry : packet.module_damages()) {
        BaseObject* part = Tank->GetUnderAttackComponent(static_cast<ComponentType>(entry.module())).Get();
        if (!part) part = Tank->GetModule(static_cast<ModuleType>(entry.module()), {});
        if (part) part->SetHealth(entry.health(), packet.at());
    }
    // Death clears buffs, so those of the packet are added only to a tank that survives.
    if (packet.destroyed())
        Death(packet.at());
    else
        AddBuffs(packet.buffs());
}

} // namespace Corvane::Ironvale::Common
