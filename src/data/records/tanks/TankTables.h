#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "data/records/IntTuple.h"
#include "data/records/tanks/TankTypes.h"
#include "engine/core/Ptr.h"

namespace Corvane::Ironvale::Common::Prototype {

// What a TankPropertyId means to a player.
struct PropertyPrototype {
    std::int32_t Id = 0;
    std::string Keyname;
    std::string In18Name; // no table fills it
    std::string Name;
    std::string Type;
    std::string Unit; // localisation key
    std::int32_t Order = 0;
    std::string Detail; // no table fills it
    float MaxValue = 0;
    float CapacityFactor = 0;
    bool Hide = false;
    float DefaultValue = 0;
    std::int32_t LargeSmall = 0; // not 0: a smaller value is better
};

struct TankNation {
    std::int32_t Id = 0;
    std::string Keyname;
    std::string Name;
    std::string I18NName;
};

// Which properties the garage shows under one heading.
struct TankPackageModule {
    enum class Type : std::int32_t { Attack = 1, Defense = 2, Maneuver = 3 };

    struct Properties {
        std::int32_t Type = 0; // component or module type
        std::vector<std::int32_t> PropertyIds;
    };

    // None, and a line in the log, for a text that is no such module.
    static Ptr<TankPackageModule> Parse(Type mtype, std::string_view text);

    IntTuple DefaultProperty; // component or module type, property id
    std::vector<Properties> AllProperties;
    Type ModuleType{};
};

// The headings for tanks of one type.
struct TankPackagePrototype {
    Prototype::TankType TankType{};
    Ptr<TankPackageModule> Attack;
    Ptr<TankPackageModule> Defense;
    Ptr<TankPackageModule> Maneuver;
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::PropertyPrototype;
using Corvane::Ironvale::Common::Prototype::TankNation;
using Corvane::Ironvale::Common::Prototype::TankPackageModule;
using Corvane::Ironvale::Common::Prototype::TankPackagePrototype;
