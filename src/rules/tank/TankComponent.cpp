/*
 * Holds the armour of a hull or turret and builds the modules behind it from the table, each with
 * its full durability.
 */
#include "rules/tank/TankComponent.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/core/Math.h"

namespace Corvane::Ironvale::Common {

TankComponent::TankComponent(const Ptr<TankComponentPrototype>& prototype, std::int32_t health,
                             bool canBeRepaired)
    : BaseObject(prototype, health, canBeRepaired) {
    for (const Ptr<TankModulePrototype>& module : prototype->Modules()) {
        const float durability = module->GetProperty(TankPropertyId::Durability);
        Modules.push_back(MakePtr<TankModule>(module, Engine::ToInteger(durability), true));
    }
}

Ptr<TankModule> TankComponent::GetModule(ModuleType type) const {
    // If the table has a type twice, the first one is found.
    const auto place = std::ranges::find(Modules, type, [](const Ptr<TankModule>& m) { return m->Type(); });
    return place == Modules.end() ? nullptr : *place;
}

std::int32_t TankComponent::GetArmorkPropertyId(ArmorDirection direction) {
    switch (direction) {
    case ArmorDirection::Up: return TankPropertyId::UpArmor;
    case ArmorDirection::Front: return TankPropertyId::FrontArmor;
    case ArmorDirection::Back: return TankPropertyId::BackArmor;
    case ArmorDirection::Side: return TankPropertyId::SideArmor;
    case ArmorDirection::Down: return TankPropertyId::DownArmor;
    case ArmorDirection::None: break;
    }
    return 0;
}

// Every peer has to come to the same number, so single and double precision stay as they are.
float TankComponent::GetEquivalentArmor(ArmorDirection direction, float angle) const {
    // At 90 degrees the cosine would be about 0 and the armour would grow without bound; 89 keeps
    // it to about 57 times. Negative angles count as head-on.
    const float clamped = std::min(std::max(0.0f, angle), 89.0f);
    // Armour of 100 met at 60 degrees counts as about 200, since the cosine is about 0.5.
    const auto cosine = static_cast<float>(std::cos(clamped / 180.0f * std::numbers::pi));
    return GetArmor(direction) / cosine;
}

std::int32_t TankComponent::MaxHealth() const {
    // Read from the current property, so changes made by ModifyMaxHealth show here.
    return Engine::ToInteger(GetCurrentProperty(TankPropertyId::Health));
}

} // namespace Corvane::Ironvale::Common
