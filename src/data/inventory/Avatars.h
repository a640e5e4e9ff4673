#pragma once

#include "data/inventory/ItemEntityData.h"
#include "data/records/items/ItemKinds.h"
#include "proto/player.pb.h"

namespace Corvane::Ironvale::Common::Entity {

// Whether the player may use the avatar: he owns it, or has reached what unlocks it.
bool IsAvatarOpen(const AvatarPrototype& avatar, const ItemEntityData& own, const Pb::PbPlayerData& player);

} // namespace Corvane::Ironvale::Common::Entity
