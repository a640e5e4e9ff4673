/*
 * Chooses a model's level from its height in a camera's view, unless a level is forced.
 */
#include "engine/draw/LodGroup.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/Camera.h"
#include "engine/draw/RenderWorld.h"

namespace Engine {

float LodGroup::RelativeHeight(const Camera& camera) const {
    const Vector3 scale = glm::abs(GetObject()->Scale());
    const float height = size * std::max({scale.x, scale.y, scale.z}) / 2;
    if (camera.orthographic) return height / camera.orthographicSize;
    const float distance = glm::distance(GetObject()->ToWorldPoint(center), camera.GetObject()->Position());
    // Half the model over half the view: size 2, 10 away at 60 degrees, gives about 0.17.
    return height / (std::tan(camera.fieldOfView * kDegreesToRadians / 2) * distance);
}

int LodGroup::LevelFor(const Camera& camera) const {
    const int last = std::max(LevelCount() - 1, 0);
    if (forced >= 0) return std::min(forced, last);
    const float height = RelativeHeight(camera);
    int level = 0;
    // With heights 0.5 and 0.2 and three levels, 0.3 gives level 1.
    while (level < last && level < static_cast<int>(heights.size()) && heights[level] > height)
        ++level;
    // Limiting skippedDetail to last keeps clamp's bounds in order.
    return std::clamp(level, std::min(GetWorld().Part<RenderWorld>().skippedDetail, last), last);
}

} // namespace Engine
