#pragma once

#include <array>

#include "data/records/Enumerations.h"
#include "engine/core/Math.h"
#include "engine/core/Ref.h"
#include "engine/draw/LineRenderer.h"
#include "engine/physics/Layers.h"
#include "engine/scene/Component.h"
#include "foundation/events/NotificationCenter.h"

// The player's aiming line: how a rocket, a mortar shell or a ballistic missile would fly, or a straight line
// for what flies straight. The guns draw it each frame while they need it.
class LaunchArcRenderer : public Engine::Component {
public:
    static Engine::Ref<LaunchArcRenderer> Instance; // none outside the battle's scene

    void Show(bool flag);
    // Draws the arc of a shot. The gravity is below 0; the angle is in degrees, below 0 upwards.
    void RenderArc(const Engine::Vector3& start, const Engine::Vector3& end, float velocity, float gravity,
                   float angle);
    void RenderBallisticMissileArc(const Engine::Vector3& start, const Engine::Vector3& end, float velocity,
                                   float angle);
    void RenderBeeline(const Engine::Vector3& start, const Engine::Vector3& end, const Engine::Color& color);

    Engine::Ref<Engine::LineRenderer> lineRenderer;       // that of the same object when none is set
    Engine::LayerMask layerMask = Engine::Layers::kSight; // what blocks a rocket

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    static constexpr int resolution = 100; // pieces of an arc

    void OnOpenRocketAim(NotificationArgs& args);
    void OnSinperModeChanged(NotificationArgs& args);
    void OnSwitchToSkillWeapon(NotificationArgs& args);
    void OnResetToMainWeapon();
    void OnPlayerTankDead();
    bool IsBlocked() const;
    void SetLine(float startWidth, float endWidth, const Engine::Color& color);

    std::array<Engine::Vector3, resolution + 1> arcArray{};
    bool show = true;
    bool rocketAim = false;
    bool sniper = false;
    WeaponType skillWeaponType = WeaponType::Gun;
    bool isSkillWeapon = false;
};
