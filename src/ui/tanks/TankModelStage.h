#pragma once

#include <string>
#include <string_view>

#include "engine/draw/SpriteRenderer.h"
#include "engine/tween/Tweens.h"
#include "ui/hall/MainStage.h"
#include "ui/tanks/TankStage.h"

namespace Client::Tank {
class Cannon_Fire_CS;
class TankDriveEngineController;
} // namespace Client::Tank

namespace Client::UI {

// The hall's stage: the backdrop and the tank that stand behind the menus. There is none outside the hall.
class TankModelStage : public TankStage {
public:
    static Engine::Ref<TankModelStage> Instance;

    // The main backdrop, or the one of the profile road.
    void ShowMainBg(bool main);
    void Show(bool visible);
    // A level of -1 is that of the player's own tank; a tankId of -1 is no tank. With "fallen" the tank drops
    // onto its turntable.
    void CreateTank(int tankId, int level, bool fallen);
    void ChangeModelBackGround(int bgId); // a hall's item, 0 for the player's own
    void HideCurrentTank();               // until the next CreateTank

    // The hall's demo run (TankDemoRun.cpp): the tank drives onto its turntable and fires.
    void PlayTankAnimation();
    void StopPlayTankAnimation();
    bool IsPlayTankAnimation = false;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnPhysicsStep() override;

private:
    void SetStage(std::string_view key);
    float GroundHeight() const; // at which the tank's wheels touch the middle of the turntable
    void PutOnTurntable();
    void StandStill() const;
    void EndDrop() const;
    void Rest();

    // The demo run.
    void ApplyDriveProperties() const;
    void DriveIn();
    void RaiseGun();
    void TurnGun(float pitch, float seconds, std::function<void()> atEnd = nullptr);
    void LevelTurret();
    void Fire();
    void ContinueFire();
    void ContinueRocketFire();
    void LaunchRocket() const;
    void EndAnimation(std::string_view call);
    float Property(ComponentType part, std::int32_t property) const; // of the tank's level
    Engine::Ref<Tank::TankDriveEngineController> Drive() const;
    Engine::Ref<Tank::Cannon_Fire_CS> Gun() const; // none while the tank is out of sight

    static constexpr float FACTOR = 6;            // how fast it slows down,
    static constexpr float FACTORDISTANCE = 1.5f; // and how far before the middle

    Engine::Ref<Engine::SpriteRenderer> mainBg; // behind everything
    Ptr<Engine::Sprite> growthRoad;
    Engine::Ref<Engine::Object> CameraPivot;
    Engine::Ref<MainStage> mainStage;
    int curBgId = -1; // the hall that was asked for last
    int stillSteps = 0;
    bool isMove = false;
    int fireCount = 5, rocketFireCount = 3; // that are left of the burst
    Engine::TweenHandle gunTurn;
};

} // namespace Client::UI
