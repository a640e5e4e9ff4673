/*
 * Pairs the blurred background with a controller that ignores every command sent to it.
 */
#pragma once

#include "ui/framework/PanelController.h"
#include "ui/match/mvp/BlurScreenBgPresenter.h"

namespace Client::UI {

class BlurScreenBgController : public PanelController<BlurScreenBgPresenter> {
public:
    void ProcessUserInput(const std::string&, Arguments&) override {}
};

} // namespace Client::UI
