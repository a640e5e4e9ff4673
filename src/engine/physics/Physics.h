#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/core/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Layers.h"
#include "engine/scene/World.h"

namespace Engine {

class Contacts;
class RaySpace;
class Solver;

inline constexpr Vector3 kNormalGravity{0, -9.8f, 0};

enum class Triggers { Include, Ignore };

struct RayHit {
    Vector3 point{0};
    Vector3 normal{0}; // of the surface, towards where the ray came from
    float distance = 0;
    int triangle = -1; // of a mesh, in the order of its author
    Ref<Collider> collider;

    Ref<Object> GetObject() const { return collider->GetObject(); }
    Ref<Object> Root() const { return collider->GetObject()->Root(); }
};

// The solid things of one world: world.Part<Physics>(). It solves them in steps of kPhysicsStep and answers
// where something is. Answers know every move, layer change and activation made before the question.
class Physics : public WorldPart {
public:
    explicit Physics(World& world);
    ~Physics() override;

    // The physics of the world whose frame runs.
    static Physics& Current() { return World::Current().Part<Physics>(); }

    const Vector3& Gravity() const { return gravity; }
    void SetGravity(const Vector3& acceleration);

    // Rays. The direction may have any length; one of zero hits nothing, nor does a length of zero. A solid
    // in which the ray begins is not reported, and triangles only from their front.
    std::optional<RayHit> Ray(const Vector3& from, const Vector3& direction, float length, LayerMask layers,
                              Triggers triggers);
    // Everything that the ray meets, each collider once, in no special order.
    std::vector<RayHit> RayAll(const Vector3& from, const Vector3& direction, float length, LayerMask layers,
                               Triggers triggers);
    // The same for this collider alone, whatever its layer.
    std::optional<RayHit> RayOn(const Collider& collider, const Vector3& from, const Vector3& direction,
                                float length);

    // A ball that moves along a line. What it overlaps at the start is not reported.
    std::optional<RayHit> BallCast(const Vector3& from, float radius, const Vector3& direction, float length,
                                   LayerMask layers, Triggers triggers);
    std::vector<RayHit> BallCastAll(const Vector3& from, float radius, const Vector3& direction, float length,
                                    LayerMask layers, Triggers triggers);
    std::vector<Ref<Collider>> InBall(const Vector3& center, float radius, LayerMask layers,
                                      Triggers triggers);

    // The surfaces of everything on these layers that stands still, three corners a triangle.
    std::vector<Vector3> SceneryTriangles(LayerMask layers);

private:
    friend class Body;
    friend class Collider;
    friend class Wheel;
    friend struct WheelStep;

    Vector3 gravity = kNormalGravity;
    std::unique_ptr<RaySpace> rays;
    std::unique_ptr<Contacts> contacts;
    std::unique_ptr<Solver> solver;
    std::uint64_t lastNumber = 0;
};

} // namespace Engine
