/*
 * Keeps one stage's components sorted while they come and go. Add only queues them, Merge sorts
 * the queue into the list before a run, and Purge drops those that are no longer due. The stage's
 * bit in listed keeps a component from being entered twice.
 */
#include "engine/scene/HookList.h"

#include <algorithm>

namespace Engine {

bool HookList::IsDue(const Component& component) const {
    return component.running && !component.IsDestroyed() && (component.hooks & Component::HookBit(kind));
}

void HookList::Add(Component& component, int order, std::uint64_t number) {
    if (component.listed & Component::HookBit(kind)) return;
    component.listed |= Component::HookBit(kind);
    incoming.push_back({&component, order, number});
}

void HookList::Merge() {
    if (incoming.empty()) return;
    std::ranges::sort(incoming, std::less<>());
    const auto middle = entries.insert(entries.end(), incoming.begin(), incoming.end());
    std::inplace_merge(entries.begin(), middle, entries.end());
    incoming.clear();
}

void HookList::Purge() {
    const auto leaves = [this](const Entry& entry) {
        if (IsDue(*entry.component)) return false;
        // Lets Add take the component again when it next runs.
        entry.component->listed &= ~Component::HookBit(kind);
        return true;
    };
    std::erase_if(entries, leaves);
    std::erase_if(incoming, leaves);
}

} // namespace Engine
