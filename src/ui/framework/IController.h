#pragma once

#include <string>

#include "foundation/events/NotificationCenter.h"

namespace Client::UI {

// What goes with a command or a request to open a panel; as in an event, every value keeps its exact type.
using Arguments = NotificationArgs;

// The half of a panel that decides.
class IController {
public:
    virtual ~IController() = default;
    // Tells what the player did. An action without data brings an empty array. Unknown commands are ignored.
    virtual void ProcessUserInput(const std::string& /*command*/, Arguments& /*args*/) {}
};

} // namespace Client::UI
