/*
 * Compares each sphere's visibility with the last update's and reports the differences.
 */
#include "engine/draw/CullingGroup.h"

namespace Engine {

void CullingGroup::Update() {
    visible.resize(spheres.size());
    // Both sizes are checked each round, as the callback may change the lists.
    for (std::size_t i = 0; i < spheres.size() && i < visible.size(); ++i) {
        const bool seen = camera && camera->Sees(spheres[i].center, spheres[i].radius);
        if (seen == visible[i]) continue;
        // Stored before the call, so IsVisible already answers anew inside it.
        visible[i] = seen;
        if (changed) changed(static_cast<int>(i), seen);
    }
}

bool CullingGroup::IsVisible(int index) const {
    return index >= 0 && index < static_cast<int>(visible.size()) && visible[index];
}

} // namespace Engine
