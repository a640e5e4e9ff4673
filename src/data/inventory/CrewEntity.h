#pragma once

#include <memory>
#include <vector>

#include "data/inventory/ItemEntity.h"
#include "data/records/crews/CrewPrototype.h"
#include "proto/tank.pb.h"

namespace Corvane::Ironvale::Common::Entity {

class ItemEntityData;

// A crew member that the player owns. All its values live in the message that it was made from.
class CrewEntity : public ItemEntity {
public:
    CrewEntity(ItemEntityData* data, Ptr<Pb::PlayerCrew> crew);
    CrewEntity(ItemEntityData* data, const Pb::PbItemEntity& itemEntity);

    std::int64_t Id() const override { return _crew->id(); }
    void Id(std::int64_t value) override { _crew->set_id(value); }
    std::int32_t PrototypeId() const override { return _crew->prototype_id(); }
    void PrototypeId(std::int32_t value) override { _crew->set_prototype_id(value); }
    std::int32_t Count() const override { return _crew->count(); }
    void Count(std::int32_t value) override { _crew->set_count(value); }
    std::int32_t Level() const override { return _crew->level(); }
    void Level(std::int32_t value) override { _crew->set_level(value); }
    std::int64_t CreatedAt() const override { return _crew->created_at(); }
    void CreatedAt(std::int64_t value) override { _crew->set_created_at(value); }
    std::int64_t UpgradeAt() const { return _crew->upgrade_at(); }
    void UpgradeAt(std::int64_t value) { _crew->set_upgrade_at(value); }

    Ptr<CrewPrototype> Prototype() const; // may be none
    // The nearest level if the tables lack the crew member's own.
    Ptr<SubCrewPrototype> CurrentSubCrewPrototype() const;
    Ptr<SubCrewPrototype> NextSubCrewPrototype() const; // none at the top
    std::vector<Pb::TankSkill> GetSkill() const;        // what the level grants, one or none
    const std::vector<PropertyModifier>& GetModifiers() const;
    std::vector<Pb::TankSkill> Skills() const { return GetSkill(); }
    const std::vector<PropertyModifier>& Modifiers() const { return GetModifiers(); }

    const Ptr<Pb::PlayerCrew>& PlayerCrew() const { return _crew; }

private:
    Ptr<Pb::PlayerCrew> _crew;
    std::weak_ptr<const ItemEntityData> EntityData;
};

} // namespace Corvane::Ironvale::Common::Entity

using Corvane::Ironvale::Common::Entity::CrewEntity;
