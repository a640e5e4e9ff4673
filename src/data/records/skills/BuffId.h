/*
 * Numbers the buffs and debuffs of a battle and tells how a second application of one is treated.
 * The ranges carry meaning, so a new entry has to be placed by its kind rather than appended at
 * the end. BuffPrototype holds one value of each enum and makes the keys of its begin and end
 * texts from the id.
 */
#pragma once

#include <cstdint>

#include "foundation/util/EnumText.h"

namespace Corvane::Ironvale::Common {

// Debuffs lie below 1000, breakdowns of modules from 1 to 20, buffs from 1000.
enum class BuffId : std::int32_t {
    MinDebuffId = 0,
    // Shares the value 0 with MinDebuffId, so the value-initialised Id of a fresh BuffPrototype
    // compares equal to both.
    DebuffMinBreakdown = 0,
    DebuffLeftSuspensionBreakdown = 1,
    DebuffRightSuspensionBreakdown = 2,
    DebuffGunbreakdown = 3,
    DebuffEngineBreakdown = 4,
    DebuffAmmobaysBreakdown = 5,
    DebuffFuelBreakdown = 6,
    DebuffRotatorBreakdown = 7,
    DebuffDeviceBreakdown = 8,
    DebuffLeftWheelBreakdown = 9,
    DebuffRightWheelBreakdown = 10,
    DebuffMaxBreakdown = 20,
    DebuffBloodLoss = 21,
    DebuffFire = 22,
    DebuffLaserBlinding = 23,
    DebuffVibrate = 24,
    DebuffInvisibility = 25,
    DebufffModifyDamage = 26,
    MaxDebuffId = 999,

    MinBuffId = 1000,
    BuffIncrHealth = 1001,
    BuffResourceEffect = 1002,
    BuffBallisticComputer = 1003,
    BuffHesojinPropellant = 1004,
    BuffIncrMainShellDamage = 1005,
    BuffEnhanceEngine = 1006,
    BuffEnhanceFireControl = 1007,
    BuffRestoreHealth = 1008,
    BuffIncrLoadingSpeed = 1009,
    BeginBuffIncrModuleHealth = 1010,
    BuffIncrMainShellRangeDamage = 1011,
    BuffSurplusPropellant = 1012,
    BuffUpdateInvisibility = 1013,
    BuffEnhanceView = 1014,
    BuffSvrInvisibility = 1015,
    BuffDisturbMissile = 1016,
    BuffAddAngerSpeed = 1017,
    BuffWaterProtect = 1018,
    AirdropBlood = 1021,
    AirdropDamage = 1022,
    AirdropSpeed = 1023,
    AirdropDefense = 1024,
    BuffCounterattack = 1500,
    BuffStableDriving = 1501,
    BuffBlocking = 1502,
    BuffInvincible = 1503,
    BuffToTurnTo = 1504,
    BuffSuspensionRepaire = 1505,
    BuffAttack = 1506,
    BuffAccuracy = 1507,
    BuffAccelerate = 1508,
    BuffSlowDown = 1509,
    BuffStaticAccuracy = 1510,
    BuffChangeProperty = 1511,
    BuffDrone = 1512,
    MaxBuffId = 2000,
};

// What a second application of a running buff does.
enum class BuffPileType : std::int32_t {
    // Counting starts at 1: the PileType of a fresh BuffPrototype is 0 and matches no member until
    // it is set.
    NoneOverlappingNoneReset = 1,
    NoneOverlappingReset = 2,
    TimeOverlapping = 3,
};

} // namespace Corvane::Ironvale::Common

// Has the same number as MaxBuffId and has to change with it. The specialization must be declared
// before anything instantiates EnumLimit for BuffId.
template <>
inline constexpr int EnumLimit<Corvane::Ironvale::Common::BuffId> = 2000;

using Corvane::Ironvale::Common::BuffId;
using Corvane::Ironvale::Common::BuffPileType;
