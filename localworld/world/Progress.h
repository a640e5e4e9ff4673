#pragma once

#include <cstdint>

#include "data/records/seasons/SeasonRecords.h"
#include "data/records/tasks/TaskRecords.h"
#include "engine/core/Ptr.h"

namespace LocalWorld {

class World;
struct Player;

// Counts an event for the tasks of the season and of the activities that wait for it, and tells the player.
// "what" is the item concerned, if any.
void Count(World& world, Player& player, EventTriggerType event, std::int32_t value, std::int32_t what = 0);

// None between two seasons.
Ptr<SeasonPrototype> CurrentSeason();
// Puts the last season aside when another one runs now.
void EnterSeason(Player& player);

// What the first login of a day brings.
void BeginDay(World& world, Player& player);

} // namespace LocalWorld
