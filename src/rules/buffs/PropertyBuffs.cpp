#include "rules/buffs/PropertyBuffs.h"

#include "rules/BattlePlayer.h"
#include "rules/buffs/Buff.h"

namespace Corvane::Ironvale::Common {

namespace {

using Id = TankPropertyId;

constexpr std::int32_t ratio = PropertyBuffHandler::Change::ratio;
constexpr auto tank = static_cast<std::int32_t>(ComponentType::General);
constexpr auto turret = static_cast<std::int32_t>(ComponentType::Turret);
constexpr auto gun = static_cast<std::int32_t>(ModuleType::Gun);
constexpr auto engine = static_cast<std::int32_t>(ModuleType::Engine);
constexpr auto left = static_cast<std::int32_t>(ModuleType::LeftSuspension);
constexpr auto right = static_cast<std::int32_t>(ModuleType::RightSuspension);

const std::vector<PropertyBuffHandler::Change> invisibility = {
    {tank, Id::StillInvisibility, 0, 1},
    {tank, Id::MovingInvisibility, 2, 3},
    {tank, Id::FirePenaltyInvisibility, 4, 5},
};

BaseObject* FindPart(const Buff& buff, std::int32_t part) {
    TankObject& owned = *buff.Owner->Tank;
    return part == turret ? owned.Turret.Get() : owned.GetModule(static_cast<ModuleType>(part));
}

bool IsForTurret(const Buff& buff) { return buff.HasData(1) && buff.Data()[0] == turret; }

} // namespace

template <class Action>
void PropertyBuffHandler::ForEach(Buff& buff, Action action) const {
    for (const Change& change : changes)
        if (!buff.HasData(std::max(change.type, change.value) + 1)) return;
    for (const Change& change : changes) {
        BaseObject* const part = FindPart(buff, change.part);
        if (!part) continue;
        const float value = buff.Data()[change.value];
        action(*part, change.property,
               change.type == ratio ? ModifyValue(ValueType::Ratio, value)
                                    : ModifyValue(buff.Data()[change.type], value));
    }
}

void PropertyBuffHandler::OnStart(Buff& buff, std::int64_t) {
    ForEach(buff, [](BaseObject& part, std::int32_t property, const ModifyValue& change) {
        part.ModifyProperty(property, change);
    });
    OnChanged(buff);
}

void PropertyBuffHandler::OnEnd(Buff& buff, std::int64_t) {
    ForEach(buff, Undo);
    OnChanged(buff);
}

void PropertyBuffHandler::Undo(BaseObject& part, std::int32_t property, const ModifyValue& change) {
    const float value = change.Type == ValueType::Override ? part.GetInitProperty(property) : -change.Value;
    part.ModifyProperty(property, {change.Type, value});
}

EnhanceEngineHandler::EnhanceEngineHandler()
    : PropertyBuffHandler({{engine, Id::Power, ratio, 0},
                           {left, Id::TraverseSpeed, ratio, 1},
                           {right, Id::TraverseSpeed, ratio, 1},
                           {tank, Id::SpeedLimit, ratio, 2}}) {}

EnhanceFireControlHandler::EnhanceFireControlHandler()
    : PropertyBuffHandler({{gun, Id::AimTime, ratio, 0}, {gun, Id::Accuracy, ratio, 1}}) {}

HesojinPropellantHandler::HesojinPropellantHandler()
    : PropertyBuffHandler({{gun, Id::ShellSpeed, ratio, 0},
                           {gun, Id::ShellPenetration, ratio, 1},
                           {gun, Id::ShellDamage, ratio, 2}}) {}

SurplusPropellantHandler::SurplusPropellantHandler()
    : PropertyBuffHandler({{gun, Id::ShellSpeed, ratio, 0}, {gun, Id::ShellDamage, ratio, 1}}) {}

BuffCounterattackHandler::BuffCounterattackHandler()
    : PropertyBuffHandler({{gun, Id::ShellSpeed, ratio, 0}, {gun, Id::Accuracy, ratio, 1}}) {}

BuffBlockingHandler::BuffBlockingHandler()
    : PropertyBuffHandler({{gun, Id::ShellDamage, ratio, 0}, {gun, Id::HitChance, ratio, 1}}) {}

IncrMainShellDamageHandler::IncrMainShellDamageHandler()
    : PropertyBuffHandler({{gun, Id::ShellDamage, 0, 1}}) {}

IncrMainShellRangeDamageHandler::IncrMainShellRangeDamageHandler()
    : PropertyBuffHandler({{gun, Id::ExplosionRadius, 0, 1}}) {}

BuffAccuracyHandler::BuffAccuracyHandler() : PropertyBuffHandler({{gun, Id::Accuracy, 0, 1}}) {}

BuffAccelerateHandler::BuffAccelerateHandler()
    : PropertyBuffHandler({{gun, Id::ReloadTime, 0, 1}, {gun, Id::FireRate, 2, 3}}) {}

BuffStableDrivingHandler::BuffStableDrivingHandler()
    : PropertyBuffHandler({{gun, Id::MovementShotDispersion, 0, 1},
                           {gun, Id::RotationShotDispersion, 0, 1},
                           {gun, Id::FireShotDispersion, 0, 1}}) {}

BuffAddAngerSpeedHandler::BuffAddAngerSpeedHandler()
    : PropertyBuffHandler({{gun, Id::AngerCoefficient, 0, 1}}) {}

BuffEnhanceViewHandler::BuffEnhanceViewHandler() : PropertyBuffHandler({{turret, Id::ViewRange, 0, 1}}) {}

LaserBlindingHandler::LaserBlindingHandler()
    : PropertyBuffHandler({{turret, Id::ViewRange, 0, 1}, {gun, Id::Accuracy, 2, 3}}) {}

BuffToTurnToHandler::BuffToTurnToHandler() : PropertyBuffHandler({{turret, Id::TraverseSpeed, 1, 2}}) {}

void BuffToTurnToHandler::OnStart(Buff& buff, std::int64_t now) {
    if (IsForTurret(buff)) PropertyBuffHandler::OnStart(buff, now);
}

void BuffToTurnToHandler::OnEnd(Buff& buff, std::int64_t now) {
    if (IsForTurret(buff)) PropertyBuffHandler::OnEnd(buff, now);
}

BuffUpdateInvisibilityHandler::BuffUpdateInvisibilityHandler() : PropertyBuffHandler(invisibility) {}

DebuffInvisibilityHandler::DebuffInvisibilityHandler() : PropertyBuffHandler(invisibility) {}

BuffAttackHandler::BuffAttackHandler()
    : PropertyBuffHandler({{tank, Id::SpeedLimit, 0, 1}, {tank, Id::AccelerationTime, 2, 3}}) {}

BuffSlowDownHandler::BuffSlowDownHandler()
    : PropertyBuffHandler({{tank, Id::SpeedLimit, 0, 1}, {tank, Id::StillInvisibility, 2, 3}}) {}

BuffSuspensionRepaireHandler::BuffSuspensionRepaireHandler()
    : PropertyBuffHandler({{left, Id::RepaireSpeed, 0, 1}, {right, Id::RepaireSpeed, 0, 1}}) {}

} // namespace Corvane::Ironvale::Common
