#pragma once

#include <lauxlib.h>
#include <nlohmann/json_fwd.hpp>

// JSON as Lua's own values, copied in both directions; null is nil. Both throw ReflectError for what is
// nested too deeply.
namespace Engine::Script {

void PushJson(lua_State* L, const nlohmann::ordered_json& json);
// A table whose keys are numbers from 1 on is an array, and so is an empty one. Any other is an object with
// its members in the order of their names.
nlohmann::ordered_json ReadJson(lua_State* L, int index);

} // namespace Engine::Script
