#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string_view>

#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>
#include <lauxlib.h>

#include "engine/core/Ref.h"
#include "engine/core/Value.h"
#include "engine/reflect/Class.h"
#include "engine/reflect/Lookup.h"

namespace Engine::Script {

// How scripts hold what lives in C++: objects, containers, functions. Reading one whose target is gone is an
// error of the script.
struct Handle {
    enum class Step : std::uint8_t {
        None,    // stands by itself
        Beside,  // at "address", for as long as the parent is there
        Offset,  // a field of the parent
        Element, // of a list, an optional or a lazy value, by number from 0
        Key,     // of a map, whose key is the second user value
        Part,    // of a message: its "field", by number from 0 when that is repeated
    };

    // One of the three tells what the target is.
    const Reflect::Class* known = nullptr; // of an object, or a class itself when address is none
    const google::protobuf::Descriptor* message = nullptr;
    const Reflect::Type* type = nullptr; // of anything else

    void* address = nullptr;
    std::shared_ptr<void> owner;
    std::shared_ptr<const Value> box; // that the target came in, if it has to go back in the same one
    RefSlot* slot = nullptr;
    std::uint64_t call = 0; // lent for this call only
    Step step = Step::None; // the parent is the first user value
    bool isReadOnly = false;
    bool hasEnded = false; // the collector has let go of the target
    std::size_t place = 0;
    const google::protobuf::FieldDescriptor* field = nullptr;

    std::string_view Name() const;
    // Whether the target is no object, and of exactly this type.
    bool Holds(const Reflect::Type& wanted) const;
};

void RegisterHandles(lua_State* L);

// None when the value at the index is something else.
Handle* FindHandle(lua_State* L, int index);
// Where the target is now. Throws ReflectError when it is gone.
void* Resolve(lua_State* L, int index, Handle& handle);
inline bool IsClass(const Handle& handle) {
    return handle.known && !handle.address && handle.step == Handle::Step::None;
}

// Each of these leaves one value on the stack.
Handle& NewHandle(lua_State* L);
// A handle to a part of the target whose handle is at "parent".
Handle& NewPart(lua_State* L, int parent, Handle::Step step, std::size_t place);
void PushClass(lua_State* L, const Reflect::Class& type);
// An object keeps its handle, so that scripts can use objects as keys. "call" is set for what is only lent.
void PushTarget(lua_State* L, const Reflect::Target& target, std::uint64_t call = 0);

// What a handle leads to, as the registry's calls want it.
Reflect::Target TargetAt(lua_State* L, int index, Handle& handle);

} // namespace Engine::Script
