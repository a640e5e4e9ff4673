#pragma once

#include <cstdint>

#include "data/records/items/ItemPrototype.h"
#include "localworld/world/World.h"
#include "proto/common.pb.h"
#include "proto/inventory.pb.h"
#include "proto/item.pb.h"

namespace LocalWorld {

// What one command takes from a player and gives him. His stock changes at once. A push brings his client up
// to date, and the answer behind it shows him what he got: screens subtract that from what he has by then.
class Deal {
public:
    Deal(World& world, Player& player, Pb::ItemChangedReason reason);

    // Both take nothing and refuse the command when he has too little.
    void Pay(const ItemList& cost, std::int32_t times = 1);
    void Pay(std::int32_t item, std::int32_t count);

    // Chests are opened at once.
    void Give(const ItemList& items, std::int32_t times = 1);
    void Give(std::int32_t item, std::int32_t count);
    // The same without showing it. For what he has no use for, he gets something else.
    Pb::ReplaceItem Receive(std::int32_t item, std::int32_t count);
    void ChangeLuck(std::int32_t chest, std::int32_t alter);

    // The response may hold more than the items shown.
    template <class Response>
    Reply Done(const Ptr<Response>& response = MakePtr<Response>()) {
        *response->mutable_show_items() = shown;
        return Answer(response);
    }
    Reply Confirm() { return Answer(MakePtr<Pb::SimpleResponse>()); }
    Reply Answer(const PacketBody& body);

    World& world;
    Player& player;

private:
    void Change(std::int32_t item, std::int32_t by);
    // What he gets instead may turn into something else again: a tank into parts, and those into gold.
    void Take(const ItemPrototype& item, std::int32_t count, Pb::ReplaceItem& received);
    // All of a kind comes on one card: whoever fetches a whole pass would tap through dozens otherwise.
    void Show(std::int32_t item, Pb::ReplaceItem received);
    // False for a skill that he has already or can't have yet.
    bool UnlockSkill(const ItemPrototype& material);

    Pb::ItemChanged changed;
    Pb::ShowItems shown;
};

// How many more of the item he has a use for: one if it is owned once, parts up to the top level. Below 0
// when he has too many.
std::int32_t RoomFor(const Player& player, const ItemPrototype& item);
Pb::PlayerItem Amount(std::int32_t item, std::int32_t count);
// A new record in his stock; none for an item that the tables don't know.
Ptr<ItemEntity> AddRecord(World& world, Player& player, std::int32_t item, std::int32_t count);

} // namespace LocalWorld
