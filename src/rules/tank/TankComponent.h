#pragma once

#include <vector>

#include "data/records/Enumerations.h"
#include "rules/tank/TankModule.h"

namespace Corvane::Ironvale::Common {

// Hull or turret: armour, with modules behind it.
class TankComponent : public BaseObject {
public:
    TankComponent(const Ptr<TankComponentPrototype>& prototype, std::int32_t health, bool canBeRepaired);

    ComponentType Type() const { return static_cast<ComponentType>(Prototype->Type); }
    Ptr<TankModule> GetModule(ModuleType type) const; // none when there is none of that type

    static std::int32_t GetArmorkPropertyId(ArmorDirection direction); // 0 for None
    float GetArmor(ArmorDirection direction) const { return GetProperty(GetArmorkPropertyId(direction)); }
    // How thick the armour is for a shell that meets it at so many degrees from head-on. 89 is the most.
    float GetEquivalentArmor(ArmorDirection direction, float angle) const;

    std::int32_t MaxHealth() const override;
    void ModifyMaxHealth(const ModifyValue& change) override {
        ModifyProperty(TankPropertyId::Health, change);
    }

    std::vector<Ptr<TankModule>> Modules; // in the order of the table
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::TankComponent;
