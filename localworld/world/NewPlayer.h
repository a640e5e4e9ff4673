#pragma once

#include <cstdint>

#include "data/inventory/TankEntity.h"
#include "localworld/world/PlayerKind.h"

namespace LocalWorld {

class World;
struct Player;

// What somebody has when he comes for the first time.
void MakeNewPlayer(World& world, Player& player, std::int64_t id, PlayerKind kind);

// --- for players who begin with a past

// Turns a new player into one who has played for months, among the residents.
void MakeVeteran(World& world, Player& player);

// From now on he has so many, whether he had the item or not. Nobody is told.
ItemEntity& Own(World& world, Player& player, std::int32_t item, std::int32_t count = 1);
TankEntity& OwnTank(World& world, Player& player, std::int32_t id, std::int32_t level, std::int32_t cups);
// His battles, and the experience and the wins of every mode that go with them.
void SetRecord(World& world, Player& player, std::int32_t battles);

} // namespace LocalWorld
