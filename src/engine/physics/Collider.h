#pragma once

#include <memory>

#include "engine/core/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/Object.h"

namespace Engine {

class Body;
class Physics;
struct ColliderShape;

// A shape in the world. Rays meet it on every layer; bodies and wheels meet it where Layers says so. It moves
// and scales with its object, and a change counts for the next ray of the same frame. It belongs to the
// nearest Body on its object or above; without one it is part of the scenery.
class Collider : public Component, private PoseWatcher {
public:
    Collider();
    ~Collider() override;

    // A trigger stops nothing. It tells who is inside, see TriggerListener.
    bool IsTrigger() const { return trigger; }
    void SetTrigger(bool on);
    // In the object's frame, as all sizes of a collider are.
    const Vector3& Center() const { return center; }
    void SetCenter(const Vector3& point);

    Ref<Body> GetBody() const;

    // The box around the shape, in the world. False while the collider is switched off or broken.
    bool Bounds(Vector3& low, Vector3& high) const;

protected:
    void OnEnable() override;
    void OnDisable() override;

    // Fills in the shape for a world scale; no factor is 0, a negative one mirrors. Throws
    // std::invalid_argument when the fields make no shape.
    virtual void MakeShape(ColliderShape& shape, const Vector3& scale) const = 0;
    // To be called after a change of a field that MakeShape reads.
    void ShapeChanged();

    bool trigger = false;
    Vector3 center{0};

private:
    friend class Body;
    friend class Physics;
    friend class RaySpace;
    friend class Solver;
    void OnPoseChanged() override;
    bool UpdateShape();

    std::unique_ptr<ColliderShape> shape;
    Physics* physics = nullptr; // none while the collider is switched off
};

} // namespace Engine
