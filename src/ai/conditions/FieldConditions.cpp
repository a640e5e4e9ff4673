/*
 * Answers a tree's yes-or-no questions about the tank's state, its movement, the storm, drops,
 * circles and bases. Some checks take a snapshot or register a callback in OnStart and judge by it
 * in OnUpdate. Others do more than answer: CheckStop switches the driver's reverse on and off,
 * while CheckNearByHaveResource and CheckBaseState leave their findings in tree variables for
 * other tasks.
 */
#include "ai/conditions/FieldConditions.h"

#include <algorithm>

#include "ai/Circles.h"
#include "battle/field/DropOutManager.h"
#include "battle/objects/GameBuilder.h"
#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "data/records/battles/Survival.h"
#include "engine/core/EngineLog.h"
#include "engine/core/RandomSource.h"

using Engine::Ref;
using Engine::TreeResult;

namespace Tank::AI::Conditionals {

TreeResult CheckIsSelftAlive::OnUpdate() {
    const auto own = tank();
    return Answer(own && !own->IsDestroyed());
}

TreeResult CheckIsSelftFire::OnUpdate() { return Answer(tank()->HasBuff(BuffId::DebuffFuelBreakdown)); }

TreeResult CheckIsSelfLight::OnUpdate() {
    return Answer(std::ranges::any_of(Enemy, [own = tank()](const Ref<GameBaseObject>& each) {
        // The enemy is the one who looks here, so its id comes first, the reverse of View::Sees.
        return each && BattleManager::Instance->IsPlayerCanSeeObject(each->PlayerId(), own->PlayerId());
    }));
}

TreeResult CheckCompanionAlive::OnUpdate() {
    return Answer(!Alliance.empty() && Alliance.front() && !Alliance.front()->IsDestroyed());
}

void CheckBeingAttacked::OnStart() {
    // Hits from before the start don't count. From the first hit on, the flag stays up until
    // OnEnd; there is no time limit as in AITankAttackDetection.
    BeingAttack.Set(false);
    damageCallback =
        tank()->AddTakeDamageCallback([this](const Pb::DamagePacket&) { BeingAttack.Set(true); });
}

void CheckBeingAttacked::OnEnd() {
    if (const auto own = tank()) own->RemoveTakeDamageCallback(damageCallback);
    BeingAttack.Set(false);
}

TreeResult CheckIsUnderWay::OnUpdate() {
    const Ref<TankAIMoveController> driver = GetObject()->GetInParents<TankAIMoveController>();
    if (!driver || tank()->IsDestroyed()) return TreeResult::Failure;
    // Backing off counts as under way even without a destination. A target position of zero means
    // that there is none.
    return Answer(driver->Astern || (driver->TargetPosition != Engine::Vector3(0) && !driver->HasArrived()));
}

TreeResult CheckAimsWithHull::OnUpdate() { return Answer(View(*tank()).AimsWithHull()); }

TreeResult CheckIsTurning::OnUpdate() {
    const Ref<TankAIMoveController> driver = GetObject()->GetInParents<TankAIMoveController>();
    // While the tank backs off, its steering doesn't serve to face the way, so it isn't counted as
    // turning.
    return Answer(driver && !driver->Astern && driver->IsTurning());
}

// Works in rounds of six calls. The first five record the pose and answer no; the sixth judges and
// resets the count, so the seventh opens a new round.
TreeResult CheckStop::OnUpdate() {
    const Ref<Engine::Object> own = tank()->GetObject();
    const Pose pose{own->Position(), own->Forward()};
    const float turn = Engine::Angle(pose.ahead, lastAhead);
    // The first call of a round drops its angle, as lastAhead still belongs to the round before or
    // was never set.
    turned = count == 0 ? 0 : turned + turn;
    if (count <= 4) {
        if (count == 0) firstPose = pose;
        lastPos = pose.place;
        lastAhead = pose.ahead;
        ++count;
        return TreeResult::Failure;
    }
    count = 0;
    // A tank that turns towards its way stands for a while, too. One that is held bounces off and comes
    // again, or turns to and fro.
    const Ref<TankAIMoveController> driver = GetObject()->GetInParents<TankAIMoveController>();
    // Compares with the fifth call only, so it covers just the last step: under 1 metre and under
    // 10 degrees.
    const bool stands = glm::distance(pose.place, lastPos) < 1 && turn < 10;
    // Compares with the first call and so covers the whole round. A tank that turned 100 degrees
    // in all but ends 20 from where it began is within 70 and dithers; one that turned 100
    // steadily ends beyond 70 and doesn't. For small sums the bound stays at 45.
    const bool dithers = glm::distance(pose.place, firstPose.place) < 3 &&
                         Engine::Angle(pose.ahead, firstPose.ahead) < std::max(45.0f, 0.7f * turned);
    const bool stuck = stands || dithers;
    // A tank found stuck twice running gets reverse on the first time and off the second, though
    // the answer is yes both times. One that isn't stuck has reverse switched off.
    if (driver) driver->Astern = stuck && !driver->Astern; // backing off that didn't help is given up
    if (stuck) Engine::EngineLog::Error("ka!!!!!!!!!!");
    return Answer(stuck);
}

TreeResult CheckInStormCircle::OnUpdate() {
    // The margin is 0 instead of the usual 10 metres: what counts is where the storm is now.
    return Answer(!View::IsLost(tank()->GetObject()->Position(), 0));
}

void CheckNearByHaveResource::OnStart() {
    const auto kind = static_cast<std::int32_t>(tank()->Player()->Type());
    // The range set in the tree comes first, then the one configured for this type of tank; if
    // neither is above zero, the present value stays.
    if (range > 0)
        RescourceDistance = range;
    else if (const std::int32_t far = ConfigManager::Instance()->GetResourceDistanceByTankType(kind); far > 0)
        RescourceDistance = static_cast<float>(far);
}

TreeResult CheckNearByHaveResource::OnUpdate() {
    const bool hasStorm = IsSurvival(BattleManager::Instance->GetModeId());
    const Engine::Vector3 own = tank()->GetObject()->Position();
    // Takes the first drop that fits in the order of the dictionary, which needn't be the nearest.
    // The storm matters only in survival modes.
    for (const auto& [id, drop] : DropOutManager::Instance->GetdropOutDic()) {
        if (!drop || (hasStorm && View::IsLost(drop->TriggerPos())) ||
            glm::distance(drop->TriggerPos(), own) >= RescourceDistance)
            continue;
        ResourceTarget.Set(drop->GetObject());
        return TreeResult::Success;
    }
    return TreeResult::Failure;
}

TreeResult CheckInCaptureCircle::OnUpdate() { return Answer(Circles::OpenAt(*tank()) != nullptr); }

TreeResult CheckBaseState::OnUpdate() {
    const auto isQuiet = [](const Ref<GameBuilder>& base) { return base && base->CirclePlayers().empty(); };
    const BattleManager& battle = *BattleManager::Instance;
    const std::int64_t side = tank()->Alliance();
    // With no target bound the answer is always yes. Otherwise both bases must exist with empty
    // circles, and only then is the number drawn, which lets about one in four through.
    const bool goes = !target.IsBound() || (isQuiet(battle.GetGameBuilderByAllience(side)) &&
                                            isQuiet(battle.GetGameEnemyBuilderByAllience(side)) &&
                                            Engine::RandomSource::Current().Float(0, 100) <= 25);
    // The outcome is kept, so that CheckMoveToEnemyBase can read it later without another draw.
    moveToEnemyBase.Set(goes);
    return Answer(goes);
}

} // namespace Tank::AI::Conditionals
