#pragma once

#include "engine/scene/Object.h"

namespace Client::UI::Loading {

// For sign-in panels when they are done: the first screen, to which the panel belongs, shows the servers.
void ShowServers(Engine::Object& panel);

} // namespace Client::UI::Loading
