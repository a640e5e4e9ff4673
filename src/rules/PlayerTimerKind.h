/*
 * Gives the timers of a battle player their integer ids and, apart from the storm check, their
 * running times.
 */
#pragma once

#include <cstdint>

namespace Corvane::Ironvale::Common {

// The timers of a battle player, and how long they run, in milliseconds.
struct PlayerTimerKind {
    static constexpr std::int32_t Rebirth = 1;
    static constexpr std::int32_t UpdateBuff = 2;
    static constexpr std::int32_t Heartbeat = 3;
    static constexpr std::int32_t NotifyGameStart = 4;
    static constexpr std::int32_t NotifyGameEnd = 5;
    static constexpr std::int32_t StopConnection = 6;
    // The one kind without a running time in PlayerTimeout, so whoever starts it has to bring an
    // interval.
    static constexpr std::int32_t CheckStorm = 7;
};

struct PlayerTimeout {
    static constexpr std::int32_t RebirthTimeout = 5200;
    static constexpr std::int32_t UpdateBuffTimeout = 300;
    static constexpr std::int32_t HeartbeatTimeout = 5000;
    static constexpr std::int32_t NotifyGameStartTimeout = 2000;
    static constexpr std::int32_t NotifyGameEndTimeout = 1500;
    // Twice NotifyGameEndTimeout: started together, the notice of the end comes 1500 ms before the
    // connection stops.
    static constexpr std::int32_t StopConnectionTimeout = 3000;
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::PlayerTimeout;
using Corvane::Ironvale::Common::PlayerTimerKind;
