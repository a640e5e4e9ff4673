/*
 * Keeps a Bullet world in line with the scene and steps it. Touched colliders wait in a queue
 * until the next update, which makes each one a part of its body, an obstacle of its own, or
 * nothing to the solver. A step works off that queue, refreshes the bodies, and lets Bullet
 * simulate, with the wheels run just before its own solving. After that the speeds are limited,
 * the poses go back to the scene, and the contacts tell which bodies are blocked, which the wheels
 * read in the next step.
 */
#include "engine/physics/Solver.h"

#include <cmath>

#include <BulletCollision/BroadphaseCollision/btAxisSweep3.h>
#include <BulletCollision/CollisionDispatch/btInternalEdgeUtility.h>
#include <BulletCollision/CollisionShapes/btTriangleInfoMap.h>

#include "engine/core/EngineLog.h"
#include "engine/physics/Layers.h"
#include "engine/physics/WheelStep.h"

namespace Engine {

namespace {

// Beyond these bounds pairs are still found, only slower.
constexpr float kReach = 4096;
// Stays below the 16384 handles of the sweep, since bodies take handles too and are added without
// asking this limit.
constexpr int kMostObjects = 16000;

// Without this, a body that slides over a mesh trips at the edges between triangles that lie in one plane.
bool SmoothEdges(btManifoldPoint& point, const btCollisionObjectWrapper* convex, int, int,
                 const btCollisionObjectWrapper* mesh, int part, int triangle) {
    // The smoothing needs a single triangle, which is what Bullet passes while it works through a
    // mesh.
    if (mesh->getCollisionShape()->getShapeType() == TRIANGLE_SHAPE_PROXYTYPE)
        btAdjustInternalEdgeContacts(point, mesh, convex, part, triangle);
    return false;
}

bool Moves(const btCollisionObject& object) { return !object.isStaticObject(); }

// Bullet takes both sets of layers as int.
int Group(const ColliderShape& shape) { return static_cast<int>(1u << shape.object->Layer()); }
int MetBy(const ColliderShape& shape) { return static_cast<int>(Layers::MetBy(shape.object->Layer())); }

} // namespace

// This replaces Bullet's own test of the layers, so it has to make that test itself. It looks one
// way only, and the order of a and b is arbitrary, so two layers must agree on whether they meet.
bool Solver::PairFilter::needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const {
    if (!(a->m_collisionFilterGroup & b->m_collisionFilterMask)) return false;
    const auto& first = *static_cast<const btCollisionObject*>(a->m_clientObject);
    const auto& second = *static_cast<const btCollisionObject*>(b->m_clientObject);
    if (!first.isStaticOrKinematicObject() || !second.isStaticOrKinematicObject()) return true;
    // Of two things that the solver doesn't move, a pair matters only for a trigger, and only if
    // one of them can move. A trigger carried by a body finds a static wall, while two static
    // things or two kinematic solids are left out.
    return (!first.hasContactResponse() || !second.hasContactResponse()) && (Moves(first) || Moves(second));
}

// A sweep, as its order of pairs depends on nothing but the course of the battle: the other kinds of search
// compare addresses, and the solver's result depends on the order.
Solver::Solver(const Vector3& gravity)
    : dispatcher(&configuration),
      pairs(std::make_unique<btAxisSweep3>(btVector3(-kReach, -kReach, -kReach),
                                           btVector3(kReach, kReach, kReach), 16384, nullptr, true)),
      world(&dispatcher, pairs.get(), &constraints, &configuration) {
    pairs->getOverlappingPairCache()->setOverlapFilterCallback(&filter);
    // Things at rest no longer get their boxes refreshed in each step, so whoever moves an
    // obstacle must call updateSingleAabb.
    world.setForceUpdateAllAabbs(false);
    // The last argument asks for the call before the tick. Gravity is already among the forces of
    // the bodies by then, and WheelStep counts on that.
    world.setInternalTickCallback(
        [](btDynamicsWorld* world, btScalar seconds) {
            for (BodyState* body : static_cast<Solver*>(world->getWorldUserInfo())->bodies)
                WheelStep::Run(*body, seconds);
        },
        this, true);
    // This is one global for all worlds, which works because SmoothEdges keeps no state. Bullet
    // calls it for objects with the custom material flag.
    gContactAddedCallback = SmoothEdges;
    SetGravity(gravity);
}

// Defined here because the header only declares btAxisSweep3, and deleting it takes the whole
// type.
Solver::~Solver() = default;

void Solver::SetGravity(const Vector3& acceleration) { world.setGravity(ToBullet(acceleration)); }

// --- Colliders ---

void Solver::Touch(ColliderShape& shape) {
    if (shape.solverStale) return;
    // A shape that the solver still holds must be queued even if it now meets nothing, or it would
    // never be taken out.
    if (!shape.obstacle && !shape.body && MetBy(shape) == 0) return; // there for rays only
    shape.solverStale = true;
    shape.solverPlace = stale.size();
    stale.push_back(&shape);
}

void Solver::Remove(ColliderShape& shape) {
    if (shape.obstacle) world.removeCollisionObject(shape.obstacle.get());
    shape.obstacle = nullptr;
    if (shape.body) shape.body->state->Remove(shape);
    // A gap instead of an erase, so that the places remembered by the other shapes stay right.
    if (shape.solverStale) stale[shape.solverPlace] = nullptr;
    shape.solverStale = false;
}

void Solver::UpdateColliders() {
    if (stale.empty()) return;
    // The queue is emptied first, so a shape touched during the loop waits in the new one for the
    // next call.
    for (ColliderShape* const shape : std::exchange(stale, {})) {
        if (!shape) continue;
        // Must come before Update, which may call Remove: with the mark still set, that would
        // write to a place in the queue that is gone.
        shape->solverStale = false;
        Update(*shape);
    }
}

void Solver::Update(ColliderShape& shape) {
    Collider& collider = shape.owner;
    const bool made = collider.UpdateShape();
    const int metBy = MetBy(shape);
    const Ref<Body> body = collider.GetBody();
    // A trigger never becomes a part of its body. It gets an object of its own that follows the
    // body.
    Body* const part = collider.IsTrigger() ? nullptr : body.Get();
    if (!made || metBy == 0) return Remove(shape);

    if (part) {
        if (shape.body != part) {
            Remove(shape);
            // Remove has run by now, so a refused mesh belongs to neither the old body nor the new
            // one.
            if (!shape.solid) {
                EngineLog::Error("{0} belongs to a body, so its mesh must be convex", shape.object->Path());
                return;
            }
            part->state->Add(shape);
        } else {
            part->state->PlaceParts();
        }
        return;
    }

    // A collider with a body gets this far only as a trigger, so the kinematic flag always comes
    // with the one for no response.
    const int flags = (body ? btCollisionObject::CF_KINEMATIC_OBJECT : btCollisionObject::CF_STATIC_OBJECT) |
                      (collider.IsTrigger() ? btCollisionObject::CF_NO_CONTACT_RESPONSE : 0) |
                      (shape.solid ? 0 : btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK);
    // Group and mask both come from the layer, so comparing the group is enough to notice a
    // change. Bullet reads them only when an object is added, hence the new object below.
    if (shape.obstacle && shape.obstacle->getCollisionFlags() == flags &&
        shape.obstacle->getBroadphaseHandle()->m_collisionFilterGroup == Group(shape)) {
        shape.obstacle->setWorldTransform(shape.pose);
        world.updateSingleAabb(shape.obstacle.get());
        return;
    }
    Remove(shape);
    if (world.getNumCollisionObjects() >= kMostObjects) {
        EngineLog::Error("{0} stops nothing: there are {1} solid things already", shape.object->Path(),
                         kMostObjects);
        return;
    }
    // Made once for each set of triangles. Triggers have no response to smooth.
    if (!shape.solid && !collider.IsTrigger() && !shape.triangles->edges) {
        shape.triangles->edges = std::make_unique<btTriangleInfoMap>();
        btGenerateInternalEdgeInfo(shape.triangles->tree.get(), shape.triangles->edges.get());
    }
    shape.obstacle = std::make_unique<btCollisionObject>();
    shape.obstacle->setUserPointer(&shape);
    shape.obstacle->setCollisionFlags(flags);
    shape.obstacle->setCollisionShape(shape.Shape());
    shape.obstacle->setWorldTransform(shape.pose);
    // A kinematic object must stay awake to be followed by the step, while a static one may sleep.
    shape.obstacle->setActivationState(body ? DISABLE_DEACTIVATION : ISLAND_SLEEPING);
    world.addCollisionObject(shape.obstacle.get(), Group(shape), metBy);
}

// --- Bodies ---

void Solver::Add(BodyState& body) {
    bodies.push_back(&body);
    body.changed = true;
}

void Solver::Remove(BodyState& body) {
    if (body.listed) world.removeRigidBody(&body.rigid);
    body.listed = false;
    std::erase(bodies, &body);
}

void Solver::Update(BodyState& body) {
    // Goes first, as colliders join and leave the parts that are read below.
    UpdateColliders();
    body.ReadPose();
    if (!body.changed) return;
    body.changed = false;
    // Mass, group and mask take effect when a body is added, so it leaves the world and enters it
    // anew.
    if (body.listed) world.removeRigidBody(&body.rigid);
    body.UpdateMass();
    // A kinematic body without parts can touch nothing and stays out. Any other is listed even
    // without parts, since it still moves.
    body.listed = !body.owner.IsKinematic() || !body.parts.empty();
    if (!body.listed) return;
    int group = 0, metBy = 0;
    for (const ColliderShape* part : body.parts) {
        group |= Group(*part);
        metBy |= MetBy(*part);
    }
    const int gravity = body.owner.HasGravity() ? 0 : BT_DISABLE_WORLD_GRAVITY;
    // The flag must be set before addRigidBody, which otherwise gives the body the world's
    // gravity. What an earlier listing gave it is cleared separately.
    body.rigid.setFlags((body.rigid.getFlags() & ~BT_DISABLE_WORLD_GRAVITY) | gravity);
    if (gravity) body.rigid.setGravity({0, 0, 0});
    world.addRigidBody(&body.rigid, group, metBy);
}

// --- The step ---

void Solver::Step(float seconds) {
    UpdateColliders();
    for (BodyState* const body : bodies)
        Update(*body);
    // With 0 substeps Bullet makes one step of exactly this length, instead of dividing the time
    // into fixed ones.
    world.stepSimulation(seconds, 0);
    for (BodyState* const body : bodies) {
        // Cleared after the simulation, as the wheels read it during the step. It has to be set
        // again for the next one.
        body->turned = false;
        if (body->owner.IsKinematic()) continue;
        btVector3 turn = body->rigid.getAngularVelocity();
        body->LimitTurn(turn);
        body->rigid.setAngularVelocity(turn);
        body->LimitSpeed();
    }
    // Objects above others come first, as writing their pose moves those below.
    for (const bool below : {false, true})
        for (BodyState* const body : bodies)
            if (!body->owner.IsKinematic() && (body->object->Parent() != nullptr) == below) body->WritePose();
    FindBlocked();
}

void Solver::FindBlocked() {
    for (BodyState* const body : bodies)
        body->blocked = false;
    for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {
        const btPersistentManifold& manifold = *dispatcher.getManifoldByIndexInternal(i);
        if (!manifold.getBody0()->hasContactResponse() || !manifold.getBody1()->hasContactResponse())
            continue; // triggers, such as grass, block nothing
        for (const btCollisionObject* side : {manifold.getBody0(), manifold.getBody1()}) {
            // Plain obstacles are no rigid bodies, and their user pointer leads to a
            // ColliderShape, so the cast below would be wrong for them.
            if (!btRigidBody::upcast(side)) continue;
            auto& body = *static_cast<BodyState*>(side->getUserPointer());
            const btVector3 up = side->getWorldTransform().getBasis().getColumn(1);
            // A contact blocks when its normal leans more than 60 degrees from the hull's up axis:
            // a wall gives about 0, level ground 1. The sign depends on which side is B, so it is
            // dropped.
            for (int j = 0; j < manifold.getNumContacts(); ++j)
                body.blocked |= std::abs(manifold.getContactPoint(j).m_normalWorldOnB.dot(up)) < 0.5f;
        }
    }
}

} // namespace Engine
