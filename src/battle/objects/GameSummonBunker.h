#pragma once

#include "battle/objects/GameSummon.h"

namespace Client::Battle {

// A bunker. It takes hits from the start, and stops tanks as soon as none stands in its place.
class GameSummonBunker : public GameSummon {
public:
    void Initialize() override;

private:
    void Close();
};

} // namespace Client::Battle

using Client::Battle::GameSummonBunker;
