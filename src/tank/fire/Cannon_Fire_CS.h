#pragma once

#include <string>

#include "tank/fire/LauncherBase.h"

namespace Client::Tank {

class CannonLaser;

// The launcher of a tank's gun, with its magazine and the clocks that load it.
class Cannon_Fire_CS : public LauncherBase {
public:
    void Initialize() override;
    bool Fire() override;
    bool CanFire() const;        // it is loaded and whole, and this client simulates it
    bool IsLoading() const;      // shells are missing, or the magazine is being changed
    float RestUntilShot() const; // seconds until the next shot is possible
    Engine::Routine ShortReload() override;
    Engine::Routine Reload() override;
    virtual bool IsSecondary() const { return false; }
    virtual Engine::Routine AddImpulse(); // kicks the hull back

    void LaunchWeapon(int index); // one shell
    void ManualReload();          // the player asked for it
    // To be called when a buff changes the reload time: the share that is done stays.
    void OnReloadTimeChanged(float before, float now);
    void ReduceReloadTime(float seconds);
    void OnLoadingStatusChanged(bool loading); // tells the battle server
    void Reset();                              // ready, with a full magazine
    void FakeFire();                           // only for show, in menus

    bool IsGunBreakdown() const { return isGunBreakdown; }
    void IsGunBreakdown(bool broken);

    void ReplaceMuzzleFX(const std::string& name);
    void ResetMuzzleFX() { ReplaceMuzzleFX(MuzzleEffectName); }

    bool IsUsing = false; // it is the tank's main weapon now

protected:
    void OnStart() override;
    void OnEnable() override;
    void OnDestroy() override;

    void Bind(std::string_view muzzles);

private:
    void MakeReady();
    bool HasNextShell() const;
    double BeginOfPause() const;
    bool AwaitsLoad();
    Engine::Routine LaunchAll();
    Engine::Routine TimelyReload();
    float CalculateShortReloadTime() const;
    void Kick();
    void StartClock(Engine::Routine clock);
    template <class... Args>
    void Tell(std::string_view event, Args&&... args) const; // the player, when it is his gun

    Engine::Ref<CannonLaser> cannonLaser;
    bool isGunBreakdown = false;
    bool isVolleying = false;
};

} // namespace Client::Tank

using Client::Tank::Cannon_Fire_CS;
