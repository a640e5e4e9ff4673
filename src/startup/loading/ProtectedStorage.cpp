/*
 * Keeps named texts in one map in memory, where an unknown name reads the same as a cleared one.
 */
#include "startup/loading/ProtectedStorage.h"

#include <map>

#include "engine/core/Sandbox.h"

namespace Client {

namespace {

std::map<std::string, std::string>& Texts() {
    static std::map<std::string, std::string> texts;
    return Engine::Sandbox::Own(texts);
}

} // namespace

std::string ProtectedStorage::Get(const std::string& name) {
    const auto text = Texts().find(name);
    return text == Texts().end() ? "" : text->second;
}

void ProtectedStorage::Set(const std::string& name, const std::string& text) {
    // Erasing a name that isn't there does nothing, so clearing twice does no harm.
    if (text.empty())
        Texts().erase(name);
    else
        Texts()[name] = text;
}

} // namespace Client
