/*
 * Keeps the count and level of owned items and turns them into service messages, for plain items
 * and equipment alike. Values are read and written through the virtual accessors, so a subclass
 * may store them elsewhere, as CrewEntity does.
 */
#include "data/inventory/ItemEntity.h"

#include <algorithm>

#include "data/config/BaseConfigManager.h"
#include "data/inventory/EquipmentEntity.h"
#include "foundation/timing/Date.h"

namespace Corvane::Ironvale::Common::Entity {

ItemEntity::ItemEntity(const Pb::PbItemEntity& entity)
    : id(entity.id()),
      prototypeId(entity.prototype_id()),
      count(entity.count()),
      level(entity.level()),
      createdAt(entity.created_at()) {}

// Not virtual: called through an ItemEntity reference, it searches the item table even for
// equipment or crew, whose own Prototype merely hides this one.
Ptr<ItemPrototype> ItemEntity::Prototype() const {
    return BaseConfigManager::Instance()->GetItem(PrototypeId());
}

Pb::PbItemEntity ItemEntity::PbItemEntity() const {
    Pb::PbItemEntity entity;
    entity.set_id(Id());
    entity.set_prototype_id(PrototypeId());
    entity.set_count(Count());
    entity.set_level(Level());
    entity.set_created_at(Date::NowTimestamp());
    return entity;
}

bool ItemEntity::Increase(std::int32_t alter) {
    if (alter < 0) return false;
    Count(Count() + alter);
    return true;
}

std::int32_t ItemEntity::Decrease(std::int32_t alter) {
    if (alter < 0) return 0;
    // Never takes more than there is: from a count of 3, a request for 5 takes 3 and leaves 0.
    const std::int32_t taken = std::min(alter, Count());
    Count(Count() - taken);
    return taken;
}

EquipmentEntity::EquipmentEntity(const Pb::PlayerEquipment& equipment) {
    Id(equipment.id());
    PrototypeId(equipment.prototype_id());
    Count(equipment.count());
    Level(equipment.level());
}

Pb::PlayerEquipment EquipmentEntity::PlayerEquipment() const {
    Pb::PlayerEquipment equipment;
    equipment.set_id(Id());
    equipment.set_prototype_id(PrototypeId());
    equipment.set_count(Count());
    equipment.set_level(Level());
    equipment.mutable_equiped_tank_ids()->Assign(EquipedTankIds.begin(), EquipedTankIds.end());
    return equipment;
}

Ptr<EquipmentPrototype> EquipmentEntity::Prototype() const {
    return BaseConfigManager::Instance()->GetEquipment(PrototypeId());
}

} // namespace Corvane::Ironvale::Common::Entity
