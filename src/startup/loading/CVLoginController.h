#pragma once

#include <string>

#include "startup/loading/CVLoginPresenter.h"
#include "ui/framework/PanelController.h"

namespace Client::UI::Loading {

// Signs in with any name, without proof: for developers.
class CVLoginController : public PanelController<CVLoginPresenter> {
public:
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void Login(std::string method, std::string name);
};

} // namespace Client::UI::Loading
