/*
 * Ties each buff id to the class that carries out its rules. The table holds functions that make
 * handlers, not handlers, so nothing is created until someone walks through All() and calls them,
 * as SkillManager does when it registers the buffs.
 */
#include "rules/buffs/BuffIdAttribute.h"

#include "rules/buffs/DamageBuffs.h"
#include "rules/buffs/HealthBuffs.h"
#include "rules/buffs/ModuleBuffs.h"
#include "rules/buffs/PropertyBuffs.h"

namespace Corvane::Ironvale::Common {

namespace {

// Gives the makers of all classes one signature, so that their addresses fit into the same table.
// A class named there needs a constructor without arguments and has to derive from BuffHandler.
template <class Handler>
Ptr<BuffHandler> New() {
    return MakePtr<Handler>();
}

// Ids may share a class, yet each call makes a separate object for its id. New<BuffHandler> stands
// for a buff without rules of its own: it can be shown, but its start, updates and end do nothing.
// An id without a row gets no handler from here; BuffManager would still keep such a buff, but
// neither start nor show it. Keep each id to one row, since on registration a later row would
// replace an earlier one.
constexpr BuffIdAttribute kHandlers[] = {
    {BuffId::DebuffLeftSuspensionBreakdown, New<BreakdownHandler>},
    {BuffId::DebuffRightSuspensionBreakdown, New<BreakdownHandler>},
    {BuffId::DebuffGunbreakdown, New<BreakdownHandler>},
    {BuffId::DebuffEngineBreakdown, New<BreakdownHandler>},
    {BuffId::DebuffAmmobaysBreakdown, New<BreakdownHandler>},
    {BuffId::DebuffFuelBreakdown, New<BreakdownHandler>},
    {BuffId::DebuffRotatorBreakdown, New<BreakdownHandler>},
    {BuffId::DebuffDeviceBreakdown, New<BreakdownHandler>},
    {BuffId::DebuffLeftWheelBreakdown, New<DebuffWheelBreakdownHandler>},
    {BuffId::DebuffRightWheelBreakdown, New<DebuffWheelBreakdownHandler>},
    {BuffId::DebuffBloodLoss, New<BloodLossHandler>},
    {BuffId::DebuffFire, New<DebuffFireHandler>},
    {BuffId::DebuffLaserBlinding, New<LaserBlindingHandler>},
    {BuffId::DebuffVibrate, New<BuffHandler>},
    {BuffId::DebuffInvisibility, New<DebuffInvisibilityHandler>},
    {BuffId::DebufffModifyDamage, New<ModifyDamageHandler>},
    {BuffId::BuffIncrHealth, New<IncrHealthHandler>},
    {BuffId::BuffResourceEffect, New<ModifyPropertiesHandler>},
    {BuffId::BuffBallisticComputer, New<BuffHandler>},
    {BuffId::BuffHesojinPropellant, New<HesojinPropellantHandler>},
    {BuffId::BuffIncrMainShellDamage, New<IncrMainShellDamageHandler>},
    {BuffId::BuffEnhanceEngine, New<EnhanceEngineHandler>},
    {BuffId::BuffEnhanceFireControl, New<EnhanceFireControlHandler>},
    {BuffId::BuffRestoreHealth, New<RestoreHealthHandler>},
    {BuffId::BuffIncrLoadingSpeed, New<IncrLoadingSpeedHandler>},
    {BuffId::BeginBuffIncrModuleHealth, New<IncrModuleHealthHandler>},
    {BuffId::BuffIncrMainShellRangeDamage, New<IncrMainShellRangeDamageHandler>},
    {BuffId::BuffSurplusPropellant, New<SurplusPropellantHandler>},
    {BuffId::BuffUpdateInvisibility, New<BuffUpdateInvisibilityHandler>},
    {BuffId::BuffEnhanceView, New<BuffEnhanceViewHandler>},
    {BuffId::BuffSvrInvisibility, New<BuffUpdateInvisibilityHandler>},
    {BuffId::BuffDisturbMissile, New<BuffHandler>},
    {BuffId::BuffAddAngerSpeed, New<BuffAddAngerSpeedHandler>},
    {BuffId::BuffWaterProtect, New<BuffWaterProtectHandler>},
    {BuffId::AirdropBlood, New<IncrHealthHandler>},
    {BuffId::AirdropDamage, New<ModifyPropertiesHandler>},
    {BuffId::AirdropSpeed, New<ModifyPropertiesHandler>},
    {BuffId::AirdropDefense, New<ModifyDamageHandler>},
    {BuffId::BuffCounterattack, New<BuffCounterattackHandler>},
    {BuffId::BuffStableDriving, New<BuffStableDrivingHandler>},
    {BuffId::BuffBlocking, New<BuffBlockingHandler>},
    {BuffId::BuffInvincible, New<BuffInvincibleHandler>},
    {BuffId::BuffToTurnTo, New<BuffToTurnToHandler>},
    {BuffId::BuffSuspensionRepaire, New<BuffSuspensionRepaireHandler>},
    {BuffId::BuffAttack, New<BuffAttackHandler>},
    {BuffId::BuffAccuracy, New<BuffAccuracyHandler>},
    {BuffId::BuffAccelerate, New<BuffAccelerateHandler>},
    {BuffId::BuffSlowDown, New<BuffSlowDownHandler>},
    {BuffId::BuffStaticAccuracy, New<BuffAccuracyHandler>},
    {BuffId::BuffChangeProperty, New<ModifyPropertiesHandler>},
    {BuffId::BuffDrone, New<BuffDroneHandler>},
};

} // namespace

// The span points to a static table and stays valid for the whole run.
std::span<const BuffIdAttribute> BuffIdAttribute::All() { return kHandlers; }

} // namespace Corvane::Ironvale::Common
