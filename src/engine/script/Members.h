#pragma once

#include <string_view>
#include <vector>

#include <lua.hpp>

#include "engine/reflect/Class.h"

// What scripts can do with a handle.
namespace Engine::Script {

int GetMember(lua_State* L);
int SetMember(lua_State* L);
int CountElements(lua_State* L);
int WalkElements(lua_State* L);
int CallFunction(lua_State* L);

void RegisterCallables(lua_State* L);
// A function that calls the one of these methods that the arguments fit best; "original" passes patches by.
void PushCallable(lua_State* L, std::vector<const Reflect::Method*> methods, bool original);

// Fields of messages. Names count without case and underscores.
void PushMessageField(lua_State* L, int index, std::string_view name);
void SetMessageField(lua_State* L, int index, std::string_view name, int value);

} // namespace Engine::Script
