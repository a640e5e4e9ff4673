#pragma once

#include <memory>
#include <optional>
#include <span>

#include <lauxlib.h>

#include "engine/reflect/Lookup.h"
#include "engine/reflect/Patch.h"
#include "engine/scene/Routine.h"
#include "engine/script/State.h"

namespace Engine::Script {

// A function of a script that C++ calls with arguments of given types.
class Function {
public:
    // Takes the function from the top of the stack. Without "result" whatever it returns is left alone.
    Function(lua_State* L, std::span<const Reflect::Parameter> parameters, const Reflect::Type* result,
             bool returnsReference);
    ~Function();
    Function(const Function&) = delete;
    Function& operator=(const Function&) = delete;

    // Gives the address of the result, good until the next call; never none. Parameters that the method may
    // write to are what the function returns after its result, if it returns them.
    void* Call(const Reflect::Class* selfClass, void* self, void* const* arguments);

private:
    void* TakeResult(lua_State* L, int index);

    std::shared_ptr<ScriptState> state;
    std::span<const Reflect::Parameter> parameters;
    const Reflect::Type* result;
    bool returnsReference;
    bool hasOutputs = false;
    int function;
    std::optional<Reflect::Room> room;
    std::shared_ptr<void> kept;
    Routine* routine = nullptr;
    std::string text;
};

// What a script puts in place of a method.
class ScriptPatch final : public Reflect::Patch {
public:
    ScriptPatch(lua_State* L, const Reflect::Method& method);

    void* Run(void* self, void* const* arguments) override;

private:
    const Reflect::Class* selfClass; // none for a static method
    Function function;
};

// Makes the function on top of the stack, which it takes, into a std::function.
void MakeFunction(lua_State* L, const Reflect::Type& type, void* target);

} // namespace Engine::Script
