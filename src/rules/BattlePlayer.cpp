/*
 * Builds a participant from his record and keeps his skills, his anger and the changes that the
 * clients must hear of. The constructor makes the tank first, then the skills of tank and crew,
 * then the weapons that those skills bring. Questions about the other participants filter the
 * shared AllPlayers list through Find. What skills change gathers in _changedInfo between
 * CleanChangedInfo and GetChangedInfo.
 */
#include "rules/BattlePlayer.h"

#include <algorithm>
#include <limits>

#include "data/config/BaseConfigManager.h"
#include "engine/core/Math.h"
#include "foundation/logging/Log.h"
#include "foundation/timing/Date.h"
#include "rules/buffs/BuffManager.h"
#include "rules/packets/PbVector3.h"
#include "rules/tank/TankDirector.h"

namespace Corvane::Ironvale::Common {

namespace {

constexpr auto kTankSkill = static_cast<std::int32_t>(LinkedSkill::Type::TankSkill);
constexpr auto kCrewSkill = static_cast<std::int32_t>(LinkedSkill::Type::CrewSkill);

std::int32_t SkillPosition(const TankPrototype& tank, std::int32_t skillId) {
    const auto place = std::ranges::find(tank.UnlockableSkills, skillId, &UnlockableSkillInfo::SkillId);
    // A skill that isn't in the tank's list gets position 0, the same that InitSkills passes for
    // crew skills.
    return place == tank.UnlockableSkills.end() ? 0 : place->SkillPos;
}

// Skill id and level; none for an unknown crew member and for one who has no skill yet.
Ptr<IntTuple> SkillOf(const Pb::TankCrew& member) {
    const Ptr<CrewPrototype> crew = BaseConfigManager::Instance()->GetCrew(member.crew_id());
    if (!crew || crew->UpgradeableCrews.empty()) return nullptr;
    return crew->NearestSubCrew(member.level())->UnlockableSkill();
}

} // namespace

BattlePlayer::BattlePlayer(const Pb::PbBattlePlayer& record)
    : Info(MakePtr<Pb::PlayerInfo>(record.info())),
      Tank(TankDirector::CreateTank(record.tank())),
      Alliance(record.seat().alliance()),
      IsRobot(record.is_robot()),
      Timer(MakePtr<UserTimer>()),
      UnderDamage(MakePtr<Pb::DamagePacket>()),
      _buffMgr(MakePtr<BuffManager>(this)),
      _changedInfo(MakePtr<Pb::PbPlayerChanged>()) {
    _changedInfo->set_player_id(PlayerId());
    _changedInfo->mutable_changed_buffs();
    _changedInfo->mutable_changed_tank();
    // The order counts: InitSkillWeapons reads the Skills made here. While the constructor runs,
    // an override in a subclass isn't reached, so a subclass has to call its own.
    BattlePlayer::InitSkills();
    InitSkillWeapons();
}

BattlePlayer::~BattlePlayer() { BattlePlayer::Clear(); }

void BattlePlayer::InitSkills() {
    Skills = MakePtr<PlayerSkills>();
    // Skills is made before this test, so it exists even without a tank and InitSkillWeapons can
    // read it.
    if (!Tank) return;
    for (const Pb::TankSkill& known : Tank->Tank->skills()) {
        const std::int32_t position = SkillPosition(*Tank->TankPrototype, known.skill_id());
        const Ptr<Skill> skill = Skills->AddSkill(kTankSkill, known.skill_id(), known.level(), position);
        if (!skill) continue;
        // With several skills that need anger, the last one sets the threshold for AngerIsFull.
        if (skill->RequiredAnger() > 0) RequiredAnger = skill->RequiredAnger();
        logger->DebugFormat("player：{0} add tank{1} skill {2}/{3}", PlayerId(), TankId(), known.skill_id(),
                            known.level());
    }
    for (const Pb::TankCrew& member : Tank->Tank->crews()) {
        const Ptr<IntTuple> skill = SkillOf(member);
        if (!skill || !Skills->AddSkill(kCrewSkill, skill->Item1, skill->Item2, 0)) continue;
        logger->DebugFormat("player：{0} add crew{1} skill {2}/{3} ", PlayerId(), member.crew_id(),
                            skill->Item1, skill->Item2);
    }
}

void BattlePlayer::InitSkillWeapons() {
    for (const std::int32_t id : Skills->WeaponIdBySkill) {
        const Ptr<TankComponentPrototype> weapon = BaseConfigManager::Instance()->GetComponent(id);
        const float durability = weapon->GetProperty(TankPropertyId::Durability);
        Tank->AddWeapon(MakePtr<TankGunModule>(weapon, Engine::ToInteger(durability), true));
    }
}

void BattlePlayer::Clear() {
    // Timer becomes none afterwards, and the buff timer methods test for that. So a late call to
    // them does nothing, nor does a second Clear, such as the one from the destructor.
    if (Timer) Timer->Release();
    Timer = nullptr;
}

void BattlePlayer::Death(std::int64_t now) {
    // DecrDamages and UpdateTankByDamage may come here with the tank already destroyed; its health
    // isn't set again then.
    if (!Tank->Destroyed) Tank->SetHealth(0, now);
    ClearBuffers(now, false);
    Skills->ResetCd();
    // Stops the updates even if a buff outlives the death; the next buff that is added starts them
    // again.
    RemoveUpdateBuffTimer();
}

void BattlePlayer::Rebirth(std::int32_t point) {
    Point = point;
    RespawnAt = 0;
    Tank->Restore();
    ClearBuffers(Date::NowTimestamp(), true);
}

// A tank without an object counts as ready. The setter below needs the object to be there.
bool BattlePlayer::Ready() const { return !Tank->Object() || Tank->Object()->ready(); }

void BattlePlayer::Ready(bool value) { Tank->Object()->set_ready(value); }

void BattlePlayer::IncrAnger(std::int32_t value) {
    using Limits = std::numeric_limits<std::int32_t>;
    // Added in 64 bits, since the sum may not fit in 32: 2'147'483'600 + 100 is held at
    // 2'147'483'647 instead of overflowing. A negative value lowers the anger, and 0 is no lower
    // limit.
    const std::int64_t sum = std::int64_t{Anger} + value;
    Anger = static_cast<std::int32_t>(std::clamp<std::int64_t>(sum, Limits::min(), Limits::max()));
}

// --- the others

bool BattlePlayer::ExistSlaveNpc(TankType npcType) const {
    return std::ranges::any_of(SlaveNpcs, [&](const Ptr<BattlePlayer>& npc) {
        // The tank is tested first because Type() reads it.
        return npc->Tank && npc->Type() == npcType && !npc->Tank->Destroyed;
    });
}

template <class Condition>
BattlePlayer::Players BattlePlayer::Find(Condition condition) const {
    // Keeps the order of AllPlayers and stays empty when there is no list. The player himself is
    // in the result unless the condition leaves him out.
    Players found;
    if (AllPlayers) std::ranges::copy_if(*AllPlayers, std::back_inserter(found), condition);
    return found;
}

BattlePlayer* BattlePlayer::GetPlayer(std::int64_t id) const {
    const Players found = Find([&](const BattlePlayer* other) { return other->PlayerId() == id; });
    return found.empty() ? nullptr : found.front();
}

BattlePlayer::Players BattlePlayer::GetFriendlyTroops() const {
    return Find([&](const BattlePlayer* other) { return other->Alliance == Alliance && other != this; });
}

BattlePlayer::Players BattlePlayer::GetEnemys() const {
    return Find([&](const BattlePlayer* other) { return other->Alliance != Alliance; });
}

bool BattlePlayer::IsInRange(const BattlePlayer& other, double radius) const {
    // The order of the tests matters: IsBuilder() reads the other's tank, and the positions are
    // asked for only when both tanks have an object. His own tank must exist. A player at exactly
    // the radius is in range.
    return !other.IsNpc && other.Tank && !other.IsBuilder() && Tank->Object() && other.Tank->Object() &&
           PbVector3::Distance(Tank->Position(), other.Tank->Position()) <= radius;
}

BattlePlayer::Players BattlePlayer::GetRangeEnemy(double radius) const {
    return Find(
        [&](const BattlePlayer* other) { return other->Alliance != Alliance && IsInRange(*other, radius); });
}

BattlePlayer::Players BattlePlayer::GetRangeFriendly(double radius) const {
    return Find(
        [&](const BattlePlayer* other) { return other->Alliance == Alliance && IsInRange(*other, radius); });
}

// --- what skills changed

void BattlePlayer::CleanChangedInfo() {
    // Only the lists are emptied; the player id and the nested messages set up by the constructor
    // stay.
    _changedInfo->mutable_changed_buffs()->clear_buffs();
    _changedInfo->clear_released_skills();
    _changedInfo->mutable_changed_tank()->clear_changed_modules();
    _changedInfo->mutable_changed_tank()->set_health(Tank->Health);
}

bool BattlePlayer::ChangedBuff(const Pb::PbBuff* buff, std::int32_t removedId, std::int64_t now) {
    // The removal comes first and isn't undone when the new buff is then refused.
    if (removedId != 0 && !RemoveBuff(static_cast<BuffId>(removedId), now)) return false;
    return !buff || AddBuff(*buff);
}

bool BattlePlayer::AddChangedBuff(const Pb::PbBuff* buff, std::int32_t removedId, std::int64_t now) {
    return AddChangedBuff(this, buff, removedId, now);
}

bool BattlePlayer::AddChangedBuff(BattlePlayer* other, const Pb::PbBuff* buff, std::int32_t removedId,
                                  std::int64_t now) {
    if (!other || !other->ChangedBuff(buff, removedId, now)) return false;
    // Reached only after the change succeeded. The entry goes into this player's message but
    // carries the id of the player it was done to.
    Pb::PbBuffChanged::Info& change = *_changedInfo->mutable_changed_buffs()->add_buffs();
    change.set_player_id(other->PlayerId());
    change.set_removed_buff_id(removedId);
    if (buff) *change.mutable_add_buff() = *buff;
    return true;
}

void BattlePlayer::AddReleasedSkill(std::int32_t skillId, const std::vector<std::int32_t>& effectIds) {
    Pb::ReleasedSkill& released = *_changedInfo->add_released_skills();
    released.set_skill_id(skillId);
    released.mutable_effect_ids()->Assign(effectIds.begin(), effectIds.end());
}

Ptr<Pb::ReleasedSkill> BattlePlayer::RemoveReleasedSkill(std::int32_t skillId) {
    auto& released = *_changedInfo->mutable_released_skills();
    const auto place = std::ranges::find(released, skillId, &Pb::ReleasedSkill::skill_id);
    if (place == released.end()) return nullptr;
    // Copied before the erase, which ends the life of the entry in the list.
    const Ptr<Pb::ReleasedSkill> found = MakePtr<Pb::ReleasedSkill>(*place);
    released.erase(place);
    return found;
}

Ptr<Pb::PbPlayerChanged> BattlePlayer::GetChangedInfo() {
    // A different health alone doesn't count as a change; it is only sent along with something
    // else.
    if (_changedInfo->released_skills().empty() && _changedInfo->changed_buffs().buffs().empty() &&
        _changedInfo->changed_tank().changed_modules().empty())
        return nullptr;
    // Health may have moved since CleanChangedInfo, so it is read again.
    _changedInfo->mutable_changed_tank()->set_health(Tank->Health);
    // This is the live message, not a copy: the next CleanChangedInfo empties it for whoever still
    // holds it.
    return _changedInfo;
}

} // namespace Corvane::Ironvale::Common
