#pragma once

#include "tank/effects/SummonFXController.h"

namespace Client::Tank {

// What can be seen of a bunker.
class SummonBunkerFXController : public SummonFXController {};

} // namespace Client::Tank

using Client::Tank::SummonBunkerFXController;
