#pragma once

#include <vector>

#include "engine/physics/Collider.h"

namespace Engine {

// Scales with the largest of its object's three factors: it stays a sphere.
class SphereCollider : public Collider {
public:
    float Radius() const { return radius; }
    void SetRadius(float length);
    // The solid things that touch it now. Its listeners only hear of changes.
    std::vector<Ref<Collider>> Inside() const;

private:
    void MakeShape(ColliderShape& shape, const Vector3& scale) const override;

    float radius = 0.5f;
};

} // namespace Engine
