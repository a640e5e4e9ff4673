/*
 * Gives the tunable values of a tank fixed numbers, which serve as keys in the TankProperties map
 * of a part. The ids are plain integers rather than an enum, so they go into GetProperty,
 * PropertyModifier and the map without a cast, but the compiler can't tell them from a part type
 * or an item id. Parts have separate maps, so it takes the part type and the property id together
 * to name a value. The numbers have gaps, which a map keyed by id doesn't mind.
 */
#pragma once

#include <cstdint>

namespace Corvane::Ironvale::Common {

// The numbers of a tank's tunable values, as tables and messages carry them.
struct TankPropertyId {
    using Id = std::int32_t;

    // Numbering starts at 1, so a default PropertyModifier, whose PropertyId is 0, names none of
    // these.
    static constexpr Id Level = 1;
    static constexpr Id Weight = 2;
    static constexpr Id Health = 3; // the most that a tank, hull or turret can have
    static constexpr Id SpeedLimit = 4;
    static constexpr Id TraverseSpeed = 5;
    static constexpr Id PowerWeight = 6;
    static constexpr Id MovingInvisibility = 7;
    static constexpr Id StillInvisibility = 8;
    static constexpr Id FirePenaltyInvisibility = 9;
    // UpArmor and DownArmor are 81 and 82, so a loop from 10 to 12 doesn't cover all the armour
    // ids.
    static constexpr Id FrontArmor = 10;
    static constexpr Id BackArmor = 11;
    static constexpr Id SideArmor = 12;
    static constexpr Id LoadLimit = 13;
    static constexpr Id HardSoil = 14;
    static constexpr Id AverageSoil = 15;
    static constexpr Id SoftSoil = 16;
    static constexpr Id BrakeForce = 17;
    static constexpr Id MovementShotDispersion = 18;
    static constexpr Id RotationShotDispersion = 19;
    static constexpr Id FireShotDispersion = 20;
    static constexpr Id ViewRange = 21;
    static constexpr Id Caliber = 22;
    static constexpr Id AmmoCapacity = 23;
    static constexpr Id ReloadTime = 24;
    static constexpr Id FireRate = 25;
    static constexpr Id AimTime = 26;
    static constexpr Id Accuracy = 27;
    // From here to 33 each Min is directly followed by its Max: 28 and 29, 30 and 31, 32 and 33.
    static constexpr Id MinTraverseArc = 28;
    static constexpr Id MaxTraverseArc = 29;
    static constexpr Id MinElevationArc = 30;
    static constexpr Id MaxElevationArc = 31;
    static constexpr Id MinRearArc = 32;
    static constexpr Id MaxRearArc = 33;
    static constexpr Id DamageRange = 34;
    static constexpr Id ModuleDamageRange = 35;
    static constexpr Id Power = 36;
    static constexpr Id FireChance = 37;
    static constexpr Id FireDamage = 38;
    static constexpr Id FireTime = 39;
    static constexpr Id RepaireSpeed = 40;
    // Separate from Health: asking for Health on a module whose text lists only Durability gives
    // 0.
    static constexpr Id Durability = 41; // the most health that a module can have
    static constexpr Id HitChance = 42;
    static constexpr Id ArmouredType = 43;
    static constexpr Id SightingDispersion = 44;
    static constexpr Id GunCorrectLaunchAngle = 45;
    static constexpr Id ReversingSpeed = 46;
    static constexpr Id BodyLength = 47;
    static constexpr Id LoadingType = 48;
    static constexpr Id LaunchType = 49;
    static constexpr Id GunType = 50;
    static constexpr Id DefaultShellType = 51;
    static constexpr Id ShellSpeed = 52;
    static constexpr Id ShellPenetration = 53;
    static constexpr Id ShellDamage = 54;
    static constexpr Id ShellModuleDamage = 55;
    // The numbers 56 to 59 have no name here, so ShellModuleDamage + 1 isn't the next property.
    static constexpr Id KineticShellDefense = 60;
    static constexpr Id ExplosiveShellDefense = 61;
    static constexpr Id RangeShellDefense = 62;
    static constexpr Id HESHShellDefense = 63;
    static constexpr Id ExplosionRadius = 80;
    static constexpr Id UpArmor = 81;
    static constexpr Id DownArmor = 82;
    static constexpr Id AccelerationTime = 86;
    static constexpr Id SightingFind = 87;
    static constexpr Id FirepenaltyInvisibilityTime = 88;
    static constexpr Id MaximumSteeringAngleSpeed = 89;
    static constexpr Id FlightTime = 90;
    static constexpr Id MinimumTargetSelectionDistance = 91;
    static constexpr Id ElevationAngleOfLauncher = 92;
    static constexpr Id MissileDiveDistance = 93;
    static constexpr Id MissileClimbTime = 94;
    static constexpr Id AngerCoefficient = 95;
    static constexpr Id ExtraFireRate = 96;
    static constexpr Id FireResistanceRate = 97;
    static constexpr Id SmokeBombConcealed = 98;
    static constexpr Id VertigoTime = 99;
    static constexpr Id UseMainWeaponCannon = 100;
    static constexpr Id AttackRange = 113;
    static constexpr Id FlyingHeight = 114;
    static constexpr Id CombatPower = 200;
    // The highest id. An array indexed by id would need 1001 places, most of them empty.
    static constexpr Id JumpbombRatio = 1000;
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::TankPropertyId;
