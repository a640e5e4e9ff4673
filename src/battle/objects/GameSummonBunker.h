#pragma once

#include "tank/GameTank.h"

namespace Client::Battle {

// A summoned bunker.
class GameSummonBunker : public Tank::GameTank {};

} // namespace Client::Battle

using Client::Battle::GameSummonBunker;
