#pragma once

#include <lauxlib.h>

namespace Engine::Script {

// The global names of scripts: Lua's own but for those that reach files, processes or compiled code, and
// ours.
void OpenLibrary(lua_State* L);

} // namespace Engine::Script
