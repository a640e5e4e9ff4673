/*
 * Works out what an enemy is worth in each kind of battle, for AITankGetTarget to compare. Most
 * variants start from the weighted sum of damage, distance and health, then add to it or multiply
 * it. The factors are read anew at each call. The variant for pairs also replaces the damage
 * callback, as it books hits in a second list once the partner has fallen.
 */
#include "ai/targets/TargetChoosers.h"

#include <algorithm>
#include <array>

#include "ai/Circles.h"
#include "battle/objects/GameBuilder.h"
#include "battle/session/BattleManager.h"

using Engine::Ref;

namespace Tank::AI::Actions {

float AITankSurviveGetTarget::CaculateHatredValue(const GameBaseObject& enemy) {
    return Enmity(enemy) +
           Weigh(hatredList, enemy, damageFactor.Get(), distanceFactor.Get(), bloodFactor.Get());
}

// --- hunt

float AIIronvaleGetTarget::CaculateHatredValue(const GameBaseObject& enemy) {
    return Weigh(hatredList, enemy, damageFactor.Get(), distanceFactor.Get(), bloodFactor.Get()) +
           typeFactor.Get() * CaculateByType(tank()->Player()->Type(), enemy.Player()->Type());
}

float AIIronvaleGetTarget::CaculateByType(TankType own, TankType enemy) {
    struct Row {
        TankType own;
        float mainTank, infantryTank, tankDestroyer, missileTruck;
    };
    static constexpr std::array kRows{
        Row{TankType::MainTank, 0.9f, 1.1f, 1, 1.2f},
        Row{TankType::InfantryTank, 0.9f, 1.1f, 1.1f, 1.2f},
        Row{TankType::TankDestroyer, 0.9f, 1, 1, 1.1f},
        Row{TankType::MissileTruck, 1.1f, 0.9f, 1, 1.1f},
    };
    const auto row = std::ranges::find(kRows, own, &Row::own);
    // A type without a row, such as a boss, adds nothing.
    if (row == kRows.end()) return 0;
    switch (enemy) {
    case TankType::MainTank: return row->mainTank;
    case TankType::InfantryTank: return row->infantryTank;
    case TankType::TankDestroyer: return row->tankDestroyer;
    case TankType::MissileTruck: return row->missileTruck;
    default: return 0;
    }
}

// --- bases

float AITankBaseGetTarget::CaculateHatredValue(const GameBaseObject& enemy) {
    // Fallen attackers keep their entry, so they are counted too until the list is cleared.
    normalPlayerFactor.Set(static_cast<float>(hatredList.size()));
    return (IsAtStake(enemy) ? extraHate.Get() : 0) +
           Weigh(hatredList, enemy, damageFactor.Get(), distanceFactor.Get(), bloodFactor.Get());
}

bool AITankBaseGetTarget::IsAtStake(const GameBaseObject& enemy) const {
    const Ref<GameTank> own = tank();
    const auto ours = BattleManager::Instance->GetGameBuilderByAllience(own->Alliance());
    const auto theirs = BattleManager::Instance->GetGameEnemyBuilderByAllience(own->Alliance());
    if (!ours || !theirs) return false;
    const bool isOursEntered = !ours->CirclePlayers().empty();
    const bool isTheirsEntered = !theirs->CirclePlayers().empty();
    if (!isOursEntered && !isTheirsEntered) return false;
    const View view(*own);
    // With both circles entered, the nearer base decides, and a tie means attack: with ours 120
    // away and theirs 80, the extra hate goes to their builder. Otherwise it goes to the enemies
    // in our circle.
    const bool attacks =
        isTheirsEntered && (!isOursEntered || view.DistanceTo(*ours) >= view.DistanceTo(*theirs));
    return attacks ? enemy.IsBuilder() : std::ranges::count(ours->CirclePlayers(), enemy.PlayerId()) > 0;
}

// --- circles

float AITankCaptureGetTarget::CaculateHatredValue(const GameBaseObject& enemy) {
    const float value = Weigh(hatredList, enemy, damageFactor.Get(), distanceFactor.Get(), bloodFactor.Get());
    const auto circle = Circles::OpenAt(enemy);
    if (!circle) return value;
    // A tank outside the circles has no circle to match, so the other factor applies.
    return value * (circle == Circles::OpenAt(*tank()) ? SameCirecleFactor : OtherCircleFactor).Get();
}

// --- bosses

float AITankBossTeammateGetTarget::CaculateHatredValue(const GameBaseObject& enemy) {
    if (enemy.Player()->Type() != TankType::Boss) return AITankGetTarget::CaculateHatredValue(enemy);
    // Below a fifth of its health a boss gets a value far beyond the lead of 200 that wins without
    // luck. Before that it is worth 0, whatever damage it did.
    return HealthShare(enemy) < 0.2f ? 1'000'000 : 0;
}

// --- pairs

void AITankCompainSurviveGetTarget::AddDamageCallback(const Pb::DamagePacket& hit) {
    const Ref<GameBaseObject> attacker = BattleManager::Instance->GetTank(hit.attack_player_id());
    const View::Objects allies = View(*tank()).Allies();
    // Only the first ally counts as the partner, and a tank without allies is treated as if the
    // partner lived. This is looked up only when the tank is hit, so the choice of list changes
    // with a hit.
    enemyisalive = allies.empty() || !allies.front()->IsDestroyed();
    if (enemyisalive) {
        // Emptied at each hit while the partner lives, so that the list begins with the first hit
        // after the fall.
        newhatredList.clear();
        BeingAttack.Set(false);
    } else {
        Book(newhatredList, attacker, hit.damage());
    }
    Book(hatredList, attacker, hit.damage());
}

float AITankCompainSurviveGetTarget::CaculateHatredValue(const GameBaseObject& enemy) {
    const Hatred& list = enemyisalive ? hatredList : newhatredList;
    // Far below the -1000 at which the comparison starts, so from there such an enemy is refused.
    if (!enemyisalive && !Find(list, enemy)) return -9999;
    return Enmity(enemy) + Weigh(list, enemy, damageFactor.Get(), distanceFactor.Get(), bloodFactor.Get());
}

} // namespace Tank::AI::Actions
