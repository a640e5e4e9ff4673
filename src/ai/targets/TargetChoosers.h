#pragma once

#include "ai/targets/AITankGetTarget.h"

// What makes an enemy worth a shot, by the kind of battle. The trees give the factors.
namespace Tank::AI::Actions {

class AITankSurviveGetTarget : public AITankGetTarget {
public:
    Engine::TreeFloat damageFactor, distanceFactor, bloodFactor;
    Engine::TreeFloat normalPlayerFactor; // not used

protected:
    float CaculateHatredValue(const GameBaseObject& enemy) override;
};

// In a hunt the kinds of both tanks count as well.
class AIIronvaleGetTarget : public AITankGetTarget {
public:
    Engine::TreeFloat damageFactor, distanceFactor, bloodFactor, typeFactor;

protected:
    float CaculateHatredValue(const GameBaseObject& enemy) override;

private:
    static float CaculateByType(TankType own, TankType enemy);
};

// Between two bases, enemies in our base's circle come first or, while our side is in theirs, their base.
class AITankBaseGetTarget : public AITankGetTarget {
public:
    Engine::TreeFloat damageFactor, distanceFactor, bloodFactor, extraHate;
    Engine::TreeFloat normalPlayerFactor; // despite its name, is set to how many have hurt the tank

protected:
    float CaculateHatredValue(const GameBaseObject& enemy) override;

private:
    bool IsAtStake(const GameBaseObject& enemy) const;
};

// In a battle for circles, the value of an enemy in one is multiplied by a factor, in the tank's own circle
// by another.
class AITankCaptureGetTarget : public AITankGetTarget {
public:
    Engine::TreeFloat damageFactor, distanceFactor, bloodFactor, OtherCircleFactor, SameCirecleFactor;

protected:
    float CaculateHatredValue(const GameBaseObject& enemy) override;
};

// Fights beside the player against a boss. One that is nearly destroyed is finished off first.
class AITankBossTeammateGetTarget : public AITankGetTarget {
protected:
    float CaculateHatredValue(const GameBaseObject& enemy) override;
};

// In a pair: once the partner has fallen, only those count who hurt this tank since.
class AITankCompainSurviveGetTarget : public AITankGetTarget {
public:
    Engine::TreeFloat damageFactor, distanceFactor, bloodFactor;
    Engine::TreeFloat normalPlayerFactor; // not used
    Engine::TreeBool BeingAttack;

protected:
    void AddDamageCallback(const Pb::DamagePacket& hit) override;
    float CaculateHatredValue(const GameBaseObject& enemy) override;

private:
    Hatred newhatredList;
    bool enemyisalive = true; // whether the partner is alive
};

} // namespace Tank::AI::Actions
