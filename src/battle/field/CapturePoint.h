#pragma once

#include <cstdint>

#include "engine/core/Math.h"
#include "engine/draw/Renderer.h"
#include "engine/physics/Contact.h"
#include "engine/ui/Minimap.h"
#include "rules/packets/VolleyPacket.h"
#include "tank/GameTank.h"
#include "ui/battle/overhead/CircleHUDController.h"

namespace Client::Battle {

// A circle that a side can take. It tells the battle server who enters and leaves it, whichever client
// simulates them.
class CapturePoint : public Engine::Component, public Engine::TriggerListener {
public:
    void SetCapturePointData(std::int32_t number, float radius);

    void SetCircleColor(const Engine::Color& color);
    void SetCircleProcess(float own, float enemy);  // shares of the points that a side needs
    void SetCircleFlagColor(std::int32_t alliance); // 0 for nobody's

    void OnTriggerEnter(Engine::Ref<Engine::Collider> other) override;
    void OnTriggerExit(Engine::Ref<Engine::Collider> other) override;

protected:
    void OnLateFrame() override;

private:
    void SetSize(float radius);
    void CreateMiniMapIcon();
    // Whom an entering or leaving collider belongs to; none when he doesn't count.
    static Engine::Ref<Tank::GameTank> TankOf(const Engine::Ref<Engine::Collider>& other);
    void Report(VolleyPacket::Packet code, std::int64_t playerId) const;

    std::int32_t itemId = 0; // the circle's number
    std::int32_t allience = 0;
    Engine::Ref<Engine::Renderer> meshRenderer;
    Engine::Ref<UI::Battle::CircleHUDController> circleHUD;
    Engine::Ref<Engine::MinimapItem> miniMap;
};

} // namespace Client::Battle

using Client::Battle::CapturePoint;
