#pragma once

#include <cstdint>
#include <span>

#include "rules/packets/PbSyncData.h"
#include "rules/packets/PbSyncInputs.h"
#include "tank/TankControllerBase.h"

namespace Client::Tank {

class TankRemoteMoveController;

// A tank's side of the battle's sync. For a tank that this client simulates it makes the records that the
// battle manager sends; to any other it applies those of its client. Times are ms on the battle server's
// clock.
class TankSyncController : public TankControllerBase {
public:
    // What is to be sent now, or none: everything once a second, course, speed and aim in between. A record
    // is good until the next one is asked for.
    PbSyncData* GetSyncData(std::int64_t now);
    PbSyncData* GetSyncPosition(std::int64_t now); // of a tank that has just been destroyed
    PbSyncInput* GetSyncInput();

    // Applies a record of another client; dropped for a tank of this one.
    void SetRemoteData(const PbSyncData& record);
    void SetRemoteInput(float x, float y);

    void SyncGunFire(); // tells the others that this tank fires, and where it aims
    std::span<const RemoteCall> RemoteCalls() const override;

    void Register(); // the tank is set up: its physics begins
    void DisablePhysics();

    bool isMine() const;
    bool IsDestroyed() const;
    bool RemoteMoving() const;
    Engine::Vector3 RemoteVelocity() const;

private:
    void RemoteGunFire(const Engine::Vector3& target, std::int64_t timestamp);
    Engine::Ref<TankRemoteMoveController> RtmCtrl() const;
    void Restart(std::int64_t now);
    void AddCourse();

    PbSyncInput inputData;
    std::int64_t lastSyncDataAt = 0;  // of the last full record
    std::int64_t lastSyncDataAt1 = 0; // of the last short one
    PbSyncData syncData;
};

} // namespace Client::Tank

using Client::Tank::TankSyncController;
