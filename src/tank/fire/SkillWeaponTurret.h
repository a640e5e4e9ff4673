#pragma once

#include "engine/core/Math.h"
#include "engine/physics/Body.h"
#include "engine/scene/Component.h"
#include "engine/scene/StageOrders.h"

namespace Client::Tank {

class GameTank;
class SkillWeaponCannon;

// Turns a launcher by itself, wherever the turret below it points.
class SkillWeaponTurret : public Engine::Component {
public:
    void Initialize();

    float turnSpeed = 60; // degrees a second
    bool IsReady = true;  // within a degree of its target

protected:
    void OnStart() override { Initialize(); }
    void OnPhysicsStep() override;
    int StageOrder() const override { return Engine::StageOrders::kSkillMounts; }

private:
    float CalculateTargetAngle(const Engine::Vector3& target, const Engine::Vector3& launch) const;

    Engine::Ref<Engine::Body> rigid;
    Engine::Ref<GameTank> tank;
    float angleY = 0;                      // from the hull
    Engine::Vector3 currentLocalAngles{0}; // it only turns
    Engine::Ref<SkillWeaponCannon> cannon;
};

} // namespace Client::Tank

using Client::Tank::SkillWeaponTurret;
