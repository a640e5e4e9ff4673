/*
 * Finds a tank's components on demand and keeps each in a mutable member, so that const accessors
 * can fill it. An accessor searches only while its member is empty, and an empty result is
 * searched for again at the next call. Components can therefore be added after a first, fruitless
 * request, and callers must expect an empty reference.
 */
#include "tank/GameTank.h"
#include "tank/TankCameraController.h"
#include "tank/drive/DriveEngineBaseController.h"
#include "tank/drive/TankSyncController.h"
#include "tank/effects/TankFXController.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/hits/TankArmorController.h"
#include "tank/hits/TankRadarController.h"
#include "tank/hud/TankHUDController.h"
#include "tank/hud/TankMiniMapController.h"
#include "tank/model/TankCenterOfMassController.h"
#include "tank/model/TankHull.h"

namespace Client::Tank {

namespace {

// Looks on the tank's own object. The reference is passed in by the accessor, so each part has its
// own store.
template <class T>
Engine::Ref<T> Part(const GameTank& tank, Engine::Ref<T>& kept) {
    if (!kept) kept = tank.Get<T>();
    return kept;
}

// For parts that sit on the model's child objects, such as the hull and the effects.
template <class T>
Engine::Ref<T> PartBelow(const GameTank& tank, Engine::Ref<T>& kept) {
    if (!kept) kept = tank.GetObject()->GetInChildren<T>(true);
    return kept;
}

} // namespace

Engine::Ref<TankHUDController> GameTank::Hud() const { return Part(*this, mhud); }
Engine::Ref<TankRadarController> GameTank::Radar() const { return Part(*this, mRadar); }
Engine::Ref<TankArmorController> GameTank::ArmorCtrl() const { return Part(*this, mArmor); }
Engine::Ref<TankBaseFireController> GameTank::FireCtrl() const { return Part(*this, mFire); }
Engine::Ref<TankFXController> GameTank::FXCtrl() const { return PartBelow(*this, mFX); }
Engine::Ref<DriveEngineBaseController> GameTank::Engine() const { return Part(*this, mEngine); }
Engine::Ref<Engine::Body> GameTank::Rigid() const { return Part(*this, mRigid); }
Engine::Ref<TankSyncController> GameTank::SyncCtrl() const { return Part(*this, mSyncCtrl); }
Engine::Ref<TankMiniMapController> GameTank::MiniMapCtrl() const {
    return Part(*this, mTankMiniMapController);
}
Engine::Ref<TankHull> GameTank::Hull() const { return PartBelow(*this, mHull); }
Engine::Ref<TankCameraController> GameTank::CameraController() const { return Part(*this, mCamera); }

// Without a centre-of-mass controller the answer is the origin of the tank's frame.
Engine::Vector3 GameTank::MassCener() const {
    const Engine::Ref<TankCenterOfMassController> mass = Part(*this, tcomc);
    return mass ? mass->Center() : Engine::Vector3(0);
}

// Returns the member itself by reference, valid as long as the tank; it is empty if the child or
// its box is missing.
const Engine::Ref<Engine::BoxCollider>& GameTank::PhysicsCollider() const {
    if (!physicsCollider)
        if (const auto child = GetObject()->ChildByName("PhysicsCollider"))
            physicsCollider = child->Get<Engine::BoxCollider>();
    return physicsCollider;
}

} // namespace Client::Tank
