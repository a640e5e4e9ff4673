#pragma once

#include <cstdint>

#include "data/records/tasks/TaskRecords.h"

namespace LocalWorld {

class World;
struct Player;

// Something that tasks may count.
struct Event {
    EventTriggerType type{};
    std::int32_t value = 1;
    std::int32_t what = 0;     // the item, battle mode or weapon concerned
    std::int32_t kind = 0;     // of a battle: 1 when it was won; of a weapon: what it did
    std::int32_t tankType = 0; // with which it was done
};

// Counts it for the season's tasks and for the activities that wait for such an event. The player is told.
void Count(World& world, Player& player, const Event& event);

// The growth fund rewards its buyer for his level.
void CountLevel(World& world, Player& player);

// Puts the last season aside when another one runs now. False when he is in the present one already.
bool EnterSeason(Player& player);
// The same, and he gets the honour that his tanks have won in the last season. His client is told of that and
// of the tasks.
void BeginSeason(World& world, Player& player);
// For players who were saved when several seasons still had the same number.
void RenumberSeason(Player& player);
// What he has done in an activity counts only for its round.
void ForgetOldRounds(World& world, Player& player);

// What the first login of a day brings. A player who is online at midnight gets it then.
void BeginDay(World& world, Player& player);

} // namespace LocalWorld
