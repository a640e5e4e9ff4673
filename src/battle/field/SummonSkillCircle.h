#pragma once

#include <array>

#include "engine/core/Math.h"
#include "engine/draw/LineRenderer.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/scene/Component.h"
#include "engine/scene/StageOrders.h"
#include "foundation/events/NotificationCenter.h"
#include "rules/records/Skill.h"

namespace Client::Battle {

// Shows the player where his summon will stand while he looks for a place: a circle ahead of his tank and an
// arc that leads there. The place is left in SummonCirclePosRot.
class SummonSkillCircle : public Engine::Component {
public:
    Engine::Ref<Engine::LineRenderer> lineRenderer; // that of the same object when none is set
    Engine::Ref<Engine::Object> circle;

protected:
    void OnStart() override;
    void OnLateFrame() override;
    void OnPicture() override;
    void OnDestroy() override;
    int StageOrder() const override { return Engine::StageOrders::kCrosshair; } // after the lock has aimed

private:
    static constexpr float Height = 10; // of the arc's top above the tank
    static constexpr float MinDistance = 10;
    static constexpr int resolution = 100; // pieces of the arc

    void ShowSummonCirle(NotificationArgs& args);
    void FitTo(const Skill& skill);
    void Place();
    Engine::Vector3 CalculateTarget(const Engine::Vector3& origin, Engine::Vector3& forward);
    Engine::Vector3 CalculateRot(const Engine::Vector3& origin) const;
    void RenderArc(const Engine::Vector3& origin, const Engine::Vector3& forward,
                   const Engine::Vector3& target);

    bool show = false;
    float radius = 10;
    float distance = 10; // from the tank
    float maxDistance = 40;
    Engine::Vector2 mapRange{0}, sceneRange{0}; // where one plays, and the whole map
    Engine::Vector3 center{0};
    Engine::Ref<Engine::MeshRenderer> meshRenderer; // of the circle
    Engine::Vector3 usualScale{1};
    Ptr<Engine::Material> usualMaterial;
    std::array<Engine::Vector3, resolution + 1> arcArray{};
};

} // namespace Client::Battle

using Client::Battle::SummonSkillCircle;
