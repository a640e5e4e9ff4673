/*
 * Holds the name's text field and turns a button click into a command.
 */
#pragma once

#include "engine/ui/TextInput.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Newbie {

class PickUpNamePresenter : public PanelPresenter {
public:
    void OnButtonClick();

private:
    Engine::Ref<Engine::TextInput> input;
};

} // namespace Client::UI::Newbie
