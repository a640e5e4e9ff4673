#pragma once

#include "ui/framework/PanelPresenter.h"

namespace Client::UI::MainScene {

// The hall's main screen.
class MainPresenter : public PanelPresenter {
public:
    bool CanClickTank = true; // taps on the tank behind the screen count
    void SetClick();          // again, in a second
};

} // namespace Client::UI::MainScene
