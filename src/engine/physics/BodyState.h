#pragma once

#include <vector>

#include "engine/physics/Body.h"
#include "engine/physics/ColliderShape.h"

namespace Engine {

class Wheel;

// What the solver knows of one body.
struct BodyState {
    explicit BodyState(Body& owner);

    Body& owner;
    Object* object = nullptr; // the owner's, also while it is being destroyed
    std::uint64_t number = 0; // from the same count as the colliders' numbers
    btCompoundShape compound;
    btRigidBody rigid;
    std::vector<ColliderShape*> parts; // the children of the compound, in its order
    bool listed = false;               // the solver has it
    bool changed = true;               // the solver has to take it anew

    // The object's pose when it last agreed with the solver's.
    Vector3 position{0}, scale{1};
    Quaternion rotation = kNoRotation;
    bool moved = true; // the solver needs the pose even if it is the same, as with a new centre of mass

    std::vector<Wheel*> wheels; // those that are switched on, in the order of the hierarchy
    int allWheels = 0;
    bool wheelsChanged = true;
    bool turned = false;  // a torque turned the body about its up axis in this step
    bool blocked = false; // it touched something upright in the last step

    float length = 0; // of the shape, from back to front

    void CollectWheels();
    void LeaveWheels();
    void Add(ColliderShape& part);
    void Remove(ColliderShape& part);
    void PlaceParts();
    // Mass, inertia, holds, gravity.
    void UpdateMass();
    // Object to solver, and back after a step.
    void ReadPose();
    void WritePose();
    // Takes away turns about held axes, and speed beyond the limit.
    void LimitTurn(btVector3& turn) const;
    void LimitSpeed();
};

} // namespace Engine
