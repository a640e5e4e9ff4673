#pragma once

#include "ui/framework/PanelPresenter.h"

namespace Client::UI::HideUi {

// Leaves the panel at a short tap.
class HideUiPresenter : public PanelPresenter {
protected:
    void OnFrame() override;

private:
    float myTime = 0;   // seconds since the press began
    bool jishi = false; // a press is being timed
};

} // namespace Client::UI::HideUi
