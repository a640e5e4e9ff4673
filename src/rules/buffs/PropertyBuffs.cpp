/*
 * Turns tables of changes into property changes on the tank and takes them back at the end. A
 * constructor only lists which part and property to change and where in the buff's data the
 * numbers stand; the base class checks the data, finds the parts and applies each change at the
 * start or its opposite at the end. Both passes read the same data, so it must not change in
 * between.
 */
#include "rules/buffs/PropertyBuffs.h"

#include "rules/BattlePlayer.h"
#include "rules/buffs/Buff.h"

namespace Corvane::Ironvale::Common {

namespace {

using Id = TankPropertyId;

// Below any real place in the data, so it never raises the count of numbers that a change needs.
constexpr std::int32_t kRatio = PropertyBuffHandler::Change::ratio;
// Parts mix numbers of two enums. The tank's number goes through GetModule like a module type, but
// the turret's is caught in FindPart.
constexpr auto kTank = static_cast<std::int32_t>(ComponentType::General);
constexpr auto kTurret = static_cast<std::int32_t>(ComponentType::Turret);
constexpr auto kGun = static_cast<std::int32_t>(ModuleType::Gun);
constexpr auto kEngine = static_cast<std::int32_t>(ModuleType::Engine);
constexpr auto kLeft = static_cast<std::int32_t>(ModuleType::LeftSuspension);
constexpr auto kRight = static_cast<std::int32_t>(ModuleType::RightSuspension);

// Three pairs of type and value, so six numbers are needed. The handlers copy this table, so they
// must be constructed after the statics of this file.
const std::vector<PropertyBuffHandler::Change> invisibility = {
    {kTank, Id::StillInvisibility, 0, 1},
    {kTank, Id::MovingInvisibility, 2, 3},
    {kTank, Id::FirePenaltyInvisibility, 4, 5},
};

BaseObject* FindPart(const Buff& buff, std::int32_t part) {
    TankObject& owned = *buff.Owner->Tank;
    return part == kTurret ? owned.Turret.Get() : owned.GetModule(static_cast<ModuleType>(part));
}

bool IsForTurret(const Buff& buff) { return buff.HasData(1) && buff.Data()[0] == kTurret; }

} // namespace

template <class Action>
void PropertyBuffHandler::ForEach(Buff& buff, Action action) const {
    // All changes are checked before the first is applied, so a short buff changes nothing at all.
    // Places 2 and 3 need four numbers; a ratio at place 2 needs three.
    for (const Change& change : changes)
        if (!buff.HasData(std::max(change.type, change.value) + 1)) return;
    for (const Change& change : changes) {
        BaseObject* const part = FindPart(buff, change.part);
        if (!part) continue;
        const float value = buff.Data()[change.value];
        action(*part, change.property,
               change.type == kRatio ? ModifyValue(ValueType::Ratio, value)
                                     : ModifyValue(buff.Data()[change.type], value));
    }
}

void PropertyBuffHandler::OnStart(Buff& buff, std::int64_t) {
    ForEach(buff, [](BaseObject& part, std::int32_t property, const ModifyValue& change) {
        part.ModifyProperty(property, change);
    });
    // Called even when the data was too short or a part was missing.
    OnChanged(buff);
}

void PropertyBuffHandler::OnEnd(Buff& buff, std::int64_t) {
    ForEach(buff, Undo);
    OnChanged(buff);
}

void PropertyBuffHandler::Undo(BaseObject& part, std::int32_t property, const ModifyValue& change) {
    // A ratio of 0.2 is undone by one of -0.2, which relies on changes adding up in
    // ModifyProperty.
    const float value = change.Type == ValueType::Override ? part.GetInitProperty(property) : -change.Value;
    part.ModifyProperty(property, {change.Type, value});
}

// Both suspensions take the number at place 1, so they turn alike; three numbers are enough for
// four changes.
EnhanceEngineHandler::EnhanceEngineHandler()
    : PropertyBuffHandler({{kEngine, Id::Power, kRatio, 0},
                           {kLeft, Id::TraverseSpeed, kRatio, 1},
                           {kRight, Id::TraverseSpeed, kRatio, 1},
                           {kTank, Id::SpeedLimit, kRatio, 2}}) {}

EnhanceFireControlHandler::EnhanceFireControlHandler()
    : PropertyBuffHandler({{kGun, Id::AimTime, kRatio, 0}, {kGun, Id::Accuracy, kRatio, 1}}) {}

HesojinPropellantHandler::HesojinPropellantHandler()
    : PropertyBuffHandler({{kGun, Id::ShellSpeed, kRatio, 0},
                           {kGun, Id::ShellPenetration, kRatio, 1},
                           {kGun, Id::ShellDamage, kRatio, 2}}) {}

SurplusPropellantHandler::SurplusPropellantHandler()
    : PropertyBuffHandler({{kGun, Id::ShellSpeed, kRatio, 0}, {kGun, Id::ShellDamage, kRatio, 1}}) {}

BuffCounterattackHandler::BuffCounterattackHandler()
    : PropertyBuffHandler({{kGun, Id::ShellSpeed, kRatio, 0}, {kGun, Id::Accuracy, kRatio, 1}}) {}

BuffBlockingHandler::BuffBlockingHandler()
    : PropertyBuffHandler({{kGun, Id::ShellDamage, kRatio, 0}, {kGun, Id::HitChance, kRatio, 1}}) {}

IncrMainShellDamageHandler::IncrMainShellDamageHandler()
    : PropertyBuffHandler({{kGun, Id::ShellDamage, 0, 1}}) {}

IncrMainShellRangeDamageHandler::IncrMainShellRangeDamageHandler()
    : PropertyBuffHandler({{kGun, Id::ExplosionRadius, 0, 1}}) {}

BuffAccuracyHandler::BuffAccuracyHandler() : PropertyBuffHandler({{kGun, Id::Accuracy, 0, 1}}) {}

// Each change has its own pair: [type, value, type, value].
BuffAccelerateHandler::BuffAccelerateHandler()
    : PropertyBuffHandler({{kGun, Id::ReloadTime, 0, 1}, {kGun, Id::FireRate, 2, 3}}) {}

// One pair serves all three dispersions.
BuffStableDrivingHandler::BuffStableDrivingHandler()
    : PropertyBuffHandler({{kGun, Id::MovementShotDispersion, 0, 1},
                           {kGun, Id::RotationShotDispersion, 0, 1},
                           {kGun, Id::FireShotDispersion, 0, 1}}) {}

BuffAddAngerSpeedHandler::BuffAddAngerSpeedHandler()
    : PropertyBuffHandler({{kGun, Id::AngerCoefficient, 0, 1}}) {}

BuffEnhanceViewHandler::BuffEnhanceViewHandler() : PropertyBuffHandler({{kTurret, Id::ViewRange, 0, 1}}) {}

LaserBlindingHandler::LaserBlindingHandler()
    : PropertyBuffHandler({{kTurret, Id::ViewRange, 0, 1}, {kGun, Id::Accuracy, 2, 3}}) {}

// The pair starts at place 1, since place 0 names the part.
BuffToTurnToHandler::BuffToTurnToHandler() : PropertyBuffHandler({{kTurret, Id::TraverseSpeed, 1, 2}}) {}

void BuffToTurnToHandler::OnStart(Buff& buff, std::int64_t now) {
    if (IsForTurret(buff)) PropertyBuffHandler::OnStart(buff, now);
}

// The same check as at the start, so only what was applied is undone.
void BuffToTurnToHandler::OnEnd(Buff& buff, std::int64_t now) {
    if (IsForTurret(buff)) PropertyBuffHandler::OnEnd(buff, now);
}

BuffUpdateInvisibilityHandler::BuffUpdateInvisibilityHandler() : PropertyBuffHandler(invisibility) {}

DebuffInvisibilityHandler::DebuffInvisibilityHandler() : PropertyBuffHandler(invisibility) {}

BuffAttackHandler::BuffAttackHandler()
    : PropertyBuffHandler({{kTank, Id::SpeedLimit, 0, 1}, {kTank, Id::AccelerationTime, 2, 3}}) {}

BuffSlowDownHandler::BuffSlowDownHandler()
    : PropertyBuffHandler({{kTank, Id::SpeedLimit, 0, 1}, {kTank, Id::StillInvisibility, 2, 3}}) {}

BuffSuspensionRepaireHandler::BuffSuspensionRepaireHandler()
    : PropertyBuffHandler({{kLeft, Id::RepaireSpeed, 0, 1}, {kRight, Id::RepaireSpeed, 0, 1}}) {}

} // namespace Corvane::Ironvale::Common
