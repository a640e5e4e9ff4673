/*
 * Runs functions written in Lua on behalf of C++. A function is taken off the Lua stack into the
 * registry; each call then opens an entry in the state's openCalls, pushes self and the arguments,
 * runs the function and turns what it returns into an address that C++ can read. A converted
 * result stays in the function object, so the next call replaces it. Patches of methods and
 * std::function targets both go through this one path.
 */
#include "engine/script/Function.h"

#include "engine/script/Handle.h"
#include "engine/script/Values.h"

namespace Engine::Script {

namespace {

using Reflect::Kind;
using Reflect::Method;
using Reflect::Type;

// Calls without a self, and never hands out its result as a reference.
class FunctionCallback final : public Reflect::Callback {
public:
    FunctionCallback(lua_State* L, const Reflect::FunctionAccess& access)
        : function(L, access.parameters, access.result, false) {}
    void* Call(void* const* arguments) override { return function.Call(nullptr, nullptr, arguments); }

private:
    Function function;
};

} // namespace

Function::Function(lua_State* L, std::span<const Reflect::Parameter> parameters, const Type* result,
                   bool returnsReference)
    : state(ScriptState::Of(L).shared_from_this()),
      parameters(parameters),
      result(result && result->kind == Kind::Void ? nullptr : result),
      returnsReference(returnsReference),
      function(luaL_ref(L, LUA_REGISTRYINDEX)) {
    // A single output is enough to make Call ask Lua for all returned values instead of one.
    for (const Reflect::Parameter& parameter : parameters)
        hasOutputs = hasOutputs || parameter.isOutput;
}

Function::~Function() {
    // After the end of the Lua state there is nothing to release. On another thread the registry
    // entry stays, since a Lua state can't be used from two threads at once.
    if (state->lua && state->thread == std::this_thread::get_id())
        luaL_unref(state->lua, LUA_REGISTRYINDEX, function);
}

void* Function::Call(const Reflect::Class* selfClass, void* self, void* const* arguments) {
    if (state->thread != std::this_thread::get_id())
        throw ScriptError("a function of a script was called on another thread", {});
    lua_State* const L = state->lua;
    if (!L) throw ScriptError("a function of a script was called after its end", {});
    luaL_checkstack(L, static_cast<int>(parameters.size()) + 8, "too many calls in calls");

    // Closes the entry and clears the stack also when an exception leaves the call. Returned
    // values are off the stack after that, so TakeResult has to copy or keep whatever its address
    // leads to.
    struct Open {
        ScriptState& state;
        lua_State* L;
        int top;
        ~Open() {
            state.openCalls.pop_back();
            lua_settop(L, top);
        }
    } open{*state, L, lua_gettop(L)};
    // The numbers only grow, which keeps openCalls in ascending order for the binary search in
    // Resolve.
    const std::uint64_t call = ++state->lastCall;
    state->openCalls.push_back({call, parameters, arguments, {}});

    lua_rawgeti(L, LUA_REGISTRYINDEX, function);
    int count = 0;
    if (selfClass) {
        PushTarget(L, Reflect::Target::Of(Reflect::Instance::Of(*selfClass, self)), call);
        ++count;
    }
    for (const Reflect::Parameter& parameter : parameters) {
        // With a self, count is already 1 at the first parameter, so 1 comes off again to reach
        // arguments[0].
        Push(L, *parameter.type, arguments[count - (selfClass ? 1 : 0)], {.call = call});
        ++count;
    }
    Script::Call(L, count, hasOutputs ? LUA_MULTRET : 1);

    // Without a result the function's own address stands in, because callers are promised an
    // address.
    void* const answer = result ? TakeResult(L, open.top + 1) : this;
    if (hasOutputs) {
        // With a result, "return r, x" leaves r at top + 1 and the first output x at top + 2;
        // without one, x is at top + 1. Outputs that the script doesn't return keep the value they
        // had.
        int index = open.top + (result ? 2 : 1);
        for (std::size_t i = 0; i < parameters.size() && index <= lua_gettop(L); ++i)
            if (parameters[i].isOutput && parameters[i].type->access)
                Read(L, index++, *parameters[i].type, arguments[i]);
    }
    return answer;
}

void* Function::TakeResult(lua_State* L, int index) {
    // Under LUA_MULTRET a script that returns nothing leaves no value here, so nil takes its
    // place.
    if (lua_gettop(L) < index) lua_pushnil(L);
    const Type& type = *result;
    Handle* const handle = FindHandle(L, index);
    // A patched routine may return another one to go on with; if it returns none, it is over.
    if (Reflect::IsRoutine(type)) {
        const Reflect::Target target = handle ? TargetAt(L, index, *handle) : Reflect::Target();
        routine = static_cast<Routine*>(target.address ? target.As(type) : nullptr);
        kept = target.owner;
        return static_cast<void*>(&routine);
    }
    if (type.kind == Kind::Object) {
        const Reflect::Target target = handle ? TargetAt(L, index, *handle) : Reflect::Target();
        void* const object = target.address ? target.As(type) : nullptr;
        if (!object) Reflect::ThrowMisfit(type, Given(L, index));
        kept = target.owner;
        if (returnsReference) return object;
        if (std::shared_ptr<void> copy = target.CopyAs(type)) kept = std::move(copy);
        return kept ? kept.get() : object;
    }
    // The place that the script's handle leads to is passed on, so that what the caller writes
    // through the reference arrives there.
    if (returnsReference && handle && handle->type == result) {
        kept = handle->owner;
        return Resolve(L, index, *handle);
    }
    // Nested calls have removed their entries by now, so the last one belongs to this call.
    Value& last = state->openCalls.back().result;
    if (type.kind == Kind::Value && IsUntouched(L, index, type, &last))
        return room.emplace(type, &last).Address();
    room.emplace(type);
    if (type.kind == Kind::Text && static_cast<const Reflect::TextAccess*>(type.access)->isView) {
        std::size_t size = 0;
        const char* const letters = lua_tolstring(L, index, &size);
        if (!letters) Reflect::ThrowMisfit(type, Given(L, index));
        // A view doesn't own its letters, and Lua may free the string once it is off the stack, so
        // the member keeps them.
        text.assign(letters, size);
        static_cast<const Reflect::TextAccess*>(type.access)->set(room->Address(), text);
    } else {
        Read(L, index, type, room->Address());
    }
    return room->Address();
}

// A method named "new" gets its self even if it is static, and whatever its patch returns is
// ignored.
ScriptPatch::ScriptPatch(lua_State* L, const Method& method)
    : selfClass(method.isStatic && method.name != "new" ? nullptr : method.owner),
      function(L, method.parameters, method.name == "new" ? nullptr : method.result,
               method.returnsReference) {}

void* ScriptPatch::Run(void* self, void* const* arguments) {
    return function.Call(selfClass, self, arguments);
}

void MakeFunction(lua_State* L, const Type& type, void* target) {
    const auto& access = *static_cast<const Reflect::FunctionAccess*>(type.access);
    access.make(target, std::make_shared<FunctionCallback>(L, access));
}

} // namespace Engine::Script
