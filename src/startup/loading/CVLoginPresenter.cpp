/*
 * Fills the name field with the last name that was sent, and sends the trimmed name with the
 * chosen kind of sign-in as the "login" command. A blank name sends and stores nothing.
 */
#include "startup/loading/CVLoginPresenter.h"

#include "engine/core/Preferences.h"
#include "engine/core/Text.h"

using namespace Engine;

namespace Client::UI::Loading {

namespace {

constexpr const char* kLastName = "CVLoginName";

} // namespace

void CVLoginPresenter::Initialize() {
    loginType->SetOptions({"By CV", "By Token"});
    nameInput->SetText(Preferences::Current().GetText(kLastName));
}

void CVLoginPresenter::OnLoginClick() {
    const std::string name(Engine::Trimmed(nameInput->GetText()));
    if (name.empty()) return;
    Send("login", loginType->ChosenText(), name);
    Preferences::Current().SetText(kLastName, name);
}

} // namespace Client::UI::Loading
