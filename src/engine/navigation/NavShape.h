#pragma once

#include "engine/scene/Component.h"

namespace Engine {

// A standing cylinder that agents keep away from while it is switched on.
class NavShape : public Component {
public:
    float radius = 4;
    float height = 3;

protected:
    void OnEnable() override;
    void OnDisable() override;
};

// For what moves without an agent.
class NavObstacle : public NavShape {};

} // namespace Engine
