#pragma once

#include <array>
#include <vector>

#include <BulletCollision/BroadphaseCollision/btDbvt.h>

#include "engine/physics/ColliderShape.h"
#include "engine/physics/Layers.h"

namespace Engine {

// All colliders that are switched on, a tree for each layer. A collider that moves is only noted down; its
// new place is looked up when somebody asks for its layer.
class RaySpace {
public:
    // The collider is new, or its pose, size or layer may have changed.
    void Touch(ColliderShape& shape);
    void Remove(ColliderShape& shape);

    // Calls visit(shape, fraction) for each shape whose box the way passes before "fraction", in no special
    // order. The visitor may lower the fraction.
    template <class Visit>
    void AlongWay(const btVector3& from, const btVector3& to, float thickness, LayerMask mask, Visit&& visit);
    template <class Visit>
    void InBox(const btVector3& low, const btVector3& high, LayerMask mask, Visit&& visit);

private:
    struct Layer {
        btDbvt tree;
        std::vector<ColliderShape*> stale; // with gaps where one has left
    };

    // Visits the shapes whose box "passes" accepts. Boxes around several others are asked first.
    template <class Passes, class Visit>
    void Walk(LayerMask mask, Passes&& passes, Visit&& visit);
    void Update(int layer);
    void Leave(ColliderShape& shape);

    std::array<Layer, 32> layers;
    std::vector<const btDbvtNode*> open; // a member only to keep its memory
};

template <class Passes, class Visit>
void RaySpace::Walk(LayerMask mask, Passes&& passes, Visit&& visit) {
    for (LayerMask rest = mask; rest; rest &= rest - 1) {
        const int number = std::countr_zero(rest);
        Update(number);
        const btDbvt& tree = layers[static_cast<std::size_t>(number)].tree;
        if (tree.m_root) open.push_back(tree.m_root);
        while (!open.empty()) {
            const btDbvtNode& node = *open.back();
            open.pop_back();
            if (!passes(node.volume)) continue;
            if (node.isleaf()) {
                visit(*static_cast<ColliderShape*>(node.data));
            } else {
                open.push_back(node.childs[0]);
                open.push_back(node.childs[1]);
            }
        }
    }
}

template <class Visit>
void RaySpace::AlongWay(const btVector3& from, const btVector3& to, float thickness, LayerMask mask,
                        Visit&& visit) {
    const btVector3 way = to - from, grown(thickness, thickness, thickness);
    btVector3 inverse;
    unsigned backwards[3];
    for (int axis = 0; axis < 3; ++axis) {
        inverse[axis] = way[axis] == 0 ? BT_LARGE_FLOAT : 1 / way[axis];
        backwards[axis] = inverse[axis] < 0;
    }
    float fraction = 1;
    const auto isOnWay = [&](const btDbvtVolume& box) {
        const btVector3 bounds[2] = {box.Mins() - grown, box.Maxs() + grown};
        btScalar enter;
        return btRayAabb2(from, inverse, backwards, bounds, enter, 0, fraction);
    };
    Walk(mask, isOnWay, [&](ColliderShape& shape) { visit(shape, fraction); });
}

template <class Visit>
void RaySpace::InBox(const btVector3& low, const btVector3& high, LayerMask mask, Visit&& visit) {
    const btDbvtVolume box = btDbvtVolume::FromMM(low, high);
    Walk(mask, [&](const btDbvtVolume& other) { return Intersect(other, box); }, visit);
}

} // namespace Engine
