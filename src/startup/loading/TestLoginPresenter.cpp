/*
 * Fills the login form with what was remembered, sends what the player enters and remembers it
 * again. The account lies in the preferences and the password in ProtectedStorage; in both, an
 * empty text means that nothing is remembered. The toggle handlers keep a remembered password tied
 * to a remembered account.
 */
#include "startup/loading/TestLoginPresenter.h"

#include "engine/core/Preferences.h"
#include "engine/core/Text.h"
#include "engine/ui/Rectangle.h"
#include "startup/loading/ProtectedStorage.h"

using namespace Engine;

namespace Client::UI::Loading {

namespace {

constexpr const char* kLastAccount = "CommonLoginName";
constexpr const char* kLastPassword = "CommonLoginPassword";

} // namespace

void TestLoginPresenter::OnEnable() {
    const std::string account = Preferences::Current().GetText(kLastAccount);
    const std::string password = ProtectedStorage::Get(kLastPassword);
    accountInput->SetText(account);
    passwordInput->SetText(password);
    // The toggles have no stored state of their own: each one is on if a text was found.
    accountToggle->SetOn(!account.empty());
    passwordToggle->SetOn(!password.empty());
}

void TestLoginPresenter::OnLateFrame() { Rectangle::Need(*GetObject()).Stretch(); }

void TestLoginPresenter::OnLoginClick() {
    const std::string account(Engine::Trimmed(accountInput->GetText()));
    const std::string password(Engine::Trimmed(passwordInput->GetText()));
    // Blanks alone count as no account, and then nothing is sent or stored. An empty password does
    // go out.
    if (account.empty()) return;
    Send("login", account, password);
    // A toggle that is off overwrites the older value with an empty text, so the next OnEnable
    // finds nothing.
    Preferences::Current().SetText(kLastAccount, accountToggle->IsOn() ? account : "");
    ProtectedStorage::Set(kLastPassword, passwordToggle->IsOn() ? password : "");
}

void TestLoginPresenter::OnRememberAccount(bool on) {
    if (!on) passwordToggle->SetOn(false);
}

void TestLoginPresenter::OnRememberPassword(bool on) {
    if (on) accountToggle->SetOn(true);
}

void TestLoginPresenter::OnShowPassword() { ShowPassword(true); }
void TestLoginPresenter::OnHidePassword() { ShowPassword(false); }

void TestLoginPresenter::ShowPassword(bool plain) {
    passwordInput->SetMasked(!plain);
    openEye->SetActive(plain);
    closedEye->SetActive(!plain);
    passwordInput->Focus();
}

void TestLoginPresenter::OnClearClick() {
    accountInput->SetText("");
    accountInput->Focus();
    passwordInput->SetText("");
    passwordInput->Focus();
}

} // namespace Client::UI::Loading
