/*
 * Keeps handlers in a list that may change while they run. Removal only empties an entry's
 * handler, and Sweep erases such entries once no Raise is under way, because Raise walks the list
 * by index. Bind wraps a reflected method in an owned handler and stores the call beside it, which
 * lets Calls list it and Clear spare it.
 */
#include "engine/ui/Event.h"

#include "engine/core/EngineLog.h"
#include "engine/core/Text.h"
#include "engine/reflect/Registry.h"
#include "engine/scene/Object.h"

namespace Engine {

namespace {

void ReportError(const Component& source, const char* what) {
    const Ref<Object> object = source.GetObject();
    EngineLog::Error("Widget event of {0} ({1}): {2}", object ? object->Path() : "a destroyed object",
                     TypeName(typeid(source)), what);
}

} // namespace

int Event::Insert(Ref<Component> owner, bool owned, Handler handler) {
    entries.push_back({++nextNumber, owned, std::move(owner), std::move(handler), nullptr});
    return nextNumber;
}

void Event::Bind(EventCall call) {
    const auto shared = std::make_shared<const EventCall>(std::move(call));
    Insert(shared->target, true, [shared](const Value& value) {
        const EventCall& c = *shared;
        const Reflect::Instance target = Reflect::Instance::Of(c.target);
        // Without stored arguments, a method that has parameters gets the event's value as its
        // single argument.
        if (c.arguments.empty() && !c.method->parameters.empty())
            Reflect::CallMethod(target, *c.method, {&value, 1});
        else
            Reflect::CallMethod(target, *c.method, c.arguments);
    });
    // Marks the entry that Insert has just appended.
    entries.back().call = shared;
}

std::vector<EventCall> Event::Calls() const {
    std::vector<EventCall> calls;
    for (const Entry& entry : entries)
        if (entry.call && entry.handler && entry.owner) calls.push_back(*entry.call);
    return calls;
}

void Event::Remove(int number) {
    for (Entry& entry : entries)
        if (entry.number == number) entry.handler = nullptr;
    Sweep();
}

void Event::RemoveOwner(const Component& owner) {
    for (Entry& entry : entries)
        if (entry.owner.Get() == &owner) entry.handler = nullptr;
    Sweep();
}

void Event::Clear() {
    for (Entry& entry : entries)
        if (!entry.call) entry.handler = nullptr;
    Sweep();
}

bool Event::IsEmpty() const {
    // The owned flag tells a handler added without an owner, which counts, from one whose owner is
    // gone, which doesn't.
    return std::ranges::none_of(entries, [](const Entry& e) { return e.handler && (!e.owned || e.owner); });
}

// A handler may destroy the source, which stays in memory to the end of the frame.
void Event::Raise(const Component& source, const Value& value) {
    if (entries.empty()) return;
    // A count, not a flag, since a handler may raise the same event again: the inner call goes
    // from 2 back to 1, and its Sweep leaves the outer loop's indexes valid.
    ++raising;
    const std::size_t count = entries.size(); // handlers added meanwhile wait for the next event
    for (std::size_t i = 0; i < count; ++i) {
        if (!entries[i].handler || (entries[i].owned && !entries[i].owner)) continue;
        const Handler handler = entries[i].handler; // a copy, as it may add others and so move the list
        // An exception that got out of the loop would skip the decrement below, and Sweep would
        // erase nothing from then on.
        try {
            handler(value);
        } catch (const std::exception& error) {
            ReportError(source, error.what());
        } catch (...) {
            ReportError(source, "an error of unknown kind");
        }
    }
    --raising;
    Sweep();
}

void Event::Sweep() {
    if (raising > 0) return;
    std::erase_if(entries,
                  [](const Entry& entry) { return !entry.handler || (entry.owned && !entry.owner); });
}

} // namespace Engine
