#pragma once

#include "ui/framework/IController.h"
#include "ui/framework/PanelScript.h"

namespace Client::UI {

// Base of the full-screen panels that the menu registry shows, hides and refreshes.
class MenuBaseController : public PanelScript {
public:
    virtual void Show();
    virtual void Hide();
    // With what the menu was opened with; an empty array when there was nothing.
    virtual void Refresh(Arguments& args);
    virtual void DestroySelf();

private:
    Engine::Routine Adaptor();
};

} // namespace Client::UI
