/*
 * Keeps named calls in a plain list and runs those that are due. Cancelling only clears a call's
 * owner, which marks the entry as gone; the entry itself leaves at the end of Run. While Run is at
 * work, new calls gather in a second list, so its pointer into the first one and the action it is
 * running stay valid.
 */
#include "engine/scene/Calls.h"

#include <algorithm>
#include <iterator>
#include <tuple>

#include "engine/scene/Component.h"
#include "engine/scene/HookTimes.h"
#include "engine/scene/World.h"

namespace Engine {

namespace {

template <class Lists, class Match>
void Drop(Lists&& lists, Match match) {
    for (auto* list : lists)
        for (Calls::Call& call : *list)
            if (call.owner && match(call)) call.owner = nullptr;
}

} // namespace

void Calls::Add(Call call) {
    // Breaks ties in Run: of two calls due at the same time, the one added first goes first.
    call.number = nextNumber++;
    (running ? incoming : calls).push_back(std::move(call));
}

void Calls::Cancel(const Component& owner, std::string_view name) {
    Drop(std::initializer_list{&calls, &incoming},
         [&](const Call& call) { return call.owner == &owner && call.name == name; });
}

void Calls::CancelAll(const Component& owner) {
    Drop(std::initializer_list{&calls, &incoming}, [&](const Call& call) { return call.owner == &owner; });
}

bool Calls::IsPending(const Component& owner, std::string_view name) const {
    const auto matches = [&](const Call& call) { return call.owner == &owner && call.name == name; };
    return std::ranges::any_of(calls, matches) || std::ranges::any_of(incoming, matches);
}

void Calls::Run(double now) {
    running = true;
    // A call set to End is dropped here if its owner isn't running now, even when it isn't due
    // yet.
    for (Call& call : calls) {
        if (!call.owner || call.owner->IsRunning()) continue;
        if (call.inactive == WhenInactive::End) call.owner = nullptr;
    }
    while (true) {
        // The search starts afresh after each action, which may have cancelled calls or changed
        // who is running.
        Call* next = nullptr;
        for (Call& call : calls) {
            if (!call.owner || call.due > now) continue;
            if (call.inactive == WhenInactive::Rest && !call.owner->IsRunning()) continue;
            if (!next || std::tie(call.due, call.number) < std::tie(next->due, next->number)) next = &call;
        }
        if (!next) break;
        const Component& owner = *next->owner;
        // The action may cancel its own call; a call that runs once is no longer pending inside its action.
        if (next->period > 0) {
            // Counts on from the due time, not from now, so no turn is lost: due at 1 with a
            // period of 0.5, a Run at 2.1 calls it for 1, 1.5 and 2 and leaves it due at 2.5.
            next->due += next->period;
            HookTimes::OfCall(next->name, [&] { World::Guard(owner, next->name.c_str(), next->action); });
        } else {
            next->owner = nullptr;
            const std::function<void()> action = std::move(next->action);
            HookTimes::OfCall(next->name, [&] { World::Guard(owner, next->name.c_str(), action); });
        }
    }
    running = false;
    std::erase_if(calls, [](const Call& call) { return !call.owner; });
    std::ranges::move(incoming, std::back_inserter(calls));
    incoming.clear();
    // Drops what was cancelled while it waited in incoming.
    std::erase_if(calls, [](const Call& call) { return !call.owner; });
}

} // namespace Engine
