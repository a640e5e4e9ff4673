/*
 * Keeps the box trees of the layers up to date, but lazily. Touch only lists a shape as stale;
 * Update, which runs before a layer is walked, refreshes the listed shapes and inserts, moves or
 * removes their leaves. A shape is in at most one tree and one stale list, named by leafLayer and
 * staleLayer.
 */
#include "engine/physics/RaySpace.h"

namespace Engine {

void RaySpace::Touch(ColliderShape& shape) {
    const int layer = shape.object->Layer();
    if (shape.leaf && shape.leafLayer != layer) Leave(shape);
    if (shape.staleLayer == layer) return;
    // The place is emptied, not erased, so that the stalePlace of the others stays right.
    if (shape.staleLayer >= 0)
        layers[static_cast<std::size_t>(shape.staleLayer)].stale[shape.stalePlace] = nullptr;
    std::vector<ColliderShape*>& stale = layers[static_cast<std::size_t>(layer)].stale;
    shape.staleLayer = layer;
    shape.stalePlace = stale.size();
    stale.push_back(&shape);
}

void RaySpace::Remove(ColliderShape& shape) {
    if (shape.leaf) Leave(shape);
    if (shape.staleLayer >= 0)
        layers[static_cast<std::size_t>(shape.staleLayer)].stale[shape.stalePlace] = nullptr;
    shape.staleLayer = -1;
}

void RaySpace::Leave(ColliderShape& shape) {
    layers[static_cast<std::size_t>(shape.leafLayer)].tree.remove(shape.leaf);
    shape.leaf = nullptr;
}

void RaySpace::Update(int number) {
    Layer& layer = layers[static_cast<std::size_t>(number)];
    if (layer.stale.empty()) return;
    for (ColliderShape* const shape : layer.stale) {
        if (!shape) continue;
        // From here on a new Touch can list the shape again.
        shape->staleLayer = -1;
        if (!shape->owner.UpdateShape()) {
            if (shape->leaf) Leave(*shape);
            continue;
        }
        btVector3 low, high;
        shape->Shape()->getAabb(shape->pose, low, high);
        btDbvtVolume box = btDbvtVolume::FromMM(low, high);
        if (shape->leaf) {
            layer.tree.update(shape->leaf, box);
        } else {
            shape->leaf = layer.tree.insert(box, shape);
            shape->leafLayer = number;
        }
    }
    layer.stale.clear();
}

} // namespace Engine
