/*
 * Decides whether an effect may act, with one check for each condition type. Checks() puts them in
 * a map from type to function, and the caller hands in the player and the condition's numbers. The
 * small helpers below build on each other: IsHit first makes sure that there is a report, then
 * rules out ramming, and IsHitting and IsBeingHit add the player's side. So the links between
 * attacker and victim, and the packets on the victim, have to be set before a check about a hit is
 * asked.
 */
#include "rules/skills/EffectConditionHandler.h"

#include <algorithm>

#include "data/records/ErrorCode.h"
#include "rules/BattlePlayer.h"
#include "rules/buffs/Buff.h"
#include "rules/hits/CollisionManager.h"
#include "rules/packets/PbVector3.h"

namespace Corvane::Ironvale::Common {

namespace {

// Dereferences the report untested, so ask IsHandlingBuff first, as IsHit and CheckCondition_11
// do.
bool IsRamming(const BattlePlayer& player) {
    return CollisionManager::IsCollisionPkg(*HitSides::GetUnderAttack(player));
}

// Whether it is a hit with a weapon, not by ramming.
bool IsHit(const BattlePlayer& player) { return !HitSides::IsHandlingBuff(player) && !IsRamming(player); }

bool IsHitting(const BattlePlayer& player) { return IsHit(player) && HitSides::IsHandlingAtker(player); }

bool IsBeingHit(const BattlePlayer& player) { return IsHit(player) && HitSides::IsHandlingAtkee(player); }

// Type 0 is settled before the shooter is looked at, so it matches even without a shooter or
// weapon. Any other type needs both, and is compared with the shell in use at the time of the
// check.
bool IsShell(const BattlePlayer* shooter, std::int32_t type) {
    if (type == 0) return true;
    const Ptr<TankGunModule> weapon = shooter ? shooter->GetWeapon() : nullptr;
    return weapon && static_cast<std::int32_t>(weapon->UsingShellType) == type;
}

// A victim without a damage packet counts as not penetrated.
bool IsPenetrated(const BattlePlayer& victim) {
    return victim.UnderDamage && victim.UnderDamage->breakdown_type() == Pb::Breakdwon;
}

// Takes a pointer, so that CheckCondition_13 can run it over a list or on a missing target: no
// player or no tank is not destroyed.
bool IsDestroyed(const BattlePlayer* player) { return player && player->Tank && player->Tank->Destroyed; }

const Pb::PbGameObject* ObjectOf(const BattlePlayer* player) {
    return player && player->Tank ? player->Tank->Object().Get() : nullptr;
}

} // namespace

bool EffectConditionHandler::CheckCondition_1(BattlePlayer& player, const EffectCondition& condition) {
    const BattlePlayer* const target = GetTargetPlayer(player, condition.X());
    return target && target->BuffExist(static_cast<BuffId>(condition.Y()));
}

bool EffectConditionHandler::CheckCondition_2(BattlePlayer& player, const EffectCondition& condition) {
    const BattlePlayer* const target = GetTargetPlayer(player, condition.X());
    if (target && !target->GetBreakdownDebufs().empty()) return true;
    // The code tells the two failures apart: nothing broken on the target, or no target at all.
    ErrCode = target ? ErrorCode::ErrNotBreakdown : ErrorCode::ErrSkillNotMeetCond;
    return false;
}

bool EffectConditionHandler::CheckCondition_3(BattlePlayer& player, const EffectCondition& condition) {
    const BattlePlayer* const target = GetTargetPlayer(player, condition.X());
    // These failures leave ErrCode as it was; only too much health sets it.
    if (!target || !target->Tank || !target->UnderDamage || target->Tank->Destroyed) return false;
    // The damage of the hit is taken off first. With health 500 of 1000, damage 200 and Y 40, 0.3
    // is below 0.4 and the condition holds; with Y 30 the shares are equal and it doesn't. Both
    // numbers become floats because whole numbers would divide to 0.
    const auto left = static_cast<float>(target->Tank->Health - target->UnderDamage->damage());
    const auto most = static_cast<float>(target->Tank->MaxHealth());
    if (left / most < static_cast<float>(condition.Y()) / 100) return true;
    ErrCode = ErrorCode::ErrHealthIsHigh;
    return false;
}

bool EffectConditionHandler::CheckCondition_4(BattlePlayer& player, const EffectCondition& condition) {
    if (!IsHitting(player) || !IsShell(&player, condition.X())) return false;
    const Pb::UnderAttackPacket& report = *GetUnderAttack(player);
    // has_attack_info is needed because a missing distance reads as 0 and would pass for a direct
    // hit.
    return condition.Y() == 0 || (report.has_attack_info() && report.attack_info().distance() == 0);
}

bool EffectConditionHandler::CheckCondition_5(BattlePlayer& player, const EffectCondition& condition) {
    if (!IsBeingHit(player) || !IsShell(player.Atker, condition.X())) return false;
    if (condition.Y() == 0) return true;
    // The positions matter only for a limit other than 0, so a missing object doesn't fail the
    // check without one. A distance equal to Y still holds.
    const Pb::PbGameObject* const attacker = ObjectOf(player.Atker);
    const Pb::PbGameObject* const victim = ObjectOf(&player);
    return attacker && victim &&
           PbVector3::Distance(attacker->location().location(), victim->location().location()) <=
               condition.Y();
}

bool EffectConditionHandler::CheckCondition_6(BattlePlayer& player, const EffectCondition& condition) {
    // Atkee needs no test of its own: IsHitting has found the report, which hangs on him.
    return IsHitting(player) && IsShell(&player, condition.X()) && IsPenetrated(*player.Atkee);
}

bool EffectConditionHandler::CheckCondition_7(BattlePlayer& player, const EffectCondition& condition) {
    return IsBeingHit(player) && IsShell(player.GetEnemy(), condition.X()) && IsPenetrated(player);
}

bool EffectConditionHandler::CheckCondition_8(BattlePlayer& player, const EffectCondition& condition) {
    if (!IsBeingHit(player) || !player.Tank) return false;
    const std::int32_t period = condition.X();
    const std::int32_t count = player.Tank->UnderHitTimes;
    // With X 3 this holds at counts 0, 3 and 6. X 0 holds at count 0 alone and is split off
    // because a remainder by zero is undefined.
    return period == -1 || (period == 0 ? count == 0 : count % period == 0);
}

bool EffectConditionHandler::CheckCondition_9(BattlePlayer&, const EffectCondition&) { return true; }

bool EffectConditionHandler::CheckCondition_10(BattlePlayer& player, const EffectCondition& condition) {
    if (!player.Tank) return false;
    // In a hit only the victim can meet this. Damage equal to the health is enough: 300 against
    // 300 holds.
    if (!IsHandlingBuff(player))
        return IsHandlingAtkee(player) && player.UnderDamage &&
               player.UnderDamage->damage() >= player.Tank->Health;
    if (condition.TargetParams.empty()) return false;
    // Without a hit, the first target parameter names the buff whose damage is compared.
    const Ptr<Buff> buff = player.GetBuff(static_cast<BuffId>(condition.TargetParams[0]));
    return buff && buff->Damage >= player.Tank->Health;
}

bool EffectConditionHandler::CheckCondition_11(BattlePlayer& player, const EffectCondition&) {
    // Holds for the attacker as well as the victim, since no side is asked for.
    return !IsHandlingBuff(player) && IsRamming(player);
}

bool EffectConditionHandler::CheckCondition_12(BattlePlayer& player, const EffectCondition& condition) {
    const BattlePlayer* const target = GetTargetPlayer(player, condition.X());
    if (IsHandlingBuff(player) || !target || !target->UnderDamage) return false;
    // Even with Y 0 there has to be at least one damaged module; an empty list fails.
    return std::ranges::any_of(target->UnderDamage->module_damages(), [&](const Pb::PbModuleDamage& entry) {
        return condition.Y() == 0 || entry.module() == condition.Y();
    });
}

bool EffectConditionHandler::CheckCondition_13(BattlePlayer& player, const EffectCondition& condition) {
    // 3 and 4 are handled here because GetTargetPlayer knows only 1 and 2 and would give none.
    switch (condition.X()) {
    case 3: return std::ranges::any_of(player.GetFriendlyTroops(), IsDestroyed);
    case 4: return std::ranges::any_of(player.GetEnemys(), IsDestroyed);
    default: return IsDestroyed(GetTargetPlayer(player, condition.X()));
    }
}

bool EffectConditionHandler::CheckCondition_14(BattlePlayer&, const EffectCondition&) { return false; }

bool EffectConditionHandler::CheckCondition_15(BattlePlayer& player, const EffectCondition& condition) {
    if (!IsBeingHit(player)) return false;
    const std::int32_t component = player.UnderAttack->attack_info().component(); // 0 without attack info
    // Component 0 is ruled out first, or X 0 would also accept a hit without attack info.
    return component != 0 && (condition.X() == 0 || condition.X() == component);
}

bool EffectConditionHandler::CheckCondition_16(BattlePlayer& player, const EffectCondition& condition) {
    // Every X but 1 means the other one here, while GetTargetPlayer takes only 2 for him.
    const BattlePlayer* const target = condition.X() == 1 ? &player : player.GetEnemy();
    return target && target->IsSpoted == (condition.Y() != 0);
}

std::unordered_map<EffectConditionType, OnEffectConditionHandler> EffectConditionHandler::Checks() {
    using Handler = EffectConditionHandler;
    // A call through the member pointer still reaches the override of a derived class. The inner
    // lambda copies the pointer, as bind's parameter is gone once it returns.
    const auto bind = [this](bool (Handler::*check)(BattlePlayer&, const EffectCondition&)) {
        return [this, check](BattlePlayer& player, const EffectCondition& condition) {
            return (this->*check)(player, condition);
        };
    };
    return {
        {EffectConditionType::Condition_1, bind(&Handler::CheckCondition_1)},
        {EffectConditionType::Condition_2, bind(&Handler::CheckCondition_2)},
        {EffectConditionType::Condition_3, bind(&Handler::CheckCondition_3)},
        {EffectConditionType::Condition_4, bind(&Handler::CheckCondition_4)},
        {EffectConditionType::Condition_5, bind(&Handler::CheckCondition_5)},
        {EffectConditionType::Condition_6, bind(&Handler::CheckCondition_6)},
        {EffectConditionType::Condition_7, bind(&Handler::CheckCondition_7)},
        {EffectConditionType::Condition_8, bind(&Handler::CheckCondition_8)},
        {EffectConditionType::Condition_9, bind(&Handler::CheckCondition_9)},
        {EffectConditionType::Condition_10, bind(&Handler::CheckCondition_10)},
        {EffectConditionType::Condition_11, bind(&Handler::CheckCondition_11)},
        {EffectConditionType::Condition_12, bind(&Handler::CheckCondition_12)},
        {EffectConditionType::Condition_13, bind(&Handler::CheckCondition_13)},
        {EffectConditionType::Condition_15, bind(&Handler::CheckCondition_15)},
        {EffectConditionType::Condition_16, bind(&Handler::CheckCondition_16)},
    };
}

} // namespace Corvane::Ironvale::Common
