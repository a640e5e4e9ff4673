#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/records/tanks/TankModulePrototype.h"

namespace Corvane::Ironvale::Common::Prototype {

// One level of a tank.
struct SubTankPrototype {
    // None when this level has no such part.
    Ptr<TankComponentPrototype> GetComponent(ComponentType type) const;
    // A module inside the hull or turret; none for every other type.
    Ptr<TankModulePrototype> GetModule(ModuleType type) const;

    // A part's property, 0 when either is missing. "type" is a ModuleType or a ComponentType.
    float GetComponentProperty(ComponentType type, std::int32_t pId) const;
    float GetModuleProperty(ModuleType type, std::int32_t pId) const;
    float GetProperty(std::int32_t type, std::int32_t pId) const;

    std::int32_t TankId = 0;
    std::int32_t Level = 0;
    std::string TankIcon;
    std::string I18NName;
    std::string I18NDesc;
    std::string I18NUpgrade;
    std::vector<std::int32_t> ComponentIds;
    std::vector<Ptr<TankComponentPrototype>> Components; // the general one, then those of ComponentIds
    std::vector<float> Grades;                           // stars for firepower, defence, speed
    OrderedMap<ComponentType, Ptr<TankComponentPrototype>> ComponentDict;
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::SubTankPrototype;
