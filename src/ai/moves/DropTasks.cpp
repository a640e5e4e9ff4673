/*
 * Sends a tank towards a drop on the field, either the one set from outside or the first that the
 * drop manager lists. Both tasks name the destination again at each update and go on running.
 */
#include "ai/moves/DropTasks.h"

#include "battle/field/DropOutManager.h"

using Engine::TreeResult;

namespace Tank::AI::Actions {

TreeResult AITankMoveToResource::OnUpdate() {
    if (ResourceTarget.Get()) DriveTo(ResourceTarget.Get()->Position());
    return TreeResult::Running;
}

TreeResult AITankMoveToNearResource::OnUpdate() {
    constexpr float kAnywhere = 99'999;
    const Engine::Vector3 own = tank()->GetObject()->Position();
    // Takes the first drop in the dictionary's order, not the nearest.
    for (const auto& [id, drop] : DropOutManager::Instance->GetdropOutDic())
        if (drop && glm::distance(drop->TriggerPos(), own) < kAnywhere) {
            ResourceTarget = drop;
            break;
        }
    if (ResourceTarget) DriveTo(ResourceTarget->GetObject()->Position());
    return TreeResult::Running;
}

} // namespace Tank::AI::Actions
