#pragma once

#include <string>

#include "engine/scene/Object.h"

namespace Client::UI::Loading {

// What the panels that sign players in have in common.

std::string Trimmed(const std::string& text);
// The panel stands below the first screen, which shows the servers next.
void ShowServers(Engine::Object& panel);

} // namespace Client::UI::Loading
