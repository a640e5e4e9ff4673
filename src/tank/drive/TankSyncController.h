#pragma once

#include <cstdint>

#include "battle/NotYet.h"
#include "rules/packets/PbSyncData.h"
#include "rules/packets/PbSyncInputs.h"
#include "tank/TankControllerBase.h"

namespace Client::Tank {

// A tank's side of the battle's sync: makes its records here and applies those of other clients.
class TankSyncController : public TankControllerBase {
public:
    PbSyncData* GetSyncData(std::int64_t) {
        NotYet("TankSyncController.GetSyncData");
        return nullptr;
    }
    PbSyncData* GetSyncPosition(std::int64_t) {
        NotYet("TankSyncController.GetSyncPosition");
        return nullptr;
    }
    PbSyncInput* GetSyncInput() {
        NotYet("TankSyncController.GetSyncInput");
        return nullptr;
    }
    void SetRemoteData(const PbSyncData&) { NotYet("TankSyncController.SetRemoteData"); }
    void SetRemoteInput(float, float) { NotYet("TankSyncController.SetRemoteInput"); }
    void SyncGunFire() { NotYet("TankSyncController.SyncGunFire"); }
    void Register() { NotYet("TankSyncController.Register"); }
    void DisablePhysics() { NotYet("TankSyncController.DisablePhysics"); }
    bool isMine() const {
        NotYet("TankSyncController.isMine");
        return false;
    }
    bool RemoteMoving() const {
        NotYet("TankSyncController.RemoteMoving");
        return false;
    }
};

} // namespace Client::Tank

using Client::Tank::TankSyncController;
