#pragma once

#include <memory>
#include <vector>

#include "engine/physics/BodyState.h"
#include "engine/physics/ColliderShape.h"

class btAxisSweep3;

namespace Engine {

// The bodies of one world and what they meet, in the hands of Bullet.
class Solver {
public:
    explicit Solver(const Vector3& gravity);
    ~Solver();

    void SetGravity(const Vector3& acceleration);

    // The collider is new, or its pose, layer or body may have changed.
    void Touch(ColliderShape& shape);
    void Remove(ColliderShape& shape);
    void Add(BodyState& body);
    void Remove(BodyState& body);

    // Brings one body in line with the scene now. Step does it with all of them.
    void Update(BodyState& body);
    void Step(float seconds);
    btDispatcher& Found() { return dispatcher; }

private:
    // Leaves out pairs of solids that the solver doesn't move.
    struct PairFilter : btOverlapFilterCallback {
        bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override;
    };

    void UpdateColliders();
    void Update(ColliderShape& shape);
    void FindBlocked();

    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher;
    PairFilter filter;
    std::unique_ptr<btAxisSweep3> pairs;
    btSequentialImpulseConstraintSolver constraints;
    btDiscreteDynamicsWorld world;

    std::vector<ColliderShape*> stale; // with gaps where one has left
    std::vector<BodyState*> bodies;
};

} // namespace Engine
