/*
 * Numbers the steps of the training without gaps, since the values 0 to 13 also serve as indexes
 * into the table of step handlers.
 */
#pragma once

#include <cstdint>

namespace Client::UI::Tutorial {

enum class BattleTutorialStep : std::int32_t {
    None = -1, // until the player presses start
    GoForward = 0,
    MoveTraining = 1,
    Spoted = 2,
    BeAttacked = 3,
    Lock = 4,
    Fire = 5,
    BattleTraining3 = 6,
    Bait = 7,
    Lock2 = 8,
    Fire2 = 9,
    FireMissile = 10,
    JoystickTips = 11,
    GoToEnergyPoint = 12,
    EndAnimation = 13,
    Finished = 14,
};

} // namespace Client::UI::Tutorial
