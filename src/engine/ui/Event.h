#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/core/Value.h"

namespace Engine {

class Component;

namespace Reflect {
struct Method;
}

// A method that a layout binds to an event, by its place in the registry.
struct EventCall {
    Ref<Component> target;
    const Reflect::Method* method = nullptr;
    std::vector<Value> arguments; // when empty, a method with a parameter gets the event's value
};

// Something that a widget tells its listeners, with one value or none. Handlers run in the order in which
// they were added; an exception that leaves one is logged there, and the next one runs.
class Event {
public:
    // Takes a function without arguments, or with one of the exact type that the event gives. A handler with
    // an owner is removed when the owner is destroyed. Returns the number for Remove.
    template <class F>
    int Add(F handler) {
        return Insert(nullptr, false, Unboxed(std::function(std::move(handler))));
    }
    template <class F>
    int Add(Ref<Component> owner, F handler) {
        return Insert(std::move(owner), true, Unboxed(std::function(std::move(handler))));
    }
    void Remove(int number);
    void RemoveOwner(const Component& owner);
    void Clear(); // keeps the calls that the layout has bound
    bool IsEmpty() const;

    void Bind(EventCall call);
    std::vector<EventCall> Calls() const;

    void Raise(const Component& source, const Value& value = {});

private:
    using Handler = std::function<void(const Value&)>;
    struct Entry {
        int number;
        bool owned;
        Ref<Component> owner;
        Handler handler;
        std::shared_ptr<const EventCall> call; // what the handler calls, if a layout has bound it
    };

    template <class R>
    static Handler Unboxed(std::function<R()> f) {
        return [f = std::move(f)](const Value&) { f(); };
    }
    template <class R, class A>
    static Handler Unboxed(std::function<R(A)> f) {
        if constexpr (std::is_same_v<std::decay_t<A>, Value>)
            return [f = std::move(f)](const Value& value) { f(value); };
        else
            return [f = std::move(f)](const Value& value) { f(value.As<std::decay_t<A>>()); };
    }
    int Insert(Ref<Component> owner, bool owned, Handler handler);
    void Sweep();

    std::vector<Entry> entries; // removed ones have no handler, and are erased once no Raise runs
    int nextNumber = 0;
    int raising = 0;
};

} // namespace Engine
