/*
 * Names the choices that make up a skill and its effects. EffectPrototype brings the effect enums
 * together: its Type picks the handler, its Conditions are checked and its EffectPos gives the
 * moment. Members of EffectType and EffectConditionType are tied to methods by name, so renaming
 * one means renaming its method as well.
 */
#pragma once

#include <cstdint>

namespace Corvane::Ironvale::Common {

// What an effect does. The handler of an effect is the method that has its member's name.
enum class EffectType : std::int32_t {
    ReserveHealth = 1,
    RepairModules = 2,
    AddBuff = 3,
    ModifyProperty = 4,
    ModifyDamage = 5,
    ModifyHealth = 6,
    ModifyModuleHealth = 7,
    ModifyHitProperty = 8,
    ModifyFireEffect = 9,
    ModifyHitPentration = 10,
    ModifyHitDamage = 11,
    ModifyHitModuleDamage = 12,
    ModifyModuleMaxHealth = 13,
    ModifyMaxHealth = 14,
    ModifyMaxDamage = 15,
    BreakModules = 16,
    OutFire = 17,
    StopAmmobaysBreakdown = 18,
    ViolentCollision = 19,
    SummonNpc = 20,
    AddInvincible = 21,
    ForceBreakModules = 22,
    ModifyBuff = 23,
    SwitchWheelBreakdown = 24,
    // The numbering jumps from 24 to 100 here, so a number between the two is no member.
    LaunchWeapon = 100,
    LaunchSmokeBomb = 101,
    ImmediateLoading = 102,
    ClientHandle = 103,
    Sniper = 104,
    ChangeMainWeapon = 105,
};

// The check of a condition is the method "Check" and its member's name.
enum class EffectConditionType : std::int32_t {
    Min = 0,
    Condition_1 = 1,
    Condition_2 = 2,
    Condition_3 = 3,
    Condition_4 = 4,
    Condition_5 = 5,
    Condition_6 = 6,
    Condition_7 = 7,
    Condition_8 = 8,
    Condition_9 = 9,
    Condition_10 = 10,
    Condition_11 = 11,
    Condition_12 = 12,
    Condition_13 = 13,
    Condition_15 = 15,
    Condition_16 = 16,
    // One past the last condition. As 14 has no member, lying between Min and Max doesn't prove
    // that a number is a condition.
    Max = 17,
};

// The moment of a battle at which effects and buffs act.
enum class EffectPos : std::int32_t {
    None = 0,
    OnClick = 1,
    BattleBegin = 2,
    BattleEnd = 3,
    BefCalcDamage = 4,
    AftCalcDamage = 5,
    OnDecrHealth = 6,
    OnDstroyed = 7,
    OnLightHide = 8,
    OnFire = 9,
    OnMainWeaponLoading = 10,
    OnTeamKill = 11,
    OnTeamDeath = 12,
    OnRebirth = 13,
    // One past OnRebirth: it equals the count of the moments before it, None included.
    MaxEffpos = 14,
};

// Has no member for 0, which is what EffectParams::BuffTarget holds until it is set.
enum class EffectTarget : std::int32_t {
    Self = 1,
    Enemy = 2,
    FriendlyTroop = 3,
    EnemyTroop = 4,
    VisibleEnemy = 5,
    InvisibleEnemy = 6,
    All = 7,
    RangeEnemy = 8,
    LockEnemy = 9,
    RangeFriendly = 10,
};

// An unset Type is 0 and so neither of these; GetSkillColor gives White for it.
enum class SkillType : std::int32_t { Active = 2, Passivity = 3 };

enum class SkillReleaseType : std::int32_t { None = 0, ClickRelease = 1, DragRelease = 2 };

enum class SkillColor : std::int32_t { White = 1, Blue = 2, Yellow = 3 };

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::EffectConditionType;
using Corvane::Ironvale::Common::EffectPos;
using Corvane::Ironvale::Common::EffectTarget;
using Corvane::Ironvale::Common::EffectType;
using Corvane::Ironvale::Common::SkillColor;
using Corvane::Ironvale::Common::SkillReleaseType;
using Corvane::Ironvale::Common::SkillType;
