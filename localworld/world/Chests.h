#pragma once

#include <cstdint>

#include "data/records/items/ItemPrototype.h"
#include "engine/core/Ptr.h"
#include "proto/item.pb.h"

namespace LocalWorld {

class Deal;
class World;
struct Player;

// Gives the player what is in it, by the odds that the client shows him, and tells what to show.
Pb::ShowItem OpenChest(Deal& deal, const Ptr<ItemPrototype>& chest);

// The chest that he opens next with medals.
std::int32_t NextTokenChest(const World& world, const Player& player);

} // namespace LocalWorld
