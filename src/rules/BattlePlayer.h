#pragma once

#include <cstdint>

namespace Corvane::Ironvale::Common {

// One participant of a battle.
class BattlePlayer {
public:
    std::int32_t Anger = 0;
    std::int64_t RespawnAt = 0; // ms on the server's clock
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::BattlePlayer;
