#pragma once

#include <cstdint>

#include "data/records/tanks/TankTypes.h"
#include "rules/buffs/BuffHandler.h"

namespace Corvane::Ironvale::Common {

// A module is broken as long as the buff lasts.
class BreakdownHandler : public BuffHandler {
public:
    void OnStart(Buff& buff, std::int64_t now) override;
    void OnEnd(Buff& buff, std::int64_t now) override;

    static void Repair(const Buff& buff); // the module that the buff's id names, if any
};

// Changes properties as the buff's data says, four numbers for each: [module type, property, value type,
// value]. Module type 30 is the tank as a whole; what the tank lacks is passed over.
class ModifyPropertiesHandler : public BuffHandler {
public:
    void OnStart(Buff& buff, std::int64_t now) override;
    void OnEnd(Buff& buff, std::int64_t now) override;
};

class DebuffWheelBreakdownHandler : public ModifyPropertiesHandler {
public:
    void OnEnd(Buff& buff, std::int64_t now) override;
};

// Changes one property of one module. Data: [0 for a ratio, else a number, value].
class ChangePropertyHandler : public BuffHandler {
public:
    ChangePropertyHandler(Prototype::ModuleType moduleType, std::int32_t propertyId)
        : ModuleType(moduleType),
          PropertyId(propertyId) {}

    void OnStart(Buff& buff, std::int64_t now) override;
    void OnEnd(Buff& buff, std::int64_t now) override;

    Prototype::ModuleType ModuleType;
    std::int32_t PropertyId;
};

class IncrLoadingSpeedHandler : public ChangePropertyHandler {
public:
    IncrLoadingSpeedHandler();
};

// Gives a module more health, for good. Data: [0 for a ratio, else a number, value, module type]; module type
// 32 is both suspensions.
class IncrModuleHealthHandler : public BuffHandler {
public:
    void OnStart(Buff& buff, std::int64_t now) override;
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::BreakdownHandler;
using Corvane::Ironvale::Common::ChangePropertyHandler;
using Corvane::Ironvale::Common::DebuffWheelBreakdownHandler;
using Corvane::Ironvale::Common::IncrLoadingSpeedHandler;
using Corvane::Ironvale::Common::IncrModuleHealthHandler;
using Corvane::Ironvale::Common::ModifyPropertiesHandler;
