#include "engine/script/Members.h"

#include <algorithm>
#include <optional>
#include <ranges>
#include <span>

#include "engine/reflect/Patches.h"
#include "engine/script/State.h"
#include "engine/script/Values.h"

namespace Engine::Script {

namespace {

using Reflect::Class;
using Reflect::Field;
using Reflect::Kind;
using Reflect::Method;
using Reflect::ReflectError;
using Reflect::Type;

const char kMembers = 0; // its address is a key of Lua's registry

std::string NameOf(const Method& method) {
    return std::string(method.owner->name) + "." + std::string(method.name);
}

// A script's values, converted to what a function takes.
class Arguments {
public:
    Arguments(lua_State* L, int first, std::span<const Reflect::Parameter> parameters)
        : L(L),
          first(first),
          parameters(parameters),
          rooms(std::make_unique<std::optional<Reflect::Room>[]>(parameters.size())) {
        addresses.reserve(parameters.size());
        for (std::size_t i = 0; i < parameters.size(); ++i) {
            try {
                addresses.push_back(Make(first + static_cast<int>(i), i, rooms[i]));
            } catch (const ReflectError& error) {
                throw ReflectError("argument " + std::to_string(i + 1) + ": " + error.what());
            }
        }
    }

    void* const* Addresses() const { return addresses.data(); }

    // Pushes what the function may have written into its parameters, objects aside, as Function::Call reads
    // it.
    int PushOutputs() {
        int count = 0;
        for (std::size_t i = 0; i < parameters.size(); ++i) {
            if (!parameters[i].isOutput || !parameters[i].type->access) continue;
            if (rooms[i])
                PushCopy(L, *parameters[i].type, addresses[i]);
            else
                lua_pushvalue(L, first + static_cast<int>(i)); // the script's own value
            ++count;
        }
        return count;
    }

private:
    void* Make(int index, std::size_t number, std::optional<Reflect::Room>& room) {
        const Reflect::Parameter& parameter = parameters[number];
        const Type& type = *parameter.type;
        Handle* const handle = FindHandle(L, index);
        if (type.kind == Kind::Object) {
            const Reflect::Target target = handle ? TargetAt(L, index, *handle) : Reflect::Target();
            void* const object = target.address ? target.As(type) : nullptr;
            if (!object) Reflect::ThrowMisfit(type, Given(L, index));
            if (!parameter.isValue) return object;
            copies.push_back(target.CopyAs(type));
            if (copies.back()) return copies.back().get();
            // What can't be copied is taken away from the script, or from the call that brought it.
            if (target.owner || FindGiven(index, number)) return object;
            throw ReflectError("objects of " + std::string(type.name) + " can't be copied");
        }
        if (handle && handle->Holds(type) && !parameter.isValue &&
            !(parameter.isOutput && handle->isReadOnly))
            return Resolve(L, index, *handle);
        if (void* const given = parameter.isOutput ? nullptr : FindGiven(index, number)) {
            if (!parameter.isValue) return given;
            return room.emplace(type, given).Address();
        }
        room.emplace(type);
        Read(L, index, type, room->Address());
        return room->Address();
    }

    // An argument that a patch hands on untouched stays what it was, down to the type of a number in a box.
    void* FindGiven(int index, std::size_t number) {
        for (const ScriptState::OpenCall& call : std::views::reverse(ScriptState::Of(L).openCalls))
            if (call.parameters.data() == parameters.data() &&
                IsUntouched(L, index, *parameters[number].type, call.arguments[number]))
                return call.arguments[number];
        return nullptr;
    }

    lua_State* L;
    int first;
    std::span<const Reflect::Parameter> parameters;
    std::unique_ptr<std::optional<Reflect::Room>[]> rooms;
    std::vector<std::shared_ptr<void>> copies;
    std::vector<void*> addresses;
};

// Missing arguments add nothing: "IsLocked()" calls the overload without parameters, though nil would fit the
// one with a parameter.
int FitAll(lua_State* L, int first, std::span<const Reflect::Parameter> parameters) {
    const int given = lua_gettop(L) - first + 1;
    const auto count = static_cast<int>(parameters.size());
    if (given > count) return 0;
    int sum = 0;
    for (int i = 0; i < count; ++i) {
        const int fit = Fit(L, first + i, *parameters[i].type);
        if (fit == 0) return 0;
        if (i < given) sum += fit;
    }
    return 2 * sum + (given < count ? 1 : 2);
}

// Where a method's arguments begin: object:Method(a), Class.Method(object, a), Class.Static(a) and
// object:Static(a) are all good.
int FirstArgument(lua_State* L, const Method& method) {
    if (!method.isStatic) return 2;
    const Handle* const handle = FindHandle(L, 1);
    const bool hasObject = handle && handle->known && handle->known->IsA(*method.owner) &&
                           lua_gettop(L) > static_cast<int>(method.parameters.size());
    return hasObject ? 2 : 1;
}

void PushResult(lua_State* L, const Method& method, void* result) {
    if (!result) return;
    const Type& type = *method.result;
    if (std::vector<ScriptState::OpenCall>& open = ScriptState::Of(L).openCalls;
        type.kind == Kind::Value && !open.empty())
        open.back().result = *static_cast<const Value*>(result);
    if (method.name == "new") {
        const Class& made = *method.owner;
        const std::shared_ptr<void> owner(result, [&made](void* object) { made.Destroy(object); });
        return PushTarget(L, {result, owner, &made, nullptr});
    }
    if (method.returnsReference) {
        if (method.isStatic) return Push(L, type, result, {});
        return Push(L, type, result, {.parent = 1, .step = Handle::Step::Beside});
    }
    if (type.kind != Kind::Object) return PushMoved(L, type, result);
    if (!method.keep) throw ReflectError("what " + NameOf(method) + " returns can't be kept");
    PushShared(L, type, method.keep(result));
}

int CallMethods(lua_State* L) { // upvalues: the methods, and the class whose patches are passed by
    const std::span methods(static_cast<const Method**>(lua_touserdata(L, lua_upvalueindex(1))),
                            lua_rawlen(L, lua_upvalueindex(1)) / sizeof(void*));
    const auto* const originalOf = static_cast<const Class*>(lua_touserdata(L, lua_upvalueindex(2)));
    const Method* chosen = nullptr;
    int best = 0;
    for (const Method* method : methods) {
        const int fit = FitAll(L, FirstArgument(L, *method), method->parameters);
        if (fit <= best) continue;
        best = fit;
        chosen = method;
    }
    const Method& method = chosen ? *chosen : *methods.front();
    const int first = FirstArgument(L, method);
    const int given = lua_gettop(L) - first + 1;
    const auto count = static_cast<int>(method.parameters.size());
    try {
        if (!chosen && methods.size() > 1) throw ReflectError("no overload takes these arguments");
        if (given > count)
            throw ReflectError("takes " + std::to_string(count) + " arguments, got " + std::to_string(given));
        if (!method.HasBody()) throw ReflectError("has no body");
        void* self = nullptr;
        if (!method.isStatic) {
            Handle* const handle = FindHandle(L, 1);
            if (!handle || !handle->known) throw ReflectError("needs an object before its arguments");
            self = handle->known->Cast(Resolve(L, 1, *handle), *method.owner);
            if (!self) throw ReflectError("needs an object of its class");
        }
        lua_settop(L, first + count - 1);
        Arguments arguments(L, first, method.parameters);
        struct Context {
            lua_State* L;
            const Method& method;
        } context{L, method};
        const Method::Sink sink = [](void* place, void* result) {
            const Context& c = *static_cast<Context*>(place);
            PushResult(c.L, c.method, result);
        };
        const int top = lua_gettop(L);
        if (originalOf)
            Reflect::Patches::CallOriginal(*originalOf, method, self, arguments.Addresses(), sink, &context);
        else
            method.Invoke(self, arguments.Addresses(), sink, &context);
        arguments.PushOutputs();
        return lua_gettop(L) - top;
    } catch (const ReflectError& error) {
        const std::string name = NameOf(method);
        if (std::string_view(error.what()).starts_with(name)) throw;
        throw ReflectError(name + ": " + error.what());
    }
}

// Leaves a Field as light userdata or a function on the stack.
void PushMember(lua_State* L, const Class& type, const char* name) {
    lua_rawgetp(L, LUA_REGISTRYINDEX, &kMembers);
    if (lua_rawgetp(L, -1, &type) != LUA_TTABLE) {
        lua_pop(L, 1);
        lua_newtable(L);
        lua_pushvalue(L, -1);
        lua_rawsetp(L, -3, &type);
    }
    lua_remove(L, -2);
    lua_pushstring(L, name);
    if (lua_rawget(L, -2) == LUA_TNIL) {
        lua_pop(L, 1);
        if (const Field* field = type.FindField(name)) {
            lua_pushlightuserdata(L, const_cast<Field*>(field));
        } else {
            const std::vector<const Method*> methods = type.FindMethods(name);
            if (methods.empty()) throw ReflectError(std::string(type.name) + " has no member " + name);
            PushCallable(L, methods);
        }
        lua_pushstring(L, name);
        lua_pushvalue(L, -2);
        lua_rawset(L, -4);
    }
    lua_remove(L, -2);
}

void* PlaceOf(lua_State* L, Handle& handle, const Field& field, void*& whole) {
    whole = nullptr;
    if (field.IsStatic()) return field.address;
    whole = Resolve(L, 1, handle);
    return field.In(handle.known->Cast(whole, *field.owner));
}

// Scripts can't write the engine's private fields: they hold scenes together, and only its methods keep them
// in order.
bool IsReadOnly(const Field& field) {
    return field.isConst || (!field.isPublic && field.owner->name.starts_with("Engine."));
}

const Reflect::ListAccess& List(const Type& type) {
    return *static_cast<const Reflect::ListAccess*>(type.access);
}
const Reflect::MapAccess& Map(const Type& type) {
    return *static_cast<const Reflect::MapAccess*>(type.access);
}

int GetElement(lua_State* L, Handle& handle) {
    const Type& type = *handle.type;
    void* const whole = Resolve(L, 1, handle);
    if (type.kind == Kind::List && lua_isinteger(L, 2)) {
        const auto index = static_cast<std::size_t>(lua_tointeger(L, 2) - 1);
        if (index >= List(type).count(whole))
            lua_pushnil(L);
        else
            Push(L, *type.element, List(type).at(whole, index),
                 {.parent = 1, .step = Handle::Step::Element, .place = index});
        return 1;
    }
    if (type.kind == Kind::Map) {
        Reflect::Room key(*type.key);
        Read(L, 2, *type.key, key.Address());
        void* const value = Map(type).find(whole, key.Address());
        if (!value)
            lua_pushnil(L);
        else
            Push(L, *type.element, value, {.parent = 1, .step = Handle::Step::Key, .key = 2});
        return 1;
    }
    throw ReflectError(std::string(type.name) + " has no member " + luaL_tolstring(L, 2, nullptr));
}

void SetElement(lua_State* L, Handle& handle) {
    const Type& type = *handle.type;
    void* const whole = Resolve(L, 1, handle);
    const bool isObject = type.element && type.element->kind == Kind::Object;
    if (type.kind == Kind::List && lua_isinteger(L, 2) && !List(type).isSet) {
        const auto index = static_cast<std::size_t>(lua_tointeger(L, 2) - 1);
        const std::size_t count = List(type).count(whole);
        if (index <= count && !isObject) {
            Reflect::Room value(*type.element);
            Read(L, 3, *type.element, value.Address());
            if (index == count) return List(type).append(whole, value.Address());
            return type.element->access->assign(List(type).at(whole, index), value.Address());
        }
    } else if (type.kind == Kind::Map) {
        Reflect::Room key(*type.key);
        Read(L, 2, *type.key, key.Address());
        if (lua_isnil(L, 3)) return Map(type).erase(whole, key.Address());
        if (!isObject) {
            Reflect::Room value(*type.element);
            Read(L, 3, *type.element, value.Address());
            return Map(type).set(whole, key.Address(), value.Address());
        }
    }
    throw ReflectError("this element of " + std::string(type.name) +
                       " can't be set; give the field a whole new table");
}

int NextElement(lua_State* L) { // of a list: the list and the last number
    const lua_Integer next = lua_tointeger(L, 2) + 1;
    lua_pushinteger(L, next);
    lua_pushinteger(L, next);
    lua_gettable(L, 1);
    return lua_isnil(L, -1) ? 1 : 2;
}

int NextKey(lua_State* L) { // upvalues: the map, its keys and how many are done
    while (true) {
        const lua_Integer next = lua_tointeger(L, lua_upvalueindex(3)) + 1;
        lua_pushinteger(L, next);
        lua_replace(L, lua_upvalueindex(3));
        if (lua_rawgeti(L, lua_upvalueindex(2), next) == LUA_TNIL) return 1;
        lua_pushvalue(L, -1);
        if (lua_gettable(L, lua_upvalueindex(1)) != LUA_TNIL) return 2; // else it has been removed
        lua_pop(L, 2);
    }
}

} // namespace

void RegisterCallables(lua_State* L) {
    lua_newtable(L);
    lua_rawsetp(L, LUA_REGISTRYINDEX, &kMembers);
}

void PushCallable(lua_State* L, const std::vector<const Method*>& methods, const Class* originalOf) {
    // Plain memory of Lua's: a finalizer can bring the function back after its own would have run.
    void* const room = lua_newuserdatauv(L, methods.size() * sizeof(void*), 0);
    std::ranges::copy(methods, static_cast<const Method**>(room));
    lua_pushlightuserdata(L, const_cast<Class*>(originalOf));
    lua_pushcclosure(L, &Guarded<&CallMethods>, 2);
}

int GetMember(lua_State* L) {
    Handle& handle = *FindHandle(L, 1);
    if (handle.type) return GetElement(L, handle);
    const char* const name = lua_type(L, 2) == LUA_TSTRING ? lua_tostring(L, 2) : nullptr;
    if (!name) throw ReflectError("members have names, not numbers");
    if (handle.message) {
        PushMessageField(L, 1, name);
        return 1;
    }
    PushMember(L, *handle.known, name);
    if (!lua_islightuserdata(L, -1)) return 1;
    const Field& field = *static_cast<const Field*>(lua_touserdata(L, -1));
    void* whole;
    void* const place = PlaceOf(L, handle, field, whole);
    if (field.IsStatic()) {
        Push(L, *field.type, place, {.isReadOnly = IsReadOnly(field)});
    } else {
        const auto offset = static_cast<std::size_t>(static_cast<char*>(place) - static_cast<char*>(whole));
        Push(L, *field.type, place,
             {.parent = 1, .step = Handle::Step::Offset, .place = offset, .isReadOnly = IsReadOnly(field)});
    }
    return 1;
}

int SetMember(lua_State* L) {
    Handle& handle = *FindHandle(L, 1);
    if (handle.isReadOnly) throw ReflectError("this " + std::string(handle.Name()) + " is read-only");
    if (handle.type) {
        SetElement(L, handle);
        return 0;
    }
    const char* const name = lua_type(L, 2) == LUA_TSTRING ? lua_tostring(L, 2) : nullptr;
    if (!name) throw ReflectError("members have names, not numbers");
    if (handle.message) {
        SetMessageField(L, 1, name, 3);
        return 0;
    }
    PushMember(L, *handle.known, name);
    const std::string full = std::string(handle.known->name) + "." + name;
    if (!lua_islightuserdata(L, -1)) throw ReflectError(full + " is a method; patch replaces it");
    const Field& field = *static_cast<const Field*>(lua_touserdata(L, -1));
    if (field.isConst) throw ReflectError(full + " is constant");
    if (IsReadOnly(field)) throw ReflectError(full + " is read-only");
    const bool isLazy = field.type->kind == Kind::Lazy;
    const Type& type = isLazy ? *field.type->element : *field.type;
    if (type.kind == Kind::Object) throw ReflectError(full + " can't be replaced; set the fields in it");
    void* whole;
    void* const place = PlaceOf(L, handle, field, whole);
    try {
        Reflect::Room value(type);
        Read(L, 3, type, value.Address());
        type.access->assign(isLazy ? List(*field.type).at(place, 0) : place, value.Address());
    } catch (const ReflectError& error) {
        throw ReflectError(full + ": " + error.what());
    }
    return 0;
}

int CountElements(lua_State* L) {
    Handle& handle = *FindHandle(L, 1);
    void* const whole = Resolve(L, 1, handle);
    if (!handle.type || (handle.type->kind != Kind::List && handle.type->kind != Kind::Map))
        throw ReflectError("only lists and maps have a length");
    const std::size_t count =
        handle.type->kind == Kind::List ? List(*handle.type).count(whole) : Map(*handle.type).count(whole);
    lua_pushinteger(L, static_cast<lua_Integer>(count));
    return 1;
}

int WalkElements(lua_State* L) {
    Handle& handle = *FindHandle(L, 1);
    void* const whole = Resolve(L, 1, handle);
    if (handle.type && handle.type->kind == Kind::List) {
        lua_pushcfunction(L, &Guarded<&NextElement>);
        lua_pushvalue(L, 1);
        lua_pushinteger(L, 0);
        return 3;
    }
    if (!handle.type || handle.type->kind != Kind::Map)
        throw ReflectError("only lists and maps have elements");
    struct Context {
        lua_State* L;
        const Type& key;
        lua_Integer count;
    } context{L, *handle.type->key, 0};
    lua_pushvalue(L, 1);
    lua_newtable(L);
    Map(*handle.type)
        .walk(
            whole,
            [](void* place, const void* key, void*) {
                Context& c = *static_cast<Context*>(place);
                PushCopy(c.L, c.key, const_cast<void*>(key));
                lua_rawseti(c.L, -2, ++c.count);
                return true;
            },
            &context);
    lua_pushinteger(L, 0);
    lua_pushcclosure(L, &Guarded<&NextKey>, 3);
    return 1;
}

int CallFunction(lua_State* L) {
    Handle& handle = *FindHandle(L, 1);
    if (!handle.type || handle.type->kind != Kind::Function) throw ReflectError("this is no function");
    const auto& access = *static_cast<const Reflect::FunctionAccess*>(handle.type->access);
    const auto count = static_cast<int>(access.parameters.size());
    if (lua_gettop(L) - 1 > count)
        throw ReflectError("the function takes " + std::to_string(count) + " arguments");
    lua_settop(L, 1 + count);
    Arguments arguments(L, 2, access.parameters);
    struct Context {
        lua_State* L;
        const Type& type;
    } context{L, *access.result};
    const int top = lua_gettop(L);
    access.call(
        Resolve(L, 1, handle), arguments.Addresses(),
        [](void* place, void* result) {
            const Context& c = *static_cast<Context*>(place);
            if (!result) return;
            if (c.type.kind == Kind::Object) throw ReflectError("what the function returns can't be kept");
            PushCopy(c.L, c.type, result);
        },
        &context);
    arguments.PushOutputs();
    return lua_gettop(L) - top;
}

} // namespace Engine::Script
