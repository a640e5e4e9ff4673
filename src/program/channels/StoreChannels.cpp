/*
 * Signs players of the phone stores in, with the game service's identity where there is one and
 * the device's otherwise. The panel's button calls Login; on iOS that asks the service, whose
 * success comes back through VerificationCallBack, while a failure falls back to UDIDLogin. Both
 * ends store the account, announce the server selection and remember the kind of login, which
 * decides where the next Authenticate goes.
 */
#include "program/channels/StoreChannels.h"

#include "engine/core/EngineLog.h"
#include "engine/core/Preferences.h"
#include "foundation/timing/SafeInvoke.h"
#include "program/channels/SignIn.h"
#include "program/channels/VendorKits.h"
#include "session/service/DeviceLogin.h"
#include "session/service/OnlineManager.h"

using namespace Engine;

namespace Client::SDK {

namespace {

constexpr const char* kLastLoginType = "LastLoginType"; // "UDID" or "GameCenter"

std::string AskGameCenter(const std::string& method, const VendorKits::Report& report = nullptr) {
    return VendorKits::Current().Call(VendorKits::Kit::PhoneAccount, method, {}, report);
}

bool IsAuthenticated() { return AskGameCenter("isAuthenticated") == "1"; }

} // namespace

void StoreChannel::ShowLoginPanel(const Ref<Object>& root) {
    // Removes the panel of an earlier call, so that repeated calls don't stack panels on the root.
    if (loginPanel) loginPanel->Destroy();
    loginPanel = SignIn::AddPanel("UI/Loading/GoogleLogin", root, [this] { Login(); });
}

void GooglePlayAndroidChannel::OnCreate() {
    GetObject()->KeepAcrossScenes();
    GetObject()->SetName("GooglePlay");
}

void IOSOverseaChannel::OnCreate() {
    GetObject()->KeepAcrossScenes();
    GetObject()->SetName("GameCenter"); // the platform looks for this name
}

void IOSOverseaChannel::Login() {
    EngineLog::Error(" Login in");
    if (!IsAuthenticated()) Authenticate();
}

void IOSOverseaChannel::Authenticate() {
    EngineLog::Normal(" go Authenticate .. ");
    // UDIDLogin writes this value on each of its paths, also after a missing kit or a rejected
    // verification. From then on the service isn't asked here until VerificationCallBack succeeds
    // and writes "GameCenter".
    if (Preferences::Current().GetText(kLastLoginType) == "UDID") {
        UDIDLogin();
        return;
    }
    if (!VendorKits::Current().Has(VendorKits::Kit::PhoneAccount)) {
        UDIDLogin(); // nothing would answer
        return;
    }
    AskGameCenter("authenticate", [self = Ref(this)](const std::string& success, const VendorKits::Texts&) {
        SafeInvoke::Run([self, isDone = success == "1"] {
            const bool isKnown = IsAuthenticated();
            EngineLog::Normal("back Authenticate ..{0} ...  {1}", isDone, isKnown);
            // Falls back only if both the report and the service say no. With a report of "0" but
            // isAuthenticated at "1" nothing happens here, since the sign-in continues in
            // VerificationCallBack.
            if (self && !isDone && !isKnown) self->UDIDLogin();
        });
    });
}

void IOSOverseaChannel::VerificationCallBack(const std::string& json) {
    EngineLog::Normal("The player's verification has arrived");
    const std::optional<Json> result = SignIn::Read(json);
    if (!result || !result->is_object() || result->contains("error")) {
        // An object gets this far only if it has the key, so the lookup on the const value is
        // valid. Anything else is logged as "unreadable".
        const Json error = result && result->is_object() ? (*result)["error"] : Json("unreadable");
        EngineLog::Error("GameCenter failed:{0}",
                         error.is_string() ? error.get<std::string>() : error.dump());
        UDIDLogin();
        return;
    }
    authentication = *result;
    EngineLog::Normal("Login Success ======================");
    using Account = OnlineManager::Account;
    // Unlike SignIn::Finish, this passes the device's account along with the service's own, so
    // OnlineManager gets both identities.
    OnlineManager::ShareManager().SetAccountChannelData(
        MakePtr<Account>(Account{"GameCenter", AskGameCenter("localPlayerId"), "GameCenter"}),
        MakePtr<Account>(Account{"UDID", DeviceLogin::GetUUID(), ""}), authentication);
    SignIn::ShowServers();
    Preferences::Current().SetText(kLastLoginType, "GameCenter");
}

void IOSOverseaChannel::UDIDLogin() {
    EngineLog::Normal("UDIDlogin ----------------");
    SignIn::FinishWithDevice();
    Preferences::Current().SetText(kLastLoginType, "UDID");
}

} // namespace Client::SDK
