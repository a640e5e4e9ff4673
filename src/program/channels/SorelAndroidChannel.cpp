/*
 * Signs players in through the publisher's kit, which draws its own interface. Init has to run
 * first, because it creates the kit's wrapper and hooks this channel to the callback that
 * ShowLoginPanel passes on. An answer arrives on the kit's thread, goes through SafeInvoke and
 * ends either in SignIn::Finish or in a prompt that leads back to the first screen.
 */
#include "program/channels/SorelAndroidChannel.h"

#include "engine/core/EngineLog.h"
#include "engine/ui/Phrases.h"
#include "foundation/timing/SafeInvoke.h"
#include "program/channels/SignIn.h"
#include "ui/framework/tips/ConfirmPanelController.h"

using namespace Engine;

namespace Client::SDK {

void SorelAndroidChannel::OnCreate() {
    GetObject()->KeepAcrossScenes();
    GetObject()->SetName("SORELANDROID");
}

void SorelAndroidChannel::Init() {
    sorel = std::make_shared<Sorel::SDK::SorelGlobal>();
    loginCallback = std::make_shared<Sorel::SDK::SorelLoginCallback>();
    const Ref<SorelAndroidChannel> self(this);
    // The user is captured by value, since the reference lasts only while the event is being
    // raised. The channel is checked inside the deferred call, because it may be gone by the time
    // that runs.
    loginCallback->OnLoginSuccess.Add([self](const void*, const Sorel::SDK::EventArgsString& user) {
        SafeInvoke::Run([self, user] {
            if (self) self->OnLoginSuccess(user.value);
        });
    });
    loginCallback->OnLoginFailed.Add([self](const void*, const Sorel::SDK::SorelError& error) {
        SafeInvoke::Run([self, error] {
            if (self) self->OnLoginFailed(error.errorCode, error.errorMsg);
        });
    });
}

void SorelAndroidChannel::ShowLoginPanel(const Ref<Object>&) { sorel->UILogin(loginCallback); }

void SorelAndroidChannel::LogoutAccount() {
    sorel->UILogout();
    SignIn::Restart();
}

void SorelAndroidChannel::OnLoginSuccess(const std::string& userJson) {
    const std::optional<Json> user = SignIn::Read(userJson);
    if (!user) {
        // An unreadable answer takes the same way as a refusal, with an empty code, so the player
        // still gets a prompt.
        OnLoginFailed("", "the answer can't be read");
        return;
    }
    EngineLog::Error("On Login Success");
    SignIn::Finish("Sorel", user);
}

void SorelAndroidChannel::OnLoginFailed(const std::string& code, const std::string& message) {
    EngineLog::Error("On Login Failed error code {0} msg {1}", code, message);
    // Confirming restarts the sign-in, which makes the kit's interface available again after a
    // failure.
    UI::ConfirmPanelController::ShowWithoutCloseBtn(Phrases::Get("L116-LoginFailedTips"), "L17-Confirm",
                                                    &SignIn::Restart);
}

} // namespace Client::SDK
