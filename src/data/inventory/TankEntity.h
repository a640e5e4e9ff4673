#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "data/inventory/ItemEntity.h"
#include "data/records/Enumerations.h"
#include "data/records/tanks/TankPrototype.h"
#include "proto/tank.pb.h"

namespace Corvane::Ironvale::Common::Entity {

class ItemEntityData;

// A tank that the player owns, or one that a screen shows. All its values live in the message that it was
// made from. Properties are those of the tables, without what crew, skills and decoration add.
class TankEntity : public ItemEntity {
public:
    // An inventory that is gone counts as empty. What every tank has from the start is added when the message
    // lacks it.
    TankEntity(ItemEntityData* data, Ptr<Pb::PlayerTank> tank);
    TankEntity(ItemEntityData* data, const Pb::PbItemEntity& itemEntity);

    std::int64_t Id() const override { return _tank->id(); }
    void Id(std::int64_t value) override { _tank->set_id(value); }
    std::int32_t PrototypeId() const override { return _tank->prototype_id(); }
    void PrototypeId(std::int32_t value) override { _tank->set_prototype_id(value); }
    std::int32_t Count() const override { return _tank->count(); }
    void Count(std::int32_t value) override { _tank->set_count(value); }
    std::int32_t Level() const override { return _tank->level(); }
    void Level(std::int32_t value) override { _tank->set_level(value); }
    std::int64_t CreatedAt() const override { return _tank->created_at(); }
    void CreatedAt(std::int64_t value) override { _tank->set_created_at(value); }

    std::int32_t Cups() const { return _tank->cups(); }
    void Cups(std::int32_t value) { _tank->set_cups(value); }
    std::int32_t MostCups() const { return _tank->most_cups(); }
    void MostCups(std::int32_t value) { _tank->set_most_cups(value); }
    std::int32_t LosingStreak() const { return _tank->losing_streak(); }
    void LosingStreak(std::int32_t value) { _tank->set_losing_streak(value); }
    std::int64_t UpgradeAt() const { return _tank->upgrade_at(); }
    void UpgradeAt(std::int64_t value) { _tank->set_upgrade_at(value); }
    std::int64_t UnlockSkillAt() const { return _tank->unlock_skill_at(); }
    void UnlockSkillAt(std::int64_t value) { _tank->set_unlock_skill_at(value); }
    std::int32_t Decoration() const { return _tank->decoration(); } // item id, 0 for none
    void SetDecoration(std::int32_t decorationId) { _tank->set_decoration(decorationId); }

    // The message's own lists.
    google::protobuf::RepeatedPtrField<Pb::TankSkill>& Skills() const { return *_tank->mutable_skills(); }
    google::protobuf::RepeatedField<std::int32_t>& BattleExpressions() const {
        return *_tank->mutable_battle_expressions();
    }
    void SetBattleExpressions(const std::vector<std::int32_t>& expressions);
    void UnlockSkill(std::int32_t skillId);
    bool SkillIsUnlock(std::int32_t skillId) const;
    void RemoveSkill(std::int32_t skillId);
    // The index is the seat, a CrewType.
    void SetCrew(std::int32_t index, std::int32_t crewId, std::int32_t crewLevel);
    void RemoveCrew(std::int32_t index);

    Ptr<TankPrototype> Prototype() const; // may be none
    // The nearest level if the tables lack the tank's own.
    Ptr<SubTankPrototype> CurrentSubTankPrototype() const;
    Ptr<SubTankPrototype> NextSubTankPrototype() const; // none at the top
    Ptr<TankComponentPrototype> GetComponent(ComponentType type) const {
        return CurrentSubTankPrototype()->GetComponent(type);
    }
    Ptr<TankModulePrototype> GetModule(ModuleType type) const {
        return CurrentSubTankPrototype()->GetModule(type);
    }
    // "type" is a ComponentType or ModuleType, "pId" a TankPropertyId; 0 when there is none.
    float GetProperty(std::int32_t type, std::int32_t pId) const;
    float GetProperty(std::int32_t level, std::int32_t type, std::int32_t pId) const;
    float GetNextProperty(std::int32_t type, std::int32_t pId) const; // 0 at the top
    ShellType GetUsingShellType() const;
    std::int32_t GetMaterialCount() const; // of its upgrade material in the inventory

    // Calls Refresh and gives the message itself.
    const Ptr<Pb::PlayerTank>& PlayerTank();
    // Adapts skills to the tank's level, and seats to the levels of their crew members.
    void Refresh();

    // Scripts can replace these.
    std::uint16_t CanQueue(std::int64_t) const { return 0; }
    std::string ShipCanOperate() const { return {}; }

    ShellType UsingShellType{}; // as it was when the record was made

private:
    void UnlockOriginSkills();
    void UnlockOriginCrews();
    void UnlockBattleExpressions();

    Ptr<Pb::PlayerTank> _tank;
    std::weak_ptr<const ItemEntityData> EntityData;
};

} // namespace Corvane::Ironvale::Common::Entity

using Corvane::Ironvale::Common::Entity::TankEntity;
