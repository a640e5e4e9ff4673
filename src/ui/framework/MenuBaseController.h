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
    // Gets the arguments that the menu was opened with, or an empty array.
    virtual void Refresh(Arguments& args);
    // The arguments with which Refresh shows the place that the player leaves now, for his way back. Without
    // them it gets those that the menu was opened with.
    virtual std::optional<Arguments> WayBack() const { return std::nullopt; }
    virtual void DestroySelf();

private:
    Engine::Routine Adaptor();
};

} // namespace Client::UI
