#pragma once

#include <string>

#include "proto/season.pb.h"

namespace LocalWorld {

class World;

// There is a season at every date, and one before it. Each has the next number, by which clients see that
// theirs is over. As long as the clock stands before the tables' first season, two numbers take turns. The id
// is 0 when the tables have no season or have switched this one off.
Pb::Season CurrentSeason();

// Lets days, seasons and activities begin by the time zone of this machine. To be called once, before anybody
// comes.
void UseOwnZone(World& world);

// Begins the season and the rounds of activities that the date calls for.
void FollowCalendar(World& world);

// In the tables, the addresses of the activities' pictures and pages have LOCALWORLD in place of the web
// service's host. This puts the host in.
void SetWebHost(World& world, const std::string& host);

} // namespace LocalWorld
