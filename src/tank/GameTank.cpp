#include "tank/GameTank.h"

#include "battle/NotYet.h"
#include "battle/session/BattleManager.h"
#include "session/player/PlayerData.h"
#include "tank/TankCameraController.h"
#include "tank/drive/DriveEngineBaseController.h"
#include "tank/drive/TankSyncController.h"
#include "tank/effects/TankFXController.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/hits/TankArmorController.h"
#include "tank/hits/TankRadarController.h"
#include "tank/hud/TankHUDController.h"
#include "tank/hud/TankMiniMapController.h"
#include "tank/model/TankHull.h"

namespace Client::Tank {

namespace {

template <class T>
Engine::Ref<T> Part(const GameTank& tank, Engine::Ref<T>& kept) {
    if (!kept) kept = tank.Get<T>();
    return kept;
}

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

void GameTank::Spoted(bool value) { spoted = value; }

void GameTank::ShowOutline(bool show) { FXCtrl()->ShowOutline(show); }

void GameTank::IsLocked(bool locked) { Hud()->IsLocked(locked); }

void GameTank::PlayerCanAim(bool can) { FXCtrl()->PlayerCanAim = can; }

void GameTank::SetData(const Ptr<BattlePlayer>& participant, std::int64_t hiddenAt) {
    GameBaseObject::SetData(participant, hiddenAt);
    IsPlayerTank = PlayerId() == PlayerData::OwnId();
    Initialize();
}

void GameTank::Rebirth() { NotYet("GameTank.Rebirth"); }

bool GameTank::InCameraView() const { return !Hull() || Hull()->InCameraView(); }

void GameTank::Initialize() { BattleManager::Instance->AddTank(PlayerId(), this); }

void GameTank::Dead(std::int32_t) { NotYet("GameTank.Dead"); }

void GameTank::InitializeSpotedStatus() { NotYet("GameTank.InitializeSpotedStatus"); }

void GameTank::SetScale(float scale) {
    rootScale = scale;
    GetObject()->SetLocalScale(Engine::Vector3(scale));
}

int GameTank::AddTakeDamageCallback(TakeDamageCallback callback) {
    const int number = recevieDamageCallback.empty() ? 1 : recevieDamageCallback.back().first + 1;
    recevieDamageCallback.emplace_back(number, std::move(callback));
    return number;
}

void GameTank::RemoveTakeDamageCallback(int number) {
    std::erase_if(recevieDamageCallback, [number](const auto& each) { return each.first == number; });
}

void GameTank::ReceiveDamage(const Pb::DamagePacket& packet) {
    const auto callbacks = recevieDamageCallback; // who is called may add and remove
    for (const auto& [number, callback] : callbacks)
        callback(packet);
}

void GameTank::ApplyAllProperties() { NotYet("GameTank.ApplyAllProperties"); }
void GameTank::ApplyEngineProperties() { NotYet("GameTank.ApplyEngineProperties"); }
void GameTank::ApplyTurretAndGunProperties() { NotYet("GameTank.ApplyTurretAndGunProperties"); }
void GameTank::ApplyRadarProperties() { NotYet("GameTank.ApplyRadarProperties"); }

} // namespace Client::Tank
