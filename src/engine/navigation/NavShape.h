#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace Engine {

// A shape that agents drive round while it is switched on.
class NavShape : public Component {
public:
    float radius = 4; // the larger radius of two shapes keeps them apart
    float height = 3;

    // How it is about to move, as far as one can tell: level, in units a second.
    virtual Vector3 Course() const;

protected:
    void OnEnable() override;
    void OnDisable() override;
};

// The shape of something that moves without an agent.
class NavObstacle : public NavShape {};

} // namespace Engine
