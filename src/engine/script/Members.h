#pragma once

#include <string_view>
#include <vector>

#include <lauxlib.h>

#include "engine/reflect/Class.h"
#include "engine/script/Handle.h"

// What scripts can do with a handle.
namespace Engine::Script {

int GetMember(lua_State* L);
int SetMember(lua_State* L);
int CountElements(lua_State* L);
int WalkElements(lua_State* L);
int CallFunction(lua_State* L);

void RegisterCallables(lua_State* L);
// Pushes a function that calls the one of these methods that fits the arguments best, without the patches of
// "originalOf".
void PushCallable(lua_State* L, const std::vector<const Reflect::Method*>& methods,
                  const Reflect::Class* originalOf = nullptr);

// Fields of messages. Names count without case and underscores.
void PushMessageField(lua_State* L, int index, std::string_view name);
void SetMessageField(lua_State* L, int index, std::string_view name, int value);
// Where the part that a handle stands for is now; none when the message has it no more.
void* FindMessagePart(void* message, const Handle& part);

} // namespace Engine::Script
