/*
 * Turns Bullet's contact manifolds into begin, stay and end calls for listeners. Compare marks
 * which pairs touch now and sets aside those that have parted; Tell then reports the ends,
 * followed by begins and stays. End cuts in at once when a body or collider is switched off. Pairs
 * are filed under their two numbers, the smaller first; sides[0] belongs to the smaller, and
 * stored normals point towards it. Listeners may change the pairs while they are being told, so
 * the calls work on copies or on pairs already taken out.
 */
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
        // A listener called earlier in this loop may have destroyed this one.
        if (!listener) continue;
        const auto& component = dynamic_cast<const Component&>(*listener);
        // Here "begins" covers stays of contacts as well; an end still gets through, so that
        // whoever heard a begin can tidy up.
        if (begins && !component.IsRunning()) continue;
        World::Guard(component, what, [&] { call(*listener); });
    }
}

std::uint64_t NumberOf(const btCollisionObject& object) {
    const void* const user = object.getUserPointer();
    // The user pointer is a BodyState for rigid bodies and a ColliderShape for the rest, so the
    // kind must be known before the cast.
    return btRigidBody::upcast(&object) ? static_cast<const BodyState*>(user)->number
                                        : static_cast<const ColliderShape*>(user)->number;
}

} // namespace

Contacts::Side Contacts::SideOf(const btCollisionObject& object, int child) {
    if (btRigidBody::upcast(&object)) {
        const auto& state = *static_cast<const BodyState*>(object.getUserPointer());
        // The index is that of a child in the compound, which has the order of parts. One out of
        // range, such as -1, falls back to the first part.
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
        // Bullet also keeps manifolds for shapes that are near each other without touching.
        if (manifold.getNumContacts() == 0) continue;
        const std::uint64_t first = NumberOf(*manifold.getBody0()), second = NumberOf(*manifold.getBody1());
        // If the numbers are 7 and 3, the key is (3, 7) and "turned" is true: the first Bullet
        // body goes to sides[1], the second to sides[0].
        const bool turned = second < first;
        Pair& pair = pairs[std::minmax(first, second)];
        // A pair that has been told keeps its sides, so that its end names the same colliders as
        // its begin, even if other parts touch by then.
        if (!pair.found && !pair.told) { // one pair can have several manifolds, one for each part
            pair.sides[turned] = SideOf(*manifold.getBody0(), manifold.getContactPoint(0).m_index0);
            pair.sides[!turned] = SideOf(*manifold.getBody1(), manifold.getContactPoint(0).m_index1);
        }
        // The first manifold of this step clears the points of the last one; further manifolds add
        // theirs.
        if (!pair.found && pair.told) pair.points.clear();
        pair.found = true;
        if (pair.IsTrigger()) continue; // nobody asks where a trigger is touched
        for (int j = 0; j < manifold.getNumContacts(); ++j) {
            const btManifoldPoint& point = manifold.getContactPoint(j);
            const Vector3 normal = FromBullet(point.m_normalWorldOnB);
            // Bullet's normal points towards its first body, which is sides[1] when turned, so it
            // is flipped to point towards sides[0].
            pair.points.push_back({FromBullet(point.getPositionWorldOnB()), turned ? -normal : normal});
        }
    }
    for (auto entry = pairs.begin(); entry != pairs.end();) {
        if (entry->second.found) {
            ++entry;
            continue;
        }
        // A pair nobody was told of vanishes without an end.
        if (entry->second.told) ended.push_back(std::move(entry->second));
        entry = pairs.erase(entry);
    }
}

void Contacts::Tell() {
    // The list is emptied before any listener runs, so nothing that one does can disturb this
    // loop.
    for (const Pair& pair : std::exchange(ended, {}))
        Tell(pair, Moment::End);
    std::vector<std::pair<std::uint64_t, std::uint64_t>> present;
    present.reserve(pairs.size());
    // Triggers have no stay, so those already told are left out.
    for (const auto& [key, pair] : pairs)
        if (!pair.told || !pair.IsTrigger()) present.push_back(key);
    for (const auto& key : present) { // a listener may end other pairs
        const auto entry = pairs.find(key);
        if (entry == pairs.end()) continue;
        // Marked before the call: if a listener switches off a side during its begin, End finds
        // the pair told and reports its end.
        const bool isKnown = std::exchange(entry->second.told, true);
        // A copy, as the listener may cause the entry to be erased.
        Tell(Pair(entry->second), isKnown ? Moment::Stay : Moment::Begin);
    }
}

void Contacts::End(std::uint64_t number) {
    // Gathered first and told after the walk, because a listener may switch off something else and
    // so come back into End.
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
        Tell(pair, Moment::End);
}

void Contacts::Tell(const Pair& pair, Moment moment) {
    if (pair.IsTrigger()) {
        TellTrigger(pair.sides[0], pair.sides[1], moment == Moment::Begin);
        TellTrigger(pair.sides[1], pair.sides[0], moment == Moment::Begin);
    } else {
        TellContact(pair, 0, moment);
        TellContact(pair, 1, moment);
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
    // A collider on the body's own object would otherwise be told twice.
    if (bodyObject != object) TellAll<TriggerListener>(bodyObject, what, begins, call);
}

void Contacts::TellContact(const Pair& pair, int side, Moment moment) {
    const Side& to = pair.sides[side];
    const Side& other = pair.sides[1 - side];
    // Scenery has no body and so nobody to tell.
    if (!to.body) return;
    Contact contact{other.collider, other.body, {}};
    if (moment != Moment::End) contact.points = pair.points;
    // The points are this call's own copy, so turning the normals leaves those of side 0 alone.
    if (side == 1)
        for (ContactPoint& point : contact.points)
            point.normal = -point.normal;
    struct {
        const char* name;
        void (ContactListener::*call)(const Contact&);
    } constexpr hooks[] = {{"OnContactBegin", &ContactListener::OnContactBegin},
                           {"OnContactStay", &ContactListener::OnContactStay},
                           {"OnContactEnd", &ContactListener::OnContactEnd}};
    // The table must keep the order of Moment, whose value is the index.
    const auto& hook = hooks[static_cast<int>(moment)];
    TellAll<ContactListener>(to.body->GetObject(), hook.name, moment != Moment::End,
                             [&](ContactListener& listener) { (listener.*hook.call)(contact); });
}

} // namespace Engine
