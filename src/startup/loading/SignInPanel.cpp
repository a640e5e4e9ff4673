/*
 * Looks for the LoadingController above the panel; without one, nothing happens.
 */
#include "startup/loading/SignInPanel.h"

#include "startup/loading/LoadingController.h"

namespace Client::UI::Loading {

void ShowServers(Engine::Object& panel) {
    if (const auto screen = panel.GetInParents<LoadingController>()) screen->ShowSeverSelectionUI();
}

} // namespace Client::UI::Loading
