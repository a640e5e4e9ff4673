#pragma once

#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/core/Value.h"

namespace Engine {

// A script that couldn't be read or run. The text names chunk and line.
class ScriptError : public std::runtime_error {
public:
    ScriptError(const std::string& text, std::string trace)
        : std::runtime_error(text),
          trace(std::move(trace)) {}
    const std::string& Trace() const noexcept { return trace; }

private:
    std::string trace;
};

struct ScriptState;

// Lua with access to the classes of the registry, private members included; README.md tells what scripts can
// do. They have no way to files, processes and native libraries. One thread only: methods that a script has
// replaced run their own bodies on others. Patches end with the environment.
class ScriptEnvironment {
public:
    ScriptEnvironment();
    ~ScriptEnvironment();
    ScriptEnvironment(const ScriptEnvironment&) = delete;
    ScriptEnvironment& operator=(const ScriptEnvironment&) = delete;

    // Runs a text as one chunk among the global names and gives what it returns first. Compiled chunks are
    // refused. Throws ScriptError.
    Value Run(std::string_view code, const std::string& chunkName);

private:
    std::shared_ptr<ScriptState> state;
};

} // namespace Engine
