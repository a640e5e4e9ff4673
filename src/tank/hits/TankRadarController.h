#pragma once

#include <cstdint>
#include <limits>
#include <span>
#include <unordered_map>

#include "battle/objects/GameBaseObject.h"
#include "rules/tank/TankObject.h"
#include "tank/TankControllerBase.h"

namespace Client::Tank {

// What a tank sees, and how well it is hidden. The client that simulates the tank looks around four times a
// second and tells the others, so that every client knows what each tank sees.
class TankRadarController : public TankControllerBase {
public:
    struct Constants {
        static constexpr float CheckDuration = 0.25f; // seconds between two looks
        static constexpr float TellDuration = 2;      // until the others hear again of all that it sees
        static constexpr float SpotedDuration = 1;    // seconds that the player's tank stays spotted at least
    };

    // Whether the tank sees the target, as far as this client knows. A base is always seen, and a wreck sees
    // nobody, unless it is the player's own.
    bool CanSee(const Battle::GameBaseObject& target) const;
    // Whether something blocks the view between two points.
    bool HasObstacle(const Engine::Vector3& eye, const Engine::Vector3& target) const;
    // Whether any part of the target's box can be seen.
    bool CheckCanSeeTarget(const Engine::Vector3& eye, const GameTank& target) const;

    // How well the tank is hidden now: from 0, in plain view, to 1.
    float CurrentHideRate() const;
    void SetIsInSmoke(bool in, float factor); // an ally's smoke, which adds this share
    void InToGrass(bool in) { isInGrass = in; }
    bool IsInGrass() const { return isInGrass; }
    void SetFireTimeAtNow();

    void ApplyProperties(const Ptr<Corvane::Ironvale::Common::TankObject>& record);

    std::span<const RemoteCall> RemoteCalls() const override;
    // Here the client that simulates this tank tells what it sees.
    void SyncCanSee(std::int64_t playerId, bool canSee) { canSeeDictionary[playerId] = canSee; }

protected:
    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    double TurnAmongTanks() const; // seconds, less than the time between two looks
    void ScanTargets();
    bool Sees(const GameTank& enemy) const;
    void SyncTargetCanSee(std::int64_t playerId, bool canSee);
    bool IsSeenByEnemies() const;
    void CheckSpotedStatus();
    void CheckAfterSpotedDurationEnd() { SetTankSpoted(IsSeenByEnemies()); }
    void SetTankSpoted(bool spoted);
    void PlayerCheckSpotedStatus();
    void OnPlayerTankDead();
    bool IsMoving() const;
    void LogHideRate() const;

    std::unordered_map<std::int64_t, bool> canSeeDictionary; // by the other's player id
    float viewRange = 0;
    float movingInvisibility = 0, stillInvisibility = 0, firePenaltyInvisibility = 0;
    float forceSpotRange = 30; // nothing hides a tank that is so near
    float sightingFind = 0;    // share of the range that is left with a broken observation device
    float firepenaltyTime = 0; // seconds
    float skillHideFactor = 0; // of the smoke around the tank
    float sceneHideFactor = 0; // of grass
    double lastFireTimeAt = -std::numeric_limits<double>::infinity(); // engine time, as the next
    double lastUpdateTimeAt = -std::numeric_limits<double>::infinity();
    double lastToldAt = -std::numeric_limits<double>::infinity(); // when it last told all that it sees
    bool hasLooked = false;
    bool isInSmoke = false;
    bool isInGrass = false;
    bool isSpoted = false; // by the other side
};

} // namespace Client::Tank

using Client::Tank::TankRadarController;
