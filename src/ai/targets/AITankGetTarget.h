#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "ai/TankTask.h"
#include "foundation/events/NotificationCenter.h"

namespace Tank::AI::Actions {

// Keeps the tank's target: whoever hurts it, and whatever else its kind of battle makes worth a shot. The
// value of each enemy in sight is weighed against that of the present one, with some luck.
class AITankGetTarget : public TankAction {
public:
    Engine::TreeObject target;
    Engine::TreeBool hasTarget, isChaseTarget;
    Engine::TreeFloat defenceDistance, forcedGetTargetTime; // the time in seconds

protected:
    void OnLoad() override;
    void OnStart() override;
    Engine::TreeResult OnUpdate() override;
    void OnEnd() override;
    void OnTreeDestroyed() override { NotificationCenter::DefaultCenter().RemoveObserver(this); }

    virtual void AddDamageCallback(const Pb::DamagePacket& hit);
    virtual float CaculateHatredValue(const GameBaseObject& enemy);
    virtual bool ForcedGetTarget(); // takes an enemy, seen or not; true when there is a target now

    using Hatred = std::vector<std::pair<Engine::Ref<GameBaseObject>, std::int32_t>>; // the most first
    void Book(Hatred& list, const Engine::Ref<GameBaseObject>& attacker, std::int32_t damage) const;
    static const std::int32_t* Find(const Hatred& list, const GameBaseObject& enemy);
    // What most kinds of battle count: damage, distance and health, each by its factor.
    float Weigh(const Hatred& list, const GameBaseObject& enemy, float damageFactor, float distanceFactor,
                float bloodFactor) const;
    static float Enmity(const GameBaseObject& enemy); // players are hated more
    static float HealthShare(const GameBaseObject& object);

    Hatred hatredList;

private:
    bool GetHatredListTarget();
    static bool CompareHatred(float value, float current);
    void Dead(NotificationArgs& args);
    void Choose(const GameBaseObject& enemy);

    double _timer = 0; // when there last was a target
    int damageCallback = 0;
};

} // namespace Tank::AI::Actions
