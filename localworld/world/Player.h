#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>

#include "data/inventory/ItemEntityData.h"
#include "proto/login.pb.h"

namespace LocalWorld {

// Somebody who plays, with all that the service knows of him. Most of it is kept in the messages that he gets
// it in.
struct Player {
    std::int64_t Id() const { return data.info().id(); }
    Pb::PlayerInfo& Info() { return *data.mutable_info(); }

    Pb::PbPlayerData data;
    Pb::PlayerExtraData extra;
    ItemEntityData items; // tanks and crew members too
    Pb::PlayerSeasonData season;
    Pb::PlayerTasks tasks;
    Pb::PlayerShopData shop;
    Pb::PlayerActivitys activities;
    Pb::PlayerRandomChests chests;
    Pb::PbFriendData friends;
    std::string inviteCode;
};

} // namespace LocalWorld
