#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "data/records/skills/BuffId.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ptr.h"
#include "foundation/timing/UserTimer.h"
#include "proto/battle_event.pb.h"
#include "proto/match.pb.h"
#include "rules/records/PlayerSkills.h"
#include "rules/tank/TankObject.h"

namespace Corvane::Ironvale::Common {

class Buff;
class BuffManager;

// One participant of a battle: a player, a robot in a seat, or a computer player that the battle server
// added. The battle owns its participants and keeps them to its end, so plain pointers between them are safe.
class BattlePlayer {
public:
    using Players = std::vector<BattlePlayer*>;
    using PbBuffs = google::protobuf::RepeatedPtrField<Pb::PbBuff>;

    explicit BattlePlayer(const Pb::PbBattlePlayer& record);
    virtual ~BattlePlayer();
    BattlePlayer(const BattlePlayer&) = delete;
    BattlePlayer& operator=(const BattlePlayer&) = delete;

    virtual void InitSkills();
    // The end: no timer runs any more, and none can be started.
    virtual void Clear();
    virtual void Rebirth(std::int32_t point);
    void Death(std::int64_t now);

    // --- who he is

    std::int64_t PlayerId() const { return Info->id(); }
    const std::string& PlayerName() const { return Info->name(); }
    std::int32_t TankId() const { return Tank->Tank->prototype_id(); }
    TankType Type() const { return Tank->TankPrototype->Type(); }
    bool IsBuilder() const { return Type() == TankType::Builder; } // a base building
    bool IsBoss() const { return Type() == TankType::Boss; }
    bool IsSlaveNpc() const { return IsNpc && MasterPlayerId != 0; }
    bool ExistSlaveNpc(TankType npcType) const; // one that is alive
    bool Ready() const;
    void Ready(bool value);

    // --- the others, from AllPlayers

    BattlePlayer* GetPlayer(std::int64_t id) const;                               // none when he isn't there
    BattlePlayer* GetTargetEnemy(std::int64_t id) const { return GetPlayer(id); } // of any side
    Players GetFriendlyTroops() const;                                            // without himself
    Players GetEnemys() const;
    // The players within a distance of his tank, without base buildings and computer players of the server.
    Players GetRangeEnemy(double radius) const;
    Players GetRangeFriendly(double radius) const; // with himself

    // --- anger, which his anger skill uses up

    void SetAnger(std::int32_t value) { Anger = value; }
    void IncrAnger(std::int32_t value);
    void CleanAnger() { Anger = 0; }
    bool AngerIsFull() const { return Anger >= RequiredAnger; }

    // --- buffs (BattlePlayerBuffs.cpp)

    const OrderedMap<BuffId, Ptr<Buff>>& HitBuffs() const; // the active ones
    // False when the buff is refused. The record is copied.
    bool AddBuff(const Pb::PbBuff& buff);
    void AddBuffs(const PbBuffs& buffs);
    bool RemoveBuff(BuffId id, std::int64_t now); // false when it isn't active
    bool BuffExist(BuffId id) const;
    Ptr<Buff> GetBuff(BuffId id) const; // none when it isn't active
    std::vector<Ptr<Buff>> GetBreakdownDebufs() const;
    // Removes the buffs that don't outlive a death or, with "rebirth", a respawn.
    void ClearBuffers(std::int64_t now, bool rebirth);
    bool CanReceiveDamage() const { return !BuffExist(BuffId::BuffInvincible); }
    bool CanReceiveDebuff() const { return !BuffExist(BuffId::BuffInvincible); }
    // The server's changes. False for an empty list. What is added is appended to "added" when it is given.
    bool OnBuffChanged(const google::protobuf::RepeatedPtrField<Pb::PbBuffChanged::Info>& changes,
                       std::int64_t now, PbBuffs* added = nullptr);
    void AddUpdateBuffTimer();
    void RemoveUpdateBuffTimer();
    void UpdateUpdateBuffCb();
    Pb::PbBuff CreateFireDebuBuff(std::int64_t producer, std::int64_t now) const;
    Pb::PbBuff CreateVibrateDebuff(std::int64_t producer, std::int64_t now, std::int32_t seconds) const;
    Pb::PbBuff CreateBreakdownDebuBuff(ModuleType type, std::int64_t producer, std::int64_t now,
                                       float repairSeconds) const;

    // --- one hit, worked out by BattleCalculator; what it sets stays until the next hit
    // (BattlePlayerHits.cpp)

    Ptr<TankGunModule> GetWeapon() const; // with which he made the hit; none outside of one
    BattlePlayer* GetEnemy() const;       // the other party of the hit; none outside of one
    void ResetAtkerAtkee(BattlePlayer* attacker, BattlePlayer* victim);
    void ResetDamageTemp(BattlePlayer& victim); // called on the attacker
    Pb::DamagePacket& ResetDamageCache(BattlePlayer& attacker, const Ptr<Pb::UnderAttackPacket>& report,
                                       std::int64_t now); // called on the victim
    void DecrDamages();
    void DecrModuleHealth();
    void DecrTankHealth();
    void DecrComponentHealth(); // in place of DecrTankHealth, where parts have their own health
    void ClearDamageTemp();
    // Applies what the server worked out.
    void UpdateTankByDamage(const Pb::DamagePacket& packet);

    // --- what skills changed since CleanChangedInfo, for the clients

    void CleanChangedInfo();
    // Removes a buff, unless its id is 0, then adds one, if any. False as soon as one fails.
    bool ChangedBuff(const Pb::PbBuff* buff, std::int32_t removedId, std::int64_t now);
    // The same, and notes the change for the clients. What is done to another player is noted here, too.
    bool AddChangedBuff(const Pb::PbBuff* buff, std::int32_t removedId, std::int64_t now);
    bool AddChangedBuff(BattlePlayer* other, const Pb::PbBuff* buff, std::int32_t removedId,
                        std::int64_t now);
    void AddReleasedSkill(std::int32_t skillId, const std::vector<std::int32_t>& effectIds);
    Ptr<Pb::ReleasedSkill> RemoveReleasedSkill(std::int32_t skillId); // none when it isn't there
    Ptr<Pb::PbPlayerChanged> GetChangedInfo();                        // none when nothing changed

    Ptr<Pb::PlayerInfo> Info;
    Ptr<TankObject> Tank; // none when the tables don't know it
    std::int32_t Alliance = 0;
    bool IsRobot = false; // also for every computer player that the server added
    Ptr<UserTimer> Timer; // by PlayerTimerKind
    std::int32_t Point = 0;
    std::int32_t DevotePoint = 0;
    std::function<void()> OnUpdateBuffs;
    std::function<void(BattlePlayer& player, const Ptr<Buff>& buff)> OnBuffDamage;
    // "ids" is none after a death or respawn.
    std::function<void(BattlePlayer& player, const std::vector<std::int32_t>* ids)> OnRemoveBuffs;
    std::vector<Ptr<BattlePlayer>> SlaveNpcs;
    std::int32_t TeamIndex = 0; // number of the team that he came with; 0 for none
    std::vector<std::int32_t> Statistics;
    std::int64_t RebirthProtectAt = 0; // its end. This and the next: ms on the server's clock
    std::int64_t RespawnAt = 0;        // 0 while alive
    bool IsMainWeaponLoading = false;
    bool IsSpoted = false;
    Ptr<Players> AllPlayers;        // of the battle, one list for all of them; none on clients
    std::int32_t RequiredAnger = 0; // 0 without an anger skill
    std::int32_t Anger = 0;
    Ptr<PlayerSkills> Skills;
    bool IsNpc = false;
    std::int64_t MasterPlayerId = 0;

    BattlePlayer* Atker = nullptr; // of the hit: attacker and victim, each maybe himself
    BattlePlayer* Atkee = nullptr;
    Ptr<Pb::UnderAttackPacket> UnderAttack; // on the victim
    Ptr<Pb::DamagePacket> UnderDamage;      // the result for the victim; one message for all hits he takes
    std::int32_t HitDamage = 0;
    Pb::DeadReason DeadReason = Pb::Nomarl;
    // Whether the hit takes all the tank's health, and which modules it breaks, after all that skills
    // changed. The last point of health stays here all the same: the server decides what dies and breaks.
    bool HitKills = false;
    std::vector<ModuleType> HitBreaks;

private:
    void InitSkillWeapons();
    template <class Condition>
    Players Find(Condition condition) const;
    bool IsInRange(const BattlePlayer& other, double radius) const;
    void StartUpdatesIfNeeded();
    void TakeHealth(std::int32_t damage);

    Ptr<BuffManager> _buffMgr;
    Ptr<Pb::PbPlayerChanged> _changedInfo; // one message for all changes
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::BattlePlayer;
