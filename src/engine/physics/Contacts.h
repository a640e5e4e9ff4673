#pragma once

#include <cstdint>
#include <map>
#include <utility>
#include <vector>

#include "engine/physics/Contact.h"

class btCollisionObject;
class btDispatcher;

namespace Engine {

// Keeps track of who touches whom, from step to step, and tells the listeners.
class Contacts {
public:
    // Takes in what the solver found in its last step.
    void Compare(btDispatcher& found);
    // Tells the listeners what has changed.
    void Tell();
    // A collider or body of this number is gone: what it touched hears so at once.
    void End(std::uint64_t number);

private:
    struct Side {
        bool trigger = false;
        Ref<Collider> collider;
        Ref<Body> body;
    };
    struct Pair {
        Side sides[2];
        std::vector<ContactPoint> points; // normals towards the first side
        bool found = false;
        bool told = false;

        bool IsTrigger() const { return sides[0].trigger || sides[1].trigger; }
    };

    static Side SideOf(const btCollisionObject& object, int child);
    enum class Moment : std::uint8_t { Begin, Stay, End };

    static void Tell(const Pair& pair, Moment moment);
    static void TellTrigger(const Side& to, const Side& other, bool begins);
    static void TellContact(const Pair& pair, int side, Moment moment);

    std::map<std::pair<std::uint64_t, std::uint64_t>, Pair> pairs;
    std::vector<Pair> ended;
};

} // namespace Engine
