#pragma once

#include <cstdint>

// These numbers are item sub-families too: a tank's type is the sub-family of its item.
namespace Corvane::Ironvale::Common::Prototype {

enum class TankType : std::int32_t {
    Dropmark = 17,
    Bunker = 18,
    Drone = 19,
    MainTank = 20,
    LightTank = 21,
    InfantryTank = 22,
    TankDestroyer = 23,
    Helicopter = 24,
    MissileTruck = 25,
    RocketTank = 26,
    SummonTurret = 27,
    Boss = 28,
    Builder = 29,
};

// What a tank of one level is built from. General stands for the tank as a whole.
enum class ComponentType : std::int32_t {
    General = 30,
    Hull = 31,
    Suspension = 32,
    Turret = 33,
    Gun = 34,
    Engine = 35,
};

enum class ModuleType : std::int32_t {
    None = 0,
    Gun = 34,
    Engine = 35,
    HullAmmobays = 40,
    HullFuel = 41,
    TurretRotator = 42,
    TurretDevice = 43,
    LeftSuspension = 44,
    RightSuspension = 45,
    TurretAmmobays = 46,
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::ComponentType;
using Corvane::Ironvale::Common::Prototype::ModuleType;
using Corvane::Ironvale::Common::Prototype::TankType;
