#pragma once

#include <string>

#include "proto/season.pb.h"

namespace LocalWorld {

class World;

// There is one at every date, with one before it; its id is 0 only when the tables have none. Before and
// after their dates the seasons of the tables take turns, back and forth: a client puts its season aside as
// the last one only when the next has the id beside it. So a season is told by its start, not by its id.
Pb::Season CurrentSeason();

// Days, seasons and activities begin by this machine's clock. Once, before anybody comes.
void UseOwnZone(World& world);

// Begins the season and the rounds of activities that the date calls for.
void FollowCalendar(World& world);

// The tables call the web service's host LOCALWORLD where activities show pictures and pages of it.
void SetWebHost(World& world, const std::string& host);

} // namespace LocalWorld
