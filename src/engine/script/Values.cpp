#include "engine/script/Values.h"

#include <cmath>
#include <limits>

#include "engine/core/Text.h"
#include "engine/script/Function.h"
#include "engine/script/State.h"

namespace Engine::Script {

namespace {

using Reflect::Kind;
using Reflect::Type;

constexpr const char* kAxes[] = {"x", "y", "z", "w"};

template <class AccessType>
const AccessType& As(const Type& type) {
    return *static_cast<const AccessType*>(type.access);
}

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

// An owner of its own for a copy of the value; "inside" is where the copy is.
std::shared_ptr<void> Keep(const Type& type, const void* place, void*& inside) {
    auto box = std::make_shared<Value>(type.access->box(place));
    inside = type.access->unbox(*box);
    return box;
}

void PushPart(lua_State* L, const Type& type, void* place, const Origin& origin) {
    Handle& handle = NewHandle(L);
    handle.type = type.kind == Kind::Object ? nullptr : &type;
    if (type.kind == Kind::Object) {
        handle.known = type.FindClass();
        if (!handle.known && type.FindMessage())
            handle.message = static_cast<google::protobuf::Message*>(place);
        if (!handle.known && !handle.message) handle.type = &type;
    }
    handle.address = place;
    handle.step = origin.step;
    handle.place = origin.place;
    handle.call = origin.call;
    if (!origin.parent) return;
    lua_pushvalue(L, origin.parent);
    lua_setiuservalue(L, -2, 1);
    if (!origin.key) return;
    lua_pushvalue(L, origin.key);
    lua_setiuservalue(L, -2, 2);
}

void PushObject(lua_State* L, const Type& type, void* place, const Origin& origin) {
    const Reflect::Class* known = type.FindClass();
    // What lives in a scene looks after itself.
    if (known && known->identify) {
        const Reflect::Target target = Reflect::Target::Of(Reflect::Instance::Of(*known, place));
        static const Reflect::Class* const tracked = Reflect::FindClass(typeid(Tracked));
        if (!origin.parent || (tracked && target.type->IsA(*tracked)))
            return PushTarget(L, target, origin.call);
    }
    PushPart(L, type, place, origin);
}

void ReadVector(lua_State* L, int index, const Type& type, void* target) {
    if (!lua_istable(L, index)) Reflect::ThrowMisfit(type, Given(L, index));
    index = lua_absindex(L, index);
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
    if (type.kind != Kind::Object) {
        Reflect::Room room(type);
        Read(L, index, type, room.Address());
        return take(room.Address());
    }
    Handle* const handle = FindHandle(L, index);
    void* const object = handle ? TargetAt(L, index, *handle).As(type) : nullptr;
    const Reflect::Class* const known = type.FindClass();
    if (!object || !known || !known->copy) Reflect::ThrowMisfit(type, Given(L, index));
    const std::unique_ptr<void, void (*)(void*)> copy(known->copy(object), known->destroy);
    take(copy.get());
}

void ReadList(lua_State* L, int index, const Type& type, void* target) {
    if (!lua_istable(L, index)) Reflect::ThrowMisfit(type, Given(L, index));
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
    lua_pushnil(L);
    while (lua_next(L, index)) {
        Reflect::Room key(*type.key);
        lua_pushvalue(L, -2); // reading a number as a text would change the table's key
        Read(L, -1, *type.key, key.Address());
        WithElement(L, lua_gettop(L) - 1, *type.element, [&](void* element) {
            As<Reflect::MapAccess>(type).set(map.Address(), key.Address(), element);
        });
        lua_pop(L, 2);
    }
    type.access->assign(target, map.Address());
}

// Copies a value that the script holds as a handle of exactly this type.
bool ReadSame(lua_State* L, int index, const Type& type, void* target) {
    Handle* const handle = FindHandle(L, index);
    if (!handle || !handle->type || !type.access || !type.exact || !handle->type->exact ||
        *handle->type->exact != *type.exact)
        return false;
    void* inside;
    const std::shared_ptr<void> copy = Keep(type, Resolve(L, index, *handle), inside);
    type.access->assign(target, inside);
    return true;
}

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
    const lua_Integer number = lua_tointegerx(L, index, &isWhole);
    return isWhole && Reflect::StoreInteger(type, target, number);
}

} // namespace

std::string Given(lua_State* L, int index) {
    if (const Handle* handle = FindHandle(L, index)) {
        if (handle->known) return std::string(handle->known->name);
        return handle->message ? std::string(handle->message->GetTypeName())
                               : std::string(handle->type->name);
    }
    if (lua_type(L, index) == LUA_TNUMBER) return lua_isinteger(L, index) ? "a number" : "a fraction";
    return luaL_typename(L, index);
}

void Push(lua_State* L, const Type& type, void* place, const Origin& origin) {
    luaL_checkstack(L, 8, "too many values");
    switch (type.kind) {
    case Kind::Void: return lua_pushnil(L);
    case Kind::Bool: return lua_pushboolean(L, *static_cast<const bool*>(place));
    case Kind::Integer:
    case Kind::Enumeration: return lua_pushinteger(L, Reflect::IntegerAt(type, place));
    case Kind::Float: return lua_pushnumber(L, RealAt(type, place));
    case Kind::Text: {
        const std::string_view text = As<Reflect::TextAccess>(type).get(place);
        lua_pushlstring(L, text.data(), text.size());
        return;
    }
    case Kind::Vector:
        lua_createtable(L, 0, type.count);
        for (int i = 0; i < type.count; ++i) {
            Push(L, *type.element, static_cast<char*>(place) + i * static_cast<int>(type.element->size), {});
            lua_setfield(L, -2, kAxes[i]);
        }
        return;
    case Kind::Value: return PushBox(L, *static_cast<const Value*>(place));
    case Kind::Object: return PushObject(L, type, place, origin);
    case Kind::Pointer:
    case Kind::Ptr:
    case Kind::Ref: {
        const Reflect::Target target = Reflect::Target::Of(type, place);
        if (target.address && !target.type && !target.message)
            throw Reflect::ReflectError(std::string(type.name) + " leads to a class that isn't known here");
        return PushTarget(L, target);
    }
    case Kind::Optional: {
        const auto& access = As<Reflect::ListAccess>(type);
        if (!access.count(place)) return lua_pushnil(L);
        if (type.element->kind != Kind::Object && type.element->kind != Kind::List &&
            type.element->kind != Kind::Map)
            return Push(L, *type.element, access.at(place, 0), {});
        PushPart(L, type, place, origin);
        const int whole = lua_gettop(L);
        PushPart(L, *type.element, access.at(place, 0), {whole, Handle::Step::Element, 0, 0, 0});
        lua_remove(L, whole);
        return;
    }
    case Kind::Function:
        if (As<Reflect::FunctionAccess>(type).isNone(place)) return lua_pushnil(L);
        return PushCopy(L, type, place);
    case Kind::List:
    case Kind::Map: return PushPart(L, type, place, origin);
    case Kind::Unknown:
        if (!type.access) throw Reflect::ReflectError(std::string(type.name) + " is closed to scripts");
        return PushCopy(L, type, place);
    }
}

void PushCopy(lua_State* L, const Type& type, void* place) {
    const bool isContainer = type.kind == Kind::List || type.kind == Kind::Map ||
                             type.kind == Kind::Function || type.kind == Kind::Unknown;
    if (!isContainer) return Push(L, type, place, {});
    if (type.kind == Kind::Function && As<Reflect::FunctionAccess>(type).isNone(place)) return lua_pushnil(L);
    if (!type.access) throw Reflect::ReflectError(std::string(type.name) + " is closed to scripts");
    void* inside;
    std::shared_ptr<void> owner = Keep(type, place, inside);
    Handle& handle = NewHandle(L);
    handle.type = &type;
    handle.address = inside;
    handle.owner = std::move(owner);
}

void PushBox(lua_State* L, const Value& value) {
    if (value.IsNone()) return lua_pushnil(L);
    if (const auto* instance = value.Find<Reflect::Instance>())
        return PushTarget(L, Reflect::Target::Of(*instance));
    if (const auto* message = value.Find<Ptr<google::protobuf::Message>>())
        return PushTarget(L, Reflect::Target::Of(*message));
    const Type* const type = Reflect::FindType(value.Type());
    if (!type) throw Reflect::ReflectError(TypeName(value.Type()) + " is closed to scripts");
    PushCopy(L, *type, type->access->unbox(const_cast<Value&>(value)));
}

void Read(lua_State* L, int index, const Type& type, void* target) {
    index = lua_absindex(L, index);
    luaL_checkstack(L, 8, "too many values");
    const int given = lua_type(L, index);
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
        Handle* const handle = FindHandle(L, index);
        if (!handle || handle->type) break;
        return Reflect::Store(type, target, TargetAt(L, index, *handle));
    }
    case Kind::Optional: {
        const auto& access = As<Reflect::ListAccess>(type);
        if (given == LUA_TNIL) return access.clear(target);
        WithElement(L, index, *type.element, [&](void* element) {
            access.clear(target);
            access.append(target, element);
        });
        return;
    }
    case Kind::List:
        if (ReadSame(L, index, type, target)) return;
        return ReadList(L, index, type, target);
    case Kind::Map:
        if (ReadSame(L, index, type, target)) return;
        return ReadMap(L, index, type, target);
    case Kind::Function:
        if (ReadSame(L, index, type, target)) return;
        if (given == LUA_TNIL) {
            Reflect::Room none(type);
            return type.access->assign(target, none.Address());
        }
        if (given != LUA_TFUNCTION) break;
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
    if (handle->type) {
        if (handle->type->kind == Kind::Value) return *static_cast<Value*>(Resolve(L, index, *handle));
        return handle->type->access->box(Resolve(L, index, *handle));
    }
    const Reflect::Target target = TargetAt(L, index, *handle);
    // As C++ would box it, when it does so anywhere.
    if (const Type* type = target.type
                               ? Reflect::FindHandleType(target.owner ? Kind::Ptr : Kind::Ref, *target.type)
                               : nullptr) {
        Reflect::Room room(*type);
        Reflect::Store(*type, room.Address(), target);
        return type->access->box(room.Address());
    }
    if (target.message)
        return Ptr<google::protobuf::Message>(std::shared_ptr<google::protobuf::Message>(
            target.owner, static_cast<google::protobuf::Message*>(target.address)));
    return Reflect::Instance(*target.type, target.address, target.owner);
}

int Fit(lua_State* L, int index, const Type& type) {
    const int given = lua_isnone(L, index) ? LUA_TNIL : lua_type(L, index); // missing ones are nil
    const Handle* const handle = given == LUA_TUSERDATA ? FindHandle(L, index) : nullptr;
    if (handle && handle->type)
        return type.kind == Kind::Value                                                   ? 1
               : type.exact && handle->type->exact && *handle->type->exact == *type.exact ? 2
                                                                                          : 0;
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
        [[fallthrough]];
    case Kind::Object: {
        if (!handle) return 0;
        if (handle->message) return type.FindMessage() == handle->message->GetDescriptor() ? 2 : 0;
        const Reflect::Class* const wanted = type.FindClass();
        return !wanted || !handle->known ? 0 : wanted == handle->known ? 2 : handle->known->IsA(*wanted);
    }
    case Kind::Optional: return given == LUA_TNIL ? 1 : Fit(L, index, *type.element);
    case Kind::List:
    case Kind::Map: return given == LUA_TTABLE ? 1 : 0;
    case Kind::Function: {
        if (given == LUA_TNIL) return 1;
        if (given != LUA_TFUNCTION) return 0;
        lua_Debug function;
        lua_pushvalue(L, index);
        lua_getinfo(L, ">u", &function);
        return !function.isvararg && function.nparams == As<Reflect::FunctionAccess>(type).parameters.size()
                   ? 2
                   : 1;
    }
    default: return 0;
    }
}

} // namespace Engine::Script
