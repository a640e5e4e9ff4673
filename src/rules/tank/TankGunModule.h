#pragma once

#include "data/records/Enumerations.h"
#include "rules/tank/TankModule.h"

namespace Corvane::Ironvale::Common {

// A gun or launcher, and the shell that it fires now.
class TankGunModule : public TankModule {
public:
    TankGunModule(const Ptr<TankComponentPrototype>& prototype, std::int32_t health, bool canBeRepaired);

    // Property ids. Only the defence depends on the shell; 0 for a type that doesn't exist.
    static std::int32_t GetShellSpeedId(ShellType) { return TankPropertyId::ShellSpeed; }
    static std::int32_t GetShellPenetrationId(ShellType) { return TankPropertyId::ShellPenetration; }
    static std::int32_t GetShellDamageId(ShellType) { return TankPropertyId::ShellDamage; }
    static std::int32_t GetShellModuleDamageId(ShellType) { return TankPropertyId::ShellModuleDamage; }
    static std::int32_t GetShellDefenceId(ShellType type);

    float GetShellSpeed() const { return GetProperty(GetShellSpeedId(UsingShellType)); }
    float GetShellPenetration() const { return GetProperty(GetShellPenetrationId(UsingShellType)); }
    float GetShellDamage() const { return GetProperty(GetShellDamageId(UsingShellType)); }
    float GetShellModuleDamage() const { return GetProperty(GetShellModuleDamageId(UsingShellType)); }
    float GetInitShellDamage() const { return GetInitProperty(GetShellDamageId(UsingShellType)); }

    std::int32_t WeaponId = 0; // of its component prototype
    ShellType UsingShellType{};
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::TankGunModule;
