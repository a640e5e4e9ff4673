#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <optional>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Ref.h"
#include "engine/scene/World.h"

namespace Engine {

class NavMesh;
class NavShape;

// Where one can drive in a world: world.Part<Navigation>(). Without a NavMesh in its scenes that is nowhere.
class Navigation : public WorldPart {
public:
    explicit Navigation(World&) {}

    // The navigation of the world whose frame runs.
    static Navigation& Current() { return World::Current().Part<Navigation>(); }

    // The nearest point of the surface, no farther away than "within".
    std::optional<Vector3> Sample(const Vector3& point, float within) const;

    // The newest mesh that is switched on.
    Ref<NavMesh> Mesh() const;

private:
    friend class NavAgent;
    friend class NavMesh;
    friend class NavShape;
    std::vector<Ref<NavMesh>> meshes;
    std::vector<Ref<NavShape>> shapes; // that agents keep away from

    // Surfaces that were made before, as Detour takes them: a map is played again and again.
    struct Kept {
        std::uint64_t scenery = 0; // a fingerprint of all that the surface was made of
        std::vector<unsigned char> data;
    };
    std::deque<Kept> kept; // the newest first
    const std::vector<unsigned char>& Surface(std::uint64_t scenery,
                                              const std::function<std::vector<unsigned char>()>& make);
};

} // namespace Engine
