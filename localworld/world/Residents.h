#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "proto/chat.pb.h"

namespace LocalWorld {

class World;

// The people who live in every world, so that nobody is alone in it. They are players without a client, and
// use the same commands.
constexpr std::int64_t firstResident = 9001;
constexpr std::int64_t residentCount = 30;
constexpr bool IsResident(std::int64_t id) {
    return id >= firstResident && id < firstResident + residentCount;
}

// These two are always in a team, so that there is one to apply to.
constexpr std::int64_t standingLeader = firstResident + 7;
constexpr std::int64_t standingPartner = firstResident + 8;

// Milliseconds that one of them takes to answer.
constexpr std::int64_t residentDelay = 1000;

// Makes the residents and their groups, unless they were kept.
void SettleResidents(World& world);
// Gives them their cups and pass for the season that has begun.
void RenewResidents(World& world);

// --- what they do

// Now and then one of them finds a rare tank, and everybody hears of it.
void FindTanks(World& world);
// In a while he sees to what others want of him: friendship, teams, a place in his group.
void Wake(World& world, std::int64_t resident);
// In a while one of the residents among the listeners answers.
void Overhear(World& world, const Pb::TextMessage& line, const std::vector<std::int64_t>& listeners);
// Writes a line of his into a channel. Only a line between friends has a receiver.
void Chat(World& world, std::int64_t resident, const Pb::ChatChannel& channel, std::int64_t receiver,
          const std::string& text);

} // namespace LocalWorld
