#pragma once

#include "battle/objects/GameBaseObject.h"
#include "tank/TankControllerBase.h"

namespace Client::Tank {

// Finds what the own player aims at and keeps his lock on it.
class TankLockController : public TankControllerBase {
public:
    const Engine::Ref<GameBaseObject>& LockTank() const { return lockTarget; } // by itself; none without one
    const Engine::Ref<Engine::Object>& AimTarget() const { return aimTarget; } // stands where he aims

private:
    Engine::Ref<GameBaseObject> lockTarget;
    Engine::Ref<Engine::Object> aimTarget;
};

} // namespace Client::Tank

using Client::Tank::TankLockController;
