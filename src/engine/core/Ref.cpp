#include "engine/core/Ref.h"

#include <mutex>
#include <unordered_set>

#include "engine/core/Text.h"

namespace Engine {

namespace {

// Slots whose target is gone while somebody still holds them.
struct Orphans {
    std::mutex lock;
    std::unordered_set<RefSlot*> slots;
};

// The set is never destroyed: Refs in static fields let go after main has ended.
Orphans& AllOrphans() {
    static Orphans* orphans = new Orphans;
    return *orphans;
}

} // namespace

NoneError::NoneError(const std::type_info& type)
    : std::runtime_error("read through none where a " + TypeName(type) + " was expected") {}

void ThrowNone(const std::type_info& type) { throw NoneError(type); }

void RefSlot::Drop() noexcept {
    if (holders.fetch_sub(1, std::memory_order_acq_rel) != 1) return;
    // The target holds its slot too, so by now it is gone.
    Orphans& orphans = AllOrphans();
    {
        std::lock_guard guard(orphans.lock);
        orphans.slots.erase(this);
    }
    delete this;
}

Tracked::~Tracked() {
    MarkDestroyed();
    if (!slot) return;
    if (slot->holders.load(std::memory_order_acquire) > 1) {
        Orphans& orphans = AllOrphans();
        std::lock_guard guard(orphans.lock);
        orphans.slots.insert(slot);
    }
    slot->Drop();
}

RefSlot* Tracked::Slot() const {
    if (!slot) {
        slot = new RefSlot;
        slot->Take();
        slot->alive = !destroyed;
    }
    return slot;
}

void Tracked::MarkDestroyed() noexcept {
    if (destroyed) return;
    destroyed = true;
    if (!slot) return;
    slot->type = &typeid(*this);
    slot->alive.store(false, std::memory_order_relaxed);
}

std::vector<Tracked::Leftover> Tracked::Leftovers() {
    Orphans& orphans = AllOrphans();
    std::lock_guard guard(orphans.lock);
    std::vector<Leftover> found;
    for (const RefSlot* slot : orphans.slots) {
        if (const int holders = slot->holders.load()) found.push_back({slot->type, holders});
    }
    return found;
}

} // namespace Engine
