#pragma once

#include "battle/channel/VLBehaviour.h"
#include "engine/physics/Body.h"

namespace Client::Tank {

class DriveEngineBaseController;
class GameTank;
class TankBaseFireController;
class TankHUDController;
class TankRadarController;

// Base of the parts that a tank on the battlefield is put together from. They sit on its root and find each
// other through it.
class TankControllerBase : public VLBehaviour {
public:
    const Engine::Ref<GameTank>& tank() const; // of the same object, looked up once
    Engine::Ref<Engine::Body> Rigid() const;
    // The tank's other parts, or none.
    Engine::Ref<TankBaseFireController> FireCtrl() const;
    Engine::Ref<TankRadarController> Radar() const;
    Engine::Ref<DriveEngineBaseController> Engine() const;
    Engine::Ref<TankHUDController> Hud() const;

protected:
    // Runs before the first step. A class that overrides this calls the hook itself.
    void OnStart() override { HotfixHook(); }
    // Empty, for scripts to fill.
    virtual void HotfixHook() {}

private:
    mutable Engine::Ref<GameTank> mTank;
};

} // namespace Client::Tank

using Client::Tank::TankControllerBase;
