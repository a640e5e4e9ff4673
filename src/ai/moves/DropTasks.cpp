#include "ai/moves/DropTasks.h"

#include "battle/field/DropOutManager.h"
#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"

using Engine::TreeResult;

namespace Client::AI {

TreeResult AITankMoveToResource::OnUpdate() {
    if (ResourceTarget.Get()) DriveTo(ResourceTarget.Get()->Position());
    return TreeResult::Running;
}

TreeResult AITankMoveToNearResource::OnUpdate() {
    constexpr float anywhere = 99'999;
    const Engine::Vector3 own = tank()->GetObject()->Position();
    for (const auto& [id, drop] : Battle::DropOutManager::Instance->GetdropOutDic())
        if (drop && glm::distance(drop->TriggerPos(), own) < anywhere) {
            ResourceTarget = drop;
            break;
        }
    if (ResourceTarget) DriveTo(ResourceTarget->GetObject()->Position());
    return TreeResult::Running;
}

void CheckNearByHaveResource::OnStart() {
    const auto kind = static_cast<std::int32_t>(tank()->Player()->Type());
    if (const std::int32_t far = ConfigManager::Instance()->GetResourceDistanceByTankType(kind); far > 0)
        RescourceDistance = static_cast<float>(far);
}

TreeResult CheckNearByHaveResource::OnUpdate() {
    const std::int32_t mode = BattleManager::Instance->GetModeId();
    const bool hasStorm = mode == BattleModeId::SurvivalSolo || mode == BattleModeId::Survival;
    const Engine::Vector3 own = tank()->GetObject()->Position();
    for (const auto& [id, drop] : Battle::DropOutManager::Instance->GetdropOutDic()) {
        if (!drop || (hasStorm && View::IsInStorm(drop->TriggerPos())) ||
            glm::distance(drop->TriggerPos(), own) >= RescourceDistance)
            continue;
        ResourceTarget.Set(drop->GetObject());
        return TreeResult::Success;
    }
    return TreeResult::Failure;
}

} // namespace Client::AI
