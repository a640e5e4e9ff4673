/*
 * Looks up the data of one tank level, the skills that a tank starts with and the properties of
 * its parts. TankPrototype hands out a SubTankPrototype, whose property getters go from the part
 * type to a component, from there to a module if one is asked for, and then to the value. An
 * absent part or property gives none or 0, while an unknown level throws.
 */
#include "data/records/tanks/TankPrototype.h"

#include <stdexcept>

#include "rules/records/GameTool.h"

namespace Corvane::Ironvale::Common::Prototype {

Ptr<SubTankPrototype> TankPrototype::GetSubTank(std::int32_t level) const {
    // Has to come before the subtraction below, where level 0 would wrap round to a huge index.
    // Level 3 is at index 2.
    if (!HasLevel(UpgradeableTanks, level))
        throw std::out_of_range("tank " + std::to_string(Id) + " has no level " + std::to_string(level));
    return UpgradeableTanks[static_cast<std::size_t>(level) - 1];
}

std::int32_t TankPrototype::GetInitSkillId() const {
    // Looking at the first entry is enough because the skills are listed by rising level.
    return !UnlockableSkills.empty() && UnlockableSkills[0].TankLevel == 1 ? UnlockableSkills[0].SkillId : 0;
}

std::vector<std::int32_t> TankPrototype::GetInitSkillIds() const {
    std::vector<std::int32_t> ids;
    for (const UnlockableSkillInfo& skill : UnlockableSkills)
        if (skill.TankLevel == 1) ids.push_back(skill.SkillId);
    return ids;
}

Ptr<TankComponentPrototype> SubTankPrototype::GetComponent(ComponentType type) const {
    const Ptr<TankComponentPrototype>* component = ComponentDict.Find(type);
    return component ? *component : nullptr;
}

Ptr<TankModulePrototype> SubTankPrototype::GetModule(ModuleType type) const {
    Ptr<TankComponentPrototype> part;
    if (type == ModuleType::HullAmmobays || type == ModuleType::HullFuel)
        part = GetComponent(ComponentType::Hull);
    else if (type == ModuleType::TurretRotator || type == ModuleType::TurretDevice)
        part = GetComponent(ComponentType::Turret);
    // The part is still null for a type outside the four above, or when this level lacks the hull
    // or turret.
    return part ? part->GetModule(static_cast<std::int32_t>(type)) : nullptr;
}

float SubTankPrototype::GetComponentProperty(ComponentType type, std::int32_t pId) const {
    const Ptr<TankComponentPrototype> component = GetComponent(type);
    return component ? component->GetProperty(pId) : 0;
}

float SubTankPrototype::GetModuleProperty(ModuleType type, std::int32_t pId) const {
    const Ptr<TankModulePrototype> module = GetModule(type);
    return module ? module->GetProperty(pId) : 0;
}

float SubTankPrototype::GetProperty(std::int32_t type, std::int32_t pId) const {
    // The number may mean either kind of part, and both casts would accept it, so this test
    // decides which lookup is used.
    if (GameTool::IsTankModule(type)) return GetModuleProperty(static_cast<ModuleType>(type), pId);
    return GetComponentProperty(static_cast<ComponentType>(type), pId);
}

} // namespace Corvane::Ironvale::Common::Prototype
