#pragma once

#include <string>
#include <string_view>

#include "engine/core/Ptr.h"
#include "engine/script/ScriptEnvironment.h"

namespace Pb {
class HotfixCodes;
}

namespace Client::Manager {

// Runs patch code: texts in Lua that replace methods while the program runs. Main thread only. What scripts
// can do stands in src/engine/script/README.md.
class QuillManager {
public:
    // The version of protocol and data. Patches that were stored under another version are dropped.
    static constexpr const char* kProtocolVersion = "58";

    // Lives until the program ends, as the patches do.
    static QuillManager& Instance();

    // Never throws: what goes wrong is written to the engine's error log, with the code.
    void LoadHotFixLuaScript(std::string_view code);

    // Runs the patches that are kept in the preferences.
    void CheckNeedUpdateLuaScripts() { LoadLocalLuaCodes(); }
    void LoadLocalLuaCodes();
    // Takes the new patches into the kept list, in place of older ones with the same numbers, and runs them.
    void UpdateLocalLuaCodes(Ptr<Pb::HotfixCodes> codes);

    // Replaces the mail badge of the hall, to see that patches work.
    void LoadLuaStringForDebug();

private:
    QuillManager() = default;

    static QuillManager* sInstance;
    Engine::ScriptEnvironment luaenv;
    Ptr<Pb::HotfixCodes> luaCodes;
};

} // namespace Client::Manager
