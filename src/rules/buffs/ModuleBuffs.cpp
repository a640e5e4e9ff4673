/*
 * Repairs modules of the owner's tank and changes their properties or health. Handlers that take
 * their changes back read the buff's data a second time at the end and apply the opposite, so the
 * data has to stay the same while the buff lasts. Repair is static so that the wheel handler,
 * which derives from the property handler, can use it too.
 */
#include "rules/buffs/ModuleBuffs.h"

#include "engine/core/Math.h"
#include "foundation/timing/Date.h"
#include "rules/BattlePlayer.h"
#include "rules/SkillManager.h"
#include "rules/buffs/Buff.h"
#include "rules/buffs/PropertyBuffs.h"

namespace Corvane::Ironvale::Common {

namespace {

// Walks over complete groups of four: ten numbers give two changes, and the last two numbers are
// ignored.
template <class Action>
void ForEachChange(const Buff& buff, Action action) {
    for (int i = 0; buff.HasData(i + 4); i += 4) {
        const auto module = static_cast<ModuleType>(Engine::ToInteger(buff.Data()[i]));
        if (BaseObject* const part = buff.Owner->Tank->GetModule(module))
            action(*part, Engine::ToInteger(buff.Data()[i + 1]),
                   ModifyValue(buff.Data()[i + 2], buff.Data()[i + 3]));
    }
}

// Needs two numbers, which the callers check first. A sign of -1 gives the opposite change: [0,
// 0.1] becomes a ratio of -0.1.
ModifyValue ReadFlagged(const Buff& buff, float sign = 1) {
    const bool isNumber = Engine::ToInteger(buff.Data()[0]) != 0;
    return {isNumber ? ValueType::Numerical : ValueType::Ratio, sign * buff.Data()[1]};
}

} // namespace

void BreakdownHandler::Repair(const Buff& buff) {
    const ModuleType type = SkillManager::GetModuleType(buff.Id());
    TankObject& tank = *buff.Owner->Tank;
    // There is one buff for both guns, of which either or both may be broken.
    if (type == ModuleType::Gun) {
        for (const auto& [id, gun] : tank.Weapons())
            if (gun->Destroyed) gun->Restore();
    } else if (BaseObject* const module = tank.GetModule(type)) {
        // Unlike the guns, another module is restored without a look at Destroyed.
        module->Restore();
    }
}

void BreakdownHandler::OnStart(Buff&, std::int64_t) {}

void BreakdownHandler::OnEnd(Buff& buff, std::int64_t) { Repair(buff); }

void ModifyPropertiesHandler::OnStart(Buff& buff, std::int64_t) {
    ForEachChange(buff, [](BaseObject& part, std::int32_t property, const ModifyValue& change) {
        part.ModifyProperty(property, change);
    });
}

void ModifyPropertiesHandler::OnEnd(Buff& buff, std::int64_t) {
    ForEachChange(buff, PropertyBuffHandler::Undo);
}

void DebuffWheelBreakdownHandler::OnEnd(Buff& buff, std::int64_t now) {
    ModifyPropertiesHandler::OnEnd(buff, now);
    BreakdownHandler::Repair(buff);
}

void ChangePropertyHandler::OnStart(Buff& buff, std::int64_t) {
    if (buff.HasData(2)) buff.Owner->Tank->ModifyProperty(ModuleType, PropertyId, ReadFlagged(buff));
}

void ChangePropertyHandler::OnEnd(Buff& buff, std::int64_t) {
    BaseObject* const part = buff.Owner->Tank->GetModule(ModuleType);
    if (!part || !buff.HasData(2)) return;
    const ModifyValue change = ReadFlagged(buff, -1);
    part->ModifyProperty(PropertyId, change);
    // For durability, the current health takes the same negated change.
    if (PropertyId == TankPropertyId::Durability) part->ModifyHealth(change, Date::NowTimestamp());
}

IncrLoadingSpeedHandler::IncrLoadingSpeedHandler()
    : ChangePropertyHandler(Prototype::ModuleType::Gun, TankPropertyId::ReloadTime) {}

void IncrModuleHealthHandler::OnStart(Buff& buff, std::int64_t) {
    if (!buff.HasData(3)) return;
    const ModifyValue change = ReadFlagged(buff);
    const auto raise = [&](ModuleType type) {
        BaseObject* const module = buff.Owner->Tank->GetModule(type);
        if (!module) return;
        // The maximum goes first, so that the added health has room under it.
        module->ModifyMaxHealth(change);
        module->ModifyHealth(change, Date::NowTimestamp());
    };
    const int type = Engine::ToInteger(buff.Data()[2]);
    // The suspension is a component and not a module, so one number has to stand for its left and
    // right modules.
    if (type == static_cast<int>(ComponentType::Suspension)) {
        raise(ModuleType::LeftSuspension);
        raise(ModuleType::RightSuspension);
    } else {
        raise(static_cast<ModuleType>(type));
    }
}

} // namespace Corvane::Ironvale::Common
