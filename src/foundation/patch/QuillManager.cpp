#include "foundation/patch/QuillManager.h"

#include <algorithm>

#include "engine/core/EngineLog.h"
#include "engine/core/Preferences.h"
#include "engine/core/Sandbox.h"
#include "foundation/util/Protobuf.h"
#include "proto/hotfix.pb.h"

namespace Client::Manager {

namespace {

constexpr const char* kHOTFIX_CODE_CONTENT = "HotfixCodeContentKey";
constexpr const char* kHOTFIX_PROTOCOL_VERSION = "HotfixProtocolVersionKey";

constexpr const char* kDebugPatch = R"(
patch("Client.UI.MainScene.MainPresenter", "SetMailRedPoint", function(self, count)
    self.mailRedPoint:SetActive(count > 0)
    if count > 0 then self.mailRedPointCount:SetText(tostring(count)) end
    class("Engine.EngineLog").Write("Error", "the mail badge is patched")
end)
)";

} // namespace

QuillManager* QuillManager::sInstance = nullptr;

QuillManager& QuillManager::Instance() {
    QuillManager*& instance = Engine::Sandbox::Own(sInstance);
    if (instance) return *instance;
    instance = new QuillManager();
    if (Engine::Sandbox* const sandbox = Engine::Sandbox::Current())
        sandbox->AtEnd([made = instance] { delete made; });
    return *instance;
}

void QuillManager::LoadHotFixLuaScript(std::string_view code) {
    const auto report = [&](const std::string& trace, const char* text) {
        Engine::EngineLog::Error("{0}\n{1}\n{2}\n{3}", "excute hot fix lua failed!", code, trace, text);
    };
    try {
        luaenv.Run(code, "chunk");
    } catch (const Engine::ScriptError& error) {
        report(error.Trace(), error.what());
    } catch (const std::exception& error) {
        report({}, error.what());
    }
}

void QuillManager::LoadLocalLuaCodes() {
    Engine::Preferences& preferences = Engine::Preferences::Current();
    if (preferences.GetText(kHOTFIX_PROTOCOL_VERSION) != kProtocolVersion) {
        preferences.SetText(kHOTFIX_CODE_CONTENT, "");
        preferences.SetText(kHOTFIX_PROTOCOL_VERSION, kProtocolVersion);
    }
    const std::string content = preferences.GetText(kHOTFIX_CODE_CONTENT);
    if (content.empty()) return;
    try {
        luaCodes = Protobuf::DeserializeFromHexString<Pb::HotfixCodes>(content);
        const Pb::HotfixCodes running = *luaCodes; // a patch may change the list
        for (const Pb::HotfixCode& code : running.codes())
            LoadHotFixLuaScript(code.lua_code());
    } catch (const std::exception&) {
        Engine::EngineLog::Normal("exception QuillCodes deserialize");
    }
}

void QuillManager::UpdateLocalLuaCodes(Ptr<Pb::HotfixCodes> codes) {
    Pb::HotfixCodes received; // the list given may be the kept one, and patches may change that
    received.CopyFrom(*codes);
    if (!luaCodes) {
        luaCodes = codes;
    } else {
        luaCodes->set_version(received.version());
        auto& kept = *luaCodes->mutable_codes();
        for (const Pb::HotfixCode& code : received.codes()) {
            const auto old = std::find_if(kept.begin(), kept.end(), [&](const Pb::HotfixCode& one) {
                return one.code_id() == code.code_id();
            });
            if (old != kept.end()) kept.erase(old);
            *kept.Add() = code;
        }
    }
    for (const Pb::HotfixCode& code : received.codes())
        LoadHotFixLuaScript(code.lua_code());
    Engine::Preferences::Current().SetText(kHOTFIX_CODE_CONTENT, Protobuf::SerializeToHexString(*luaCodes));
}

void QuillManager::LoadLuaStringForDebug() { LoadHotFixLuaScript(kDebugPatch); }

} // namespace Client::Manager
