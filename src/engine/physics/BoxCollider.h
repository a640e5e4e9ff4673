#pragma once

#include "engine/physics/Collider.h"

namespace Engine {

class BoxCollider : public Collider {
public:
    const Vector3& Size() const { return size; }
    void SetSize(const Vector3& edges);

private:
    void MakeShape(ColliderShape& shape, const Vector3& scale) const override;

    Vector3 size{1};
    float bow = 0; // front and back are rounded by so much, and slip off what they meet
};

} // namespace Engine
