/*
 * Ties a module's maximum health to its durability property, sets up a gun from its prototype and
 * maps shell types to the properties that defend against them.
 */
#include "rules/tank/TankModule.h"

#include "engine/core/Math.h"
#include "rules/tank/TankGunModule.h"

namespace Corvane::Ironvale::Common {

std::int32_t TankModule::MaxHealth() const {
    return Engine::ToInteger(GetCurrentProperty(TankPropertyId::Durability));
}

// The prototype must not be null, since its id is read here. GetProperty can be used in this list
// because the base is built first.
TankGunModule::TankGunModule(const Ptr<TankComponentPrototype>& prototype, std::int32_t health,
                             bool canBeRepaired)
    : TankModule(prototype, health, canBeRepaired),
      WeaponId(prototype->Id),
      UsingShellType(
          static_cast<ShellType>(Engine::ToInteger(GetProperty(TankPropertyId::DefaultShellType)))) {}

std::int32_t TankGunModule::GetShellDefenceId(ShellType type) {
    switch (type) {
    case ShellType::KineticShell: return TankPropertyId::KineticShellDefense;
    case ShellType::ExplosiveShell: return TankPropertyId::ExplosiveShellDefense;
    case ShellType::RangeShell: return TankPropertyId::RangeShellDefense;
    case ShellType::HESHShell: return TankPropertyId::HESHShellDefense;
    }
    // Reached only by a value outside the cases above.
    return 0;
}

} // namespace Corvane::Ironvale::Common
