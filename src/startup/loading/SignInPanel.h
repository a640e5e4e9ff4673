#pragma once

#include "engine/scene/Object.h"

namespace Client::UI::Loading {

// For panels that sign players in: each stands below the first screen, which shows the servers next.
void ShowServers(Engine::Object& panel);

} // namespace Client::UI::Loading
