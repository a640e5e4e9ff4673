/*
 * Carries shots between clients: the Send methods pack a shot made here into a network call, and
 * the CreateRemote methods rebuild such a shot on the receiving side. RemoteCalls ties each call
 * number to its receiver. A received shot first passes IsOwnShot and IsSoundFlight, then plays the
 * fire effect if it has a launch index, and at last goes to VLCreater. A call that fails a check
 * is dropped without a reply or a log entry. Each Send list has to keep the order of its
 * receiver's parameters.
 */
#include "tank/fire/TankShots.h"

#include "battle/channel/VLObject.h"
#include "battle/objects/VLCreater.h"
#include "battle/session/BattleManager.h"
#include "engine/physics/Body.h"
#include "tank/GameTank.h"
#include "tank/fire/ShotCalls.h"

using namespace Engine;

namespace Client::Tank {

namespace {

using namespace ShotCalls;

// Tells whether a flight can be simulated at all. A rotation of all zeros has no direction, so its
// squared length must be above 0, though it needn't be 1. The speed must lie strictly between 0
// and kMostSpeed; NaN fails both comparisons and is turned down with them. The default speed
// serves shots that carry none.
bool IsSoundFlight(const Vector3& position, const Quaternion& rotation, float speed = 1) {
    return IsFinite(position) && IsFinite(rotation) && glm::dot(rotation, rotation) > 0 && speed > 0 &&
           speed < kMostSpeed;
}

} // namespace

std::span<const RemoteCall> TankShots::RemoteCalls() const {
    using This = TankShots;
    // Static, because the returned span only points at the table and is used after this method has
    // ended. A new call needs its number, its receiver and its Send method together.
    static constexpr RemoteCall kCalls[] = {
        Remote<&This::CreateRemoteProjectile>(kProjectile, "CreateRemoteProjectile"),
        Remote<&This::CreateRemoteBallisticMissile>(kBallisticMissile, "CreateRemoteBallisticMissile"),
        Remote<&This::CreateRemoteMissile>(kMissile, "CreateRemoteMissile"),
        Remote<&This::CreateRemoteSmokeGrenade>(kSmokeGrenade, "CreateRemoteSmokeGrenade")};
    return kCalls;
}

// --- sending. The ids of player and owner come from the tank, not from the arguments.

void TankShots::SendCreateProjectile(const Vector3& position, const Quaternion& rotation, float speed,
                                     std::int64_t, std::int64_t, std::int32_t launchIndex,
                                     std::int32_t weaponId, std::int32_t projectileId) {
    // The order is that of CreateRemoteProjectile, not of the parameters above: player and weapon
    // lead, and the owner follows the speed. The sender is left out of the targets since it has
    // already made this shot; otherwise it would get it twice.
    tno()->Send(kProjectile, Target::Others,
                {tank()->PlayerId(), weaponId, position, rotation, speed, tno()->ownerID(), launchIndex,
                 projectileId});
}

void TankShots::SendCreateBallisticMissile(const Vector3& position, const Quaternion& rotation, float speed,
                                           std::int64_t, std::int64_t, std::int32_t launchIndex,
                                           std::int32_t weaponId, std::int32_t projectileId,
                                           const Vector3& landing) {
    // Here the position leads and the owner comes before the player, unlike in the other two calls
    // with a speed.
    tno()->Send(kBallisticMissile, Target::Others,
                {position, rotation, speed, tno()->ownerID(), tank()->PlayerId(), launchIndex, weaponId,
                 projectileId, landing});
}

void TankShots::SendCreateMissile(const Vector3& position, const Quaternion& rotation, float speed,
                                  std::int64_t, std::int64_t, std::int32_t launchIndex, std::int32_t weaponId,
                                  std::int32_t projectileId, const Vector3& aim,
                                  std::int64_t targetPlayerId) {
    tno()->Send(kMissile, Target::Others,
                {tank()->PlayerId(), weaponId, position, rotation, speed, tno()->ownerID(), launchIndex,
                 projectileId, aim, targetPlayerId});
}

void TankShots::SendCreateSmokeGrenade(const Vector3& position, const Quaternion& rotation,
                                       std::int64_t playerId, std::int32_t weaponId) {
    tno()->Send(kSmokeGrenade, Target::Others, {position, rotation, playerId, weaponId});
}

// --- from other clients, whose numbers may be anything

bool TankShots::IsOwnShot(std::int64_t playerId, std::int32_t weaponId) const {
    // The shot has to name the player of this very tank and a weapon that the tank carries. So a
    // call that arrives on one tank can't fire for another, nor with a weapon id unknown to it.
    return playerId == tank()->PlayerId() && tank()->TankObject()->Weapons().contains(weaponId);
}

void TankShots::PlayRemoteFireFX(std::int32_t launchIndex) {
    // Without a main weapon just the effect is missing; the caller still creates the shot.
    if (MainWeapon) MainWeapon->PlayFireFX(launchIndex);
}

void TankShots::CreateRemoteProjectile(std::int64_t playerId, std::int32_t weaponId, const Vector3& position,
                                       const Quaternion& rotation, float speed, std::int64_t ownerId,
                                       std::int32_t launchIndex, std::int32_t projectileId) {
    // Both checks come before the effect, so a dropped shot leaves no muzzle flash either.
    if (!IsOwnShot(playerId, weaponId) || !IsSoundFlight(position, rotation, speed)) return;
    PlayRemoteFireFX(launchIndex);
    VLCreater::CreateProjectile(position, rotation, speed, ownerId, playerId, weaponId, projectileId);
}

void TankShots::CreateRemoteBallisticMissile(const Vector3& position, const Quaternion& rotation, float speed,
                                             std::int64_t ownerId, std::int64_t playerId,
                                             std::int32_t launchIndex, std::int32_t weaponId,
                                             std::int32_t projectileId, const Vector3& landing) {
    // The landing point is checked as well, because it goes on to the missile's creation just like
    // the start.
    if (!IsOwnShot(playerId, weaponId) || !IsSoundFlight(position, rotation, speed) || !IsFinite(landing))
        return;
    PlayRemoteFireFX(launchIndex);
    VLCreater::CreateBallisticMissile(position, rotation, speed, ownerId, playerId, weaponId, projectileId,
                                      landing);
}

void TankShots::CreateRemoteMissile(std::int64_t playerId, std::int32_t weaponId, const Vector3& position,
                                    const Quaternion& rotation, float speed, std::int64_t ownerId,
                                    std::int32_t launchIndex, std::int32_t projectileId, const Vector3& aim,
                                    std::int64_t targetPlayerId) {
    if (!IsOwnShot(playerId, weaponId) || !IsSoundFlight(position, rotation, speed) || !IsFinite(aim)) return;
    PlayRemoteFireFX(launchIndex);
    VLCreater::CreateMissile(position, rotation, speed, ownerId, playerId, weaponId, projectileId, aim,
                             targetPlayerId);
}

void TankShots::CreateRemoteSmokeGrenade(const Vector3& position, const Quaternion& rotation,
                                         std::int64_t playerId, std::int32_t weaponId) {
    // A grenade's call has neither speed nor launch index: the default speed of 1 stands in for
    // the check, and no fire effect is played.
    if (!IsOwnShot(playerId, weaponId) || !IsSoundFlight(position, rotation)) return;
    VLCreater::CreateSmokeGrenade(position, rotation, playerId, weaponId);
}

} // namespace Client::Tank
