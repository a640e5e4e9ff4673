/*
 * Adds to an owned item the tanks that carry it, a message of its own and a lookup in the
 * equipment table.
 */
#pragma once

#include <vector>

#include "data/inventory/ItemEntity.h"
#include "data/records/crews/EquipmentPrototype.h"

namespace Corvane::Ironvale::Common::Entity {

class EquipmentEntity : public ItemEntity {
public:
    using ItemEntity::ItemEntity;
    explicit EquipmentEntity(const Pb::PlayerEquipment& equipment);

    Pb::PlayerEquipment PlayerEquipment() const;
    Ptr<EquipmentPrototype> Prototype() const; // may be none

    // PlayerEquipment writes these into its message; PbItemEntity leaves them out.
    std::vector<std::int32_t> EquipedTankIds;
};

} // namespace Corvane::Ironvale::Common::Entity

using Corvane::Ironvale::Common::Entity::EquipmentEntity;
