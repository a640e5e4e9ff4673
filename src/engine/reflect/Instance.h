#pragma once

#include <memory>
#include <type_traits>
#include <typeinfo>
#include <utility>

#include "engine/core/Ptr.h"
#include "engine/core/Ref.h"

namespace Engine::Reflect {

struct Class;

// An object together with its class, for code that learns the class only at run time. Empty is none.
class Instance {
public:
    Instance() = default;
    Instance(const Class& type, void* address, std::shared_ptr<void> owner = nullptr)
        : type(&type),
          address(address),
          owner(std::move(owner)) {}

    // The object at "address" is of class "known" or of one derived from it.
    static Instance Of(const Class& known, void* address, std::shared_ptr<void> owner = nullptr);
    // Knows the object's real class, also when T is only a base of it. Throws ReflectError when neither that
    // class nor T is in the registry.
    template <class T>
    static Instance Of(T* object) {
        return Of(object, nullptr);
    }
    template <class T>
    static Instance Of(const Ptr<T>& record) {
        return Of(record.Get(), record.Shared());
    }
    template <class T>
    static Instance Of(const Ref<T>& target) {
        return Of(target.Get(), nullptr);
    }

    explicit operator bool() const noexcept { return address != nullptr; }

    // None only for an empty instance.
    const Class* Type() const noexcept { return type; }
    void* Address() const noexcept { return address; }
    // Set for records that are shared; none for what a scene or somebody else owns.
    const std::shared_ptr<void>& Owner() const noexcept { return owner; }

    // The object as this base class, or none when it isn't one.
    void* As(const Class& base) const;
    template <class T>
    T* As() const {
        return static_cast<T*>(As(typeid(T)));
    }

private:
    template <class T>
    static Instance Of(T* object, std::shared_ptr<void> owner) {
        if (!object) return {};
        if constexpr (std::is_polymorphic_v<T>)
            return Find(typeid(*object), dynamic_cast<void*>(object), typeid(T), object, std::move(owner));
        else
            return Find(typeid(T), object, typeid(T), object, std::move(owner));
    }
    static Instance Find(const std::type_info& real, void* whole, const std::type_info& known, void* part,
                         std::shared_ptr<void> owner);
    void* As(const std::type_info& base) const;

    const Class* type = nullptr;
    void* address = nullptr;
    std::shared_ptr<void> owner;
};

} // namespace Engine::Reflect
