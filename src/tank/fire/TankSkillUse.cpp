// The skills of a tank: asking the battle server for them, and firing their weapons once it has said yes.

#include <algorithm>
#include <limits>

#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "foundation/logging/Log.h"
#include "rules/SkillManager.h"
#include "session/service/OnlineManager.h"
#include "tank/GameTank.h"
#include "tank/effects/TankFXController.h"
#include "tank/fire/SkillWeaponCannon.h"
#include "tank/fire/SkillWeaponLauncher.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/hits/TankLockController.h"
#include "tank/hits/TankRadarController.h"
#include "ui/battle/tips/BattleTipsManager.h"
#include "ui/helpers/ClientBattles.h"
#include "ui/helpers/ClientExtensions.h"

using namespace Engine;

namespace Client::Tank {

using Battle::BattleManager;
using Corvane::Ironvale::Common::WeaponType;

namespace {

// The gun type is kept as a numeric property, so it is turned into an integer before the cast. The
// cast itself checks no range.
WeaponType KindOf(const TankGunModule& gun) {
    return static_cast<WeaponType>(ToInteger(gun.GetProperty(TankPropertyId::GunType)));
}

// The point from which a tank looks out, and at which others see it.
Vector3 DevicePoint(const GameTank& tank) {
    // A tank without an effects controller is seen at its centre instead.
    const auto look = tank.FXCtrl();
    return look ? look->DevicePoint()->Position() : tank.Center();
}

// Returns the first skill that passes the test, or null. If several pass, the order of SkillById
// decides, so a test should fit one skill at most where the choice matters.
template <class Has>
Ptr<Skill> FirstSkill(const GameTank& tank, Has has) {
    for (const auto& [id, skill] : tank.Player()->Skills->SkillById)
        if (has(*skill)) return skill;
    return nullptr;
}

Ptr<Skill> ActiveSkillAt(const GameTank& tank, std::int32_t place) {
    return FirstSkill(tank, [place](const Skill& skill) {
        return skill.Prototype->Type == SkillType::Active && skill.Pos == place;
    });
}

// The range in which the skill finds enemies by itself; without limit for a skill that doesn't.
float ReachOf(const GameTank& tank, std::int32_t skillId) {
    // The first effect aimed at enemies in range decides, and later ones aren't looked at. An
    // unknown skill gets the infinite reach too, so a test for a distance above the reach then
    // drops nobody.
    if (const Ptr<Skill> skill = tank.Player()->Skills->GetSkill(skillId))
        for (const Ptr<EffectPrototype>& effect : skill->Effects)
            if (effect->Parameters.BuffTarget == EffectTarget::RangeEnemy) return effect->Parameters.S();
    return std::numeric_limits<float>::infinity();
}

} // namespace

// --- asking

std::uint16_t TankBaseFireController::CanUseSkill(const Ptr<Skill>& skill) const {
    return SkillManager::CanReleaseSkill(*tank()->Player(), *skill, OnlineManager::ServerNowTimestamp());
}

// Returns the error of the rules, or 0 if they allow the skill. The order of the branches counts:
// the first that fits decides what is sent, and the plain request without parameters is left for
// skills that need nothing more.
std::uint16_t TankBaseFireController::UseSkill(const Ptr<Skill>& skill) {
    if (const std::uint16_t error = CanUseSkill(skill)) return error;
    // Stands before the other kinds, so a blinded tank can't release an anger skill of whatever
    // kind it is.
    if (ClientExtensions::IsAngerSkill(*skill) && tank()->HasBuff(BuffId::DebuffLaserBlinding)) {
        ShowSkillError("L531-LaserBlindingAngerSkill");
    } else if (ClientBattles::IsSkillLaserBlinding(skill->Id())) {
        UseLaserBlindingSkill(skill->Id());
    } else if (ClientBattles::IsWeaknessUfunc(skill->Id())) {
        UseWeaknessUfuncSkill(skill->Id());
    } else if (ClientExtensions::IsSwitchWeaponSkill(*skill)) { // switches there and back
        const std::int32_t first = tank()->TankObject()->InitMainWeaponId;
        const bool hasFirst = tank()->TankObject()->MainWeapon()->WeaponId == first;
        // The parameter is the weapon to switch to. With first weapon 10 and switch weapon 20, a
        // tank that has 10 in use asks for 20, and one that has 20 asks for 10.
        Request(skill->Id(), {hasFirst ? ClientExtensions::GetSwitchWeaponId(*skill) : first});
    } else if (ClientExtensions::IsSummonNpcSkill(*skill)) {
        // The place comes from a virtual method, which TankPlayerFireController overrides for the
        // player's tank.
        Request(skill->Id(), CalculateSummonPosRotDataByType(ClientExtensions::GetSummonType(*skill)));
    } else if (ClientExtensions::IsWeaponSkill(*skill) && MissileTargetIds.empty() &&
               GetSkillWeaponType(skill) == WeaponType::AntiTankMissileAllShot) {
        // Such a weapon needs targets, so nothing is requested while the list is empty. The weapon
        // type is looked up last in the condition, as the lookup logs an error for a skill without
        // a gun.
        ShowSkillError("L694-AntiTankMissileAllShotTips");
    } else {
        Request(skill->Id(), {});
    }
    // Also reached when a tip was shown and nothing was sent: 0 means that the rules had no
    // objection, not that the server was asked.
    return 0;
}

void TankBaseFireController::Request(std::int32_t skillId,
                                     const std::vector<std::int64_t>& parameters) const {
    BattleManager::ReleaseSkillReq(tank()->PlayerId(), skillId, parameters);
}

void TankBaseFireController::ShowSkillError(const char* key) const {
    using UI::Battle::BattleTipsManager;
    // Other tanks use the same methods, and their failures mustn't show up on the player's screen.
    if (!tank()->IsPlayerTank) return;
    BattleTipsManager::Instance().AddBattleTipsInQuene(BattleTipsManager::TipType::SkillError,
                                                       {ConfigManager::Instance()->GetLocalization(key)});
}

// A skill would be lost on wrecks, and on invincible tanks, which take no debuff.
std::vector<std::int64_t> TankBaseFireController::EnemiesInSight() const {
    std::vector<std::int64_t> found;
    // The tank itself drops out by its alliance. The obstacle test comes last, so it is made just
    // for tanks that pass all the others.
    for (const auto& other : BattleManager::Instance->AllTanks())
        if (other && !other->IsDestroyed() && other->Alliance() != tank()->Alliance() &&
            other->Player()->CanReceiveDebuff() &&
            !Radar()->HasObstacle(DevicePoint(*tank()), DevicePoint(*other)))
            found.push_back(other->PlayerId());
    return found;
}

void TankBaseFireController::UseLaserBlindingSkill(std::int32_t skillId) {
    const BattleManager& battle = *BattleManager::Instance;
    const float reach = ReachOf(*tank(), skillId);
    std::vector<std::int64_t> enemies = EnemiesInSight();
    // A tank exactly at the edge stays: with a reach of 200, one at 200 is kept and one at 201 is
    // removed. The ids were collected just before from the tanks in battle, which is why GetTank
    // is used without a null check.
    std::erase_if(enemies, [&](std::int64_t id) { // the rules leave these out
        return battle.GetTank(id)->Player()->IsNpc ||
               battle.CalculateDistance(id, tank()->PlayerId()) > reach;
    });
    if (enemies.empty())
        ShowSkillError("L510-LaserBlindingSkillTips");
    else
        Request(skillId, enemies);
}

// The player's tank takes its locked target, other tanks the nearest enemy in sight. Both ways end
// in the same list, so the request below is shared.
void TankBaseFireController::UseWeaknessUfuncSkill(std::int32_t skillId) {
    std::vector<std::int64_t> candidates;
    if (tank()->IsPlayerTank) {
        const auto lock = tank()->Get<TankLockController>();
        // A target locked by hand goes before the automatic one.
        const auto locked = lock->ManualLockTarget() ? lock->ManualLockTarget() : lock->LockTank();
        if (!locked || locked->Alliance() == tank()->Alliance()) return ShowSkillError("L765-NotLockEnemy");
        if (!locked->Player()->CanReceiveDebuff()) return ShowSkillError("ERROR_CODE_1514");
        candidates.push_back(locked->PlayerId());
    } else {
        candidates = EnemiesInSight();
    }
    // Null for an empty list, and also if the battle has no tank for the id; both end in the tip.
    if (const Ref<GameTank> nearest = GetNearestPlayerId(candidates))
        Request(skillId, {nearest->PlayerId()});
    else
        ShowSkillError("L760-WeaknessUfuncSkillTips");
}

// Gives the tank, not its id. At equal distances the first in the list wins: of 120, 80 and 80 it
// is the second. An empty list gives null.
Ref<GameTank> TankBaseFireController::GetNearestPlayerId(const std::vector<std::int64_t>& players) const {
    const auto distance = [&](std::int64_t player) {
        return BattleManager::Instance->CalculateDistance(player, tank()->PlayerId());
    };
    const auto nearest = std::ranges::min_element(players, {}, distance);
    return nearest == players.end() ? nullptr : BattleManager::Instance->GetTank(*nearest);
}

// --- which skill, which weapon

Ptr<Skill> TankBaseFireController::GetAngerSkill() const {
    return FirstSkill(*tank(), ClientExtensions::IsAngerSkill);
}

Ptr<Skill> TankBaseFireController::GetMainActiveSkill() const { return ActiveSkillAt(*tank(), 1); }

Ptr<Skill> TankBaseFireController::GetSecondaryActiveSkill() const { return ActiveSkillAt(*tank(), 2); }

Ptr<TankGunModule> TankBaseFireController::GetSkillWeapon(const Ptr<Skill>& skill) const {
    // An id of -1 marks a skill without a weapon, so callers have to expect null.
    const std::int32_t id = ClientExtensions::GetSkillWeaponId(*skill);
    return id == -1 ? nullptr : tank()->TankObject()->GetWeapon(id);
}

TankBaseFireController::WeaponKind TankBaseFireController::GetSkillWeaponType(const Ptr<Skill>& skill) const {
    if (const Ptr<TankGunModule> gun = GetSkillWeapon(skill)) return KindOf(*gun);
    logger->ErrorFormat("Weapon Skill Config is not Corrected {0}", skill->Prototype->I18NName);
    // A fallback that lets the caller go on. In UseSkill it means that the skill isn't held back
    // for lack of missile targets.
    return WeaponType::Gun;
}

void TankBaseFireController::SwitchToSkillWeapon(const Ptr<Skill>& skill) {
    const Ptr<TankGunModule> gun = GetSkillWeapon(skill);
    if (!gun) {
        logger->ErrorFormat("Weapon Skill Config is not Corrected {0} weaponId {1}",
                            skill->Prototype->I18NName, ClientExtensions::GetSkillWeaponId(*skill));
        // Leaves the former weapon in use, including its type and id.
        return;
    }
    // A gun either goes through the main cannon or to the turret's launchers. Each launcher with
    // no specified type or with the gun's own type receives it, so one skill may load several.
    // Launchers and their cannons belong together by index.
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

// --- firing. Launchers fire only where the tank is simulated; the other clients get the shots as calls.

void TankBaseFireController::FireSkillWeapon(std::int32_t weaponId) {
    // The cannon goes back to the main weapon after its launch has ended, the launchers at once.
    // Their routine is given the weaponId and compares it with each launcher's own, so it doesn't
    // depend on the current weapon.
    if (cannonSkillWeapon && cannonSkillWeapon->WeaponId == weaponId) {
        cannonSkillWeapon->Fire();
        StartRoutine(ResetAfterLaunch());
    } else if (!turretSkillWeapons.empty()) {
        StartRoutine(FireTurretSkillWeapons(weaponId));
        ResetToMainWeapon();
    }
}

Routine TankBaseFireController::ResetAfterLaunch() {
    // Checked once a frame. A reset during the launch would take the skill's weapon away while it
    // is still firing.
    while (SkillWeaponLaunching())
        co_await NextFrame{};
    ResetToMainWeapon();
}

Routine TankBaseFireController::FireTurretSkillWeapons(std::int32_t weaponId) {
    const auto launchers = turretSkillWeapons; // the list changes when the tank's properties are applied
    for (const auto& launcher : launchers) {
        if (!launcher || launcher->WeaponId != weaponId) continue;
        launcher->Fire();
        // Spaces the launchers out: three that match fire at about 0, 0.2 and 0.4 seconds. The
        // excepted type fires them all without a pause.
        if (launcher->WeaponType != WeaponType::AntiTankMissileAllShot) co_await Seconds{0.2f};
    }
}

// --- summons

void TankBaseFireController::ReleaseSummonSkill(const Ptr<Skill>& skill) {
    UseSkill(skill);
    // Cleared whatever UseSkill returns, so a refused summon has to be prepared again.
    summonSkillReady = false;
}

std::vector<std::int64_t> TankBaseFireController::CalculateSummonPosRotDataByType(TankType type) {
    const Object& self = *GetObject();
    Vector3 place = self.Position();
    // The distances grow with the tank's size: one 2 high puts a drone 2.2 above its position, and
    // one 5 long puts a bunker 3 ahead. Other kinds stand a fixed 10 to the right.
    switch (type) {
    case TankType::Drone: place += kUp * (1.1f * tank()->Height()); break;
    case TankType::Bunker: place += self.Forward() * (0.6f * tank()->Length()); break;
    default: place += self.Right() * 10.0f;
    }
    return SummonPlace(place, self.Euler());
}

// The server reads these numbers as hundredths.
std::vector<std::int64_t> TankBaseFireController::SummonPlace(const Vector3& place, const Vector3& angles) {
    std::vector<std::int64_t> values;
    for (const Vector3& part : {place, angles})
        for (int axis = 0; axis < 3; ++axis)
            values.push_back(ToInteger(part[axis] * 100));
    return values;
}

} // namespace Client::Tank
