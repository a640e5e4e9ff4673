#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"

namespace Engine {

// What "read" makes of the text of a file under assets. None when there is no such file; none, and an error
// in the log, when it throws.
template <class Read>
auto ReadDescribed(std::string_view path, std::string_view ending, Read read) -> decltype(read("")) {
    const std::string name = std::string(path).append(ending);
    const std::optional<std::string> text = Files::Read(Files::Asset(name));
    try {
        if (text) return read(*text);
    } catch (const std::runtime_error& error) {
        EngineLog::Error("{0}:{1}", name, error.what());
    }
    return nullptr;
}

} // namespace Engine
