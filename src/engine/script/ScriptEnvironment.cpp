/*
 * Owns one Lua state, runs texts in it and carries errors between Lua and C++. The address of the
 * ScriptState lies in Lua's extra space, where ScriptState::Of finds it from a lua_State*.
 * KeepFailure notes an exception on its way into Lua; when lua_pcall fails, Call has ThrowFailure
 * rethrow that exception or throw a ScriptError with the trace that Trace left.
 */
#include "engine/script/ScriptEnvironment.h"

#include "engine/core/EngineLog.h"
#include "engine/reflect/Patches.h"
#include "engine/script/Handle.h"
#include "engine/script/Library.h"
#include "engine/script/Members.h"
#include "engine/script/State.h"
#include "engine/script/Values.h"

namespace Engine {

namespace Script {

namespace {

int Trace(lua_State* L) {
    luaL_traceback(L, L, nullptr, 1);
    ScriptState::Of(L).trace = lua_tostring(L, -1);
    // Drops the traceback again, so that the error value itself stays the handler's result.
    lua_settop(L, 1);
    return 1;
}

[[noreturn]] void ThrowFailure(lua_State* L, int top) {
    ScriptState& state = ScriptState::Of(L);
    std::string text = "an error without a text";
    std::size_t size;
    if (const char* const letters = lua_tolstring(L, -1, &size)) text.assign(letters, size);
    lua_settop(L, top);
    const std::exception_ptr failure = std::exchange(state.failure, nullptr);
    // A script may have caught the kept exception and failed later for another reason. Only an
    // equal text shows that this is still the same failure.
    if (failure && text == state.failureText) {
        EngineLog::Error("Script: {0}", text); // with its line, which the exception doesn't know
        std::rethrow_exception(failure);
    }
    throw ScriptError(text, state.trace);
}

} // namespace

void KeepFailure(lua_State* L, const std::exception& error) {
    ScriptState& state = ScriptState::Of(L);
    state.failure = std::current_exception();
    luaL_where(L, 1);
    lua_pushstring(L, error.what());
    lua_concat(L, 2);
    state.failureText = lua_tostring(L, -1);
}

void Call(lua_State* L, int arguments, int results) {
    const int function = lua_gettop(L) - arguments;
    lua_pushcfunction(L, &Trace);
    lua_insert(L, function);
    // With 5 values on the stack and 2 arguments, the function is at 3. Trace takes that place,
    // and a failure cuts the stack back to 2.
    if (lua_pcall(L, arguments, results, function) != LUA_OK) ThrowFailure(L, function - 1);
    lua_remove(L, function);
}

} // namespace Script

ScriptEnvironment::ScriptEnvironment() : state(std::make_shared<ScriptState>()) {
    lua_State* const L = luaL_newstate();
    if (!L) throw std::bad_alloc();
    state->lua = L;
    *static_cast<ScriptState**>(lua_getextraspace(L)) = state.get();
    // An error where no script runs, such as missing memory, must not end the program.
    lua_atpanic(L, [](lua_State* lua) -> int {
        throw ScriptError(lua_tostring(lua, -1) ? lua_tostring(lua, -1) : "an error without a text", {});
    });
    Script::OpenLibrary(L);
}

ScriptEnvironment::~ScriptEnvironment() {
    for (const auto& [type, method] : state->patched)
        Reflect::Patches::Install(*type, *method, nullptr);
    // The exchange happens before the call, so finalizers that run inside lua_close already find
    // "lua" none.
    lua_close(std::exchange(state->lua, nullptr));
}

Value ScriptEnvironment::Run(std::string_view code, const std::string& chunkName) {
    lua_State* const L = state->lua;
    const int top = lua_gettop(L);
    state->failureText.clear();
    state->trace.clear();
    try {
        if (luaL_loadbufferx(L, code.data(), code.size(), ("=" + chunkName).c_str(), "t") != LUA_OK)
            Script::ThrowFailure(L, top);
        Script::Call(L, 0, 1);
        // ReadBox would throw for a function or a table, so a chunk that returns one gives an
        // empty Value.
        const Value result = lua_isfunction(L, -1) || lua_istable(L, -1) ? Value() : Script::ReadBox(L, -1);
        lua_settop(L, top);
        return result;
    } catch (const ScriptError&) {
        throw;
    } catch (const std::exception& error) {
        throw ScriptError(state->failureText.empty() ? error.what() : state->failureText, state->trace);
    }
}

} // namespace Engine
