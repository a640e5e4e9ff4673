#pragma once

#include <cstdint>

#include "data/records/Enumerations.h"

namespace Client {

// When a step of the hall's guide may begin.
class NewbieStepTriggerCondition {
public:
    // True only in the hall's main menu, and never under a pop-up window.
    static bool IsTrrigered(ClientNewbieStep step);

    static bool InMainScene();
    static bool InMainMenu();
    static std::int32_t GetHuntNewbieBattleCount();
    // Whether the reward in this row of the profile road waits for the player.
    static bool GrowthRoadCanReward(std::int32_t index);

private:
    // For scripts to replace.
    static bool HotfixHook(ClientNewbieStep step, bool result);
};

} // namespace Client
