#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "data/records/battles/BattlePrototype.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ptr.h"
#include "engine/core/Ref.h"
#include "engine/scene/Component.h"
#include "foundation/timing/UserTimer.h"
#include "rules/BattlePlayer.h"
#include "rules/packets/VolleyPacket.h"

namespace Client::Tank {
class GameTank;
}

namespace Client::Battle {

class GameBaseObject;
class GameBuilder;

// The battle that runs in the battle's scene: its participants and whatever stands on the field. There is
// none elsewhere.
class BattleManager : public Engine::Component {
public:
    static Engine::Ref<BattleManager> Instance;

    // --- participants: players, robots and those that the battle server added, by id

    using PlayersById = OrderedMap<std::int64_t, Ptr<BattlePlayer>>;

    PlayersById& Players() { return players; }
    Ptr<BattlePlayer> GetPlayerData(std::int64_t playerId) const; // logs, and none, for an unknown id
    // The own participant and what is his; these need him.
    Ptr<BattlePlayer> Player() const;
    Ptr<Corvane::Ironvale::Common::TankObject> PlayerTank() const { return Player()->Tank; }
    std::int64_t PlayerAlliacne() const { return Player()->Alliance; }
    bool IsPlayerDead() const { return Player()->Tank->Destroyed; }
    Engine::Ref<Tank::GameTank> PlayerGameTank() const; // none before it is built

    std::int64_t GetNpcMasterId(std::int64_t npcId) const; // 0 for one that has none
    static bool IsNPCPlayer(std::int64_t id) { return id >= -20000 && id < -10000; }

    // --- what stands on the field, by participant

    void AddTank(std::int64_t playerId, const Engine::Ref<Tank::GameTank>& tank);
    void AddGameObject(std::int64_t playerId, const Engine::Ref<GameBaseObject>& object);
    const std::vector<Engine::Ref<Tank::GameTank>>& AllTanks() const { return allTanks; }
    const std::vector<Engine::Ref<GameBaseObject>>& AllGameObjects() const { return allGameObjects; }
    Engine::Ref<Tank::GameTank> GetTank(std::int64_t id) const;
    Engine::Ref<GameBaseObject> GetGameObject(std::int64_t id) const;
    Engine::Ref<GameBuilder> GetGameBuilder(std::int64_t id) const;
    Engine::Ref<Tank::GameTank> GetTankOrSummonNPC(std::int64_t id) const; // a tank, or a summon that is one
    // Whether the viewer's side sees the other's object.
    bool IsPlayerCanSeeObject(std::int64_t viewer, std::int64_t seen) const;

    std::int32_t GetModeId() const { return BattlePrototype->ModeId(); }

    // --- packets

    using PayloadWriter = std::function<void(BinaryWriter&)>;
    static void SendCustomPacket(VolleyPacket::Packet code, const PayloadWriter& write = nullptr);
    static void SendCustomPacket(VolleyPacket::Packet code, const google::protobuf::Message& message);

    // --- its life

    void StartBattle();
    void EndBattle(); // once; the second call changes nothing
    void SetExpression(std::int64_t playerId, std::int32_t expressionId); // of somebody else
    void UpdateVerification();
    void PlayerReleaseSkill(std::int64_t playerId, const Pb::ReleasedSkill& skill);

    UserTimer timer;
    Ptr<Corvane::Ironvale::Common::Prototype::BattlePrototype> BattlePrototype;
    std::int32_t RealPlayerCount = 0;
    std::int64_t LastJointAt = 0;      // ms on the battle server's clock, 0 before the first time
    float minSpeed = 2, moveSpeed = 8; // how fast the turning torque of tanks comes up
    bool StopAI = false;
    bool DebugFlag = false, HideRateDebugFlag = false, LockFollowDebugFlag = false;
    bool GameEnd = false;
    bool GameStart = false;
    bool HasReady = false;

private:
    std::vector<Engine::Ref<Tank::GameTank>> allTanks;
    OrderedMap<std::int64_t, Engine::Ref<Tank::GameTank>> allTanksDic;
    PlayersById players;
    std::vector<Engine::Ref<GameBaseObject>> allGameObjects;
    OrderedMap<std::int64_t, Engine::Ref<GameBaseObject>> allGameObjectsDic;
    OrderedMap<std::int64_t, std::int64_t> npcMasterIdDic;
};

} // namespace Client::Battle

using Client::Battle::BattleManager;
