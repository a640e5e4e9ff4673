#pragma once

#include <vector>

#include "engine/physics/BodyState.h"

namespace Engine {

// What the wheels of one body do to it in one step.
//
// A wheel carries the hull by a spring and a hard stop, and pushes it by its motor. All that holds the hull
// back acts on the hull as a whole: if every wheel held on by itself, their grip would stall the torque that
// turns a tank on the spot. Loads and grips are solved together, in rounds, on copies of the speeds.
struct WheelStep {
    static void Run(BodyState& body, float seconds);

private:
    // One direction in which speeds are changed by impulses, at a point or as a pure turn.
    struct Row {
        btVector3 way{0, 0, 0}, lever{0, 0, 0}, turnEach{0, 0, 0};
        float yield = 1;   // change of speed along the row for an impulse of 1
        float impulse = 0; // given so far
    };
    struct Contact {
        Wheel* wheel;
        btVector3 arm; // from the centre of mass
        btVector3 normal;
        float travel, pressed; // of the spring, in the world
        Row spring, stop;
        float give = 0, push = 0; // of the spring: softness, and the speed it asks for
        float Load() const { return spring.impulse + stop.impulse; }
    };
    enum Side { Left, Right };

    WheelStep(BodyState& body, float seconds);
    void FindGround();
    void Prepare(Contact& contact);
    void Drive(const Contact& contact);
    void PrepareGrip();
    void SolveLoads();
    void SolveGrip();
    void Finish();

    Side SideOf(const Contact& contact) const;
    Row PointRow(const btVector3& arm, const btVector3& way) const;
    float SpeedAlong(const Row& row) const { return row.way.dot(speed) + row.lever.dot(turn); }
    void Push(Row& row, float impulse);
    void Hold(Row& row, float low, float high); // towards standstill, within these impulses

    BodyState& body;
    const float seconds;
    const btMatrix3x3& toWorld;
    const btVector3 up, forward, center;
    const float mass, weight; // the weight as the impulse of one step
    const float gripShare;    // share of the wheels that are on: the others' load adds no grip to them
    btVector3 startSpeed, startTurn, speed, turn;
    std::vector<Contact> contacts;

    Row sides[2], sideways, lengthwise, yaw;
    bool onTheSpot = false; // turning by tracks that run against each other
};

} // namespace Engine
