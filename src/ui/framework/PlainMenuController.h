#pragma once

#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI {

class PlainMenuPresenter : public PanelPresenter {
public:
    void OnBackClick() { Send("back"); }
};

// A menu with a title and a way back.
class PlainMenuController : public PanelController<PlainMenuPresenter, MenuBaseController> {
public:
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void OnBack();
};

} // namespace Client::UI
