#pragma once

#include <concepts>
#include <cstddef>
#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <typeinfo>
#include <utility>

namespace Engine {

// Thrown when a Ptr or a Ref is read while it is none.
class NoneError : public std::runtime_error {
public:
    explicit NoneError(const std::type_info& type);
};

[[noreturn]] void ThrowNone(const std::type_info& type);

// A record that several places share and change in place. Can be none; comparing two of them compares
// identity.
template <class T>
class Ptr {
public:
    using element_type = T;

    Ptr() = default;
    Ptr(std::nullptr_t) {}
    explicit Ptr(std::shared_ptr<T> record) : record(std::move(record)) {}

    template <class U>
        requires std::convertible_to<U*, T*>
    Ptr(const Ptr<U>& other) : record(other.Shared()) {}

    // A part of a record: keeps the whole record alive.
    template <class Whole>
    Ptr(const Ptr<Whole>& whole, T* part) : record(whole.Shared(), part) {}

    T* operator->() const { return Checked(); }
    T& operator*() const { return *Checked(); }
    T* Get() const noexcept { return record.get(); }
    explicit operator bool() const noexcept { return record != nullptr; }

    const std::shared_ptr<T>& Shared() const noexcept { return record; }

    // None when the record is of another class.
    template <class U>
    Ptr<U> As() const {
        return Ptr<U>(std::dynamic_pointer_cast<U>(record));
    }

    friend bool operator==(const Ptr& a, const Ptr& b) noexcept { return a.record == b.record; }
    friend bool operator==(const Ptr& a, std::nullptr_t) noexcept { return a.record == nullptr; }

private:
    T* Checked() const {
        if (!record) [[unlikely]]
            ThrowNone(typeid(T));
        return record.get();
    }

    std::shared_ptr<T> record;
};

template <class T, class... Args>
Ptr<T> MakePtr(Args&&... args) {
    return Ptr<T>(std::make_shared<T>(std::forward<Args>(args)...));
}

} // namespace Engine

template <class T>
struct std::hash<Engine::Ptr<T>> {
    std::size_t operator()(const Engine::Ptr<T>& p) const noexcept { return std::hash<T*>()(p.Get()); }
};

using Engine::MakePtr;
using Engine::NoneError;
using Engine::Ptr;
