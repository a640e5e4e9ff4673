#pragma once

#include "engine/ui/Graphic.h"

namespace Client::UI {

// Catches the touches of what has no picture of its own.
class NoDrawGraphic : public Engine::TouchArea {};

} // namespace Client::UI
