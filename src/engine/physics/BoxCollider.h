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
};

} // namespace Engine
