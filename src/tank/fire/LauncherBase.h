#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/records/Enumerations.h"
#include "engine/core/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/Object.h"
#include "foundation/effects/ParticleFX.h"

namespace Client::Tank {

class CannonBase;
class GameTank;
class Recoil_Brake_CS;
class TankBaseFireController;

// One shot a press, shots for as long as the caller goes on, or the whole magazine at a press.
enum class LaunchType : std::int32_t { SingleShot = 1, ContinuousShot = 2, VolleyShot = 3 };

// What a weapon is fired from: its numbers, its magazine and its muzzles. Whatever it launches, it launches
// here and on all other clients.
class LauncherBase : public Engine::Component {
public:
    using WeaponKind = Corvane::Ironvale::Common::WeaponType;

    virtual void Initialize() {}
    virtual bool Fire() { return true; } // whether it fired
    // Each of these routines runs until its time is over.
    virtual Engine::Routine ShortReload();
    virtual Engine::Routine Reload();

    int Ammunition() const { return ammunition; }
    // Whether several shells are loaded together. The player may change such a magazine before it is empty.
    bool HasMagazine() const { return loadingType == LoadingType::OverallLoading && AmmoCapacity > 1; }
    bool IsShortReloaded() const { return isShortReloaded; }
    float RestReloadTime() const; // seconds; 0 when nothing is being loaded
    float PassTimeFromStartReload() const;
    Engine::Ref<Engine::Object> WeaponPoint() const; // the muzzle of the next shot; none without any
    // Where a shot from that muzzle begins: at the muzzle or, when the barrel sticks into something, in front
    // of that.
    Engine::Vector3 StartOfShot(const Engine::Object& muzzle) const;

    void InitializeAmmunition(); // fills the magazine, the first time only
    void PlayFireFX(int index);  // at the muzzle with this number, starting over after the last
    void LaunchProjectile(const Engine::Vector3& position, const Engine::Quaternion& rotation, int index);
    // Launches a missile at the first of the tank's missile targets, or at the one with that number, if there
    // is one.
    void LaunchMissile(const Engine::Vector3& position, const Engine::Quaternion& rotation, int index);
    void LaunchMissile(const Engine::Vector3& position, const Engine::Quaternion& rotation, int index,
                       int target);

    // Set by the fire control from the weapon's record.
    int AmmoCapacity = 0;
    float FireRate = 0;       // seconds between two shots
    float Reload_Time = 2;    // seconds for the magazine, or for one shell of those loaded one by one
    float initReloadTime = 0; // Reload_Time, as the weapon's record gave it
    WeaponKind WeaponType{};
    std::int32_t WeaponId = 0;
    float Penetration = 0;
    LoadingType loadingType = LoadingType::OverallLoading;
    LaunchType launchType = LaunchType::SingleShot;
    float BulletVel = 0;
    float ExplosionRadius = 0;
    bool UseMainWeaponCannon = false;
    float AttackRange = 500;

    std::vector<Engine::Ref<Engine::Object>> WeaponPoints; // muzzles
    bool Is_Loaded = true;                                 // false while the magazine is changed
    float Recoil_Force = 5000;
    std::string MuzzleEffectName;

protected:
    void OnCreate() override;
    void OnStart() override { Initialize(); }
    void OnDisable() override;

    double Now() const;           // engine time
    int MuzzleOf(int shot) const; // starts over after the last muzzle; -1 without any
    void FindWeaponPoints(std::string_view name);
    TankBaseFireController& FireCtrl() const;
    void LaunchMissileAt(const Engine::Vector3& position, const Engine::Quaternion& rotation, int index,
                         std::int64_t targetPlayerId);

    static constexpr int direction = 1; // of the shots: a barrel may recoil with those of one direction only
    std::vector<Engine::Ref<Recoil_Brake_CS>> recoilScripts;
    Engine::Ref<GameTank> tank;
    Engine::Ref<ParticleFX> muzzleFX;
    int ammunition = 0;
    bool isShortReloaded = true;
    double startShootTime = -1e9, startReloadTime = -1e9; // engine time
    bool initilizedAmmunition = false;
    Engine::Ref<CannonBase> cannon;
};

} // namespace Client::Tank

using Client::Tank::LauncherBase;
