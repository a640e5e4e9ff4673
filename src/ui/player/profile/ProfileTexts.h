#pragma once

#include <cstdint>
#include <string>

#include "proto/player.pb.h"

// What every card of a player writes in the same way.
namespace Client::UI::GrowthRoad {

std::string JoinedOn(std::int64_t createdAt); // ms since 1970; the day is that of the device
std::string GroupNameOf(const Pb::PlayerInfo& player);

} // namespace Client::UI::GrowthRoad
