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

// In a hunt each kind of tank has its prey.
class AIIronvaleGetTarget : public AITankGetTarget {
public:
    Engine::TreeFloat damageFactor, distanceFactor, bloodFactor, typeFactor;

protected:
    float CaculateHatredValue(const GameBaseObject& enemy) override;

private:
    static float CaculateByType(TankType own, TankType enemy);
};

// Between two bases: those who stand in ours come first, or theirs when we stand there.
class AITankBaseGetTarget : public AITankGetTarget {
public:
    Engine::TreeFloat damageFactor, distanceFactor, bloodFactor, extraHate;
    Engine::TreeFloat normalPlayerFactor; // how many have hurt the tank

protected:
    float CaculateHatredValue(const GameBaseObject& enemy) override;

private:
    bool IsAtStake(const GameBaseObject& enemy) const;
};

// Between circles: those who stand in one count by a factor, in the tank's own circle by another.
class AITankCaptureGetTarget : public AITankGetTarget {
public:
    Engine::TreeFloat damageFactor, distanceFactor, bloodFactor, OtherCircleFactor, SameCirecleFactor;

protected:
    float CaculateHatredValue(const GameBaseObject& enemy) override;
};

// Beside the player against a boss, which is finished off first.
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
    bool enemyisalive = true; // the partner is
};

} // namespace Tank::AI::Actions
