#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/core/Value.h"

class VLBehaviour;

// A method that a client can call on the other clients' copies of an object, by its number. A class lists its
// own in VLBehaviour::RemoteCalls:
//
//     std::span<const RemoteCall> TankRadarController::RemoteCalls() const {
//         static constexpr RemoteCall calls[] = {Remote<&TankRadarController::SyncCanSee>(67, "SyncCanSee")};
//         return calls;
//     }
struct RemoteCall {
    std::uint8_t id;
    std::string_view name;
    // False, and nothing called, when the arguments aren't exactly the method's.
    bool (*run)(VLBehaviour& component, std::span<const Value> arguments);
    std::vector<const std::type_info*> (*parameters)();
};

template <auto Method>
struct RemoteMethod;

template <class T, class... Parameters, void (T::*Method)(Parameters...)>
struct RemoteMethod<Method> {
    static bool Run(VLBehaviour& component, std::span<const Value> arguments) {
        return Run(static_cast<T&>(component), arguments, std::index_sequence_for<Parameters...>());
    }
    static std::vector<const std::type_info*> Types() {
        return {&typeid(std::remove_cvref_t<Parameters>)...};
    }

private:
    template <std::size_t... I>
    static bool Run(T& component, std::span<const Value> arguments, std::index_sequence<I...>) {
        if (arguments.size() != sizeof...(I)) return false;
        if (!(arguments[I].template Is<std::remove_cvref_t<Parameters>>() && ...)) return false;
        (component.*Method)(*arguments[I].template Find<std::remove_cvref_t<Parameters>>()...);
        return true;
    }
};

template <auto Method>
constexpr RemoteCall Remote(std::uint8_t id, std::string_view name) {
    return {id, name, &RemoteMethod<Method>::Run, &RemoteMethod<Method>::Types};
}
