#pragma once

#include "engine/core/Math.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/scene/Component.h"

namespace Client::UI::Battle {

// Lies on the ground where a ballistic missile will come down, in the colour of its shooter's side.
class BallisticMissileWarnCircle : public Engine::Component {
public:
    void SetRadius(float radius);
    void SetColor(bool sameAlliance) { mr->color = sameAlliance ? teamColor : enemyColor; }

    Engine::Color teamColor, enemyColor;
    Engine::Ref<Engine::MeshRenderer> mr; // of the circle, which is 1 across and very flat
};

} // namespace Client::UI::Battle
