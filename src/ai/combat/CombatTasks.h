#pragma once

#include "ai/TankTask.h"

namespace Tank::AI::Actions {

// Fires whenever gun and turret have found the target and nothing stands in between.
class AITankFire : public TankAction {
public:
    Engine::TreeObject target;

protected:
    Engine::TreeResult OnUpdate() override;
};

class AITankShootTarget : public TankAction {
public:
    Engine::TreeObject target;
    Engine::TreeInt targetTankId, weaponType; // not used

protected:
    Engine::TreeResult OnUpdate() override;
};

class AITankSelectWeapon : public TankAction { // does nothing; some trees name it
public:
    Engine::TreeInt weaponType;
};

// Uses the tank's first active skill, when its weapon is ready for that.
class AITankUseMainActiveSkill : public TankAction {
public:
    Engine::TreeObject target;

protected:
    void OnLoad() override;
    Engine::TreeResult OnUpdate() override;

private:
    bool PrepareWeapon(TankAIFireController& fire) const; // false when it isn't worth it now
    Ptr<Skill> skill;
};

// Uses the second active skill.
class AITankUseSecondaryActiveSkill : public TankAction {
protected:
    void OnLoad() override;
    Engine::TreeResult OnUpdate() override;

private:
    bool IsWorthIt(TankAIFireController& fire);
    Ptr<Skill> skill;
    std::vector<Engine::Ref<GameBaseObject>> skillWeaponTargets;
};

// Says for a second that the tank was hit.
class AITankAttackDetection : public TankAction {
public:
    Engine::TreeBool BeingAttack;

protected:
    void OnStart() override;
    Engine::TreeResult OnUpdate() override;
    void OnEnd() override;

private:
    double _timer = 0;
    int damageCallback = 0;
};

class AISetAttackerAsTarget : public TankAction { // always fails, so that a selector goes on
public:
    Engine::TreeObject target;

protected:
    Engine::TreeResult OnUpdate() override;
};

class AITankAspirine : public TankAction { // does nothing until it is ended
protected:
    Engine::TreeResult OnUpdate() override { return Engine::TreeResult::Running; }
};

class WaitUntilGameStart : public TankAction {
protected:
    Engine::TreeResult OnUpdate() override;
};

} // namespace Tank::AI::Actions
