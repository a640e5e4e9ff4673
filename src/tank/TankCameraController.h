#pragma once

#include <cstdint>

#include "engine/core/Math.h"
#include "foundation/events/NotificationCenter.h"
#include "tank/TankControllerBase.h"

namespace Client::Tank {

class TankCameraPoint;

// Ties the battle's camera to a tank, and changes between its normal, its sniper and its rocket view.
class TankCameraController : public TankControllerBase {
public:
    static constexpr std::int32_t kSniperSkill = 7140101; // steadies the gun in the sniper view

    void AttachCamera(); // in the normal view
    void DetachCamera();
    void ResetCameraPos(); // behind the tank
    void Sniper(bool on);
    bool IsSniper() const { return sniper; }
    void ReleaseSinperSkill();
    void RemoveSninperSkillEffect();

protected:
    void OnEnable() override;
    void OnStart() override;
    void OnDestroy() override;

private:
    void OnSnierButtonClicked(NotificationArgs& args) { Sniper(args.at(0).As<bool>()); }
    void SwitchRocketView();
    void SwitchSniperView();
    Engine::Vector3 SightTarget(const Engine::Vector3& aim);
    Engine::Ref<TankCameraPoint> CameraPoint();

    Engine::Ref<TankCameraPoint> cameraPoint;
    bool sniper = false;
    bool usingSniperSkill = false;
};

} // namespace Client::Tank

using Client::Tank::TankCameraController;
