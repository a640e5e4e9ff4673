// The skills of TankBaseFireController.

#include "battle/NotYet.h"
#include "foundation/logging/Log.h"
#include "tank/GameTank.h"
#include "tank/fire/SkillWeaponCannon.h"
#include "tank/fire/SkillWeaponLauncher.h"
#include "tank/fire/TankBaseFireController.h"
#include "ui/helpers/ClientExtensions.h"

using namespace Engine;

namespace Client::Tank {

namespace {

const LateLogger logger("DEF ");

using Corvane::Ironvale::Common::WeaponType;

WeaponType KindOf(const TankGunModule& gun) {
    return static_cast<WeaponType>(ToInteger(gun.GetProperty(TankPropertyId::GunType)));
}

} // namespace

Ptr<TankGunModule> TankBaseFireController::GetSkillWeapon(const Ptr<Skill>& skill) const {
    const std::int32_t id = ClientExtensions::GetSkillWeaponId(*skill);
    return id == -1 ? nullptr : tank()->TankObject()->GetWeapon(id);
}

TankBaseFireController::WeaponKind TankBaseFireController::GetSkillWeaponType(const Ptr<Skill>& skill) const {
    if (const Ptr<TankGunModule> gun = GetSkillWeapon(skill)) return KindOf(*gun);
    logger->ErrorFormat("Weapon Skill Config is not Corrected {0}", skill->Prototype->I18NName);
    return WeaponType::Gun;
}

void TankBaseFireController::SwitchToSkillWeapon(const Ptr<Skill>& skill) {
    const Ptr<TankGunModule> gun = GetSkillWeapon(skill);
    if (!gun) {
        logger->ErrorFormat("Weapon Skill Config is not Corrected {0} weaponId {1}",
                            skill->Prototype->I18NName, ClientExtensions::GetSkillWeaponId(*skill));
        return;
    }
    if (gun->GetProperty(TankPropertyId::UseMainWeaponCannon) == 1)
        ApplyGun(gun, cannonSkillWeapon, cannon);
    else
        for (std::size_t i = 0; i < turretSkillWeapons.size(); ++i)
            if (!turretSkillWeapons[i]->SpecifiedWeaponType ||
                turretSkillWeapons[i]->WeaponType == KindOf(*gun))
                ApplyGun(gun, turretSkillWeapons[i], turretSkillCannons[i]);
    currentWeaponType = KindOf(*gun);
    currentWeaponId = gun->WeaponId;
}

void TankBaseFireController::ReleaseSummonSkill(const Ptr<Skill>& skill) {
    UseSkill(skill);
    summonSkillReady = false;
}

std::uint16_t TankBaseFireController::UseSkill(const Ptr<Skill>&) {
    NotYet("TankBaseFireController.UseSkill");
    return 0;
}

void TankBaseFireController::FireSkillWeapon(std::int32_t) {
    NotYet("TankBaseFireController.FireSkillWeapon");
}

std::vector<std::int64_t> TankBaseFireController::CalculateSummonPosRotDataByType(TankType type) {
    const Object& self = *GetObject();
    Vector3 place = self.Position();
    switch (type) {
    case TankType::Drone: place += kUp * (1.1f * tank()->Height()); break;
    case TankType::Bunker: place += self.Forward() * (0.6f * tank()->Length()); break;
    default: place += self.Right() * 10.0f;
    }
    return SummonPlace(place, self.Euler());
}

// Hundredths, as the server reads them.
std::vector<std::int64_t> TankBaseFireController::SummonPlace(const Vector3& place, const Vector3& angles) {
    std::vector<std::int64_t> values;
    for (const Vector3& part : {place, angles})
        for (int axis = 0; axis < 3; ++axis)
            values.push_back(ToInteger(part[axis] * 100));
    return values;
}

} // namespace Client::Tank
