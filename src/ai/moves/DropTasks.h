#pragma once

#include "ai/TankTask.h"
#include "battle/field/DropOutTrigger.h"

// To what lies on the battlefield to be picked up.
namespace Client::AI {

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

// Whether something lies near enough for this kind of tank, and not in the storm.
class CheckNearByHaveResource : public TankCondition {
public:
    Engine::TreeObject ResourceTarget;

protected:
    void OnStart() override;
    Engine::TreeResult OnUpdate() override;

private:
    float RescourceDistance = 80; // also for kinds that no option names
};

} // namespace Client::AI
