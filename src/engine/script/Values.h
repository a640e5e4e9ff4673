#pragma once

#include <cstdint>
#include <memory>

#include <lauxlib.h>

#include "engine/core/Value.h"
#include "engine/script/Handle.h"

namespace Engine::Script {

// The whole that a value is a part of: the handle that a script gets is good for as long as that is there.
struct Origin {
    int parent = 0; // place of its handle on the stack
    Handle::Step step = Handle::Step::None;
    std::size_t place = 0;
    int key = 0;             // of a map's element
    std::uint64_t call = 0;  // without a parent: lent for this call, or 0 for what stays
    bool isReadOnly = false; // also when the parent isn't
};

// Numbers, texts and vectors are copied; vectors become tables with x, y, z and w. Objects and containers
// become handles. Leaves one value on the stack.
void Push(lua_State* L, const Reflect::Type& type, void* place, const Origin& origin);
// For a value that ends now: containers are copied.
void PushCopy(lua_State* L, const Reflect::Type& type, void* place);
// For a value that nobody needs any more: containers are taken over.
void PushMoved(lua_State* L, const Reflect::Type& type, void* place);
// For a value that the script may keep alive.
void PushShared(lua_State* L, const Reflect::Type& type, const std::shared_ptr<void>& value);
void PushBox(lua_State* L, const Value& value);

// Sets the value at "target" from the one on the stack. Throws ReflectError when it doesn't fit. A
// std::string_view is good while the text is on the stack.
void Read(lua_State* L, int index, const Reflect::Type& type, void* target);
// Numbers become int32 or, when larger, int64; those with a fraction become float. "box" gives others.
Value ReadBox(lua_State* L, int index);
// A class is given by its name or as class() gives it.
const Reflect::Class& ClassAt(lua_State* L, int index);

// Whether the script's value is still what C++ has given it for the value at "place". Tables are compared by
// their content.
bool IsUntouched(lua_State* L, int index, const Reflect::Type& type, void* place);

// How well the value fits: 0 not at all, 2 exactly. A table fits as well as the worst of its elements.
int Fit(lua_State* L, int index, const Reflect::Type& type);

// What error messages call the script's value.
std::string Given(lua_State* L, int index);

} // namespace Engine::Script
