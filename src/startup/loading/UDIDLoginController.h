#pragma once

#include "ui/framework/PanelScript.h"

namespace Client::UI::Loading {

// Signs in by the identity of the device, without asking.
class UDIDLoginController : public PanelScript {
protected:
    void OnCreate() override { StartRoutine(Login()); }

private:
    Engine::Routine Login();
};

} // namespace Client::UI::Loading
