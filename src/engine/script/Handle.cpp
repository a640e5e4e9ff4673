/*
 * Gives scripts userdata that stand for C++ objects, classes, messages, containers and parts of
 * these. Resolve checks that a target is still there and, for a part, walks up through the parents
 * and finds the address anew at each use. PushTarget looks for an earlier handle of the same
 * target in a weak table of the registry before it makes one. RegisterHandles has to run before
 * the first handle is made, as NewHandle takes the metatable from the registry.
 */
#include "engine/script/Handle.h"

#include <algorithm>
#include <new>
#include <utility>

#include "engine/script/Members.h"
#include "engine/script/State.h"
#include "engine/script/Values.h"

namespace Engine::Script {

namespace {

using Reflect::Class;
using Reflect::ReflectError;

const char kMeta = 0, kObjects = 0; // their addresses are keys of Lua's registry

// Looked up once and then kept, also when nothing is found; PushTarget checks for that.
const Class* TrackedClass() {
    static const Class* const tracked = Reflect::FindClass(typeid(Tracked));
    return tracked;
}

// The handle stays whole, with nothing left to destroy: another finalizer can bring it back.
int Close(lua_State* L) {
    Handle& handle = *static_cast<Handle*>(lua_touserdata(L, 1));
    handle.hasEnded = true;
    handle.owner = nullptr;
    handle.box = nullptr;
    // The slot is cleared before its count is dropped, so a second run of the finalizer can't drop
    // it twice.
    if (handle.slot) std::exchange(handle.slot, nullptr)->Drop();
    return 0;
}

int Equals(lua_State* L) {
    Handle* const a = FindHandle(L, 1);
    Handle* const b = FindHandle(L, 2);
    bool same = a && b && a->known == b->known && a->message == b->message && a->type == b->type;
    if (same && !IsClass(*a)) {
        // Two handles can be different userdata and still lead to one place, such as the same
        // field reached twice, so the present addresses decide.
        try {
            same = Resolve(L, 1, *a) == Resolve(L, 2, *b);
        } catch (const ReflectError&) {
            same = false; // what is gone equals nothing
        }
    }
    lua_pushboolean(L, same);
    return 1;
}

int ToText(lua_State* L) {
    const std::string_view name = FindHandle(L, 1)->Name();
    lua_pushlstring(L, name.data(), name.size());
    return 1;
}

} // namespace

// The order matters: a message handle can do without a class, and the type is read only when
// neither of the others is set.
std::string_view Handle::Name() const {
    if (message) return message->full_name();
    return known ? known->name : type->name;
}

bool Handle::Holds(const Reflect::Type& wanted) const { return type && Reflect::IsSame(*type, wanted); }

void RegisterHandles(lua_State* L) {
    lua_newtable(L);
    const luaL_Reg functions[] = {{"__gc", &Close},
                                  {"__eq", &Guarded<&Equals>},
                                  {"__tostring", &Guarded<&ToText>},
                                  {"__index", &Guarded<&GetMember>},
                                  {"__newindex", &Guarded<&SetMember>},
                                  {"__len", &Guarded<&CountElements>},
                                  {"__pairs", &Guarded<&WalkElements>},
                                  {"__call", &Guarded<&CallFunction>},
                                  {nullptr, nullptr}};
    luaL_setfuncs(L, functions, 0);
    lua_pushliteral(L, "handle"); // all that getmetatable shows to scripts
    lua_setfield(L, -2, "__metatable");
    lua_rawsetp(L, LUA_REGISTRYINDEX, &kMeta);

    lua_newtable(L);
    lua_newtable(L);
    // Weak values: the table doesn't keep handles alive. Lua takes a dying userdata out of it
    // before running the finalizer, so PushTarget doesn't find closed handles here.
    lua_pushliteral(L, "v");
    lua_setfield(L, -2, "__mode");
    lua_setmetatable(L, -2);
    lua_rawsetp(L, LUA_REGISTRYINDEX, &kObjects);
}

Handle* FindHandle(lua_State* L, int index) {
    void* const found = lua_touserdata(L, index);
    // Light userdata and those of other libraries also have an address, so only the metatable
    // tells whether the memory holds a Handle. When there is no metatable nothing was pushed, and
    // nothing has to be popped.
    if (!found || !lua_getmetatable(L, index)) return nullptr;
    lua_rawgetp(L, LUA_REGISTRYINDEX, &kMeta);
    const bool ours = lua_rawequal(L, -1, -2) != 0;
    lua_pop(L, 2);
    return ours ? static_cast<Handle*>(found) : nullptr;
}

Handle& NewHandle(lua_State* L) {
    luaL_checkstack(L, 8, "too many values");
    void* const room = lua_newuserdatauv(L, sizeof(Handle), 2);
    // The Handle is built before the metatable is set, since from then on the collector may call
    // Close on this memory. Of the two user values, the first is for the parent and the second for
    // a map's key.
    Handle* const handle = new (room) Handle();
    lua_rawgetp(L, LUA_REGISTRYINDEX, &kMeta);
    lua_setmetatable(L, -2);
    return *handle;
}

// "parent" has to be an absolute index of a handle: it is used again after the new handle was
// pushed, which would shift a relative one. The user value keeps the parent alive for as long as
// the part, and a part of something read-only is read-only too.
Handle& NewPart(lua_State* L, int parent, Handle::Step step, std::size_t place) {
    Handle& handle = NewHandle(L);
    handle.step = step;
    handle.place = place;
    handle.isReadOnly = FindHandle(L, parent)->isReadOnly;
    lua_pushvalue(L, parent);
    lua_setiuservalue(L, -2, 1);
    return handle;
}

void PushClass(lua_State* L, const Class& type) { NewHandle(L).known = &type; }

void* Resolve(lua_State* L, int index, Handle& handle) {
    const auto fail = [&] { throw ReflectError("the object is gone: " + std::string(handle.Name())); };
    if (handle.hasEnded || (handle.slot && !handle.slot->alive)) fail();
    if (handle.call) {
        // What was lent for a call is gone as soon as that call has left openCalls, even if the
        // script stored the handle.
        if (!std::ranges::binary_search(ScriptState::Of(L).openCalls, handle.call, {},
                                        &ScriptState::OpenCall::number))
            fail();
    }
    if (handle.step == Handle::Step::None) {
        if (!handle.address) throw ReflectError("an object is needed, not its class");
        return handle.address;
    }

    // The parent is pushed next, which would make a relative index point at another value.
    index = lua_absindex(L, index);
    luaL_checkstack(L, 8, "objects in objects without end");
    lua_getiuservalue(L, index, 1);
    Handle& parent = *FindHandle(L, -1);
    // The parent is checked in the same way first, up to a handle without a step. If list[3].name
    // is read after the list has moved its elements, the new address is found, not the old one.
    void* const whole = Resolve(L, -1, parent);
    void* found = nullptr;
    switch (handle.step) {
    // The parent's address isn't needed here; resolving it has shown that the parent still exists.
    case Handle::Step::Beside: found = handle.address; break;
    case Handle::Step::Offset: found = static_cast<char*>(whole) + handle.place; break;
    case Handle::Step::Part: found = FindMessagePart(whole, handle); break;
    case Handle::Step::Element: {
        const auto& list = *static_cast<const Reflect::ListAccess*>(parent.type->access);
        // The count is asked each time: place 2 is gone once the list has shrunk to two elements.
        if (handle.place < list.count(whole)) found = list.at(whole, handle.place);
        break;
    }
    default: {
        const auto& map = *static_cast<const Reflect::MapAccess*>(parent.type->access);
        // The key is converted to the map's key type and looked up again at each use, so an entry
        // that was erased counts as gone.
        Reflect::Room key(*parent.type->key);
        lua_getiuservalue(L, index, 2);
        Read(L, -1, *parent.type->key, key.Address());
        found = map.find(whole, key.Address());
        lua_pop(L, 1);
    }
    }
    lua_pop(L, 1);
    if (!found) fail();
    return found;
}

Reflect::Target TargetAt(lua_State* L, int index, Handle& handle) {
    void* const address = Resolve(L, index, handle);
    return {address, handle.owner, handle.known,
            handle.message ? static_cast<google::protobuf::Message*>(address) : nullptr, handle.type};
}

void PushTarget(lua_State* L, const Reflect::Target& target, std::uint64_t call) {
    luaL_checkstack(L, 8, "too many values");
    if (!target.address) return lua_pushnil(L);
    const google::protobuf::Descriptor* const message =
        target.message ? target.message->GetDescriptor() : nullptr;
    const Tracked* tracked = nullptr;
    if (target.type && target.type->identify && TrackedClass())
        tracked = static_cast<const Tracked*>(target.type->Cast(target.address, *TrackedClass()));
    // A destroyed object is gone for everybody else, but its last hooks may still use it.
    if (tracked && tracked->IsDestroyed() && call) tracked = nullptr;
    // A handle is only kept for the next time if it can tell when its target ends.
    const bool isKept = tracked || target.owner;
    if (isKept) {
        lua_rawgetp(L, LUA_REGISTRYINDEX, &kObjects);
        if (lua_rawgetp(L, -1, target.address) == LUA_TUSERDATA) {
            const Handle& old = *static_cast<Handle*>(lua_touserdata(L, -1));
            // An address alone isn't enough: memory can be used again for another object, and an
            // object can share its address with its first member. The old handle has to agree in
            // class and message, and its target must still live.
            if (old.known == target.type && old.message == message &&
                (old.slot ? old.slot->alive.load() : old.owner != nullptr)) {
                lua_remove(L, -2);
                return;
            }
        }
        // Drops what was found but leaves the table below it, where the new handle is stored
        // further down.
        lua_pop(L, 1);
    }
    Handle& handle = NewHandle(L);
    handle.address = target.address;
    handle.known = target.type;
    handle.message = message;
    handle.owner = target.owner;
    if (tracked) {
        handle.slot = tracked->Slot();
        // Counted here and given back by Drop in Close.
        handle.slot->Take();
    } else if (!target.owner) {
        handle.call = call;
    }
    if (isKept) {
        lua_pushvalue(L, -1);
        lua_rawsetp(L, -3, target.address);
        lua_remove(L, -2);
    }
}

} // namespace Engine::Script
