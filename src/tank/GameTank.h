#pragma once

#include <cstdint>
#include <functional>
#include <utility>
#include <vector>

#include "battle/objects/GameBaseObject.h"
#include "engine/physics/Body.h"
#include "proto/battle_event.pb.h"

namespace Client::Tank {

class DriveEngineBaseController;
class TankArmorController;
class TankBaseFireController;
class TankCameraController;
class TankCenterOfMassController;
class TankFXController;
class TankHUDController;
class TankHull;
class TankMiniMapController;
class TankRadarController;
class TankSyncController;

// The root of every tank on the battlefield. By whose tank it is and who simulates it, it puts together its
// controllers; it has no rules of its own. In menus the same model stands without a participant, and nothing
// is added to it.
class GameTank : public Battle::GameBaseObject {
public:
    using TakeDamageCallback = std::function<void(const Pb::DamagePacket&)>;

    // How long an enemy stays spotted before that is checked again.
    static constexpr float SpotedDuration = 1;

    bool Spoted() const override { return spoted; }
    void Spoted(bool value) override;
    void ShowOutline(bool show) override;
    void IsLocked(bool locked) override;
    void PlayerCanAim(bool can) override;
    void SetData(const Ptr<BattlePlayer>& player, std::int64_t destroyedAt) override;
    void Rebirth() override;
    bool InCameraView() const override;
    // Runs again when the tank passes to another client, or to this one.
    virtual void Initialize();
    virtual void Dead(std::int32_t reason); // a Pb::DeadReason

    void InitializeSpotedStatus();
    void CheckSpoted();
    bool IsStuned() const { return HasBuff(BuffId::DebuffVibrate); }
    bool HasBuff(BuffId id) const { return player->BuffExist(id); }
    Ptr<Corvane::Ironvale::Common::Buff> GetBuff(BuffId id) const { return player->GetBuff(id); }
    bool HasSkill(std::int32_t id) const { return GetSkill(id) != nullptr; }
    Ptr<Skill> GetSkill(std::int32_t id) const { return player->Skills->GetSkill(id); }
    void SetDecoration();
    void PreLoadSummonObjects();
    void SetScale(float scale);
    float RootScale() const { return rootScale; }

    // A callback that is added twice is called twice. The answer is the number to remove it by.
    int AddTakeDamageCallback(TakeDamageCallback callback);
    void RemoveTakeDamageCallback(int number);
    void ReceiveDamage(const Pb::DamagePacket& packet);

    // Hand the tank's record to the controllers.
    void ApplyAllProperties();
    void ApplyHullProperties(const Ptr<TankComponent>& hull);
    void ApplyEngineProperties();
    void ApplyTurretAndGunProperties();
    void ApplyArmorThickness(const Ptr<TankComponent>& hull, const Ptr<TankComponent>& turret);
    void ApplyRadarProperties();

    // The tank's parts, or none. Each is looked up once and kept as long as it lives (GameTankParts.cpp).
    Engine::Ref<TankHUDController> Hud() const;
    Engine::Ref<TankRadarController> Radar() const;
    Engine::Ref<TankArmorController> ArmorCtrl() const;
    Engine::Ref<TankBaseFireController> FireCtrl() const;
    Engine::Ref<TankFXController> FXCtrl() const;
    Engine::Ref<DriveEngineBaseController> Engine() const;
    Engine::Ref<Engine::Body> Rigid() const;
    Engine::Ref<TankSyncController> SyncCtrl() const;
    Engine::Ref<TankMiniMapController> MiniMapCtrl() const;
    Engine::Ref<TankHull> Hull() const;
    Engine::Ref<TankCameraController> CameraController() const;
    Engine::Vector3 MassCener() const; // in the tank's frame
    const Engine::Ref<Engine::BoxCollider>& PhysicsCollider() const;

    // The component of the tank's own object; added when there is none.
    template <std::derived_from<Component> T>
    Engine::Ref<T> AddComponent() {
        Engine::Ref<T> found = Get<T>();
        return found ? found : GetObject()->template Add<T>();
    }
    template <class T>
    void RemoveComponent() {
        if (const Engine::Ref<T> found = Get<T>()) found->Destroy();
    }
    // Adds a missing component only to switch it on.
    template <class T>
    void SetComponentEnabled(bool on) {
        if (const Engine::Ref<T> found = on ? AddComponent<T>() : Get<T>()) found->SetEnabled(on);
    }

    bool IsPlayerTank = false;
    bool IsWreck = false; // its destruction has been shown, but not yet its return

protected:
    float rootScale = 1;

private:
    void AddCommonScripts();
    template <class T>
    void SetFireController();
    void AddAITankComponents();
    void CheckAttachScripts();
    void ShowBreakdowns();
    void FollowAllianceWhenDeadInSurvival();

    Engine::Ref<Engine::Object> tankMoveHint;
    std::vector<std::pair<int, TakeDamageCallback>> recevieDamageCallback;
    mutable Engine::Ref<TankHUDController> mhud;
    mutable Engine::Ref<TankRadarController> mRadar;
    mutable Engine::Ref<TankArmorController> mArmor;
    mutable Engine::Ref<TankBaseFireController> mFire;
    mutable Engine::Ref<TankFXController> mFX;
    mutable Engine::Ref<DriveEngineBaseController> mEngine;
    mutable Engine::Ref<Engine::Body> mRigid;
    mutable Engine::Ref<TankSyncController> mSyncCtrl;
    mutable Engine::Ref<TankCenterOfMassController> tcomc;
    mutable Engine::Ref<Engine::BoxCollider> physicsCollider;
    mutable Engine::Ref<TankMiniMapController> mTankMiniMapController;
    mutable Engine::Ref<TankHull> mHull;
    mutable Engine::Ref<TankCameraController> mCamera;
};

} // namespace Client::Tank

using Client::Tank::GameTank;
