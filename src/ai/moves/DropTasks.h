#pragma once

#include "ai/TankTask.h"
#include "battle/field/DropOutTrigger.h"

// Where a computer tank drives to pick something up.
namespace Tank::AI::Actions {

class AITankMoveToResource : public TankAction { // that a condition has found
public:
    Engine::TreeObject ResourceTarget;

protected:
    Engine::TreeResult OnUpdate() override;
};

class AITankMoveToNearResource : public TankAction { // the first there is, wherever it lies
protected:
    Engine::TreeResult OnUpdate() override;

private:
    Engine::Ref<DropOutTrigger> ResourceTarget;
};

} // namespace Tank::AI::Actions
