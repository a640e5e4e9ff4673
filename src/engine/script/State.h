#pragma once

#include <cstdint>
#include <exception>
#include <memory>
#include <set>
#include <span>
#include <string>
#include <thread>
#include <utility>
#include <vector>

#include <lauxlib.h> // lua.hpp would ask for C names, which newer Debians don't have

#include "engine/core/Value.h"
#include "engine/reflect/Class.h"
#include "engine/script/ScriptEnvironment.h"

namespace Engine {

// What belongs to one Lua environment. Functions that outlive it find "lua" none.
struct ScriptState : std::enable_shared_from_this<ScriptState> {
    lua_State* lua = nullptr;
    const std::thread::id thread = std::this_thread::get_id();

    // Calls of C++ into Lua that haven't come back. What a call has lent to the script is gone after it.
    struct OpenCall {
        std::uint64_t number;
        std::span<const Reflect::Parameter> parameters;
        void* const* arguments;
        Value result; // the last box that a method has returned in this call
    };
    std::vector<OpenCall> openCalls;
    std::uint64_t lastCall = 0;

    std::set<std::pair<const Reflect::Class*, const Reflect::Method*>> patched;

    // The last C++ exception that went into Lua as a text, so that it leaves Lua as what it was.
    std::exception_ptr failure;
    std::string failureText;
    std::string trace;

    static ScriptState& Of(lua_State* L) { return **static_cast<ScriptState**>(lua_getextraspace(L)); }
};

namespace Script {

// Lua is built as C++ here: its errors are exceptions that run destructors. Ours must become such errors, or
// scripts would see them without their texts.
void KeepFailure(lua_State* L, const std::exception& error);
template <int (*Body)(lua_State*)>
int Guarded(lua_State* L) {
    try {
        return Body(L);
    } catch (const std::exception& error) {
        KeepFailure(L, error);
    }
    return lua_error(L);
}

// Calls the function below its arguments. Throws what C++ threw inside, or ScriptError.
void Call(lua_State* L, int arguments, int results);

} // namespace Script
} // namespace Engine
