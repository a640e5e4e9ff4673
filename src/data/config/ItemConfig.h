#pragma once

#include <cstdint>

#include "data/config/RecordLists.h"
#include "data/records/chests/ChestPrototypes.h"
#include "data/records/crews/CrewPrototype.h"
#include "data/records/crews/EquipmentPrototype.h"
#include "data/records/items/ItemKinds.h"
#include "data/records/items/ItemUpgradedConfig.h"
#include "data/records/tanks/TankPrototype.h"
#include "data/records/tanks/TankTables.h"
#include "engine/core/Lazy.h"

namespace Corvane::Ironvale::Common {

// Everything that can be owned, with what belongs to it: tanks and crew members with their levels, chests,
// the costs of upgrades. The constructor reads the tables; a broken one throws.
class ItemConfig {
public:
    ItemConfig();
    ItemConfig(const ItemConfig&) = delete;
    ItemConfig& operator=(const ItemConfig&) = delete;

    RecordList<ItemFamily> Families;
    RecordsById<ItemFamily> FamilyDict;
    RecordList<ItemSubFamily> SubFamilies;
    RecordsById<ItemSubFamily> SubFamilyDict;
    RecordList<ItemPrototype> Items;
    RecordsById<ItemPrototype> ItemDict;
    RecordList<ItemUpgradedConfig> ItemUpgradeCosts;
    RecordList<AvatarPrototype> HeadPortrait;
    RecordsById<ItemPrototype> GroupBadges;

    RecordList<TankNation> TankNations;
    RecordList<TankPrototype> Tanks;
    RecordsById<TankPrototype> TankDict;
    RecordsById<TankComponentPrototype> TankComponenDict;
    RecordList<SubTankPrototype> SubTanks;
    RecordList<CrewPrototype> Crews;
    RecordsById<CrewPrototype> CrewDict;
    RecordList<SubCrewPrototype> SubCrews;

    RecordList<FixedChestPrototype> FixedChests;
    RecordList<RandomChestPrototype> RandomChests;
    RecordList<VantaroChestPrototype> VantaroChests;

    // The game service has these; here they stay empty.
    RecordList<EquipmentPrototype> Equipments;
    RecordsById<EquipmentPrototype> EquipmentDict;
    RecordsById<VantaroChestBankPrototype> VantaroChestBanks;
    OrderedMap<std::int32_t, std::int32_t> TokenChestOpen; // which chest the n-th opening gives

    Lazy<RecordsById<UnlockItemPromptPrototype>> UnlockItemPrompts;
    Lazy<RecordGroups<ItemPrototype>> ItemsBySubFamily;
    Lazy<RecordGroups<ItemPrototype>> ItemsByFamily;
    Lazy<RecordsById<SkillMaterialPrototype>> MaterialBySkillId;
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::ItemConfig;
