#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace Engine {

// What agents drive round while it is switched on.
class NavShape : public Component {
public:
    float radius = 4; // the larger one of two keeps them apart
    float height = 3;

    // Where it is about to go, as far as one can tell: level, in units a second.
    virtual Vector3 Course() const;

protected:
    void OnEnable() override;
    void OnDisable() override;
};

// For what moves without an agent.
class NavObstacle : public NavShape {};

} // namespace Engine
