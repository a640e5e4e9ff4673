/*
 * Declares the login form's widgets and the handlers that work on them; only the login click sends
 * something on, while the others just change the form.
 */
#pragma once

#include "engine/core/Ref.h"
#include "engine/scene/Object.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/Toggle.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Loading {

class TestLoginPresenter : public PanelPresenter {
public:
    void OnLoginClick();
    void OnRememberAccount(bool on);
    void OnRememberPassword(bool on);
    void OnShowPassword(); // the two eye buttons
    void OnHidePassword();
    void OnClearClick();

protected:
    void OnEnable() override;
    void OnLateFrame() override;

private:
    void ShowPassword(bool plain);

    Engine::Ref<Engine::TextInput> accountInput, passwordInput;
    Engine::Ref<Engine::Toggle> accountToggle, passwordToggle;
    // After ShowPassword exactly one is active: openEye while the password is readable, closedEye
    // while it is masked.
    Engine::Ref<Engine::Object> openEye, closedEye;
};

} // namespace Client::UI::Loading
