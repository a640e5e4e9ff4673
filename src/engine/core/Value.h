#pragma once

#include <any>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <utility>

namespace Engine {

[[noreturn]] void ThrowWrongValue(const std::type_info& wanted, const std::type_info& held);

// A box that keeps the exact type it was given: an int32_t is read back as an int32_t and as nothing else.
// Text literals are kept as std::string. An empty box is none.
class Value {
public:
    Value() = default;
    Value(std::nullptr_t) {}
    Value(const char* text) : box(std::string(text)) {}
    Value(std::string_view text) : box(std::string(text)) {}
    template <class T>
        requires(!std::is_same_v<std::remove_cvref_t<T>, Value> &&
                 !std::is_same_v<std::decay_t<T>, std::any> && std::is_copy_constructible_v<std::decay_t<T>>)
    Value(T&& content) : box(std::forward<T>(content)) {}

    bool IsNone() const noexcept { return !box.has_value(); }
    explicit operator bool() const noexcept { return box.has_value(); }
    const std::type_info& Type() const noexcept { return box.type(); }

    template <class T>
    bool Is() const noexcept {
        return box.type() == typeid(T);
    }
    // None when the box holds another type.
    template <class T>
    T* Find() noexcept {
        return std::any_cast<T>(&box);
    }
    template <class T>
    const T* Find() const noexcept {
        return std::any_cast<T>(&box);
    }
    // Throws std::invalid_argument, naming both types, when the box holds another type.
    template <class T>
    const T& As() const {
        if (const T* content = Find<T>()) return *content;
        ThrowWrongValue(typeid(T), box.type());
    }
    template <class T>
    T Or(T otherwise) const {
        const T* content = Find<T>();
        return content ? *content : otherwise;
    }

private:
    std::any box;
};

} // namespace Engine

using Engine::Value;
