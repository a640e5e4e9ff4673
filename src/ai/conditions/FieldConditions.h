#pragma once

#include "ai/TankTask.h"

// What trees ask about the tank and the battlefield.
namespace Tank::AI::Conditionals {

class CheckIsSelftAlive : public TankCondition {
protected:
    Engine::TreeResult OnUpdate() override;
};

class CheckIsSelftFire : public TankCondition { // its fuel tank is broken
protected:
    Engine::TreeResult OnUpdate() override;
};

class CheckIsSelfLight : public TankCondition { // seen by an enemy who was there at the start
protected:
    void OnStart() override { Enemy = View(*tank()).Enemies(); }
    Engine::TreeResult OnUpdate() override;

private:
    View::Objects Enemy;
};

class CheckCompanionAlive : public TankCondition { // the first ally of those at the start is alive
protected:
    void OnStart() override { Alliance = View(*tank()).Allies(); }
    Engine::TreeResult OnUpdate() override;

private:
    View::Objects Alliance;
};

class CheckBeingAttacked : public TankCondition { // since the start
public:
    Engine::TreeBool BeingAttack;

protected:
    void OnStart() override;
    Engine::TreeResult OnUpdate() override { return Answer(BeingAttack.Get()); }
    void OnEnd() override;

private:
    int damageCallback = 0;
};

// The tank isn't yet where it wants to be, or backs off.
class CheckIsUnderWay : public TankCondition {
protected:
    Engine::TreeResult OnUpdate() override;
};

// The tank's gun turns with the hull, so it can only aim while the tank stands.
class CheckAimsWithHull : public TankCondition {
protected:
    Engine::TreeResult OnUpdate() override;
};

// The tank turns towards its way: no time for another plan.
class CheckIsTurning : public TankCondition {
protected:
    Engine::TreeResult OnUpdate() override;
};

// Every sixth time it is asked: whether the tank has got nowhere since the last time. Then it backs off, at
// least until the next check.
class CheckStop : public TankCondition {
protected:
    Engine::TreeResult OnUpdate() override;

private:
    struct Pose {
        Engine::Vector3 place{0}, ahead{0};
    };

    int count = 0;
    Pose firstPose;
    Engine::Vector3 lastPos{0}, lastAhead{0};
    float turned = 0; // degrees turned since the first pose, to and fro
};

class CheckInStormCircle : public TankCondition { // safe from the storm
protected:
    Engine::TreeResult OnUpdate() override;
};

// Whether a drop lies near enough, and not in the storm.
class CheckNearByHaveResource : public TankCondition {
public:
    Engine::TreeObject ResourceTarget;
    float range = 0; // 0: as far as this kind of tank goes for a drop

protected:
    void OnStart() override;
    Engine::TreeResult OnUpdate() override;

private:
    float RescourceDistance = 80; // also for kinds that no option names
};

class CheckInCaptureCircle : public TankCondition { // a circle where its side can still earn points
protected:
    Engine::TreeResult OnUpdate() override;
};

// Whether to go for the enemy's base: now and then, while nobody is at either.
class CheckBaseState : public TankCondition {
public:
    Engine::TreeObject target;
    Engine::TreeBool moveToEnemyBase;

protected:
    Engine::TreeResult OnUpdate() override;
};

class CheckMoveToEnemyBase : public TankCondition {
public:
    Engine::TreeBool moveToEnemyBase;

protected:
    Engine::TreeResult OnUpdate() override { return Answer(moveToEnemyBase.Get()); }
};

} // namespace Tank::AI::Conditionals
