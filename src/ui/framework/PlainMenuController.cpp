/*
 * Maps the presenter's "back" command to a step back in the menu manager, through a table built
 * once at first use.
 */
#include "ui/framework/PlainMenuController.h"

#include "ui/framework/MainUIMenuManager.h"

namespace Client::UI {

void PlainMenuController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<PlainMenuController> commands{{"back", &PlainMenuController::OnBack}};
    commands.Run(*this, command, args);
}

void PlainMenuController::OnBack() { MainUIMenuManager::Instance().Back(); }

} // namespace Client::UI
