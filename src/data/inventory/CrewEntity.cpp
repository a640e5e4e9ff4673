/*
 * Gives a player's crew member its level data, skill and modifiers. The message in _crew holds the
 * state; the tables are asked anew at each call, so a changed level or prototype id shows at once.
 */
#include "data/inventory/CrewEntity.h"

#include "data/config/BaseConfigManager.h"
#include "data/inventory/ItemEntityData.h"

namespace Corvane::Ironvale::Common::Entity {

CrewEntity::CrewEntity(ItemEntityData* data, Ptr<Pb::PlayerCrew> crew)
    : _crew(std::move(crew)),
      EntityData(ItemEntityData::HandleOf(data)) {}

// Copies the general item into a new crew message; upgrade_at has no source there and stays unset.
CrewEntity::CrewEntity(ItemEntityData* data, const Pb::PbItemEntity& itemEntity)
    : CrewEntity(data, MakePtr<Pb::PlayerCrew>()) {
    _crew->set_id(itemEntity.id());
    _crew->set_prototype_id(itemEntity.prototype_id());
    _crew->set_count(itemEntity.count());
    _crew->set_level(itemEntity.level());
    _crew->set_created_at(itemEntity.created_at());
}

Ptr<CrewPrototype> CrewEntity::Prototype() const {
    return BaseConfigManager::Instance()->GetCrew(PrototypeId());
}

Ptr<SubCrewPrototype> CrewEntity::CurrentSubCrewPrototype() const {
    return Prototype()->NearestSubCrew(Level());
}

Ptr<SubCrewPrototype> CrewEntity::NextSubCrewPrototype() const {
    const Ptr<CrewPrototype> crew = Prototype();
    // With 3 entries in UpgradeableCrews, level 2 asks for level 3, while level 3 has no next.
    if (Level() >= std::ssize(crew->UpgradeableCrews)) return nullptr;
    return crew->NearestSubCrew(Level() + 1);
}

std::vector<Pb::TankSkill> CrewEntity::GetSkill() const {
    // Item1 is the skill's id and Item2 its level.
    const Ptr<IntTuple> granted = CurrentSubCrewPrototype()->UnlockableSkill();
    if (!granted) return {};
    Pb::TankSkill skill;
    skill.set_skill_id(granted->Item1);
    skill.set_level(granted->Item2);
    return {skill};
}

const std::vector<PropertyModifier>& CrewEntity::GetModifiers() const {
    return CurrentSubCrewPrototype()->Modifiers();
}

} // namespace Corvane::Ironvale::Common::Entity
