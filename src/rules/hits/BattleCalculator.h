#pragma once

#include <unordered_map>
#include <vector>

#include "rules/BattlePlayer.h"

namespace Corvane::Ironvale::Common {

// What one hit does. The state of a hit is kept by its two players, so hits are worked out one after another.
// The side that decides hits calls Init first; without it only the plain defaults hold. Ramming, fire, stun
// and anger stand in HitConsequences.cpp.
class BattleCalculator {
public:
    struct GunJumpbombParams {
        std::int32_t MinIncidenceAngle = 0;
        std::int32_t JumpbombRate = 0;    // percent
        float NoJumpbombCaliberRatio = 0; // ricochets start at armour of this share of the penetration
    };
    struct ComponentDamageParams {
        ComponentType Component{};
        std::vector<float> DamamageFactors; // by BreakdownType
    };
    struct DamageParams {
        std::unordered_map<ComponentType, ComponentDamageParams> DamamageFactorsByComp;
    };
    struct CollisionDamageParams {
        float RelativeVelocity = 0; // slower ones do no harm
        float Constant = 0;         // the damage is divided by it; 0 for no damage
    };
    using Report = Pb::UnderAttackPacket;

    static BattleCalculator& Get();
    // Reads the server's options. Throws std::runtime_error for a broken one.
    void Init();

    // Works out a reported hit and applies it. The answer is the victim's own message, good until his next
    // hit; none when nothing came of it. "changed" collects whom skills changed. Ramming needs the attacker's
    // report of the same collision too.
    Ptr<Pb::DamagePacket> CalculateTankDamage(const Ptr<Report>& report, BattlePlayer& attacker,
                                              BattlePlayer& victim, Pb::PbPlayerChangedList& changed,
                                              const Report* other = nullptr);
    // The share of a blast that is left at a distance.
    float GetRangeFactor(float distance, float explosionRadius) const;

    // --- steps; they read the report that the victim keeps and write his result

    static bool IsVaildAttack(const Report& report, const BattlePlayer& attacker, const BattlePlayer& victim);
    void CalculateDamageByShell(BattlePlayer& attacker, BattlePlayer& victim);
    void CalculateShellDamage(BattlePlayer& attacker, BattlePlayer& victim);
    void CalcShellComponentDamage(BattlePlayer& attacker, BattlePlayer& victim);
    void CalcShellModuleDamage(BattlePlayer& attacker, BattlePlayer& victim);
    void CalculateRangeDamage(BattlePlayer& attacker, BattlePlayer& victim);
    void CalcComponentRangeDamage(BattlePlayer& attacker, BattlePlayer& victim);
    void CalcModuleRangeDamage(BattlePlayer& attacker, BattlePlayer& victim);
    void CalculateHESHDamage(BattlePlayer& attacker, BattlePlayer& victim);
    void CalcComponentHESHDamage(BattlePlayer& attacker, BattlePlayer& victim);
    void CalcModuleHESHDamage(BattlePlayer& attacker, BattlePlayer& victim, double penetrated);
    void CalculateCollisionDamage(BattlePlayer& attacker, BattlePlayer& victim, const Report* other);
    void CalculateTankFire(BattlePlayer& attacker, BattlePlayer& victim, std::int64_t now);
    void CalculateTankStunGrenades(BattlePlayer& attacker, BattlePlayer& victim, std::int64_t now);
    void CalculateAnger(BattlePlayer& attacker, BattlePlayer& victim);
    Pb::BreakdownType CalcPentration(const TankComponent& component, float defence, const TankGunModule& gun,
                                     ArmorDirection direction, float incidenceAngle) const;
    static Pb::BreakdownType CalcRangePentration(const TankComponent& component, float defence,
                                                 const TankGunModule& gun, ArmorDirection direction,
                                                 float rangeFactor);
    float GetDamageParam(ShellType shell, ComponentType component, Pb::BreakdownType breakdown) const;
    const GunJumpbombParams* GetJumpbombParam(ShellType shell) const; // none: this shell never ricochets
    static void SetHitDamage(BattlePlayer& victim, std::int32_t damage);
    static bool IsAmmobays(std::int32_t module); // a ModuleType: ammunition, which takes the tank with it

private:
    void ReadOptions();

    // What a step on hull or turret needs. No gun when the shooter has none or the hit met neither part.
    struct ComponentHit {
        Ptr<TankGunModule> gun;
        Ptr<TankComponent> component;
        float defence = 0;
        ArmorDirection direction{};
    };
    // Logs a missing attack info.
    static bool HasAttackInfo(const BattlePlayer& attacker, const BattlePlayer& victim);
    static ComponentHit FindHit(const BattlePlayer& attacker, const BattlePlayer& victim);
    double TeamFactor(const BattlePlayer& attacker, const BattlePlayer& victim) const;
    void DamageModules(BattlePlayer& attacker, BattlePlayer& victim, double factor, bool suspensionsOnly);

    std::unordered_map<ShellType, GunJumpbombParams> _jumpbombParams;
    std::unordered_map<ShellType, DamageParams> _damageParamsByType;
    CollisionDamageParams _collisionDamage;
    CollisionDamageParams _collisionSuspensionDamage;
    float _temmateDamageFactor = 0.1f; // between allies
    float _minRangeFactor = 0.1f;
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::BattleCalculator;
