#pragma once

#include "engine/physics/Collider.h"

namespace Engine {

// A capsule that stands upright in its object. The height includes the round ends; a height below twice the
// radius gives a sphere.
class CapsuleCollider : public Collider {
public:
    float Radius() const { return radius; }
    void SetRadius(float length);
    float Height() const { return height; }
    void SetHeight(float length);

private:
    void MakeShape(ColliderShape& shape, const Vector3& scale) const override;

    float radius = 0.5f;
    float height = 2;
};

} // namespace Engine
