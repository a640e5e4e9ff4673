#pragma once

#include <cstdint>
#include <string>

#include "data/inventory/TankEntity.h"
#include "data/records/items/ItemKinds.h"
#include "proto/item.pb.h"

namespace Client {

// What things are worth, whether there is enough of them, and where they come from; a part of ClientUtil.
class ClientItems {
public:
    // Includes what decoration, crew and skills add.
    static std::int32_t GetTankCombatPower(const Ptr<TankEntity>& tank);
    static std::int32_t GetTankCombatPower(const Ptr<TankPrototype>& tank); // of a new tank

    // Whether the player owns enough of the item; false for null. With tips he is told when he doesn't.
    static bool CheckItemIsEnought(const Pb::PlayerItem* cost, bool showTips);

    static std::string GetOriginDescription(OriginType origin, std::int32_t value);
    // Opens the menu that the thing comes from, or tells why there is none.
    static void ChangeToOriginTypeUI(OriginType origin, std::int32_t value);
    static bool CheckAvatarIsOpen(const Ptr<AvatarPrototype>& avatar); // the player may use it
    // Whether there is something to read about the item.
    static bool IsOwnDesc(const Ptr<ItemPrototype>& item);
};

} // namespace Client
