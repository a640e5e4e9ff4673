#pragma once

#include <cstdint>

// The timers of a battle; see BattleManager::Timer.
struct BattleTimerKind {
    static constexpr std::int32_t HUDBloodHide = 1;
    static constexpr std::int32_t HUDReduceBloodHide = 2;
};
