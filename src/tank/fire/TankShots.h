/*
 * Declares both ends of the remote calls for shots. A Send method runs on the client that fires;
 * the matching private CreateRemote method runs on the others, reached through the table that
 * RemoteCalls returns. The parameter list of a CreateRemote method is thus the format of its call,
 * and changing it means changing the Send method too. The two ends share no state except the tank
 * itself, by whose player and weapons a received shot is judged.
 */
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/core/Math.h"
#include "tank/TankControllerBase.h"
#include "tank/fire/Cannon_Fire_CS.h"

namespace Client::Tank {

// How a tank's shots get to all clients: whoever simulates it makes a shot and calls the others, who make the
// same one. The calls are 66 and 69 to 71; what they carry, and in which order, the Create methods show.
class TankShots : public TankControllerBase {
public:
    void SendCreateProjectile(const Engine::Vector3& position, const Engine::Quaternion& rotation,
                              float speed, std::int64_t ownerId, std::int64_t playerId,
                              std::int32_t launchIndex, std::int32_t weaponId, std::int32_t projectileId);
    // A landing that isn't finite makes the receivers drop the whole missile, and the same goes
    // for the aim of SendCreateMissile.
    void SendCreateBallisticMissile(const Engine::Vector3& position, const Engine::Quaternion& rotation,
                                    float speed, std::int64_t ownerId, std::int64_t playerId,
                                    std::int32_t launchIndex, std::int32_t weaponId,
                                    std::int32_t projectileId, const Engine::Vector3& landing);
    void SendCreateMissile(const Engine::Vector3& position, const Engine::Quaternion& rotation, float speed,
                           std::int64_t ownerId, std::int64_t playerId, std::int32_t launchIndex,
                           std::int32_t weaponId, std::int32_t projectileId, const Engine::Vector3& aim,
                           std::int64_t targetPlayerId);
    // The playerId goes out as given, so it has to be that of this tank's player, or the receivers
    // ignore the grenade.
    void SendCreateSmokeGrenade(const Engine::Vector3& position, const Engine::Quaternion& rotation,
                                std::int64_t playerId, std::int32_t weaponId);
    std::span<const RemoteCall> RemoteCalls() const override;

    // May be empty; a received shot is then created without its fire effect.
    Engine::Ref<Cannon_Fire_CS> MainWeapon;
    std::vector<std::int64_t> MissileTargetIds; // players, the first target first
    std::int32_t CurrentProjectileId = 0;       // of the last shot

private:
    bool IsOwnShot(std::int64_t playerId, std::int32_t weaponId) const;
    void PlayRemoteFireFX(std::int32_t launchIndex);
    // The launchIndex serves the fire effect alone and isn't handed on to the projectile.
    void CreateRemoteProjectile(std::int64_t playerId, std::int32_t weaponId, const Engine::Vector3& position,
                                const Engine::Quaternion& rotation, float speed, std::int64_t ownerId,
                                std::int32_t launchIndex, std::int32_t projectileId);
    void CreateRemoteBallisticMissile(const Engine::Vector3& position, const Engine::Quaternion& rotation,
                                      float speed, std::int64_t ownerId, std::int64_t playerId,
                                      std::int32_t launchIndex, std::int32_t weaponId,
                                      std::int32_t projectileId, const Engine::Vector3& landing);
    void CreateRemoteMissile(std::int64_t playerId, std::int32_t weaponId, const Engine::Vector3& position,
                             const Engine::Quaternion& rotation, float speed, std::int64_t ownerId,
                             std::int32_t launchIndex, std::int32_t projectileId, const Engine::Vector3& aim,
                             std::int64_t targetPlayerId);
    void CreateRemoteSmokeGrenade(const Engine::Vector3& position, const Engine::Quaternion& rotation,
                                  std::int64_t playerId, std::int32_t weaponId);
};

} // namespace Client::Tank
