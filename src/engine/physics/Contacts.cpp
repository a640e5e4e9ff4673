#include "engine/physics/Contacts.h"

#include <cmath>

#include "engine/physics/BodyState.h"
#include "engine/scene/World.h"

namespace Engine {

namespace {

// Runs the call for each listener on the object. A component that is switched off hears only of ends.
template <class Listener, class Call>
void TellAll(const Ref<Object>& object, const char* what, bool begins, Call&& call) {
    if (!object) return;
    for (const Ref<Listener>& listener : object->GetAll<Listener>()) {
        if (!listener) continue;
        const auto& component = dynamic_cast<const Component&>(*listener);
        if (begins && !component.IsRunning()) continue;
        World::Guard(component, what, [&] { call(*listener); });
    }
}

std::uint64_t NumberOf(const btCollisionObject& object) {
    const void* const user = object.getUserPointer();
    return btRigidBody::upcast(&object) ? static_cast<const BodyState*>(user)->number
                                        : static_cast<const ColliderShape*>(user)->number;
}

} // namespace

Contacts::Side Contacts::SideOf(const btCollisionObject& object, int child) {
    if (btRigidBody::upcast(&object)) {
        const auto& state = *static_cast<const BodyState*>(object.getUserPointer());
        const bool known = child >= 0 && child < static_cast<int>(state.parts.size());
        return {false, &state.parts[known ? static_cast<std::size_t>(child) : 0]->owner, &state.owner};
    }
    Collider& collider = static_cast<const ColliderShape*>(object.getUserPointer())->owner;
    return {collider.IsTrigger(), &collider, collider.GetBody()};
}

void Contacts::Compare(btDispatcher& found) {
    for (auto& [key, pair] : pairs)
        pair.found = false;
    for (int i = 0; i < found.getNumManifolds(); ++i) {
        const btPersistentManifold& manifold = *found.getManifoldByIndexInternal(i);
        if (manifold.getNumContacts() == 0) continue;
        const std::uint64_t first = NumberOf(*manifold.getBody0()), second = NumberOf(*manifold.getBody1());
        const bool turned = second < first;
        Pair& pair = pairs[std::minmax(first, second)];
        if (!pair.found && !pair.told) { // one pair can have several manifolds, one for each part
            pair.sides[turned] = SideOf(*manifold.getBody0(), manifold.getContactPoint(0).m_index0);
            pair.sides[!turned] = SideOf(*manifold.getBody1(), manifold.getContactPoint(0).m_index1);
        }
        pair.found = true;
        for (int j = 0; j < manifold.getNumContacts() && !pair.told; ++j) {
            const btManifoldPoint& point = manifold.getContactPoint(j);
            const Vector3 normal = FromBullet(point.m_normalWorldOnB);
            pair.points.push_back({FromBullet(point.getPositionWorldOnB()), turned ? -normal : normal});
        }
    }
    for (auto entry = pairs.begin(); entry != pairs.end();) {
        if (entry->second.found) {
            ++entry;
            continue;
        }
        if (entry->second.told) ended.push_back(std::move(entry->second));
        entry = pairs.erase(entry);
    }
}

void Contacts::Tell() {
    for (const Pair& pair : std::exchange(ended, {}))
        Tell(pair, false);
    std::vector<std::pair<std::uint64_t, std::uint64_t>> begun;
    for (const auto& [key, pair] : pairs)
        if (!pair.told) begun.push_back(key);
    for (const auto& key : begun) { // a listener may end other pairs
        const auto entry = pairs.find(key);
        if (entry == pairs.end() || entry->second.told) continue;
        entry->second.told = true;
        Tell(Pair(entry->second), true);
    }
}

void Contacts::End(std::uint64_t number) {
    std::vector<Pair> gone;
    for (auto entry = pairs.begin(); entry != pairs.end();) {
        if (entry->first.first != number && entry->first.second != number) {
            ++entry;
            continue;
        }
        if (entry->second.told) gone.push_back(std::move(entry->second));
        entry = pairs.erase(entry);
    }
    for (const Pair& pair : gone)
        Tell(pair, false);
}

void Contacts::Tell(const Pair& pair, bool begins) {
    if (pair.sides[0].trigger || pair.sides[1].trigger) {
        TellTrigger(pair.sides[0], pair.sides[1], begins);
        TellTrigger(pair.sides[1], pair.sides[0], begins);
    } else {
        TellContact(pair, 0, begins);
        TellContact(pair, 1, begins);
    }
}

void Contacts::TellTrigger(const Side& to, const Side& other, bool begins) {
    const auto call = [&](TriggerListener& listener) {
        begins ? listener.OnTriggerEnter(other.collider) : listener.OnTriggerExit(other.collider);
    };
    const char* const what = begins ? "OnTriggerEnter" : "OnTriggerExit";
    const Ref<Object> object = to.collider ? to.collider->GetObject() : nullptr;
    const Ref<Object> bodyObject = to.body ? to.body->GetObject() : nullptr;
    TellAll<TriggerListener>(object, what, begins, call);
    if (bodyObject != object) TellAll<TriggerListener>(bodyObject, what, begins, call);
}

void Contacts::TellContact(const Pair& pair, int side, bool begins) {
    const Side& to = pair.sides[side];
    const Side& other = pair.sides[1 - side];
    if (!to.body) return;
    Contact contact{other.collider, other.body, {}};
    if (begins) contact.points = pair.points;
    if (side == 1)
        for (ContactPoint& point : contact.points)
            point.normal = -point.normal;
    TellAll<ContactListener>(to.body->GetObject(), begins ? "OnContactBegin" : "OnContactEnd", begins,
                             [&](ContactListener& listener) {
                                 begins ? listener.OnContactBegin(contact) : listener.OnContactEnd(contact);
                             });
}

} // namespace Engine
