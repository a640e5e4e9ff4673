#pragma once

#include <optional>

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
    // What leads Refresh to the place that the player leaves now, for his way back. If none, it is given what
    // it was opened with.
    virtual std::optional<Arguments> WayBack() const { return std::nullopt; }
    virtual void DestroySelf();

private:
    Engine::Routine Adaptor();
};

} // namespace Client::UI
