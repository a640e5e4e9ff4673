#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>

#include "data/inventory/CrewEntity.h"
#include "data/inventory/EquipmentEntity.h"
#include "data/inventory/TankEntity.h"
#include "data/records/ErrorCode.h"
#include "data/records/items/ItemList.h"
#include "engine/core/OrderedMap.h"

namespace Corvane::Ironvale::Common::Entity {

// All that the player owns, by item and by entity id. A new one is made at each login and kept current by the
// pushes of the game service. An item has one record, which stays when its count falls to 0. A look-up that
// finds nothing gives none. Main thread only.
class ItemEntityData {
public:
    ItemEntityData();
    ItemEntityData(const ItemEntityData&) = delete; // its records point back to it
    ItemEntityData& operator=(const ItemEntityData&) = delete;

    // For records, which screens may hold past the next login: expires with the inventory. Empty for nullptr.
    static std::weak_ptr<const ItemEntityData> HandleOf(const ItemEntityData* data);

    // The lists of the login, in this order. Tanks and crew members without a row in the tables are left out.
    void InitItems(const Pb::PbItemEntities& items);
    void InitTanks(const Pb::PlayerTanks& tanks);
    void InitCrews(const Pb::PlayerCrews& crews);
    void InitEquipments(const Pb::PlayerEquipments& equipments);

    std::int32_t GetItemCount(std::int32_t itemId) const;
    bool IsHasItem(std::int32_t itemId) const { return _itemDict.Contains(itemId); } // whatever its count
    Ptr<ItemEntity> GetItem(std::int32_t itemId) const;
    Ptr<ItemEntity> GetItem(std::int64_t entityId) const;
    Ptr<TankEntity> GetTank(std::int32_t tankId) const;
    Ptr<TankEntity> GetTankByEntityId(std::int64_t entityId) const;
    Ptr<CrewEntity> GetCrew(std::int32_t crewId) const;

    // 0, or the code for the first item of which there isn't enough.
    ErrorCode::Code ItemBatchEnough(const ItemList& items) const;
    static ErrorCode::Code GetInsufficientCode(std::int32_t itemId);

    void OnItemChanged(const Pb::ItemChanged& changedInfo);
    bool UpdateItemEntity(const Pb::PbItemEntity& changedItem);         // false when there is no record yet
    Ptr<ItemEntity> AddItemEntity(const Pb::PbItemEntity& changedItem); // none for an item without a row
    Ptr<ItemEntity> IncreaseItemEntity(const Pb::PbItemEntity& changedItem);

    const OrderedMap<std::int32_t, Ptr<ItemEntity>>& ItemDict() const { return _itemDict; }
    const OrderedMap<std::int32_t, Ptr<TankEntity>>& TankDict() const { return _tankDict; }
    const OrderedMap<std::int32_t, Ptr<CrewEntity>>& CrewDict() const { return _crewDict; }
    const OrderedMap<std::int32_t, Ptr<EquipmentEntity>>& EquipmentDict() const { return _equipmentDict; }

private:
    void Store(const Ptr<ItemEntity>& record);

    OrderedMap<std::int32_t, Ptr<ItemEntity>> _itemDict;
    std::unordered_map<std::int64_t, Ptr<ItemEntity>> _itemByEntityId;
    OrderedMap<std::int32_t, Ptr<TankEntity>> _tankDict;
    OrderedMap<std::int32_t, Ptr<CrewEntity>> _crewDict;
    OrderedMap<std::int32_t, Ptr<EquipmentEntity>> _equipmentDict;
    std::shared_ptr<const ItemEntityData> self; // for HandleOf; owns nothing
};

} // namespace Corvane::Ironvale::Common::Entity

using Corvane::Ironvale::Common::Entity::ItemEntityData;
