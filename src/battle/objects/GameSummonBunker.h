#pragma once

#include "battle/objects/GameSummon.h"

namespace Client::Battle {

// A bunker, which takes hits.
class GameSummonBunker : public GameSummon {};

} // namespace Client::Battle

using Client::Battle::GameSummonBunker;
