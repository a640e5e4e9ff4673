#pragma once

#include <cstdint>

#include "engine/core/Ptr.h"
#include "proto/player.pb.h"

namespace Corvane::Ironvale::Common {

// One participant of a battle.
class BattlePlayer {
public:
    Ptr<Pb::PlayerInfo> Info;
    bool IsRobot = false; // also of every computer player that the server added
    bool IsNpc = false;
    std::int32_t Anger = 0;
    std::int64_t RespawnAt = 0; // ms on the server's clock
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::BattlePlayer;
