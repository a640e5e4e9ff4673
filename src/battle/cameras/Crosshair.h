#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"
#include "engine/draw/Camera.h"
#include "engine/scene/StageOrders.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "foundation/events/NotificationCenter.h"
#include "tank/fire/TurretStateData.h"
#include "ui/battle/BallisticMissileAimCircle.h"

namespace Client::Tank {
class Cannon_Fire_CS;
}

// The ring of dots that shows where the player's gun points: as wide as its shots scatter, in the colour of
// its readiness. Area weapons get a circle on the ground instead. The ring knows the gun from events alone,
// which it also hears while it is hidden.
class Crosshair : public Engine::Component {
public:
    void SetColor(std::string_view name);
    // Fills the ring from the top, clockwise: "pass" of the seconds are over already.
    void SetColor(std::string_view name, float time, float pass);
    static Engine::Color GetColor(std::string_view name);

protected:
    void OnStart() override;
    void OnPicture() override;
    void OnDestroy() override;
    int StageOrder() const override { return Engine::StageOrders::kCrosshair; }

private:
    void OnRefresh(NotificationArgs& args);
    void OnGunBreakdown(NotificationArgs& args);
    void OnStartReload(NotificationArgs& args);
    void OnReloaded();
    void OnRefreshMainWeapon(NotificationArgs& args);
    void ShowReadiness();
    void OnOpenRocketAim(NotificationArgs& args);

    void CreateDots();
    float BaseRadius(const Engine::Camera& camera) const;
    void PlaceDots();
    void Place(bool inFront);
    void ShowGroundCircles();
    void ShowRocketCircle(bool show);
    void ShowBallisticCircle(bool show);
    void HideGroundCircles();

    Engine::Ref<Engine::Rectangle> rectTransform;
    Engine::Ref<Engine::Object> dotProtoGo;
    Engine::Ref<Engine::Image> centerDot;
    std::vector<Engine::Ref<Engine::Image>> dots; // the first at the top, then clockwise
    float radius = 50, targetRadius = 0;          // canvas units, as the next
    float baseRadius = 0;                         // of a cone of a tenth of a radian
    Engine::Vector2 targetPosition{0};            // the aim point
    Ptr<TurretStateData> data;
    Engine::Ref<Client::Tank::Cannon_Fire_CS> gun;
    bool isAimNew = false; // since the last picture
    bool sniper = false;
    int dotIndex = 0; // the first that isn't filled
    bool isBreakdown = false;
    bool manualLock = false;
    bool rocketAim = false;
    Engine::Ref<Engine::Object> rocketAimCircle;
    std::string rocketAimCircleName;
    Engine::Ref<Client::UI::Battle::BallisticMissileAimCircle> ballisticMissileAimCircle;
};
