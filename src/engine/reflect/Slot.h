#pragma once

#include <type_traits>
#include <utility>

// What the build puts into methods that scripts can replace.
namespace Engine::Reflect {

class Patches;

// Where a method's replacement is found; empty until somebody replaces the method.
struct Slot {
    Patches* patches = nullptr;

    explicit operator bool() const noexcept { return __atomic_load_n(&patches, __ATOMIC_RELAXED) != nullptr; }
};

// Runs the replacement. None when the method's own body shall run; otherwise the address of the result, or
// anything for a method without one.
[[gnu::cold]] void* Enter(Slot& slot, const void* self, void* const* arguments);
// For methods that may not throw: an error is logged, and the method's own body runs.
[[gnu::cold]] void* EnterQuietly(Slot& slot, const void* self, void* const* arguments) noexcept;

template <class R>
R Take(void* result) {
    if constexpr (std::is_reference_v<R>)
        return static_cast<R>(*static_cast<std::remove_reference_t<R>*>(result));
    else if constexpr (!std::is_void_v<R>)
        return static_cast<R&&>(*static_cast<std::remove_cv_t<R>*>(result));
}

// std::uncaught_exceptions, without its header in every source.
int Exceptions() noexcept;

// Runs at the end of a constructor with several ends, unless it is left by an exception.
template <class Action>
class AtEnd {
public:
    explicit AtEnd(Action action) : action(std::move(action)) {}
    ~AtEnd() noexcept(false) {
        if (exceptions == Exceptions()) action();
    }
    AtEnd(const AtEnd&) = delete;
    AtEnd& operator=(const AtEnd&) = delete;

private:
    Action action;
    int exceptions = Exceptions();
};

// The last member of a class whose constructors nobody wrote: it runs their patch.
struct AtNew {
    AtNew(Slot& slot, void* self) {
        if (slot) [[unlikely]]
            Enter(slot, self, nullptr);
    }
};

} // namespace Engine::Reflect
