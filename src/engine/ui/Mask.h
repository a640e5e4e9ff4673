#pragma once

#include "engine/scene/Component.h"

namespace Engine {

// What lies below this object is seen and touched only inside its rectangle.
class Mask : public Component {
public:
    float Radius() const { return radius; } // of the corners
    void SetRadius(float units) { radius = units; }

private:
    float radius = 0;
};

} // namespace Engine
