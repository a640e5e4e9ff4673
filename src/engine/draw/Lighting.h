#pragma once

#include "engine/core/Math.h"

namespace Engine {

// The sun, and the air that a camera looks through.
struct Lighting {
    // The light without a direction, by where a surface faces: up, sideways, down.
    Color sky{0.62f, 0.66f, 0.74f}, equator{0.46f, 0.46f, 0.46f}, ground{0.28f, 0.26f, 0.23f};

    Vector3 direction{0.4f, -0.75f, 0.5f}; // that the sun shines in
    Color light{1, 0.96f, 0.88f};
    float intensity = 0.6f;
    float shadowReach = 0; // from the camera
    int shadowSize = 0;    // pixels along a side of the shadow map

    Color zenith{0.32f, 0.51f, 0.8f}, horizon{0.74f, 0.8f, 0.86f};
    // Between these distances things fade into the horizon's colour. Nothing fades unless the end is farther
    // than the start.
    float hazeStart = 0, hazeEnd = 0;

    bool HasShadows() const { return shadowReach > 0 && shadowSize > 0; }
};

} // namespace Engine
