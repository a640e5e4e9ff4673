#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string_view>
#include <vector>

#include "data/records/battles/BattleModePrototype.h"
#include "data/records/battles/BattlePrototype.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ptr.h"
#include "engine/core/Ref.h"
#include "engine/scene/Component.h"
#include "engine/scene/StageOrders.h"
#include "foundation/timing/UserTimer.h"
#include "rules/BattlePlayer.h"
#include "rules/packets/PbSyncDatas.h"
#include "rules/packets/PbSyncInputs.h"
#include "rules/packets/VolleyPacket.h"

namespace Client::Tank {
class GameTank;
}

namespace Client::Battle {

class GameBaseObject;
class GameBuilder;

// The battle that runs in the battle's scene: its participants and whatever stands on the field. There is
// none elsewhere. What the battle server says reaches it through the BattleController.
class BattleManager : public Engine::Component {
public:
    static Engine::Ref<BattleManager> Instance;
    static UserTimer& Timer() { return Instance->timer; } // by BattleTimerKind

    // --- participants: players, robots and those that the battle server added, by id (BattleObjects.cpp)

    using PlayersById = OrderedMap<std::int64_t, Ptr<BattlePlayer>>;
    using PlayerList = std::vector<Ptr<BattlePlayer>>;
    using PbBuffs = BattlePlayer::PbBuffs;

    PlayersById& Players() { return players; }
    Ptr<BattlePlayer> GetPlayerData(std::int64_t playerId) const; // none, and a log line, for an unknown id
    // The player's own participant, and what belongs to him. These need him to be there.
    Ptr<BattlePlayer> Player() const;
    Ptr<Corvane::Ironvale::Common::TankObject> PlayerTank() const { return Player()->Tank; }
    std::int64_t PlayerAlliacne() const { return Player()->Alliance; }
    bool IsPlayerDead() const { return Player()->Tank->Destroyed; }
    Engine::Ref<Tank::GameTank> PlayerGameTank() const; // none before it is built

    bool IsPlayersTheSameAlliacne(std::int64_t a, std::int64_t b) const; // false for an unknown id
    bool IsAllPlayersReady() const;
    bool IsAllRealPlayersReady() const; // robots and those that were added don't count
    // These lists don't have the participants that the battle server added.
    PlayerList GetAliveBattlePlayerList(std::int32_t alliance) const;
    PlayerList GetAllPlayerDataList() const;
    PlayerList GetPlayerDataListByAllience(std::int64_t alliance) const;
    PlayerList GetPlayerDataListByDifferentAllience(std::int64_t alliance) const;

    static bool IsNPCPlayer(std::int64_t id) { return id >= -20000 && id < -10000; }
    void AddNpcPlayer(const Ptr<BattlePlayer>& npc, std::int64_t master);
    Ptr<BattlePlayer> GetNpcPlayer(std::int64_t npcId) const; // none for an unknown id
    std::int64_t GetNpcMasterId(std::int64_t npcId) const;    // 0 for one that has none

    // --- what stands on the field, by participant (BattleObjects.cpp)

    // Adding the same one twice changes nothing.
    void AddTank(std::int64_t playerId, const Engine::Ref<Tank::GameTank>& tank);
    void AddGameObject(std::int64_t playerId, const Engine::Ref<GameBaseObject>& object);
    void AddGameBuilder(const Ptr<BattlePlayer>& participant, const Engine::Ref<GameBaseObject>& object);
    const std::vector<Engine::Ref<Tank::GameTank>>& AllTanks() const { return allTanks; }
    const std::vector<Engine::Ref<GameBaseObject>>& AllGameObjects() const { return allGameObjects; }
    const OrderedMap<std::int64_t, Engine::Ref<GameBaseObject>>& AllGameObjectsDic() const {
        return allGameObjectsDic;
    }
    const OrderedMap<std::int64_t, Engine::Ref<GameBuilder>>& AllBuilder() const { return allBuildDic; }
    // These give none for an id or side without such an object.
    Engine::Ref<Tank::GameTank> GetTank(std::int64_t id) const;
    Engine::Ref<GameBaseObject> GetGameObject(std::int64_t id) const;
    Engine::Ref<GameBuilder> GetGameBuilder(std::int64_t id) const;
    Engine::Ref<Tank::GameTank> GetTankOrSummonNPC(std::int64_t id) const; // a tank, or a summon that is one
    Engine::Ref<GameBuilder> GetGameBuilderByAllience(std::int64_t alliance) const;
    Engine::Ref<GameBuilder> GetGameEnemyBuilderByAllience(std::int64_t alliance) const;
    Engine::Ref<Tank::GameTank> GetAliveGameTank() const;          // the first
    float CalculateDistance(std::int64_t a, std::int64_t b) const; // 0 when one is missing
    // Whether the viewer's side sees the other's object. In storms only the viewer himself and his summons
    // look out.
    bool IsPlayerCanSeeObject(std::int64_t viewer, std::int64_t seen) const;

    void InitModelData(const Ptr<Pb::PbBaseInitialization>& added); // bases, bosses and summons
    // From now on the owner's client simulates the player's object. False without such an object.
    bool SetPlayerController(std::int64_t playerId, std::int64_t ownerId);

    std::int32_t GetModeId() const { return BattlePrototype ? BattlePrototype->ModeId() : 0; }
    Ptr<Corvane::Ironvale::Common::Prototype::BattleModePrototype> ModePrototype() const {
        return BattlePrototype->ModePrototype;
    }

    // --- packets

    using PayloadWriter = std::function<void(BinaryWriter&)>;
    static void SendCustomPacket(VolleyPacket::Packet code, const PayloadWriter& write = nullptr);
    static void SendCustomPacket(VolleyPacket::Packet code, const google::protobuf::Message& message);

    // --- its life

    void Initialize();
    void StartBattle();
    void EndBattle();           // once; the second call changes nothing
    void ReleaseBehaviorTree(); // robots think no more
    void DropMineControlers();  // the channel is gone: others simulate what this client did

    // --- states and inputs of tanks. This client sends those that it simulates (BattleSync.cpp).

    void SyncState();
    void SyncInputs();
    void SyncDestroyedTankPosition(const Tank::GameTank& tank, std::int64_t now);
    void SyncRemoteData(BinaryReader& reader);
    void SyncRemoteInputData(BinaryReader& reader);
    void UpdateVerification();

    // --- changes of players, and whole snapshots (BattleStates.cpp)

    void OnPlayerPointChanged(const Ptr<Pb::PbPlayerPoints>& points);
    void OnPlayerStateChanged(const Ptr<Pb::PbPlayerChangedList>& changes);
    void OnSceneStateChanged(const Ptr<Pb::PbSceneState>& state);
    // Brings the whole screen up to date, for a client that has missed what changed. Needs the objects.
    void ShowState();

    // --- hits (BattleDamage.cpp)

    void OnDamageNotify(const Ptr<Pb::DamagePacket>& packet);

    // --- deaths, returns and how the battle stands (BattleDeaths.cpp)

    void OnBattleReportChanged(const Ptr<Pb::BattleReportChanged>& report);
    void Respawn(std::int64_t playerId);
    void UpdateBattleSituation(std::string_view data); // the message of the mode

    // --- anger, skills and buffs (BattleSkills.cpp)

    void OnPlayerAngerChanged(const Ptr<BattlePlayer>& player, std::int32_t anger);
    static void ReleaseSkillReq(std::int64_t playerId, std::int32_t skillId,
                                const std::vector<std::int64_t>& parameters);
    void PlayerReleaseSkill(std::int64_t playerId, const Pb::ReleasedSkill& skill);
    void NotifyAddBuffs(BattlePlayer& player, const PbBuffs& added);
    void NotifiyRemoveBuffs(BattlePlayer& player, const std::vector<std::int32_t>* removed);
    void SetExpression(std::int64_t playerId, std::int32_t expressionId);

    UserTimer timer;
    Ptr<Corvane::Ironvale::Common::Prototype::BattlePrototype> BattlePrototype;
    std::int32_t RealPlayerCount = 0;
    std::int64_t DefeatPlayerController = 0; // gets this client's tanks when the channel is gone
    std::int64_t LastJointAt = 0;            // ms on the battle server's clock, 0 before the first time
    std::uint16_t Verification = 0;          // a bit for each tank that lives
    Ptr<Pb::DamagePacket> LastDamagePacket;
    float minSpeed = 2, moveSpeed = 8; // how fast the turning torque of tanks comes up
    bool StopAI = false;
    bool DebugFlag = false, HideRateDebugFlag = false, LockFollowDebugFlag = false;
    bool GameEnd = false;
    bool GameStart = false;
    bool HasReady = false; // the battle server has heard that this client is ready

protected:
    void OnCreate() override;
    void OnStart() override;
    void OnPhysicsStep() override;
    void OnDestroy() override;
    int StageOrder() const override { return Engine::StageOrders::kStateSync; } // when the tanks have moved

private:
    void InitializePlayers();
    std::int32_t GetTeamIndex(std::int32_t& index, const Pb::PbBattlePlayer& member);
    void InitializePlayerModeData(BattlePlayer& player) const;
    void StartAITick();
    void BehaviorTreeTick();
    PlayerList FindPlayers(const std::function<bool(const BattlePlayer&)>& condition) const;

    void SendSyncDatas();
    void SyncRemoteTankData(const PbSyncData& record);
    static Engine::Ref<Tank::GameTank> FindSyncedTank(std::uint32_t objectId);

    void UpdateNPCPlayerState(const Pb::PbSceneState& state);
    void UpdateNpc(const Pb::PbPlayerState& state, const Ptr<BattlePlayer>& npc, std::int64_t now);
    void UpdateBuilder(const Pb::PbPlayerState& state, BattlePlayer& npc, std::int64_t now);
    void UpdatePlayer(const Pb::PbPlayerState& state, const Ptr<BattlePlayer>& player, std::int64_t now);
    void NoticeReturn(const Pb::PbGameObject& object, std::int64_t now);
    void ShowBuffs(const Pb::PbPlayerState& state, BattlePlayer& player, std::int64_t now);
    void ShowPlayer(const Ptr<BattlePlayer>& player);
    void ShowDeath(const BattlePlayer& player, Tank::GameTank& tank);
    void ShowFriend(const Ptr<BattlePlayer>& player);
    void OnPlayerTankChanged(BattlePlayer& player, const Pb::PbTankChanged& change, std::int64_t now);
    void ChangeBuffs(const Pb::PbBuffChanged& changes, std::int64_t now);

    void OnPlayerAttackNpcDamage(const Pb::DamagePacket& packet);
    void ShowDamage(const Ptr<Pb::DamagePacket>& packet, const Ptr<BattlePlayer>& victim,
                    const Ptr<BattlePlayer>& attacker);
    void PlayAttackVoice(const Pb::DamagePacket& packet) const;
    void OnPlayerKilled(const Ptr<Pb::BattleReportChanged>& report, const Ptr<BattlePlayer>& victim,
                        std::int64_t now);
    void PlayKillVoice(const Pb::BattleReportChanged& report, const BattlePlayer& victim) const;
    void CheckIsShowWatchBattleUI(const Pb::BattleReportChanged& report);
    bool IsOut() const; // the player has lost a storm: nobody of his side lives to bring him back
    void Watch();
    void UpdateBaseModeCirclePlayer(const BattlePlayer& player);
    void SetBuff(BattlePlayer& player, const PbBuffs* added);

    std::vector<Engine::Ref<Tank::GameTank>> allTanks;
    OrderedMap<std::int64_t, Engine::Ref<Tank::GameTank>> allTanksDic;
    PlayersById players, npcPlayerDic, builderPlayerDic;
    std::vector<Engine::Ref<GameBaseObject>> allGameObjects;
    OrderedMap<std::int64_t, Engine::Ref<GameBaseObject>> allGameObjectsDic;
    OrderedMap<std::int64_t, Engine::Ref<GameBuilder>> allBuildDic;
    OrderedMap<std::int64_t, std::int64_t> npcMasterIdDic;
    std::map<std::int64_t, std::int32_t> teamDic; // numbers from 1, by team id

    PbSyncDatas _syncDatas, _readDatas;
    PbSyncInputs _syncInputs, _readInputs;
    std::int64_t lastSyncDataAt = 0; // ms on the battle server's clock
    std::int64_t inputFrames = 0;    // physics steps in which inputs could have been sent

    std::int64_t shownRespawnAt = 0; // the last respawn that the player was told to wait for
    bool isWatching = false;
};

} // namespace Client::Battle

using Client::Battle::BattleManager;
