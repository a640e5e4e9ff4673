#pragma once

#include "ai/TankTask.h"

// Where a computer tank drives. Each task only names the destination; the driver goes on with it after the
// task has ended.
namespace Tank::AI::Actions {

// Drives to some place near the target. The task is done at once.
class AITankMoveToTarget : public TankAction {
public:
    Engine::TreeObject target;

protected:
    void OnStart() override;

private:
    Engine::Vector3 targetPos{0};
};

// Follows a target that moves.
class AITankChaseTarget : public TankAction {
public:
    Engine::TreeObject target;
    Engine::TreeBool isChaseTarget;
    float interval = 5; // how far the target moves before the way is made anew

protected:
    void OnStart() override;
    Engine::TreeResult OnUpdate() override;
    void OnEnd() override { isChaseTarget.Set(false); }

private:
    Engine::Vector3 targetOldPosition{0};
};

// Drives around the target, in the direction that the tank already goes.
class AITankCircleTarget : public TankAction {
public:
    Engine::TreeObject target;

protected:
    Engine::TreeResult OnUpdate() override;
    void OnEnd() override;

private:
    void Circle(const Engine::Vector3& center);
    float radius = 80;
    float side = 0; // 1 clockwise, -1 the other way round
    Engine::Vector3 lastPlace{0};
};

// Drives to the place where one of the enemies began.
class AITankPatrol : public TankAction {
protected:
    void OnStart() override { PickCenter(); }
    Engine::TreeResult OnUpdate() override;

private:
    void PickCenter();
    Engine::Vector3 centerPoint{0};
};

// Drives back to where the tank began.
class AITankRunAway : public TankAction {
protected:
    Engine::TreeResult OnUpdate() override;
};

class AITankStop : public TankAction {
protected:
    Engine::TreeResult OnUpdate() override;
};

class AITankAstern : public TankAction {
protected:
    Engine::TreeResult OnUpdate() override;
};

class AITankGetRandomDirection : public TankAction {
public:
    Engine::TreeVector direction;

protected:
    Engine::TreeResult OnUpdate() override;
};

// These do nothing: trees name them, but turret and hull turn by themselves.
class AITankTurnBodyToTarget : public TankAction {};
class AITankTurnGunToTarget : public TankAction {
public:
    Engine::TreeVector vector3Target; // not used

protected:
    Engine::TreeResult OnUpdate() override { return Engine::TreeResult::Running; }
};

} // namespace Tank::AI::Actions
