/*
 * Finds the tank on a part's own object and reaches the tank's other parts through it.
 */
#include "tank/TankControllerBase.h"

#include "engine/scene/Object.h"
#include "tank/GameTank.h"

namespace Client::Tank {

const Engine::Ref<GameTank>& TankControllerBase::tank() const {
    // Filled at first use, even from const methods. An empty result isn't kept, so a part that
    // asks too early can ask again.
    if (!mTank) mTank = GetObject()->Get<GameTank>();
    return mTank;
}

Engine::Ref<Engine::Body> TankControllerBase::Rigid() const { return tank()->Rigid(); }
Engine::Ref<TankBaseFireController> TankControllerBase::FireCtrl() const { return tank()->FireCtrl(); }
Engine::Ref<TankRadarController> TankControllerBase::Radar() const { return tank()->Radar(); }
Engine::Ref<DriveEngineBaseController> TankControllerBase::Engine() const { return tank()->Engine(); }
Engine::Ref<TankHUDController> TankControllerBase::Hud() const { return tank()->Hud(); }

} // namespace Client::Tank
