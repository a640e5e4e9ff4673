#pragma once

#include <memory>
#include <optional>

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

class dtNavMeshQuery;

namespace Engine {

struct NavSurface;

// The surface of a scene that tanks can drive on. It is made of the scenery of the whole world when somebody
// first asks, and stays as it is for as long as this component is switched on.
class NavMesh : public Component {
public:
    NavMesh();
    ~NavMesh() override;

    std::optional<Vector3> Sample(const Vector3& point, float within);
    // None when there is nothing to drive on.
    dtNavMeshQuery* Query();

private:
    void OnEnable() override;
    void OnDisable() override;
    void Build();

    float cellSize = 0.5f;  // grows with very large maps
    float clearance = 2.5f; // from walls and edges to the middle of a tank
    float height = 3;       // that a tank needs under a roof
    float step = 0.6f;      // that a tank climbs
    float slope = 32;       // degrees

    std::unique_ptr<NavSurface> surface;
    bool built = false;
};

} // namespace Engine
