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

    // Takes a change back. The value before an override isn't known any more, so the initial one comes back.
    static void Undo(BaseObject& part, std::int32_t property, const ModifyValue& change);

protected:
    virtual void OnChanged(Buff& /*buff*/) {} // at the start and at the end

private:
    template <class Action>
    void ForEach(Buff& buff, Action action) const;

    std::vector<Change> changes;
};

// Each handler names its changes in its constructor.

struct EnhanceEngineHandler : PropertyBuffHandler {
    EnhanceEngineHandler();
};

struct EnhanceFireControlHandler : PropertyBuffHandler {
    EnhanceFireControlHandler();
};

struct HesojinPropellantHandler : PropertyBuffHandler {
    HesojinPropellantHandler();
};

struct SurplusPropellantHandler : PropertyBuffHandler {
    SurplusPropellantHandler();
};

struct BuffCounterattackHandler : PropertyBuffHandler {
    BuffCounterattackHandler();
};

struct BuffBlockingHandler : PropertyBuffHandler {
    BuffBlockingHandler();
};

struct IncrMainShellDamageHandler : PropertyBuffHandler {
    IncrMainShellDamageHandler();
};

struct IncrMainShellRangeDamageHandler : PropertyBuffHandler {
    IncrMainShellRangeDamageHandler();
};

struct BuffAccuracyHandler : PropertyBuffHandler {
    BuffAccuracyHandler();
};

struct BuffAccelerateHandler : PropertyBuffHandler {
    BuffAccelerateHandler();
};

struct BuffStableDrivingHandler : PropertyBuffHandler {
    BuffStableDrivingHandler();
};

struct BuffAddAngerSpeedHandler : PropertyBuffHandler {
    BuffAddAngerSpeedHandler();
};

struct BuffEnhanceViewHandler : PropertyBuffHandler {
    BuffEnhanceViewHandler();
};

struct LaserBlindingHandler : PropertyBuffHandler {
    LaserBlindingHandler();
};

// The first number names the part that the buff is for. It only has an effect for the turret.
class BuffToTurnToHandler : public PropertyBuffHandler {
public:
    BuffToTurnToHandler();
    void OnStart(Buff& buff, std::int64_t now) override;
    void OnEnd(Buff& buff, std::int64_t now) override;
};

struct BuffUpdateInvisibilityHandler : PropertyBuffHandler {
    BuffUpdateInvisibilityHandler();
};

struct DebuffInvisibilityHandler : PropertyBuffHandler {
    DebuffInvisibilityHandler();
};

struct BuffAttackHandler : PropertyBuffHandler {
    BuffAttackHandler();
};

struct BuffSlowDownHandler : PropertyBuffHandler {
    BuffSlowDownHandler();
};

struct BuffSuspensionRepaireHandler : PropertyBuffHandler {
    BuffSuspensionRepaireHandler();
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::BuffAccelerateHandler;
using Corvane::Ironvale::Common::BuffAccuracyHandler;
using Corvane::Ironvale::Common::BuffAddAngerSpeedHandler;
using Corvane::Ironvale::Common::BuffAttackHandler;
using Corvane::Ironvale::Common::BuffBlockingHandler;
using Corvane::Ironvale::Common::BuffCounterattackHandler;
using Corvane::Ironvale::Common::BuffEnhanceViewHandler;
using Corvane::Ironvale::Common::BuffSlowDownHandler;
using Corvane::Ironvale::Common::BuffStableDrivingHandler;
using Corvane::Ironvale::Common::BuffSuspensionRepaireHandler;
using Corvane::Ironvale::Common::BuffToTurnToHandler;
using Corvane::Ironvale::Common::BuffUpdateInvisibilityHandler;
using Corvane::Ironvale::Common::DebuffInvisibilityHandler;
using Corvane::Ironvale::Common::EnhanceEngineHandler;
using Corvane::Ironvale::Common::EnhanceFireControlHandler;
using Corvane::Ironvale::Common::HesojinPropellantHandler;
using Corvane::Ironvale::Common::IncrMainShellDamageHandler;
using Corvane::Ironvale::Common::IncrMainShellRangeDamageHandler;
using Corvane::Ironvale::Common::LaserBlindingHandler;
using Corvane::Ironvale::Common::PropertyBuffHandler;
using Corvane::Ironvale::Common::SurplusPropellantHandler;
