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

// For the tasks of the season and of the activities that wait for it. The player is told.
void Count(World& world, Player& player, const Event& event);

// The growth fund pays for the level of its buyer.
void CountLevel(World& world, Player& player);

// Puts the last season aside when another one runs now. False when he is in it already.
bool EnterSeason(Player& player);
// The same with the honour that his tanks have won in the last one. His client is told of that and of the
// tasks.
void BeginSeason(World& world, Player& player);
// For players who were kept when the numbers of seasons still came back.
void RenumberSeason(Player& player);
// What he has done in an activity counts only for its round.
void ForgetOldRounds(World& world, Player& player);

// What the first login of a day brings, and midnight to who is there.
void BeginDay(World& world, Player& player);

} // namespace LocalWorld
