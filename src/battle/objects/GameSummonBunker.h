#pragma once

#include "battle/objects/GameSummon.h"

namespace Client::Battle {

// A bunker, which takes hits, and stands in the way once nobody stands in it.
class GameSummonBunker : public GameSummon {
public:
    void Initialize() override;

private:
    void Close();
};

} // namespace Client::Battle

using Client::Battle::GameSummonBunker;
