#pragma once

#include "rules/skills/CliEffctHandler.h"

namespace Corvane::Ironvale::Common {

// All effects of skills, as a battle server works them out. X, Y, Z, S and P are the first numbers of an
// effect; a "change" is the type and value of a ModifyValue; module 32 stands for both suspensions. An
// operation that misses a player, tank, module or number throws, and the skill isn't released.
class EffctHandler : public CliEffctHandler {
public:
    // The client does these by itself: they change nothing here.
    bool LaunchSmokeBomb(BattlePlayer&, const EffectParams&) override { return true; }
    bool LaunchWeapon(BattlePlayer&, const EffectParams&) override { return true; }
    bool ImmediateLoading(BattlePlayer&, const EffectParams&) override { return true; }
    bool ClientHandle(BattlePlayer&, const EffectParams&) override { return true; }
    bool Sniper(BattlePlayer&, const EffectParams&) override { return true; }
    // Switches to the weapon that the release names, with a buff for as long as that isn't the tank's own
    // one. Numbers: [not used, buff id, seconds, seconds of a period, data...], the first one alone without a
    // buff.
    bool ChangeMainWeapon(BattlePlayer& player, const EffectParams& parameters) override;

    // Raises the health to Y; with X 0, to Y as a share of the maximum.
    virtual bool ReserveHealth(BattlePlayer& player, const EffectParams& parameters);
    virtual bool RepairModules(BattlePlayer& player, const EffectParams& parameters); // ends buff X; 0: all
    // Numbers: [buff id, seconds, seconds of a period, data...]. For targets in range, the range comes before
    // the data.
    virtual bool AddBuff(BattlePlayer& player, const EffectParams& parameters);
    // Player X (1 himself, 2 the other one), module Y, property Z, change S P: for good, or for this hit.
    virtual bool ModifyProperty(BattlePlayer& player, const EffectParams& parameters);
    virtual bool ModifyHitProperty(BattlePlayer& player, const EffectParams& parameters);
    virtual bool ModifyDamage(BattlePlayer& player, const EffectParams& parameters);          // change X Y
    virtual bool ModifyMaxDamage(BattlePlayer& player, const EffectParams& parameters);       // less by X
    virtual bool ModifyHealth(BattlePlayer& player, const EffectParams& parameters);          // change X Y
    virtual bool ModifyMaxHealth(BattlePlayer& player, const EffectParams& parameters);       // change X Y
    virtual bool ModifyModuleHealth(BattlePlayer& player, const EffectParams& parameters);    // module X, Y Z
    virtual bool ModifyModuleMaxHealth(BattlePlayer& player, const EffectParams& parameters); // module X, Y Z
    virtual bool ModifyFireEffect(BattlePlayer& player,
                                  const EffectParams& parameters); // damage X, time Y more
    // Changes the attacker's shell by X Y.
    virtual bool ModifyHitPentration(BattlePlayer& player, const EffectParams& parameters);
    virtual bool ModifyHitDamage(BattlePlayer& player, const EffectParams& parameters);
    virtual bool ModifyHitModuleDamage(BattlePlayer& player, const EffectParams& parameters);
    // Damages module X, 0 for all, by Y more; a Y of 0 breaks it. BreakModules spares allies, and modules
    // that the hit didn't touch.
    virtual bool BreakModules(BattlePlayer& player, const EffectParams& parameters);
    virtual bool ForceBreakModules(BattlePlayer& player, const EffectParams& parameters);
    virtual bool OutFire(BattlePlayer& player, const EffectParams& parameters);
    virtual bool StopAmmobaysBreakdown(BattlePlayer& player, const EffectParams& parameters);
    // Shares of the damage: X of his own, Y of the victim's.
    virtual bool ViolentCollision(BattlePlayer& player, const EffectParams& parameters);
    virtual bool SummonNpc(BattlePlayer&, const EffectParams&) { return true; }
    // Whatever would kill him leaves him one point of health.
    virtual bool AddInvincible(BattlePlayer& player, const EffectParams& parameters);
    // The release says 1 to add the buff, anything else to remove it.
    virtual bool ModifyBuff(BattlePlayer& player, const EffectParams& parameters);
    // Broken suspensions become lost wheels, which change the speed by X Y.
    virtual bool SwitchWheelBreakdown(BattlePlayer& player, const EffectParams& parameters);

    std::unordered_map<EffectType, OnEffectHandler> Operations() override;
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::EffctHandler;
