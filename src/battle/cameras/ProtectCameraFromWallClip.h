#pragma once

#include <string>
#include <vector>

#include "engine/physics/Physics.h"
#include "engine/scene/Component.h"
#include "engine/scene/StageOrders.h"

namespace Client::CustomCamera {

// On the camera of a rig: brings it closer to its pivot when something stands between them.
class ProtectCameraFromWallClip : public Engine::Component {
public:
    bool protecting() const { return isProtecting; } // in this frame
    float CurrentDistance() const { return m_CurrentDist; }
    void SetCurrentDistance(float distance) { m_CurrentDist = distance; }

    bool Sniper = false; // the camera sits in front of its pivot

protected:
    void OnStart() override;
    void OnLateFrame() override;
    int StageOrder() const override { return Engine::StageOrders::kWallClip; }

private:
    bool IsObstacle(const Engine::Collider& collider) const;
    float FreeDistance();

    float clipMoveTime = 0.05f; // seconds to come closer
    float returnTime = 0.4f;    // and to go back out
    float sphereCastRadius = 0.1f;
    float closestDistance = 0.5f;
    std::string dontClipTag = "Player"; // bodies with this tag are no obstacles
    // Whatever can be seen, bases too, but not the invisible end of the battlefield.
    Engine::LayerMask layer = Engine::Layers::kGround | Engine::Layers::Mask({"BuilderArmorLayer"});

    bool isProtecting = false;
    float m_OriginalDist = 0; // as the camera manager wants it
    float m_MoveVelocity = 0;
    float m_CurrentDist = 0;
};

} // namespace Client::CustomCamera
