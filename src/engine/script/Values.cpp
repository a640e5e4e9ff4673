/*
 * Carries values between C++ and the Lua stack, led by the reflected type of the C++ side. Push
 * copies plain values into Lua ones and gives handles to objects, lists, maps and the like; Read
 * goes the other way into a target that already holds a value, and throws when the Lua value
 * doesn't fit. Fit only rates how well a value would do, from 0 for not at all to 2 for exactly.
 * PushBox and ReadBox serve a Value, whose type is known only at run time. Nested types make these
 * functions call themselves and each other, so each must leave the stack as its caller expects it.
 */
#include "engine/script/Values.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/core/Text.h"
#include "engine/script/Function.h"
#include "engine/script/JsonTables.h"
#include "engine/script/State.h"

namespace Engine::Script {

namespace {

using Reflect::Kind;
using Reflect::Type;

constexpr const char* kAxes[] = {"x", "y", "z", "w"};

// The cast is unchecked: the caller must know from the kind which access the type has. Optional
// and lazy types use ListAccess too, as lists of no or one element.
template <class AccessType>
const AccessType& As(const Type& type) {
    return *static_cast<const AccessType*>(type.access);
}

// The size alone tells a float from a double, here and in StoreReal.
double RealAt(const Type& type, const void* place) {
    return type.size == sizeof(float) ? *static_cast<const float*>(place)
                                      : *static_cast<const double*>(place);
}

void StoreReal(const Type& type, void* place, double number) {
    if (type.size == sizeof(float))
        *static_cast<float*>(place) = static_cast<float>(number);
    else
        *static_cast<double*>(place) = number;
}

// Whether scripts get a handle to such a value or into it, and no copy.
bool IsHeld(const Type& type) {
    switch (type.kind) {
    case Kind::Object:
    case Kind::List:
    case Kind::Map:
    case Kind::Function:
    case Kind::Unknown: return true;
    // An optional number is copied like a number, while an optional list is held like a list.
    case Kind::Optional:
    case Kind::Lazy: return IsHeld(*type.element);
    default: return false;
    }
}

// Pushes a handle to the value at "place", tied to its parent's handle if the origin names one.
// Just one of known, message and type is set here, which is how other code tells objects, messages
// and remaining values apart. The handle comes back by reference so that a caller can still give
// it an owner, as PushShared does.
Handle& PushPart(lua_State* L, const Type& type, void* place, const Origin& origin) {
    Handle& handle = origin.parent ? NewPart(L, origin.parent, origin.step, origin.place) : NewHandle(L);
    if (type.kind == Kind::Object) {
        handle.known = type.FindClass();
        if (!handle.known) handle.message = type.FindMessage();
    }
    if (!handle.known && !handle.message) handle.type = &type;
    handle.address = place;
    handle.call = origin.call;
    // NewPart may have made the part read-only already, and the origin can only add to that.
    handle.isReadOnly = handle.isReadOnly || origin.isReadOnly;
    // The new handle is on top by now, so origin.key must be an absolute index; -1 would mean the
    // handle itself.
    if (origin.key) {
        lua_pushvalue(L, origin.key);
        lua_setiuservalue(L, -2, 2);
    }
    return handle;
}

// An optional or a lazy value reads as what it holds.
void PushContent(lua_State* L, const Type& type, void* place, const Origin& origin) {
    const auto& access = As<Reflect::ListAccess>(type);
    if (!access.count(place)) return lua_pushnil(L);
    void* const content = access.at(place, 0);
    if (!IsHeld(*type.element)) return Push(L, *type.element, content, {});
    // The handle to the optional itself serves as parent of the one to its content. It must be on
    // the stack while the content is pushed, and is then taken out from below it.
    PushPart(L, type, place, origin);
    const int whole = lua_gettop(L);
    Push(L, *type.element, content, {.parent = whole, .step = Handle::Step::Element});
    lua_remove(L, whole);
}

// A pointer to nothing becomes nil. Where target.other is set, the element type decides: a Ptr
// passes its owner on, so the script shares the value, while a Pointer or Ref gives a handle
// without an owner that carries the number of the call.
void PushLedTo(lua_State* L, const Type& type, void* place, const Origin& origin) {
    const Reflect::Target target = Reflect::Target::Of(type, place);
    if (!target.address) return lua_pushnil(L);
    if (!target.other) return PushTarget(L, target);
    if (type.kind == Kind::Ptr) return PushShared(L, *type.element, target.owner);
    PushPart(L, *type.element, target.address, {.call = origin.call});
}

// In a Vector type with a key, member 0 has the type "element" and what follows has the type
// "key". The members become entries 1 and up, where ReadVector looks for them.
void PushTuple(lua_State* L, const Type& type, void* place) {
    lua_createtable(L, type.count, 0);
    for (int i = 0; i < type.count; ++i) {
        Push(L, i == 0 ? *type.element : *type.key, As<Reflect::TupleAccess>(type).at(place, i), {});
        lua_rawseti(L, -2, i + 1);
    }
}

void PushObject(lua_State* L, const Type& type, void* place, const Origin& origin) {
    if (Reflect::IsAnyMessage(type))
        return PushTarget(L, {place, nullptr, nullptr, static_cast<google::protobuf::Message*>(place)},
                          origin.call);
    const Reflect::Class* known = type.FindClass();
    // Objects and components of a scene get a handle that doesn't depend on the parent.
    if (known && known->identify) {
        const Reflect::Target target = Reflect::Target::Of(Reflect::Instance::Of(*known, place));
        // Looked up once and kept, even if nothing was found. Then only objects without a parent
        // take the way through PushTarget below.
        static const Reflect::Class* const tracked = Reflect::FindClass(typeid(Tracked));
        if (!origin.parent || (tracked && target.type->IsA(*tracked)))
            return PushTarget(L, target, origin.call);
    }
    PushPart(L, type, place, origin);
}

void ReadVector(lua_State* L, int index, const Type& type, void* target) {
    if (!lua_istable(L, index)) Reflect::ThrowMisfit(type, Given(L, index));
    index = lua_absindex(L, index);
    if (type.key) {
        for (int i = 0; i < type.count; ++i) {
            lua_rawgeti(L, index, i + 1);
            Read(L, -1, i == 0 ? *type.element : *type.key, As<Reflect::TupleAccess>(type).at(target, i));
            lua_pop(L, 1);
        }
        return;
    }
    // A component is sought by its letter first and then by its position. For two components, {x =
    // 5, 6, 7} gives x 5 and y 7, because y falls back to entry 2. If both are missing, Read gets
    // nil and decides by the element type, which for a number means a misfit.
    for (int i = 0; i < type.count; ++i) {
        void* const place = static_cast<char*>(target) + i * static_cast<int>(type.element->size);
        lua_pushstring(L, kAxes[i]);
        if (lua_rawget(L, index) == LUA_TNIL) {
            lua_pop(L, 1);
            lua_rawgeti(L, index, i + 1);
        }
        Read(L, -1, *type.element, place);
        lua_pop(L, 1);
    }
}

// An element made from a script's value and handed to "take", which may move it away.
template <class Take>
void WithElement(lua_State* L, int index, const Type& type, const Take& take) {
    // Anything but an object is read into a room of its own first, so "take" doesn't run unless
    // the whole value has fitted.
    if (type.kind != Kind::Object) {
        Reflect::Room room(type);
        Read(L, index, type, room.Address());
        return take(room.Address());
    }
    Handle* const handle = FindHandle(L, index);
    const Reflect::Target target = handle ? TargetAt(L, index, *handle) : Reflect::Target();
    void* const object = target.address ? target.As(type) : nullptr;
    if (!object) Reflect::ThrowMisfit(type, Given(L, index));
    // With a copy, the script's object stays as it is. Without one, the object itself is given
    // away, which needs an owner: an object that has none isn't the script's to give.
    if (const std::shared_ptr<void> copy = target.CopyAs(type)) return take(copy.get());
    if (!target.owner)
        throw Reflect::ReflectError("objects of " + std::string(type.name) + " can't be copied");
    take(object); // moved away from the script
}

void ReadList(lua_State* L, int index, const Type& type, void* target) {
    if (!lua_istable(L, index)) Reflect::ThrowMisfit(type, Given(L, index));
    // The elements gather in a separate list that is assigned at the end, so a misfit in the third
    // one leaves the target as it was. Only entries 1 to the raw length are read; other keys of
    // the table are passed over.
    Reflect::Room list(type);
    const auto count = static_cast<lua_Integer>(lua_rawlen(L, index));
    for (lua_Integer i = 1; i <= count; ++i) {
        lua_rawgeti(L, index, i);
        WithElement(L, lua_gettop(L), *type.element,
                    [&](void* element) { As<Reflect::ListAccess>(type).append(list.Address(), element); });
        lua_pop(L, 1);
    }
    type.access->assign(target, list.Address());
}

void ReadMap(lua_State* L, int index, const Type& type, void* target) {
    if (!lua_istable(L, index)) Reflect::ThrowMisfit(type, Given(L, index));
    Reflect::Room map(type);
    // lua_next keeps its key on the stack during the loop, so "index" must be absolute, as Read
    // makes it. As in ReadList, the target changes only after the last entry has fitted.
    lua_pushnil(L);
    while (lua_next(L, index)) {
        Reflect::Room key(*type.key);
        lua_pushvalue(L, -2); // reading a number as a text would change the table's key
        Read(L, -1, *type.key, key.Address());
        // The stack ends with key, value and the copy of the key, so the value is one below the
        // top. The two upper ones go after each round, and the key stays for lua_next.
        WithElement(L, lua_gettop(L) - 1, *type.element, [&](void* element) {
            As<Reflect::MapAccess>(type).set(map.Address(), key.Address(), element);
        });
        lua_pop(L, 2);
    }
    type.access->assign(target, map.Address());
}

// Copies a value that the script holds as a handle of exactly this type, or takes it away when that can't be.
bool ReadSame(lua_State* L, int index, const Type& type, void* target) {
    Handle* const handle = FindHandle(L, index);
    // False is no error here: the caller goes on to try a table, a function or nil, or reports the
    // misfit itself.
    if (!handle || !handle->Holds(type) || !type.access) return false;
    void* const value = Resolve(L, index, *handle);
    if (value == target) return true;
    // As a rule a copy in a room is assigned, and the handle keeps its value. The value itself is
    // handed to assign only if the type isn't exact and the handle owns it.
    if (!type.exact && handle->owner)
        type.access->assign(target, value);
    else
        type.access->assign(target, Reflect::Room(type, value).Address());
    return true;
}

// A Ptr to what is no object: to the script's own value, else to a new one.
void ReadShared(lua_State* L, int index, const Type& type, void* target) {
    const Handle* const handle = FindHandle(L, index);
    // A handle with an owner makes both sides share one value, so later changes show in both. A
    // handle without an owner, or a plain table, is read into a new value instead.
    std::shared_ptr<void> value = handle && handle->Holds(*type.element) ? handle->owner : nullptr;
    if (!value) {
        value = Reflect::Room::Shared(*type.element);
        Read(L, index, *type.element, value.get());
    }
    As<Reflect::HandleAccess>(type).set(target, value.get(), value, nullptr);
}

// Gives the lowest rating among all keys and values. {1, 2.5} for a list of floats gives 1, since
// the integer 1 rates 1 and 2.5 rates 2. An empty table gives 1, as it could be a list as well as
// a map.
int FitElements(lua_State* L, int table, const Type& type) {
    luaL_checkstack(L, 8, "too many values");
    table = lua_absindex(L, table);
    int worst = 2, count = 0;
    for (lua_pushnil(L); lua_next(L, table); lua_pop(L, 1), ++count) {
        // Numbers as keys tell a list from a map of texts.
        const bool isNumber = lua_type(L, -2) == LUA_TNUMBER;
        // A list takes number keys only. A map with texts as keys refuses numbers here, although
        // Fit would let a number pass as a text.
        const int key = !type.key                                  ? 2 * isNumber
                        : isNumber && type.key->kind == Kind::Text ? 0
                                                                   : Fit(L, -2, *type.key);
        worst = std::min({worst, key, Fit(L, -1, *type.element)});
    }
    return count > 0 ? worst : 1;
}

// Gives false for a misfit and leaves the error to Read. Strings count only as names of an
// enumeration; "12" isn't taken as a number, though Lua itself would convert it.
bool ReadNumber(lua_State* L, int index, const Type& type, void* target) {
    if (type.kind == Kind::Enumeration && lua_type(L, index) == LUA_TSTRING) {
        const Reflect::Enumeration* names = type.FindEnumeration();
        const Reflect::Enumeration::Member* member = names ? names->Find(lua_tostring(L, index)) : nullptr;
        return member && Reflect::StoreInteger(type, target, member->number);
    }
    if (lua_type(L, index) != LUA_TNUMBER) return false;
    if (type.kind == Kind::Float) {
        StoreReal(type, target, lua_tonumber(L, index));
        return true;
    }
    int isWhole = 0;
    // 3.0 passes as 3, while 2.5 leaves isWhole at 0 and is refused.
    const lua_Integer number = lua_tointegerx(L, index, &isWhole);
    return isWhole && Reflect::StoreInteger(type, target, number);
}

} // namespace

// Words for error messages. What Lua stores as a float is called a fraction even when it is whole,
// such as 3.0.
std::string Given(lua_State* L, int index) {
    if (const Handle* handle = FindHandle(L, index)) return std::string(handle->Name());
    if (lua_type(L, index) == LUA_TNUMBER) return lua_isinteger(L, index) ? "a number" : "a fraction";
    return luaL_typename(L, index);
}

// Adds one value to the stack for each kind, nil included. PushTuple and the Vector case rely on
// this when they find their table at -2.
void Push(lua_State* L, const Type& type, void* place, const Origin& origin) {
    luaL_checkstack(L, 8, "too many values");
    switch (type.kind) {
    case Kind::Void: return lua_pushnil(L);
    case Kind::Bool: return lua_pushboolean(L, *static_cast<const bool*>(place));
    case Kind::Integer:
    // Enumerations go out as numbers, but Read takes their names as well.
    case Kind::Enumeration: return lua_pushinteger(L, Reflect::IntegerAt(type, place));
    case Kind::Float: return lua_pushnumber(L, RealAt(type, place));
    case Kind::Text: {
        const std::string_view text = As<Reflect::TextAccess>(type).get(place);
        lua_pushlstring(L, text.data(), text.size());
        return;
    }
    case Kind::Vector:
        if (type.key) return PushTuple(L, type, place);
        lua_createtable(L, 0, type.count);
        for (int i = 0; i < type.count; ++i) {
            // Components lie side by side, so with elements of 4 bytes z is found 8 bytes after
            // the start.
            Push(L, *type.element, static_cast<char*>(place) + i * static_cast<int>(type.element->size), {});
            lua_setfield(L, -2, kAxes[i]);
        }
        return;
    case Kind::Value: return PushBox(L, *static_cast<const Value*>(place));
    case Kind::Object: return PushObject(L, type, place, origin);
    case Kind::Pointer:
    case Kind::Ptr:
    case Kind::Ref: return PushLedTo(L, type, place, origin);
    case Kind::Optional:
    case Kind::Lazy: return PushContent(L, type, place, origin);
    case Kind::List:
    case Kind::Map: PushPart(L, type, place, origin); return;
    case Kind::Json: return PushJson(L, *static_cast<const nlohmann::ordered_json*>(place));
    case Kind::Class: {
        const Reflect::Class* const known = *static_cast<const Reflect::Class* const*>(place);
        return known ? PushClass(L, *known) : lua_pushnil(L);
    }
    case Kind::Function:
    // These get a copy with an owner, so the handle doesn't depend on what becomes of "place".
    case Kind::Unknown: return PushCopy(L, type, place);
    }
}

void PushCopy(lua_State* L, const Type& type, void* place) {
    // Objects aren't copied here but go through Push like plain values and come out as handles.
    // Functions and unknown kinds, for which Push calls this method, pass this line, so the two
    // don't call each other without end.
    if (type.kind == Kind::Object || !IsHeld(type)) return Push(L, type, place, {});
    if (!type.access) throw Reflect::ReflectError(std::string(type.name) + " is closed to scripts");
    PushShared(L, type, Reflect::Room::Shared(type, place));
}

// Like PushCopy for held types, except that assign gets the original as its source and not a copy.
// The caller must be done with the value at "place".
void PushMoved(lua_State* L, const Type& type, void* place) {
    if (!type.access || !IsHeld(type)) return PushCopy(L, type, place);
    const std::shared_ptr<void> value = Reflect::Room::Shared(type);
    type.access->assign(value.get(), place);
    PushShared(L, type, value);
}

// The handle becomes a co-owner, so the value lives at least as long as the handle holds it. Plain
// values are copied out, and empty functions and optionals become nil.
void PushShared(lua_State* L, const Type& type, const std::shared_ptr<void>& value) {
    void* const place = value.get();
    if (!IsHeld(type)) return Push(L, type, place, {});
    if (type.kind == Kind::Function && As<Reflect::FunctionAccess>(type).isNone(place)) return lua_pushnil(L);
    if (type.kind == Kind::Optional || type.kind == Kind::Lazy) {
        const auto& access = As<Reflect::ListAccess>(type);
        // The new pointer leads to the content but shares the ownership of the whole optional,
        // which therefore stays alive with it.
        return access.count(place) ? PushShared(L, *type.element, {value, access.at(place, 0)})
                                   : lua_pushnil(L);
    }
    if (type.kind == Kind::Object) {
        if (const Reflect::Class* known = type.FindClass())
            return PushTarget(L, {place, value, known, nullptr});
        if (type.FindMessage())
            return PushTarget(L, {place, value, nullptr, static_cast<google::protobuf::Message*>(place)});
    }
    PushPart(L, type, place, {}).owner = value;
}

void PushBox(lua_State* L, const Value& value) {
    if (value.IsNone()) return lua_pushnil(L);
    // Instances and messages are asked for first because they lead to an object that PushTarget
    // can present as itself; the rest goes by the registered type of the box.
    if (const auto* instance = value.Find<Reflect::Instance>())
        return PushTarget(L, Reflect::Target::Of(*instance));
    if (const auto* message = value.Find<Ptr<google::protobuf::Message>>())
        return PushTarget(L, Reflect::Target::Of(*message));
    const Type* const type = Reflect::FindType(value.Type());
    if (!type) return PushShared(L, Reflect::typeOf<Value>, std::make_shared<Value>(value));
    PushCopy(L, *type, type->access->unbox(const_cast<Value&>(value)));
    // A list may have been boxed itself or by its Ptr.
    if (Handle* const handle = type->kind == Kind::Ptr ? FindHandle(L, -1) : nullptr; handle && handle->type)
        handle->box = std::make_shared<const Value>(value);
}

// Compares tables by their contents and all else by Lua's equality. Both indices must be absolute,
// as the loops below push onto the stack.
bool SameValues(lua_State* L, int one, int other) {
    if (lua_type(L, one) != lua_type(L, other)) return false;
    // Lua finds 1 and 1.0 equal, but here they differ, because one is an integer and the other
    // isn't.
    if (!lua_istable(L, one))
        return lua_compare(L, one, other, LUA_OPEQ) && lua_isinteger(L, one) == lua_isinteger(L, other);
    luaL_checkstack(L, 8, "tables in tables without end");
    const auto isPartOf = [L](int part, int whole) {
        for (lua_pushnil(L); lua_next(L, part); lua_pop(L, 1)) {
            lua_pushvalue(L, -2);
            lua_rawget(L, whole);
            const bool isSame = SameValues(L, lua_gettop(L) - 1, lua_gettop(L));
            lua_pop(L, 1);
            if (isSame) continue;
            // Removes the key and value that lua_next left, which a finished loop would have done
            // itself.
            lua_pop(L, 2);
            return false;
        }
        return true;
    };
    // Both directions are needed: {1} is part of {1, 2}, but not the other way round.
    return isPartOf(one, other) && isPartOf(other, one);
}

// Pushes the C++ value afresh and compares it with what the script has. A vector pushed as {x = 1,
// y = 2} counts as touched once x is 3 or a further key was added. The index is made absolute
// first, since -1 would mean the fresh value afterwards.
bool IsUntouched(lua_State* L, int index, const Type& type, void* place) {
    index = lua_absindex(L, index);
    Push(L, type, place, {});
    const bool isSame = SameValues(L, index, lua_gettop(L));
    lua_pop(L, 1);
    return isSame;
}

void Read(lua_State* L, int index, const Type& type, void* target) {
    index = lua_absindex(L, index);
    luaL_checkstack(L, 8, "too many values");
    const int given = lua_type(L, index);
    // A case returns when the value was stored; one that breaks ends at ThrowMisfit below the
    // switch.
    switch (type.kind) {
    case Kind::Bool:
        if (given != LUA_TBOOLEAN && given != LUA_TNIL) break;
        *static_cast<bool*>(target) = lua_toboolean(L, index) != 0;
        return;
    case Kind::Integer:
    case Kind::Enumeration:
    case Kind::Float:
        if (!ReadNumber(L, index, type, target)) break;
        return;
    case Kind::Text: {
        if (given != LUA_TSTRING && given != LUA_TNUMBER) break;
        std::size_t size;
        // For a number this turns the stack slot itself into a string, which is why ReadMap hands
        // over a copy of its key.
        const char* const text = lua_tolstring(L, index, &size);
        As<Reflect::TextAccess>(type).set(target, {text, size});
        return;
    }
    case Kind::Vector: return ReadVector(L, index, type, target);
    case Kind::Value: *static_cast<Value*>(target) = ReadBox(L, index); return;
    case Kind::Pointer:
    case Kind::Ptr:
    case Kind::Ref: {
        if (given == LUA_TNIL) return Reflect::Store(type, target, {});
        // A Ptr to a list or another value that is no object can be made from a table. The other
        // pointers need a handle to something that exists.
        if (type.kind == Kind::Ptr && type.element->kind != Kind::Object)
            return ReadShared(L, index, type, target);
        Handle* const handle = FindHandle(L, index);
        if (!handle) break;
        return Reflect::Store(type, target, TargetAt(L, index, *handle));
    }
    case Kind::Optional: {
        const auto& access = As<Reflect::ListAccess>(type);
        if (given == LUA_TNIL) return access.clear(target);
        // The old content is cleared only once the new element is ready, so a misfit leaves it in
        // place.
        WithElement(L, index, *type.element, [&](void* element) {
            access.clear(target);
            access.append(target, element);
        });
        return;
    }
    case Kind::List:
        // A handle to a list of the same type is taken whole; only otherwise must the value be a
        // table. Maps go the same way.
        if (ReadSame(L, index, type, target)) return;
        return ReadList(L, index, type, target);
    case Kind::Map:
        if (ReadSame(L, index, type, target)) return;
        return ReadMap(L, index, type, target);
    case Kind::Json: *static_cast<nlohmann::ordered_json*>(target) = ReadJson(L, index); return;
    case Kind::Class:
        *static_cast<const Reflect::Class**>(target) = given == LUA_TNIL ? nullptr : &ClassAt(L, index);
        return;
    case Kind::Function:
        if (ReadSame(L, index, type, target)) return;
        if (given == LUA_TNIL) {
            Reflect::Room none(type);
            return type.access->assign(target, none.Address());
        }
        if (given != LUA_TFUNCTION) break;
        // MakeFunction gets no index, so the function is handed over on top of the stack.
        lua_pushvalue(L, index);
        return MakeFunction(L, type, target);
    default:
        if (ReadSame(L, index, type, target)) return;
        break;
    }
    Reflect::ThrowMisfit(type, Given(L, index));
}

Value ReadBox(lua_State* L, int index) {
    switch (lua_type(L, index)) {
    case LUA_TNIL: return {};
    case LUA_TBOOLEAN: return lua_toboolean(L, index) != 0;
    case LUA_TNUMBER: {
        // Fractions are boxed as float and lose the digits that only a double holds. Whole numbers
        // take the narrowest of two types: 7 becomes an int32, while 3000000000 changes in the
        // cast and becomes an int64.
        if (!lua_isinteger(L, index)) return static_cast<float>(lua_tonumber(L, index));
        const lua_Integer number = lua_tointeger(L, index);
        if (number == static_cast<std::int32_t>(number)) return static_cast<std::int32_t>(number);
        return static_cast<std::int64_t>(number);
    }
    case LUA_TSTRING: {
        std::size_t size;
        const char* const text = lua_tolstring(L, index, &size);
        return std::string(text, size);
    }
    default: break;
    }
    Handle* const handle = FindHandle(L, index);
    if (!handle) throw Reflect::ReflectError("a " + std::string(luaL_typename(L, index)) + " can't be boxed");
    // What came from a box goes back as that same box, so a list that was boxed by its Ptr doesn't
    // return as a bare list.
    if (handle->box) return *handle->box;
    if (handle->type) {
        if (handle->type->kind == Kind::Value) return *static_cast<Value*>(Resolve(L, index, *handle));
        return Reflect::ToValue(*handle->type, Resolve(L, index, *handle));
    }
    const Reflect::Target target = TargetAt(L, index, *handle);
    // Boxed in a Ptr or Ref as C++ would do it, if that type is used anywhere.
    if (const Type* type = target.type
                               ? Reflect::FindHandleType(target.owner ? Kind::Ptr : Kind::Ref, *target.type)
                               : nullptr) {
        Reflect::Room room(*type);
        Reflect::Store(*type, room.Address(), target);
        return type->access->box(room.Address());
    }
    // The box may outlive a message that is only lent, or a part of another.
    if (target.message && !target.owner)
        return Ptr<google::protobuf::Message>(Reflect::CopyOf(*target.message));
    // The pointer leads to the message but shares the target's owner, so nothing is copied and the
    // owner stays alive with the box.
    if (target.message)
        return Ptr<google::protobuf::Message>(std::shared_ptr<google::protobuf::Message>(
            target.owner, static_cast<google::protobuf::Message*>(target.address)));
    return Reflect::Instance(*target.type, target.address, target.owner);
}

// Takes the class of a handle that knows one, objects included, or a class name. Numbers don't
// pass as names.
const Reflect::Class& ClassAt(lua_State* L, int index) {
    if (const Handle* handle = FindHandle(L, index); handle && handle->known) return *handle->known;
    if (lua_type(L, index) != LUA_TSTRING)
        throw Reflect::ReflectError("expected a class, got " + Given(L, index));
    const std::string name = lua_tostring(L, index);
    if (const Reflect::Class* found = Reflect::FindClass(name)) return *found;
    throw Reflect::ReflectError("there is no class " + name);
}

// Rates without storing anything. A 1 is no promise that Read will succeed: 2.5 gets 1 for an
// Integer, yet ReadNumber takes only whole numbers. The integer 3 gets 2 for an Integer and 1 for
// a Float, so the closer type wins a comparison.
int Fit(lua_State* L, int index, const Type& type) {
    const int given = lua_isnone(L, index) ? LUA_TNIL : lua_type(L, index); // missing ones are nil
    const Handle* const handle = given == LUA_TUSERDATA ? FindHandle(L, index) : nullptr;
    if (handle && handle->Holds(type)) return 2;
    switch (type.kind) {
    case Kind::Bool: return given == LUA_TBOOLEAN ? 2 : given == LUA_TNIL ? 1 : 0;
    case Kind::Integer: return given != LUA_TNUMBER ? 0 : lua_isinteger(L, index) ? 2 : 1;
    case Kind::Float: return given != LUA_TNUMBER ? 0 : lua_isinteger(L, index) ? 1 : 2;
    case Kind::Enumeration: return given == LUA_TNUMBER || given == LUA_TSTRING ? 1 : 0;
    case Kind::Text: return given == LUA_TSTRING ? 2 : given == LUA_TNUMBER ? 1 : 0;
    case Kind::Vector: return given == LUA_TTABLE ? 2 : 0;
    case Kind::Value: return 1;
    case Kind::Pointer:
    case Kind::Ptr:
    case Kind::Ref:
        if (given == LUA_TNIL) return 1;
        // Such pointers are rated by what they lead to, so a table can fit a Ptr to a list just as
        // it fits the list.
        if ((type.kind == Kind::Ptr && type.element->kind != Kind::Object) || (handle && handle->type))
            return Fit(L, index, *type.element);
        [[fallthrough]];
    case Kind::Object: {
        if (!handle) return 0;
        // The same message type gives 2, and a parameter that takes any message gives 1, so the
        // specific one ranks higher.
        if (handle->message)
            return type.FindMessage() == handle->message                                     ? 2
                   : Reflect::IsAnyMessage(type.kind == Kind::Object ? type : *type.element) ? 1
                                                                                             : 0;
        const Reflect::Class* const wanted = type.FindClass();
        // The class itself gives 2 and a derived one 1, which is IsA's true as a number.
        return !wanted || !handle->known ? 0 : wanted == handle->known ? 2 : handle->known->IsA(*wanted);
    }
    case Kind::Optional: return given == LUA_TNIL ? 1 : Fit(L, index, *type.element);
    case Kind::List:
    case Kind::Map: return given == LUA_TTABLE ? FitElements(L, index, type) : 0;
    case Kind::Json: return given == LUA_TTABLE ? 2 : handle || given == LUA_TFUNCTION ? 0 : 1;
    case Kind::Class: return handle && handle->known ? 2 : given == LUA_TSTRING || given == LUA_TNIL;
    case Kind::Function: {
        if (given == LUA_TNIL) return 1;
        if (given != LUA_TFUNCTION) return 0;
        lua_Debug function;
        lua_pushvalue(L, index);
        // The ">" makes lua_getinfo pop the copy of the function, which keeps the stack level for
        // the loop in FitElements.
        lua_getinfo(L, ">u", &function);
        // For a function type with two parameters, function(a, b) gives 2, while function(a) and
        // function(...) give 1: Lua would accept the call, but the shape isn't the same.
        return !function.isvararg && function.nparams == As<Reflect::FunctionAccess>(type).parameters.size()
                   ? 2
                   : 1;
    }
    default: return 0;
    }
}

} // namespace Engine::Script
