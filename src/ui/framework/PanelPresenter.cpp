/*
 * Hands a presenter's command to its registered controller; with none registered, the call ends in
 * ThrowNone.
 */
#include "ui/framework/PanelPresenter.h"

#include <typeinfo>

#include "engine/core/Ptr.h"

namespace Client::UI {

void PanelPresenter::SendAll(const std::string& command, Arguments& args) {
    if (!controller) Engine::ThrowNone(typeid(IController));
    controller->ProcessUserInput(command, args);
}

} // namespace Client::UI
