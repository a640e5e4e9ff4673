#include "ai/conditions/FieldConditions.h"

#include <algorithm>

#include "ai/Circles.h"
#include "battle/objects/GameBuilder.h"
#include "battle/session/BattleManager.h"
#include "engine/core/EngineLog.h"
#include "engine/core/RandomSource.h"

using Engine::Ref;
using Engine::TreeResult;

namespace Client::AI {

TreeResult CheckIsSelftAlive::OnUpdate() {
    const auto own = tank();
    return Answer(own && !own->IsDestroyed());
}

TreeResult CheckIsSelftFire::OnUpdate() { return Answer(tank()->HasBuff(BuffId::DebuffFuelBreakdown)); }

TreeResult CheckIsSelfLight::OnUpdate() {
    return Answer(std::ranges::any_of(Enemy, [own = tank()](const Ref<GameBaseObject>& each) {
        return each && BattleManager::Instance->IsPlayerCanSeeObject(each->PlayerId(), own->PlayerId());
    }));
}

TreeResult CheckCompanionAlive::OnUpdate() {
    return Answer(!Alliance.empty() && Alliance.front() && !Alliance.front()->IsDestroyed());
}

void CheckBeingAttacked::OnStart() {
    BeingAttack.Set(false);
    damageCallback =
        tank()->AddTakeDamageCallback([this](const Pb::DamagePacket&) { BeingAttack.Set(true); });
}

void CheckBeingAttacked::OnEnd() {
    if (const auto own = tank()) own->RemoveTakeDamageCallback(damageCallback);
    BeingAttack.Set(false);
}

TreeResult CheckStop::OnUpdate() {
    const Engine::Vector3 place = tank()->GetObject()->Position();
    if (count <= 4) {
        lastPos = place;
        ++count;
        return TreeResult::Failure;
    }
    const Ref<TankAIMoveController> driver = GetObject()->GetInParents<TankAIMoveController>();
    count = 0;
    const bool stuck = glm::distance(place, lastPos) < 1;
    // One that stands while it backs off has something behind it.
    if (driver) driver->Astern = stuck && !driver->Astern;
    if (stuck) Engine::EngineLog::Error("ka!!!!!!!!!!");
    return Answer(stuck);
}

TreeResult CheckInStormCircle::OnUpdate() {
    return Answer(!View::IsInStorm(tank()->GetObject()->Position()));
}

TreeResult CheckInCaptureCircle::OnUpdate() { return Answer(Circles::OpenAt(*tank()) != nullptr); }

TreeResult CheckBaseState::OnUpdate() {
    const auto isQuiet = [](const Ref<GameBuilder>& base) { return base && base->CirclePlayers().empty(); };
    const BattleManager& battle = *BattleManager::Instance;
    const std::int64_t side = tank()->Alliance();
    const bool goes = !target.IsBound() || (isQuiet(battle.GetGameBuilderByAllience(side)) &&
                                            isQuiet(battle.GetGameEnemyBuilderByAllience(side)) &&
                                            Engine::RandomSource::Current().Float(0, 100) <= 25);
    moveToEnemyBase.Set(goes);
    return Answer(goes);
}

} // namespace Client::AI
