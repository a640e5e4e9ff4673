#pragma once

#include "engine/ui/Graphic.h"

namespace Client::UI {

// Takes touches where nothing is drawn.
class NoDrawGraphic : public Engine::TouchArea {};

} // namespace Client::UI
