/*
 * Registers the panel's rectangle with HUDCanvas at the start, if a canvas exists.
 */
#include "ui/battle/overhead/FixedPanel.h"

#include "ui/battle/overhead/HUDCanvas.h"

namespace Client::UI::Battle {

void FixedPanel::OnStart() {
    if (HUDCanvas::root) HUDCanvas::root->KeepClearOf(Get<Engine::Rectangle>());
}

} // namespace Client::UI::Battle
