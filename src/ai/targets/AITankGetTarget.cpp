/*
 * Chooses the enemy that the tank fires at and keeps that choice up to date. Damage callbacks add
 * up hatred for each attacker, and each update compares the enemies in sight with the present
 * target by CaculateHatredValue, which subclasses override. ForcedGetTarget takes an enemy without
 * asking for that value. When the target dies, the notification handler drops it and forces a new
 * choice at once.
 */
#include "ai/targets/AITankGetTarget.h"

#include <algorithm>

#include "battle/session/BattleManager.h"
#include "engine/core/EngineLog.h"
#include "engine/core/RandomSource.h"
#include "engine/scene/World.h"
#include "session/player/PlayerData.h"

using Engine::Ref;
using Engine::TreeResult;

namespace Tank::AI::Actions {

void AITankGetTarget::OnLoad() {
    defenceDistance.Set(999);
    forcedGetTargetTime.Set(1);
    _timer = tank()->GetWorld().Time();
    // Stays registered until OnTreeDestroyed, not just until OnEnd, so deaths are noted even while
    // the task is not running.
    NotificationCenter::DefaultCenter().AddObserver(this, "DeadTank", &AITankGetTarget::Dead);
}

void AITankGetTarget::OnStart() {
    // The callback holds this, so its number is kept for OnEnd to remove it.
    damageCallback =
        tank()->AddTakeDamageCallback([this](const Pb::DamagePacket& hit) { AddDamageCallback(hit); });
}

void AITankGetTarget::OnEnd() {
    if (const auto own = tank()) own->RemoveTakeDamageCallback(damageCallback);
}

// --- who hurt it

void AITankGetTarget::AddDamageCallback(const Pb::DamagePacket& hit) {
    Book(hatredList, BattleManager::Instance->GetTankOrSummonNPC(hit.attack_player_id()), hit.damage());
}

void AITankGetTarget::Book(Hatred& list, const Ref<GameBaseObject>& attacker, std::int32_t damage) const {
    // Hits from the tank's own side, and from attackers that were not found, leave no hatred.
    if (!attacker || attacker->Alliance() == tank()->Alliance()) return;
    const auto known = std::ranges::find(list, attacker, &Hatred::value_type::first);
    if (known == list.end())
        list.emplace_back(attacker, damage);
    else
        known->second += damage;
    // The sort is stable, so attackers with equal damage keep their order.
    std::ranges::stable_sort(list, std::greater(), &Hatred::value_type::second);
}

const std::int32_t* AITankGetTarget::Find(const Hatred& list, const GameBaseObject& enemy) {
    const auto known =
        std::ranges::find_if(list, [&](const auto& each) { return each.first.Get() == &enemy; });
    return known == list.end() ? nullptr : &known->second;
}

void AITankGetTarget::Dead(NotificationArgs& args) {
    const Ref<Engine::Object> object = args.at(0).Or(Ref<Engine::Object>());
    if (!object || !tank()) return;
    for (auto& [enemy, hatred] : hatredList)
        if (enemy && enemy->GetObject() == object) hatred = 0;
    if (target.Get() != object) return;
    // Cleared before the new choice, as ForcedGetTarget leaves the old target in place when it
    // finds no living enemy.
    target.Set(nullptr);
    hasTarget.Set(false);
    ForcedGetTarget();
}

// --- the choice

TreeResult AITankGetTarget::OnUpdate() {
    const Ref<GameTank> own = tank();
    const double now = own->GetWorld().Time();
    // Once the tank is whole again, earlier hits no longer count.
    if (own->Durability() == own->MaxDurability() && !hatredList.empty()) {
        hatredList.clear();
        Engine::EngineLog::Error("清除仇恨!!!!!!!!!!!!!!");
    }
    hasTarget.Set(GetHatredListTarget());
    if (!hasTarget.Get() && now - _timer > forcedGetTargetTime.Get())
        hasTarget.Set(ForcedGetTarget());
    else
        _timer = now;
    return TreeResult::Running;
}

bool AITankGetTarget::GetHatredListTarget() {
    const Ref<GameTank> own = tank();
    const View view(*own);
    if (own->IsDestroyed()) hatredList.clear();
    // The start when the held target is not in the hatred list. An enemy worth -800 or more then
    // wins without luck, as it is at least 200 higher.
    float current = -1000;
    const Ref<GameBaseObject> held = BattleObjectOf(target.Get());
    // A tank that aims with its hull keeps its target: it takes seconds to turn to another one.
    if (view.AimsWithHull() && held && !held->IsDestroyed() && view.Sees(*held) && view.HasClearShot(*held))
        return true;
    if (held && Find(hatredList, *held)) current = CaculateHatredValue(*held);
    for (const Ref<GameBaseObject>& enemy : view.Enemies()) {
        if (enemy->IsDestroyed() || !view.Sees(*enemy)) continue;
        const float value = CaculateHatredValue(*enemy);
        if (!CompareHatred(value, current)) continue;
        // Each winner sets the mark for the enemies after it, so the last winner stays the target.
        current = value;
        Choose(*enemy);
    }
    // When nobody won, the target held before still counts, in sight or not, as long as it is not
    // destroyed.
    const Ref<GameBaseObject> chosen = BattleObjectOf(target.Get());
    return chosen && !chosen->IsDestroyed();
}

void AITankGetTarget::Choose(const GameBaseObject& enemy) {
    target.Set(enemy.GetObject());
    const auto fire = fireCtrl();
    // Without a fire control the target is still set for the tree.
    if (!fire) return;
    fire->TargetPosition(enemy.GetObject()->Position());
    fire->TargetTransform(enemy.GetObject());
}

// A value that is 200 higher always wins, one that is 200 lower never.
bool AITankGetTarget::CompareHatred(float value, float current) {
    constexpr float kSure = 200, kLuck = 0.3f * 100;
    if (current != 0 && current - value >= kSure) return false;
    if (value - current >= kSure) return true;
    const float roll = Engine::RandomSource::Current().Float(0, 100);
    // Within 200, a roll from 0 to 100 decides. Against a current value of 200, an enemy worth 100
    // wins with a roll up to (100 - 200 + 200) / 200 * 30 = 15, and one worth 300 with a roll
    // above 15. Equal values win up to 30.
    return value <= current ? roll <= (value - current + kSure) / kSure * kLuck
                            : roll > (current - value + kSure) / kSure * kLuck;
}

bool AITankGetTarget::ForcedGetTarget() {
    const View view(*tank());
    const View::Objects enemies = view.Enemies();
    if (enemies.empty()) return false;
    Ref<GameBaseObject> best;
    float least = 100'000;
    for (const Ref<GameBaseObject>& enemy : enemies) {
        if (enemy->IsDestroyed()) continue;
        const float key = view.Sees(*enemy) && view.IsLineOfFireBlocked(*enemy) ? view.DistanceTo(*enemy) : 0;
        if (key >= least) continue;
        best = enemy;
        least = key;
    }
    if (best) Choose(*best);
    return target.Get() != nullptr;
}

// --- what an enemy is worth

float AITankGetTarget::CaculateHatredValue(const GameBaseObject& enemy) {
    const std::int32_t* hatred = Find(hatredList, enemy);
    return hatred ? static_cast<float>(*hatred) : 0;
}

float AITankGetTarget::HealthShare(const GameBaseObject& object) {
    // Without a maximum the share is 0, which avoids dividing by zero.
    return object.MaxDurability() > 0 ? object.Durability() / object.MaxDurability() : 0;
}

float AITankGetTarget::Enmity(const GameBaseObject& enemy) {
    const auto& assigned = PlayerData::Instance().GameGo;
    // Objects with an id below 1 get nothing extra, nor does anyone while GameGo is empty.
    return enemy.PlayerId() >= 1 && assigned ? assigned->channel().ai_enmity_factor() : 0;
}

float AITankGetTarget::Weigh(const Hatred& list, const GameBaseObject& enemy, float damageFactor,
                             float distanceFactor, float bloodFactor) const {
    const std::int32_t* hatred = Find(list, enemy);
    // With the factors 1, -2 and 10, an enemy that did 300 damage, is 50 away and has half its
    // health is worth 300 - 100 + 5 = 205. A negative distance factor thus favours near enemies.
    return (hatred ? damageFactor * static_cast<float>(*hatred) : 0) +
           distanceFactor * View(*tank()).DistanceTo(enemy) + bloodFactor * HealthShare(enemy);
}

} // namespace Tank::AI::Actions
