// What tanks shoot. Every client makes each shot itself, from the properties of the weapon.

#include "battle/objects/VLCreater.h"
#include "battle/projectiles/Missile.h"
#include "battle/projectiles/SmokeGrenade.h"
#include "battle/session/BattleManager.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Math.h"
#include "engine/templates/ObjectPool.h"

namespace Client::Battle {

using namespace Engine;
using Corvane::Ironvale::Common::WeaponType;

namespace {

// Added to the weapon's own flight time, not used in place of it.
constexpr float kMortarRest = 100; // s that a mortar shell lives beyond its weapon's flight time

// Null for a player whom the battle doesn't know and for a weapon that he doesn't have, so callers
// test the result before they read a property. A known player must have his Tank set, as it is
// followed without a test.
Ptr<TankGunModule> FindWeapon(std::int64_t playerId, std::int32_t weaponId) {
    const Ptr<BattlePlayer> player = BattleManager::Instance->GetPlayerData(playerId);
    return player ? player->Tank->GetWeapon(weaponId) : nullptr;
}

// The same pool serves shells, missiles and smoke grenades. Whatever was taken from it and can't
// be used has to go back to it.
ObjectPool& Pool() { return World::Current().Part<ObjectPools>()["Projectiles"]; }

// Takes a projectile from the pool. It still stands where it was left.
template <class T>
Ref<T> Spawn(const TankGunModule& weapon) {
    // The weapon's prototype names the template to spawn, so the data decides which class of
    // projectile flies. T only says what the caller needs that class to be.
    const std::string& name = weapon.Prototype.As<TankComponentPrototype>()->Extend;
    const Ref<Object> object = Pool().Spawn(name);
    const Ref<T> shot = object ? object->Get<T>() : nullptr;
    // Covers an empty pool answer as well as an object without the wanted component. Such an
    // object is returned here, because the caller gets just a null and couldn't do it.
    if (!shot) {
        EngineLog::Error("Weapon {0} shoots {1}, which is something else", weapon.WeaponId, name);
        Pool().Despawn(object);
    }
    return shot;
}

WeaponType TypeOf(const TankGunModule& weapon) {
    return static_cast<WeaponType>(ToInteger(weapon.GetProperty(TankPropertyId::GunType)));
}

} // namespace

// Sets what each kind of shot shares and leaves Launch to the caller, who can fill in more fields
// first. A pooled object may still carry the values of an earlier flight, so these are assigned
// anew for each shot.
Ref<Object> VLCreater::CreatePrimitiveProjectile(const Vector3& position, const Quaternion& rotation,
                                                 float speed, std::int64_t ownerId, std::int64_t playerId,
                                                 std::int32_t weaponId, std::int32_t projectileId) {
    const Ptr<TankGunModule> weapon = FindWeapon(playerId, weaponId);
    const Ref<ProjectileBase> shot = weapon ? Spawn<ProjectileBase>(*weapon) : nullptr;
    if (!shot) return nullptr;
    const Ref<Object> object = shot->GetObject();
    // Both must be in place before Launch: a shell derives its velocity there from the direction
    // in which it points.
    object->SetPosition(position);
    object->SetRotation(rotation);
    shot->WeaponType = TypeOf(*weapon);
    shot->Velocity = speed;
    shot->PlayerId = playerId;
    shot->OwnerId = ownerId;
    shot->ProjectileId = projectileId;
    shot->WeaponId = weaponId;
    shot->Penetration = weapon->GetShellPenetration();
    shot->ExplosoinRadius = weapon->GetProperty(TankPropertyId::ExplosionRadius);
    // With a flight time of 8 s a mortar shell gets 108 s. For other weapons LifeTime stays
    // untouched here; CreateMissile sets it afterwards.
    if (shot->WeaponType == WeaponType::Mortar)
        shot->LifeTime = weapon->GetProperty(TankPropertyId::FlightTime) + kMortarRest;
    return object;
}

Ref<Object> VLCreater::CreateProjectile(const Vector3& position, const Quaternion& rotation, float speed,
                                        std::int64_t ownerId, std::int64_t playerId, std::int32_t weaponId,
                                        std::int32_t projectileId) {
    const Ref<Object> shot =
        CreatePrimitiveProjectile(position, rotation, speed, ownerId, playerId, weaponId, projectileId);
    if (shot) shot->Get<ProjectileBase>()->Launch();
    return shot;
}

Ref<Object> VLCreater::CreateBallisticMissile(const Vector3& position, const Quaternion& rotation,
                                              float speed, std::int64_t ownerId, std::int64_t playerId,
                                              std::int32_t weaponId, std::int32_t projectileId,
                                              const Vector3& target) {
    const Ref<Object> shot =
        CreatePrimitiveProjectile(position, rotation, speed, ownerId, playerId, weaponId, projectileId);
    if (!shot) return nullptr;
    const Ref<ProjectileBase> missile = shot->Get<ProjectileBase>();
    // Has to come before Launch, which computes the length of the straight flight from it and lays
    // the warning circle there.
    missile->TargetPos = target;
    missile->Launch();
    return shot;
}

Ref<Object> VLCreater::CreateMissile(const Vector3& position, const Quaternion& rotation, float speed,
                                     std::int64_t ownerId, std::int64_t playerId, std::int32_t weaponId,
                                     std::int32_t projectileId, const Vector3& target,
                                     std::int64_t targetPlayerId) {
    const Ref<Object> shot =
        CreatePrimitiveProjectile(position, rotation, speed, ownerId, playerId, weaponId, projectileId);
    const Ref<Missile> missile = shot ? shot->Get<Missile>() : nullptr;
    // Also true when the weapon's template holds another kind of projectile. That one is already
    // spawned and set up but not launched, so it goes back to the pool.
    if (!missile) {
        Pool().Despawn(shot);
        return nullptr;
    }
    // Needs no test: the same two ids have just led CreatePrimitiveProjectile to this weapon.
    const Ptr<TankGunModule> weapon = FindWeapon(playerId, weaponId);
    missile->TargetPos = target;
    missile->TargetPlayerId = targetPlayerId;
    missile->TurnSpeed = weapon->GetProperty(TankPropertyId::MaximumSteeringAngleSpeed);
    missile->LifeTime = weapon->GetProperty(TankPropertyId::FlightTime);
    // Assigned on each launch, also when false, since a pooled missile may have flown for another
    // weapon before. Climb time and dive distance are written for anti-tank missiles alone and
    // otherwise stay as they were.
    missile->IsAntiTankMissile = missile->WeaponType == WeaponType::AntiTankMissile;
    if (missile->IsAntiTankMissile) {
        missile->ClimbTime = weapon->GetProperty(TankPropertyId::MissileClimbTime);
        missile->DiveDistance = weapon->GetProperty(TankPropertyId::MissileDiveDistance);
    }
    missile->Launch();
    return shot;
}

// Doesn't go through CreatePrimitiveProjectile: there is no speed, owner or projectile id to hand
// over, and the template must hold a SmokeGrenade. The weapon's explosion radius serves as the
// radius of the grenade.
Ref<Object> VLCreater::CreateSmokeGrenade(const Vector3& position, const Quaternion& rotation,
                                          std::int64_t playerId, std::int32_t weaponId) {
    const Ptr<TankGunModule> weapon = FindWeapon(playerId, weaponId);
    const Ref<SmokeGrenade> grenade = weapon ? Spawn<SmokeGrenade>(*weapon) : nullptr;
    if (!grenade) return nullptr;
    const Ref<Object> object = grenade->GetObject();
    object->SetPosition(position);
    object->SetRotation(rotation);
    grenade->PlayerId = playerId;
    grenade->Radius = weapon->GetProperty(TankPropertyId::ExplosionRadius);
    grenade->LifeTime = weapon->GetProperty(TankPropertyId::FlightTime);
    grenade->HideFactor = weapon->GetProperty(TankPropertyId::SmokeBombConcealed);
    grenade->Launch();
    return object;
}

} // namespace Client::Battle
