#pragma once

#include <cstdint>
#include <vector>

#include "battle/objects/GameBaseObject.h"

namespace Client::Battle {

// The base of a side, with the circle around it.
class GameBuilder : public GameBaseObject {
public:
    bool Spoted() const override { return true; }
    using GameBaseObject::Spoted;
    void ShowOutline(bool show) override;
    void IsLocked(bool /*locked*/) override {}

    const std::vector<std::int64_t>& CirclePlayers() const { return circlePlayers; }

    std::int32_t Radius = 0;

private:
    std::vector<std::int64_t> circlePlayers; // as the battle server last said
};

} // namespace Client::Battle

using Client::Battle::GameBuilder;
