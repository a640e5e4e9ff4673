#pragma once

#include "data/records/tanks/TankPropertyId.h"
#include "data/records/tanks/TankTypes.h"
#include "rules/records/BaseObject.h"

namespace Corvane::Ironvale::Common {

// An engine, a gun, a fuel tank: what can break apart from the tank as a whole. No short name outside this
// namespace: the scene has a TankModule of its own.
class TankModule : public BaseObject {
public:
    using BaseObject::BaseObject;

    ModuleType Type() const { return static_cast<ModuleType>(Prototype->Type); }

    std::int32_t MaxHealth() const override;
    // Changes the most health that the module can have, not the health.
    void ModifyMaxHealth(const ModifyValue& change) override {
        ModifyProperty(TankPropertyId::Durability, change);
    }

    std::int64_t RepairedAt = 0; // nothing fills it
};

} // namespace Corvane::Ironvale::Common
