/*
 * Tells the object's rectangle when a layout is enabled or one of its settings changes.
 */
#include "engine/ui/Layout.h"

#include "engine/scene/Object.h"
#include "engine/ui/Rectangle.h"

namespace Engine {

void Layout::OnEnable() { Changed(); }

void Layout::Changed() {
    if (const Ref<Object> object = GetObject()) Rectangle::Need(*object).OnChildrenChanged();
}

} // namespace Engine
