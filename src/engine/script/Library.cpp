/*
 * Sets up what scripts can call: a reduced set of Lua's own libraries and global functions that
 * find classes, patch methods, make objects and reach components. OpenLibrary does this once for a
 * Lua state, and the order counts, as the engine's print and load replace those of the base
 * library. Each global function checks its arguments, works through handles and the reflection
 * registry, and reports misuse by throwing ReflectError inside the Guarded wrapper.
 */
#include "engine/script/Library.h"

#include <algorithm>

#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>
#include <lualib.h>

#include "engine/core/EngineLog.h"
#include "engine/reflect/Patches.h"
#include "engine/scene/Object.h"
#include "engine/script/Function.h"
#include "engine/script/Handle.h"
#include "engine/script/Members.h"
#include "engine/script/State.h"
#include "engine/script/Values.h"

namespace Engine::Script {

namespace {

using Reflect::Class;
using Reflect::Method;
using Reflect::ReflectError;

// Only real strings pass. lua_tostring would also accept a number and turn it into a string on the
// stack. The index appears in the message, so it has to be the argument's number.
std::string TextArgument(lua_State* L, int index) {
    if (lua_type(L, index) != LUA_TSTRING)
        throw ReflectError("argument " + std::to_string(index) + ": expected a text, got " + Given(L, index));
    return lua_tostring(L, index);
}

// The methods of a name that the class has or inherits, or the one overload that is wanted. A slot's name
// ("__Hotfix1_IndexOf") tells both.
std::vector<const Method*> MethodsAt(lua_State* L, const Class& type, int nameIndex, int overloadIndex) {
    std::string name = TextArgument(L, nameIndex);
    // -1 stands for all overloads of the name.
    int overload = -1;
    constexpr std::string_view kPrefix = "__Hotfix";
    // In "__Hotfix1_IndexOf" the prefix takes 8 characters and the next underscore is at 9, so the
    // digits between them give overload 1, and cutting 10 characters leaves "IndexOf". Without
    // digits, as in "__Hotfix_IndexOf", the text stays an ordinary method name.
    const std::size_t line = name.find('_', kPrefix.size());
    if (name.starts_with(kPrefix) && line != name.npos && line > kPrefix.size() &&
        std::all_of(name.begin() + kPrefix.size(), name.begin() + static_cast<std::ptrdiff_t>(line),
                    [](char c) { return c >= '0' && c <= '9'; })) {
        overload = std::atoi(name.c_str() + kPrefix.size());
        name.erase(0, line + 1);
    }
    // An overload passed as an argument of its own wins over the one in the name.
    if (!lua_isnoneornil(L, overloadIndex)) Read(L, overloadIndex, Reflect::typeOf<int>, &overload);
    std::vector<const Method*> methods = type.FindMethods(name);
    if (overload >= 0)
        std::erase_if(methods, [&](const Method* method) { return method->overload != overload; });
    if (methods.empty())
        throw ReflectError(std::string(type.name) + " has no method " + name +
                           (overload >= 0 ? " with the number " + std::to_string(overload) : ""));
    return methods;
}

int FindClass(lua_State* L) {
    const std::string name = TextArgument(L, 1);
    // Enumerations are tried before classes and come as a plain table from names to numbers. It is
    // built anew at each call, so a script that changes its copy changes nobody else's.
    if (const Reflect::Enumeration* enumeration = Reflect::FindEnumeration(name)) {
        lua_newtable(L);
        for (const Reflect::Enumeration::Member& member : enumeration->members) {
            lua_pushlstring(L, member.name.data(), member.name.size());
            lua_pushinteger(L, member.number);
            lua_rawset(L, -3);
        }
        return 1;
    }
    PushClass(L, ClassAt(L, 1));
    return 1;
}

int PatchMethod(lua_State* L) {
    const Class& type = ClassAt(L, 1);
    // The arguments are the class, the method's name, the function or nil, and optionally the
    // overload. All of them are checked before the first patch is installed, so a refused call
    // leaves every method as it was.
    std::vector<const Method*> methods = MethodsAt(L, type, 2, 4);
    // nil has to be written out: lua_isnil is false for an argument that is missing, which ends in
    // the error below.
    if (!lua_isnil(L, 3) && !lua_isfunction(L, 3))
        throw ReflectError("argument 3: expected a function or nil, got " + Given(L, 3));
    // Overloads without a slot are passed over as long as at least one of the others has one.
    std::erase_if(methods, [](const Method* method) { return !method->FindSlot(); });
    if (methods.empty())
        throw ReflectError(std::string(type.name) + "." + TextArgument(L, 2) + " has no patch slot");
    for (const Method* method : methods) {
        std::shared_ptr<Reflect::Patch> patch;
        if (lua_isfunction(L, 3)) {
            // ScriptPatch takes the function off the stack, so each overload gets its own copy of
            // the value. Each also needs its own patch, as the parameters and the result to
            // convert differ. With nil the patch stays empty and is installed like that.
            lua_pushvalue(L, 3);
            patch = std::make_shared<ScriptPatch>(L, *method);
        }
        Reflect::Patches::Install(type, *method, std::move(patch));
        // Records the class that was named together with the method, which may be inherited from a
        // base.
        ScriptState::Of(L).patched.emplace(&type, method);
    }
    return 0;
}

int FindOriginal(lua_State* L) {
    const Class& type = ClassAt(L, 1);
    // The overload is the third argument here, not the fourth as in PatchMethod, since no function
    // is passed.
    PushCallable(L, MethodsAt(L, type, 2, 3), &type);
    return 1;
}

// None when the argument names no message.
const google::protobuf::Message* FindMessage(lua_State* L, int index) {
    if (lua_type(L, index) != LUA_TSTRING) return nullptr;
    // The generated pool knows the message types that are compiled into the program. The prototype
    // belongs to the factory and is shared by the whole process, so callers may only read or copy
    // it.
    const google::protobuf::Descriptor* const type =
        google::protobuf::DescriptorPool::generated_pool()->FindMessageTypeByName(lua_tostring(L, index));
    return type ? google::protobuf::MessageFactory::generated_factory()->GetPrototype(type) : nullptr;
}

int New(lua_State* L) {
    if (const google::protobuf::Message* model = FindMessage(L, 1)) {
        if (lua_gettop(L) > 1) throw ReflectError("a message is made without arguments");
        // The new message is a copy of the shared prototype, and the handle owns it through the
        // Ptr.
        PushTarget(L, Reflect::Target::Of(Ptr<google::protobuf::Message>(Reflect::CopyOf(*model))));
        return 1;
    }
    const Class& type = ClassAt(L, 1);
    // A component belongs to an object, which has to take it over when it is made; AddComponent
    // does both in one step.
    if (type.IsA(*Reflect::FindClass(typeid(Component))))
        throw ReflectError(std::string(type.name) + " is a component: addComponent makes it");
    const std::vector<const Method*> constructors = type.FindMethods("new");
    if (constructors.empty()) throw ReflectError(std::string(type.name) + " can't be made by scripts");
    PushCallable(L, constructors);
    // The callable takes the place of the class at index 1, right below the arguments. For
    // new(class, a, b) the stack holds three values, so lua_call gets two arguments.
    lua_replace(L, 1);
    lua_call(L, lua_gettop(L) - 1, 1);
    return 1;
}

Object& ObjectAt(lua_State* L, int index) {
    Handle* const handle = FindHandle(L, index);
    const Reflect::Target target = handle ? TargetAt(L, index, *handle) : Reflect::Target();
    // Anything but a handle leaves the target without a type. The comparison wants Object itself,
    // which is what makes the cast below valid.
    if (!target.type || target.type->exact != &typeid(Object))
        throw ReflectError("argument 1: expected Engine.Object, got " + Given(L, index));
    return *static_cast<Object*>(target.address);
}

int GetComponent(lua_State* L) {
    const Object& object = ObjectAt(L, 1);
    const Class& wanted = ClassAt(L, 2);
    for (const auto& component : object.Components()) {
        // A destroyed component can still be in the object's list, so it is skipped and the search
        // goes on to the next that fits.
        if (component->IsDestroyed()) continue;
        const Reflect::Instance instance = Reflect::Instance::Of(component.get());
        if (!instance.As(wanted)) continue;
        PushTarget(L, Reflect::Target::Of(instance));
        return 1;
    }
    // No value is returned when nothing fits, which a script sees as nil.
    return 0;
}

int AddComponent(lua_State* L) {
    Object& object = ObjectAt(L, 1);
    const Class& type = ClassAt(L, 2);
    const Class& base = *Reflect::FindClass(typeid(Component));
    // Checked before Create, so that no object of a wrong class is made and the cast to Component
    // can't miss.
    if (!type.IsA(base)) throw ReflectError(std::string(type.name) + " is no component");
    // Create gives the address of the whole object, while the pointer needs that of its Component
    // base, which can differ. The unique_ptr owns the component until Add takes it over.
    std::unique_ptr<Component> made(static_cast<Component*>(type.Cast(type.Create(), base)));
    const Ref<Component> component = object.Add(std::move(made));
    PushTarget(L, Reflect::Target::Of(Reflect::Instance::Of(component)));
    return 1;
}

// A number of exactly this type, for events whose handlers expect it.
int Box(lua_State* L) {
    using Reflect::typeOf;
    // Lua itself has only integers and floats, so the script has to name the exact C++ type.
    const std::pair<std::string_view, const Reflect::Type*> types[] = {{"bool", &typeOf<bool>},
                                                                       {"int8", &typeOf<std::int8_t>},
                                                                       {"uint8", &typeOf<std::uint8_t>},
                                                                       {"int16", &typeOf<std::int16_t>},
                                                                       {"uint16", &typeOf<std::uint16_t>},
                                                                       {"int32", &typeOf<std::int32_t>},
                                                                       {"uint32", &typeOf<std::uint32_t>},
                                                                       {"int64", &typeOf<std::int64_t>},
                                                                       {"uint64", &typeOf<std::uint64_t>},
                                                                       {"float", &typeOf<float>},
                                                                       {"double", &typeOf<double>}};
    const std::string name = TextArgument(L, 1);
    for (const auto& [known, type] : types) {
        if (name != known) continue;
        // The number is first converted into room of the chosen type, then boxed from there, so
        // the Value holds exactly that type. For box("uint8", 5) it holds a std::uint8_t, not
        // Lua's 64-bit integer.
        Reflect::Room room(*type);
        Read(L, 2, *type, room.Address());
        auto box = std::make_shared<Value>(type->access->box(room.Address()));
        Handle& handle = NewHandle(L);
        handle.type = &typeOf<Value>;
        // The address is taken before the owner is moved into the handle, which keeps the Value
        // alive from then on.
        handle.address = box.get();
        handle.owner = std::move(box);
        return 1;
    }
    throw ReflectError("there is no number type " + name);
}

int Print(lua_State* L) {
    std::string line;
    const int count = lua_gettop(L);
    for (int i = 1; i <= count; ++i) {
        // luaL_tolstring uses __tostring, so handles print their names. It pushes the text, which
        // has to be popped before the next value. The values are joined by tabs into one line of
        // the log.
        line += (i > 1 ? "\t" : "") + std::string(luaL_tolstring(L, i, nullptr));
        lua_pop(L, 1);
    }
    EngineLog::Write(LogChannel::Normal, line);
    return 0;
}

// Loads code as Lua's own function does, but only texts: a compiled chunk could do anything.
int Load(lua_State* L) {
    std::string code;
    if (lua_isfunction(L, 1)) {
        // As with Lua's own load, a function delivers the code in pieces, until it returns nil or
        // an empty text.
        while (true) {
            lua_pushvalue(L, 1);
            lua_call(L, 0, 1);
            std::size_t size = 0;
            const char* const piece = lua_tolstring(L, -1, &size);
            if (!piece || size == 0) break;
            code.append(piece, size);
            lua_pop(L, 1);
        }
    } else {
        std::size_t size;
        const char* const text = luaL_checklstring(L, 1, &size);
        code.assign(text, size);
    }
    // Without a name the code itself serves as one in error messages.
    const std::string name = luaL_optstring(L, 2, code.c_str());
    // Asked before the chunk is pushed: with three arguments the chunk itself lands at index 4 and
    // would be taken for the table of names.
    const bool hasNames = !lua_isnone(L, 4);
    if (luaL_loadbufferx(L, code.data(), code.size(), name.c_str(), "t") != LUA_OK) {
        // Puts nil below the error message, so the script gets nil and the message, as from Lua's
        // own load.
        lua_pushnil(L);
        lua_insert(L, -2);
        return 2;
    }
    if (hasNames) {
        lua_pushvalue(L, 4);
        // The first upvalue of a loaded chunk is _ENV, the table in which it looks up globals.
        // lua_setupvalue pops the value only if it succeeds, hence the pop for the other case.
        if (!lua_setupvalue(L, -2, 1)) lua_pop(L, 1);
    }
    return 1;
}

// Works for "_G" as well, since the table of globals holds itself under that name.
void Remove(lua_State* L, const char* table, std::initializer_list<const char*> names) {
    lua_getglobal(L, table);
    for (const char* name : names) {
        lua_pushnil(L);
        lua_setfield(L, -2, name);
    }
    lua_pop(L, 1);
}

} // namespace

void OpenLibrary(lua_State* L) {
    const luaL_Reg libraries[] = {{"_G", &luaopen_base},
                                  {"string", &luaopen_string},
                                  {"table", &luaopen_table},
                                  {"math", &luaopen_math},
                                  {"utf8", &luaopen_utf8},
                                  {"os", &luaopen_os},
                                  {"coroutine", &luaopen_coroutine}};
    for (const luaL_Reg& library : libraries) {
        // The last argument makes the library a global. A copy also stays on the stack, which the
        // next line pops.
        luaL_requiref(L, library.name, library.func, 1);
        lua_pop(L, 1);
    }
    // The base and os libraries bring functions that reach files, the environment and the process.
    // Of os there remain clock, date, difftime and time.
    Remove(L, "_G", {"dofile", "loadfile"});
    Remove(L, "string", {"dump"});
    Remove(L, "os", {"execute", "exit", "getenv", "remove", "rename", "setlocale", "tmpname"});

    RegisterHandles(L);
    RegisterCallables(L);
    // Registered after the base library, whose print and load would otherwise overwrite these.
    const luaL_Reg ours[] = {{"class", &Guarded<&FindClass>},
                             {"patch", &Guarded<&PatchMethod>},
                             {"original", &Guarded<&FindOriginal>},
                             {"new", &Guarded<&New>},
                             {"component", &Guarded<&GetComponent>},
                             {"addComponent", &Guarded<&AddComponent>},
                             {"box", &Guarded<&Box>},
                             {"print", &Guarded<&Print>},
                             {"load", &Guarded<&Load>}};
    for (const luaL_Reg& function : ours)
        lua_register(L, function.name, function.func);
}

} // namespace Engine::Script
