#pragma once

#include <cstdint>

#include "data/inventory/ItemEntityData.h"
#include "engine/core/Ptr.h"
#include "proto/player.pb.h"

// What the game service has told about the player. Made anew after each sign-out.
class PlayerData {
public:
    static PlayerData& Instance();
    static void Clear();

    const Pb::PlayerInfo& Info() const { return Data->info(); } // throws NoneError before the first login

    // None before the first login.
    Ptr<Pb::PbPlayerData> Data;
    Ptr<ItemEntityData> ItemEntities;
};
