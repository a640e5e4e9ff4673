#pragma once

#include "ai/TankTask.h"

// What trees ask about the target.
namespace Tank::AI::Conditionals {

class CheckHasTarget : public TankCondition {
public:
    Engine::TreeObject target;

protected:
    Engine::TreeResult OnUpdate() override { return Answer(target.Get() != nullptr); }
};

class CheckTankTargetAlive : public TankCondition { // whether it is there, destroyed or not
public:
    Engine::TreeObject target;

protected:
    Engine::TreeResult OnUpdate() override { return Answer(target.IsBound() && target.Get()); }
};

class CheckCanShootTarget : public TankCondition { // seen, and nothing in between
public:
    Engine::TreeObject target;

protected:
    Engine::TreeResult OnUpdate() override;
};

class CheckRocketCanShootTarget : public TankCondition { // in reach over what stands in between
public:
    Engine::TreeObject target;

protected:
    Engine::TreeResult OnUpdate() override;
};

// The gun can be raised or lowered enough for what it aims at, which isn't always so on slopes.
class CheckGunReaches : public TankCondition {
protected:
    Engine::TreeResult OnUpdate() override;
};

class CheckIsCloseToTarget : public TankCondition {
public:
    Engine::TreeObject target;
    Engine::TreeFloat disntance; // not used

protected:
    Engine::TreeResult OnUpdate() override;
};

class CheckTargetDistanceLessThan : public TankCondition { // or as much
public:
    Engine::TreeObject target;
    float range = 0;

protected:
    Engine::TreeResult OnUpdate() override;
};

class CheckTargetDistanceMoreThan : public TankCondition { // or as much
public:
    Engine::TreeObject target;
    float range = 0;

protected:
    Engine::TreeResult OnUpdate() override;
};

// Compares the target's health with a share of its maximum. Without a target the tank's own health counts.
class CheckTargetHpComparison : public TankCondition {
public:
    enum class Operation {
        LessThan = 0,
        LessThanOrEqualTo = 1,
        EqualTo = 2,
        NotEqualTo = 3,
        GreaterThanOrEqualTo = 4,
        GreaterThan = 5
    };

    Engine::TreeObject target;
    Operation operation = Operation::LessThan;
    float percent = 0;

protected:
    void OnStart() override;
    Engine::TreeResult OnUpdate() override;

private:
    Engine::Ref<GameTank> compared;
};

class CheckIsTargetAlive : public TankCondition { // the target or the tank itself, as it was at the start
public:
    Engine::TreeObject target;
    bool isSelf = true;
    bool isPlayer = false; // not used

protected:
    void OnStart() override;
    Engine::TreeResult OnUpdate() override;

private:
    Engine::Ref<GameTank> watched;
};

} // namespace Tank::AI::Conditionals
