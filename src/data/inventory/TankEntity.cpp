/*
 * Wraps a tank's message and completes it on construction: starting skills, origin crew members
 * for empty seats and battle expressions are written into the message itself. Table values are
 * looked up by prototype id and level at each call, so a new level takes effect at once, except in
 * UsingShellType. The levels of skills and seats are copies that can fall behind until Refresh,
 * which PlayerTank runs before it hands the message out. The inventory is reached through a weak
 * handle, locked for each use.
 */
#include "data/inventory/TankEntity.h"

#include <algorithm>

#include "data/config/BaseConfigManager.h"
#include "data/inventory/ItemEntityData.h"
#include "data/records/tanks/TankPropertyId.h"
#include "engine/core/Math.h"
#include "foundation/timing/Date.h"

namespace Corvane::Ironvale::Common::Entity {

namespace {

// Skills, crew and battle expressions stay empty here, so the constructor fills in the starting
// set.
Ptr<Pb::PlayerTank> ToTank(const Pb::PbItemEntity& item) {
    const Ptr<Pb::PlayerTank> tank = MakePtr<Pb::PlayerTank>();
    tank->set_id(item.id());
    tank->set_prototype_id(item.prototype_id());
    tank->set_count(item.count());
    tank->set_level(item.level());
    tank->set_created_at(item.created_at());
    return tank;
}

template <class List, class Test>
void RemoveWhere(List& list, Test test) {
    list.erase(std::remove_if(list.begin(), list.end(), test), list.end());
}

} // namespace

// The tables must have a row for this tank: every step but the last reads through Prototype()
// without a check.
TankEntity::TankEntity(ItemEntityData* data, Ptr<Pb::PlayerTank> tank)
    : _tank(std::move(tank)),
      EntityData(ItemEntityData::HandleOf(data)) {
    UsingShellType = GetUsingShellType();
    UnlockOriginSkills();
    UnlockOriginCrews();
    UnlockBattleExpressions();
}

TankEntity::TankEntity(ItemEntityData* data, const Pb::PbItemEntity& itemEntity)
    : TankEntity(data, ToTank(itemEntity)) {}

Ptr<TankPrototype> TankEntity::Prototype() const {
    return BaseConfigManager::Instance()->GetTank(PrototypeId());
}

Ptr<SubTankPrototype> TankEntity::CurrentSubTankPrototype() const {
    return Prototype()->NearestSubTank(Level());
}

// Takes the number of rows as the top level, so levels are expected to run from 1 without gaps.
// With 10 rows, level 9 gives the row nearest to 10, and level 10 gives none.
Ptr<SubTankPrototype> TankEntity::NextSubTankPrototype() const {
    const Ptr<TankPrototype> tank = Prototype();
    if (Level() >= std::ssize(tank->UpgradeableTanks)) return nullptr;
    return tank->NearestSubTank(Level() + 1);
}

float TankEntity::GetProperty(std::int32_t type, std::int32_t pId) const {
    return CurrentSubTankPrototype()->GetProperty(type, pId);
}

float TankEntity::GetProperty(std::int32_t level, std::int32_t type, std::int32_t pId) const {
    return Prototype()->NearestSubTank(level)->GetProperty(type, pId);
}

float TankEntity::GetNextProperty(std::int32_t type, std::int32_t pId) const {
    const Ptr<SubTankPrototype> next = NextSubTankPrototype();
    return next ? next->GetProperty(type, pId) : 0;
}

ShellType TankEntity::GetUsingShellType() const {
    const float type =
        CurrentSubTankPrototype()->GetComponentProperty(ComponentType::Gun, TankPropertyId::DefaultShellType);
    return static_cast<ShellType>(Engine::ToInteger(type));
}

std::int32_t TankEntity::GetMaterialCount() const {
    const auto inventory = EntityData.lock();
    return inventory ? inventory->GetItemCount(Prototype()->UpgradeMaterial) : 0;
}

void TankEntity::UnlockOriginSkills() {
    for (const std::int32_t id : Prototype()->GetInitSkillIds()) {
        if (SkillIsUnlock(id)) continue;
        Pb::TankSkill& skill = *_tank->add_skills();
        skill.set_skill_id(id);
        // Only a start value: on a tank of level 5, Refresh turns it into 5.
        skill.set_level(1);
    }
}

void TankEntity::UnlockOriginCrews() {
    const std::vector<std::int32_t>& seats = Prototype()->UnlockCrews;
    for (const Ptr<CrewPrototype>& crew : BaseConfigManager::Instance()->OriginCrews()) {
        const auto seat = static_cast<std::int32_t>(crew->Type());
        if (std::ranges::find(seats, seat) == seats.end()) continue;
        // A taken seat is skipped because SetCrew would replace its crew member. It also means
        // that the first of several origin members of one type gets the seat.
        if (std::ranges::find(_tank->crews(), seat, &Pb::TankCrew::index) != _tank->crews().end()) continue;
        SetCrew(seat, crew->Id, 1);
    }
}

void TankEntity::UnlockBattleExpressions() {
    if (_tank->battle_expressions().empty())
        SetBattleExpressions(BaseConfigManager::Instance()->OriginBattleExpressions());
}

void TankEntity::SetBattleExpressions(const std::vector<std::int32_t>& expressions) {
    BattleExpressions().Assign(expressions.begin(), expressions.end());
}

// Adds an entry without looking for the same id, so ask SkillIsUnlock first. Unlike a starting
// skill, it takes the tank's level at once and records the time.
void TankEntity::UnlockSkill(std::int32_t skillId) {
    Pb::TankSkill& skill = *_tank->add_skills();
    skill.set_skill_id(skillId);
    skill.set_level(Level());
    UnlockSkillAt(Date::NowTimestamp());
}

bool TankEntity::SkillIsUnlock(std::int32_t skillId) const {
    return std::ranges::find(_tank->skills(), skillId, &Pb::TankSkill::skill_id) != _tank->skills().end();
}

void TankEntity::RemoveSkill(std::int32_t skillId) {
    RemoveWhere(Skills(), [&](const Pb::TankSkill& skill) { return skill.skill_id() == skillId; });
}

void TankEntity::SetCrew(std::int32_t index, std::int32_t crewId, std::int32_t crewLevel) {
    const auto seat = std::ranges::find(*_tank->mutable_crews(), index, &Pb::TankCrew::index);
    // For a seat that exists, crewLevel is ignored.
    if (seat != _tank->mutable_crews()->end())
        return seat->set_crew_id(crewId); // its level comes with Refresh
    Pb::TankCrew& crew = *_tank->add_crews();
    crew.set_index(index);
    crew.set_crew_id(crewId);
    crew.set_level(crewLevel);
}

void TankEntity::RemoveCrew(std::int32_t index) {
    RemoveWhere(*_tank->mutable_crews(), [&](const Pb::TankCrew& crew) { return crew.index() == index; });
}

const Ptr<Pb::PlayerTank>& TankEntity::PlayerTank() {
    Refresh();
    return _tank;
}

// Skills come first because they need only the tank. Without an inventory the seats keep the
// levels they have, and so does a seat whose crew member isn't owned.
void TankEntity::Refresh() {
    for (Pb::TankSkill& skill : Skills())
        skill.set_level(Level());
    const auto inventory = EntityData.lock();
    if (!inventory) return;
    for (Pb::TankCrew& seat : *_tank->mutable_crews())
        if (const Ptr<CrewEntity> crew = inventory->GetCrew(seat.crew_id())) seat.set_level(crew->Level());
}

} // namespace Corvane::Ironvale::Common::Entity
