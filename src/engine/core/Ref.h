#pragma once

#include <atomic>
#include <concepts>
#include <cstddef>
#include <functional>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/core/Ptr.h"

namespace Engine {

class Tracked;

// Tells a Ref whether its target still lives. The slot stays until the target and all Refs to it are gone.
struct RefSlot {
    std::atomic<int> holders = 0;
    std::atomic<bool> alive = true;
    const std::type_info* type = nullptr; // of the destroyed target

    void Take() noexcept { holders.fetch_add(1, std::memory_order_relaxed); }
    void Drop() noexcept;
};

// Base of everything that lives in a scene: objects and components.
class Tracked {
public:
    Tracked() = default;
    Tracked(const Tracked&) = delete;
    Tracked& operator=(const Tracked&) = delete;
    virtual ~Tracked();

    bool IsDestroyed() const noexcept { return destroyed; }
    RefSlot* Slot() const;

    // Destroyed targets that somebody still refers to, as type and number of holders.
    struct Leftover {
        const std::type_info* type;
        int holders;
    };
    static std::vector<Leftover> Leftovers();

protected:
    // From here on every Ref to this reads as none. The target itself may live on to the end of the frame.
    void MarkDestroyed() noexcept;

private:
    mutable RefSlot* slot = nullptr;
    bool destroyed = false;
};

// A handle to a scene object or component that reads as none once its target is destroyed.
template <class T>
class Ref {
public:
    using element_type = T;

    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : target(target), slot(SlotOf(target)) {
        if (slot) slot->Take();
    }
    // For a target whose class is only declared: "whole" is the same object.
    Ref(T* target, const Tracked& whole) : target(target), slot(whole.Slot()) { slot->Take(); }
    Ref(const Ref& other) noexcept : target(other.target), slot(other.slot) {
        if (slot) slot->Take();
    }
    Ref(Ref&& other) noexcept
        : target(std::exchange(other.target, nullptr)),
          slot(std::exchange(other.slot, nullptr)) {}
    template <class U>
        requires std::convertible_to<U*, T*>
    Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}
    Ref& operator=(Ref other) noexcept {
        std::swap(target, other.target);
        std::swap(slot, other.slot);
        return *this;
    }
    ~Ref() {
        if (slot) slot->Drop();
    }

    T* Get() const noexcept { return slot && slot->alive.load(std::memory_order_relaxed) ? target : nullptr; }
    T* operator->() const { return Checked(); }
    T& operator*() const { return *Checked(); }
    explicit operator bool() const noexcept { return Get() != nullptr; }

    // None when the target is of another class.
    template <class U>
    Ref<U> As() const {
        return Ref<U>(dynamic_cast<U*>(Get()));
    }

    friend bool operator==(const Ref& a, const Ref& b) noexcept { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, std::nullptr_t) noexcept { return a.Get() == nullptr; }

private:
    // Interfaces don't derive from Tracked, the objects behind them do.
    static RefSlot* SlotOf(T* target) {
        if (!target) return nullptr;
        if constexpr (std::derived_from<T, Tracked>)
            return static_cast<const Tracked*>(target)->Slot();
        else
            return dynamic_cast<const Tracked&>(*target).Slot();
    }
    T* Checked() const {
        T* alive = Get();
        if (!alive) [[unlikely]]
            ThrowNone(typeid(T));
        return alive;
    }

    T* target = nullptr;
    RefSlot* slot = nullptr;
};

} // namespace Engine

template <class T>
struct std::hash<Engine::Ref<T>> {
    std::size_t operator()(const Engine::Ref<T>& r) const noexcept { return std::hash<T*>()(r.Get()); }
};
