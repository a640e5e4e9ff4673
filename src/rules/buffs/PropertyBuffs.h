#pragma once

#include <cstdint>
#include <vector>

#include "data/records/tanks/TankTypes.h"
#include "rules/buffs/BuffHandler.h"
#include "rules/records/BaseObject.h"

namespace Corvane::Ironvale::Common {

// Changes properties of the tank from the buff's start to its end. A part that the tank lacks is passed over,
// and so is a buff with too little data.
class PropertyBuffHandler : public BuffHandler {
public:
    // One change, with the places in the buff's data that it takes its numbers from.
    struct Change {
        static constexpr std::int32_t ratio = -1; // in place of the type: always a ratio

        std::int32_t part;     // ModuleType; also the tank as a whole, and the turret
        std::int32_t property; // TankPropertyId
        std::int32_t type;
        std::int32_t value;
    };

    explicit PropertyBuffHandler(std::vector<Change> changes) : changes(std::move(changes)) {}

    void OnStart(Buff& buff, std::int64_t now) override;
    void OnEnd(Buff& buff, std::int64_t now) override;

    // Takes a change back. What a value was before it was overridden nobody knows: it becomes the initial
    // one.
    static void Undo(BaseObject& part, std::int32_t property, const ModifyValue& change);

private:
    template <class Action>
    void ForEach(Buff& buff, Action action) const;

    std::vector<Change> changes;
};

// Each handler names its changes in its constructor.

class EnhanceEngineHandler : public PropertyBuffHandler {
public:
    EnhanceEngineHandler();
};

class EnhanceFireControlHandler : public PropertyBuffHandler {
public:
    EnhanceFireControlHandler();
};

class HesojinPropellantHandler : public PropertyBuffHandler {
public:
    HesojinPropellantHandler();
};

class SurplusPropellantHandler : public PropertyBuffHandler {
public:
    SurplusPropellantHandler();
};

class BuffCounterattackHandler : public PropertyBuffHandler {
public:
    BuffCounterattackHandler();
};

class BuffBlockingHandler : public PropertyBuffHandler {
public:
    BuffBlockingHandler();
};

class IncrMainShellDamageHandler : public PropertyBuffHandler {
public:
    IncrMainShellDamageHandler();
};

class IncrMainShellRangeDamageHandler : public PropertyBuffHandler {
public:
    IncrMainShellRangeDamageHandler();
};

class BuffAccuracyHandler : public PropertyBuffHandler {
public:
    BuffAccuracyHandler();
};

class BuffAccelerateHandler : public PropertyBuffHandler {
public:
    BuffAccelerateHandler();
};

class BuffStableDrivingHandler : public PropertyBuffHandler {
public:
    BuffStableDrivingHandler();
};

class BuffAddAngerSpeedHandler : public PropertyBuffHandler {
public:
    BuffAddAngerSpeedHandler();
};

class BuffEnhanceViewHandler : public PropertyBuffHandler {
public:
    BuffEnhanceViewHandler();
};

class LaserBlindingHandler : public PropertyBuffHandler {
public:
    LaserBlindingHandler();
};

// The first number names the part that it is for; only the turret can be helped.
class BuffToTurnToHandler : public PropertyBuffHandler {
public:
    BuffToTurnToHandler();
    void OnStart(Buff& buff, std::int64_t now) override;
    void OnEnd(Buff& buff, std::int64_t now) override;
};

class BuffUpdateInvisibilityHandler : public PropertyBuffHandler {
public:
    BuffUpdateInvisibilityHandler();
};

class DebuffInvisibilityHandler : public PropertyBuffHandler {
public:
    DebuffInvisibilityHandler();
};

class BuffAttackHandler : public PropertyBuffHandler {
public:
    BuffAttackHandler();
};

class BuffSlowDownHandler : public PropertyBuffHandler {
public:
    BuffSlowDownHandler();
};

class BuffSuspensionRepaireHandler : public PropertyBuffHandler {
public:
    BuffSuspensionRepaireHandler();
};

} // namespace Corvane::Ironvale::Common
