#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace Engine {

// Shines along its object's forward axis, everywhere. A camera takes the light that has the same parent, or
// else the first one.
class Light : public Component {
public:
    Color color;
    float intensity = 1;
    // How far from the camera things cast shadows: the farther, the coarser they are. 0 for none.
    float shadowReach = 70;

protected:
    void OnEnable() override;
    void OnDisable() override;
};

} // namespace Engine
