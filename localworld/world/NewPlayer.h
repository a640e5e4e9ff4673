#pragma once

#include <cstdint>

namespace LocalWorld {

class World;
struct Player;

// What somebody has when he comes for the first time. He has finished the training.
void MakeNewPlayer(World& world, Player& player, std::int64_t id);

} // namespace LocalWorld
