#pragma once

#include <vector>

#include "engine/core/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/Object.h"

namespace Engine {

class Camera;

// Shows one of several models, by how large it would stand on the screen: the finest level whose height is at
// most the present one, else the last. Everything below a level's object belongs to it.
class LodGroup : public Component {
public:
    std::vector<Ref<Object>> levels; // the finest first
    std::vector<float> heights;      // one a level, as a share of the screen's height
    Vector3 center{0};               // in the object's frame
    float size = 1;                  // before the object's scale

    int LevelCount() const { return static_cast<int>(levels.size()); }
    // The share of the screen's height that the model would take up.
    float RelativeHeight(const Camera& camera) const;
    int LevelFor(const Camera& camera) const;
    // Shows this level to every camera; -1 goes back to choosing.
    void ForceLevel(int level) { forced = level; }

private:
    int forced = -1;
};

} // namespace Engine
