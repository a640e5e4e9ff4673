/*
 * Declares a panel with a drop-down and a name field, whose contents go out as one command on a
 * click.
 */
#pragma once

#include "engine/core/Ref.h"
#include "engine/ui/DropDown.h"
#include "engine/ui/TextInput.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Loading {

class CVLoginPresenter : public PanelPresenter {
public:
    void Initialize() override;
    void OnLoginClick();

private:
    Engine::Ref<Engine::DropDown> loginType;
    Engine::Ref<Engine::TextInput> nameInput;
};

} // namespace Client::UI::Loading
