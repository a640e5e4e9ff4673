/*
 * Answers where one can drive by asking the newest mesh, or gives nothing without one. Shapes join
 * the world's list when switched on and leave it when switched off. Finished surfaces are kept in
 * a short list and found again by fingerprint.
 */
#include "engine/navigation/Navigation.h"

#include <algorithm>

#include "engine/navigation/NavMesh.h"
#include "engine/navigation/NavShape.h"
#include "engine/physics/Body.h"

namespace Engine {

Ref<NavMesh> Navigation::Mesh() const { return meshes.empty() ? nullptr : meshes.back(); }

std::optional<Vector3> Navigation::Sample(const Vector3& point, float within) const {
    const Ref<NavMesh> mesh = Mesh();
    return mesh ? mesh->Sample(point, within) : std::nullopt;
}

const std::vector<unsigned char>&
Navigation::Surface(std::uint64_t scenery, const std::function<std::vector<unsigned char>()>& make) {
    constexpr std::size_t kMost = 4;
    if (const auto found = std::ranges::find(kept, scenery, &Kept::scenery); found != kept.end())
        return found->data;
    // make() is done before the list changes, so a throw leaves the list as it was. A fifth
    // surface drops the one made first, even if that was used since, and references to its data
    // end with it.
    kept.push_front({scenery, make()});
    if (kept.size() > kMost) kept.pop_back();
    return kept.front().data;
}

Vector3 NavShape::Course() const {
    const Ref<Body> body = GetObject()->GetInParents<Body>();
    return body ? body->Velocity() * Vector3(1, 0, 1) : Vector3(0);
}

void NavShape::OnEnable() { GetWorld().Part<Navigation>().shapes.emplace_back(this); }

void NavShape::OnDisable() { std::erase(GetWorld().Part<Navigation>().shapes, Ref<NavShape>(this)); }

} // namespace Engine
