#pragma once

#include "ai/TankTask.h"

// Where a computer tank drives for the sake of its kind of battle.
namespace Tank::AI::Actions {

class AITankMoveToBase : public TankAction { // the enemy's
protected:
    void OnStart() override;
    Engine::TreeResult OnUpdate() override;

private:
    Engine::Vector3 centerPoint{0};
};

// Drives to the place of combat that lies most straight ahead.
class AITankMoveToBattleZone : public TankAction {
protected:
    void OnStart() override;
    Engine::TreeResult OnUpdate() override { return Engine::TreeResult::Running; }

private:
    Engine::Vector3 targetPos{0};
};

// Drives to some place inside the nearest circle to take, and then on to the next.
class AITankMoveToCaptureCircle : public TankAction {
protected:
    void OnStart() override { Choose(); }
    Engine::TreeResult OnUpdate() override;

private:
    void Choose();
};

class AITankMoveToStormCircle : public TankAction { // its middle
protected:
    Engine::TreeResult OnUpdate() override;
};

// Drives from one place where somebody may be to the next, out of the storm.
class AITankMoveToSearchPoint : public TankAction {
protected:
    void OnStart() override { Choose(false); }
    Engine::TreeResult OnUpdate() override;

private:
    void Choose(bool outOfStorm);
    Engine::Vector3 targetPos{0};
};

} // namespace Tank::AI::Actions
