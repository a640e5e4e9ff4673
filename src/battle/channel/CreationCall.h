#pragma once

#include <cstdint>
#include <span>
#include <string_view>
#include <type_traits>
#include <utility>

#include "engine/core/Ref.h"
#include "engine/core/Value.h"
#include "engine/scene/Object.h"

// A function that makes an object on every client of the channel, by its number: see VLManager::AddRCCs. Its
// first parameter is the template, a Ptr<Engine::Template>.
struct CreationCall {
    std::uint8_t id;
    // False, and nothing made, when the arguments aren't exactly the function's.
    bool (*run)(std::span<const Value> arguments, Engine::Ref<Engine::Object>& made);
};

template <auto Function>
struct CreationFunction;

template <class... Parameters, Engine::Ref<Engine::Object> (*Function)(Parameters...)>
struct CreationFunction<Function> {
    static bool Run(std::span<const Value> arguments, Engine::Ref<Engine::Object>& made) {
        return Run(arguments, made, std::index_sequence_for<Parameters...>());
    }

private:
    template <std::size_t... I>
    static bool Run(std::span<const Value> arguments, Engine::Ref<Engine::Object>& made,
                    std::index_sequence<I...>) {
        if (arguments.size() != sizeof...(I)) return false;
        if (!(arguments[I].template Is<std::remove_cvref_t<Parameters>>() && ...)) return false;
        made = Function(*arguments[I].template Find<std::remove_cvref_t<Parameters>>()...);
        return true;
    }
};

template <auto Function>
constexpr CreationCall Creation(std::uint8_t id) {
    return {id, &CreationFunction<Function>::Run};
}
