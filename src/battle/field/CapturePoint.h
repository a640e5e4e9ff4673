#pragma once

#include <cstdint>

#include "engine/core/Math.h"
#include "engine/draw/Renderer.h"
#include "engine/physics/Contact.h"
#include "engine/scene/StageOrders.h"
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

    // Reports everybody once more: the battle server may have missed who came and who went.
    void TellWhoIsInside();
    void OnTriggerEnter(Engine::Ref<Engine::Collider> other) override;
    void OnTriggerExit(Engine::Ref<Engine::Collider> other) override;

protected:
    void OnPicture() override;
    int StageOrder() const override { return Engine::StageOrders::kOverheadWidgets; }

private:
    void SetSize(float radius);
    void CreateMiniMapIcon();
    static bool Counts(const Engine::Ref<Tank::GameTank>& tank);
    void Enter(const Engine::Ref<Tank::GameTank>& tank) const;
    void Exit(const Engine::Ref<Tank::GameTank>& tank) const;
    void Report(VolleyPacket::Packet code, std::int64_t playerId) const;

    std::int32_t itemId = 0; // the circle's number
    std::int32_t allience = 0;
    Engine::Ref<Engine::Renderer> meshRenderer;
    Engine::Ref<UI::Battle::CircleHUDController> circleHUD;
    Engine::Ref<Engine::MinimapItem> miniMap;
};

} // namespace Client::Battle

using Client::Battle::CapturePoint;
