#pragma once

#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Ref.h"

namespace Engine {

class Body;
class Collider;

struct ContactPoint {
    Vector3 point{0};
    Vector3 normal{0}; // towards the body that is told
};

// Two bodies, or a body and a piece of scenery, that touch. Both sides are none when they are gone.
struct Contact {
    Ref<Collider> collider;           // what was touched
    Ref<Body> body;                   // to which that belongs; none for scenery
    std::vector<ContactPoint> points; // empty at the end
};

// For components on a body's object: one begin and one end for each thing touched. The end comes after the
// next step, and at once when a side is switched off or destroyed.
class ContactListener {
public:
    virtual ~ContactListener() = default;
    virtual void OnContactBegin(const Contact& contact) = 0;
    virtual void OnContactStay(const Contact&) {} // after each further step, with the points of now
    virtual void OnContactEnd(const Contact& contact) = 0;
};

// For components on a trigger's object, on the object of a collider that enters one, and on the objects of
// their bodies. One of the two must have a Body: scenery doesn't enter scenery.
class TriggerListener {
public:
    virtual ~TriggerListener() = default;
    virtual void OnTriggerEnter(Ref<Collider> other) = 0;
    // The other collider is none when it was destroyed.
    virtual void OnTriggerExit(Ref<Collider> other) = 0;
};

} // namespace Engine
