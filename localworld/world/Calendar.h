#pragma once

#include <string>

#include "proto/season.pb.h"

namespace LocalWorld {

class World;

// There is one at every date, with one before it, and each has the next number: it tells clients that theirs
// is over. Where a clock stands before the date of the first, two take turns. The id is 0 when the tables
// have none or have switched it off.
Pb::Season CurrentSeason();

// Days, seasons and activities begin by this machine's clock. Once, before anybody comes.
void UseOwnZone(World& world);

// Begins the season and the rounds of activities that the date calls for.
void FollowCalendar(World& world);

// The tables call the web service's host LOCALWORLD where activities show pictures and pages of it.
void SetWebHost(World& world, const std::string& host);

} // namespace LocalWorld
