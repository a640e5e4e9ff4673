#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/Component.h"

namespace Engine {

// The components that one stage of the frame calls, in their set order and then in the order of their start.
// Sleeping ones aren't in it.
class HookList {
public:
    explicit HookList(Component::HookKind kind) : kind(kind) {}

    void Add(Component& component, int order, std::uint64_t number);
    // To be called before memory of components is freed.
    void Purge();

    template <class Call>
    void Run(Call call) {
        Merge();
        for (const Entry& entry : entries) // nothing is added to it meanwhile
            if (IsDue(*entry.component)) call(*entry.component);
        Purge();
    }

private:
    struct Entry {
        Component* component;
        int order;
        std::uint64_t number;
        bool operator<(const Entry& other) const {
            return order != other.order ? order < other.order : number < other.number;
        }
    };
    bool IsDue(const Component& component) const;
    void Merge();

    Component::HookKind kind;
    std::vector<Entry> entries;
    std::vector<Entry> incoming;
};

} // namespace Engine
