#pragma once

#include "engine/scene/Object.h"

namespace Engine {

// For the OnCreate of components that stay for the whole run: the first one does, and the copies that later
// scenes bring are destroyed. False for such a copy.
template <class T>
bool KeepFirst(Ref<T>& first, T& made) {
    if (first) {
        made.GetObject()->Destroy();
        return false;
    }
    first = &made;
    made.GetObject()->KeepAcrossScenes();
    return true;
}

} // namespace Engine
