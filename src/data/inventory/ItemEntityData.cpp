/*
 * Holds the owned items as shared records and files each under several keys, so that look-ups by
 * item id, by entity id or by kind reach the same object. The login lists and later additions all
 * end in Store, which picks the typed maps by the record's actual class. A pushed change first
 * tries to alter the existing record and makes a new one only when there is none. Since the change
 * is written into the shared record, the maps need no second update.
 */
#include "data/inventory/ItemEntityData.h"

#include "data/config/BaseConfigManager.h"
#include "foundation/logging/Log.h"
#include "foundation/util/Util.h"

namespace Corvane::Ironvale::Common::Entity {

namespace {

// Only logs. The record stays in use, and a tank then works with the nearest level that the tables
// have.
template <class Levels>
void CheckLevel(const ItemEntity& owned, const Levels& levels) {
    if (!Prototype::HasLevel(levels, owned.Level()))
        logger->ErrorFormat("The tables have no level {0} of {1}, which the player owns", owned.Level(),
                            owned.PrototypeId());
}

} // namespace

// The deleter does nothing because self points to the object that contains it; a real delete would
// destroy the inventory a second time.
ItemEntityData::ItemEntityData() : self(this, [](const ItemEntityData*) {}) {}

// A pointer locked from this handle doesn't keep the inventory alive, so use it at once and don't
// store it.
std::weak_ptr<const ItemEntityData> ItemEntityData::HandleOf(const ItemEntityData* data) {
    return data ? data->self : nullptr;
}

// A tank or crew member must have a row in the tables before it gets here, as the level check
// reads through Prototype() unguarded.
void ItemEntityData::Store(const Ptr<ItemEntity>& record) {
    _itemDict.Set(record->PrototypeId(), record);
    _itemByEntityId[record->Id()] = record;
    if (const auto tank = record.As<TankEntity>()) {
        _tankDict.Set(tank->PrototypeId(), tank);
        CheckLevel(*tank, tank->Prototype()->UpgradeableTanks);
    }
    if (const auto crew = record.As<CrewEntity>()) {
        _crewDict.Set(crew->PrototypeId(), crew);
        CheckLevel(*crew, crew->Prototype()->UpgradeableCrews);
    }
    if (const auto equipment = record.As<EquipmentEntity>())
        _equipmentDict.Set(equipment->PrototypeId(), equipment);
}

void ItemEntityData::InitItems(const Pb::PbItemEntities& items) {
    for (const Pb::PbItemEntity& item : items.items())
        Store(MakePtr<ItemEntity>(item));
}

// The row is checked before the record is made, because TankEntity's constructor already reads the
// prototype.
void ItemEntityData::InitTanks(const Pb::PlayerTanks& tanks) {
    for (const Pb::PlayerTank& tank : tanks.tanks())
        if (BaseConfigManager::Instance()->GetTank(tank.prototype_id()))
            Store(MakePtr<TankEntity>(this, MakePtr<Pb::PlayerTank>(tank)));
}

void ItemEntityData::InitCrews(const Pb::PlayerCrews& crews) {
    for (const Pb::PlayerCrew& crew : crews.crews())
        if (BaseConfigManager::Instance()->GetCrew(crew.prototype_id()))
            Store(MakePtr<CrewEntity>(this, MakePtr<Pb::PlayerCrew>(crew)));
}

void ItemEntityData::InitEquipments(const Pb::PlayerEquipments& equipments) {
    for (const Pb::PlayerEquipment& equipment : equipments.equipments())
        Store(MakePtr<EquipmentEntity>(equipment));
}

std::int32_t ItemEntityData::GetItemCount(std::int32_t itemId) const {
    const Ptr<ItemEntity> item = GetItem(itemId);
    return item ? item->Count() : 0;
}

Ptr<ItemEntity> ItemEntityData::GetItem(std::int32_t itemId) const {
    return Util::GetValueOrDefault(_itemDict, itemId);
}

// The argument's type picks the key: int32_t searches by item id, int64_t by entity id. An item id
// held in a 64-bit variable would search this map without a compile error.
Ptr<ItemEntity> ItemEntityData::GetItem(std::int64_t entityId) const {
    return Util::GetValueOrDefault(_itemByEntityId, entityId);
}

Ptr<TankEntity> ItemEntityData::GetTank(std::int32_t tankId) const {
    return Util::GetValueOrDefault(_tankDict, tankId);
}

Ptr<TankEntity> ItemEntityData::GetTankByEntityId(std::int64_t entityId) const {
    return GetItem(entityId).As<TankEntity>();
}

Ptr<CrewEntity> ItemEntityData::GetCrew(std::int32_t crewId) const {
    return Util::GetValueOrDefault(_crewDict, crewId);
}

// A missing record fails even when 0 is wanted. With 50 Credits owned and 60 wanted, 50 < 60 gives
// ErrCreditsInsufficient, 1110.
ErrorCode::Code ItemEntityData::ItemBatchEnough(const ItemList& items) const {
    for (const Pb::PlayerItem& wanted : items) {
        const Ptr<ItemEntity> item = GetItem(wanted.id());
        if (!item || item->Count() < wanted.value()) return GetInsufficientCode(wanted.id());
    }
    return ErrorCode::None;
}

ErrorCode::Code ItemEntityData::GetInsufficientCode(std::int32_t itemId) {
    switch (itemId) {
    case ItemId::Credits: return ErrorCode::ErrCreditsInsufficient;
    case ItemId::Diamonds: return ErrorCode::ErrDiamondsInsufficient;
    case ItemId::Golds: return ErrorCode::ErrGoldsInsufficient;
    default: return ErrorCode::ErrCostInsufficient;
    }
}

void ItemEntityData::OnItemChanged(const Pb::ItemChanged& changedInfo) {
    for (const Pb::ItemChangedItem& changed : changedInfo.items())
        if (!UpdateItemEntity(changed.item())) AddItemEntity(changed.item());
}

// The message's count replaces the old one here, whereas IncreaseItemEntity takes it as an amount
// to add.
bool ItemEntityData::UpdateItemEntity(const Pb::PbItemEntity& changedItem) {
    const Ptr<ItemEntity> item = GetItem(changedItem.prototype_id());
    if (!item) return false;
    item->SetCount(changedItem.count());
    item->SetLevel(changedItem.level());
    return true;
}

Ptr<ItemEntity> ItemEntityData::AddItemEntity(const Pb::PbItemEntity& changedItem) {
    const BaseConfigManager& tables = *BaseConfigManager::Instance();
    const std::int32_t id = changedItem.prototype_id();
    const Ptr<ItemPrototype> prototype = tables.TryGetItem(id);
    if (!prototype) return nullptr;
    Ptr<ItemEntity> record;
    // Tanks and crew members need a row in their own table besides the item row. Without it record
    // stays empty and nothing is stored.
    if (prototype->IsTank()) {
        if (tables.GetTank(id)) record = MakePtr<TankEntity>(this, changedItem);
    } else if (prototype->IsCrew()) {
        if (tables.GetCrew(id)) record = MakePtr<CrewEntity>(this, changedItem);
    } else if (prototype->IsBelongThisFamily(ItemFamilyId::Equipment)) {
        record = MakePtr<EquipmentEntity>(changedItem);
    } else {
        record = MakePtr<ItemEntity>(changedItem);
    }
    if (record) Store(record);
    return record;
}

Ptr<ItemEntity> ItemEntityData::IncreaseItemEntity(const Pb::PbItemEntity& changedItem) {
    const Ptr<ItemEntity> item = GetItem(changedItem.prototype_id());
    if (item) item->Increase(changedItem.count());
    return item;
}

} // namespace Corvane::Ironvale::Common::Entity
