#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "battle/channel/IChannelListener.h"
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"
#include "proto/battle_event.pb.h"
#include "proto/match.pb.h"
#include "rules/BattlePlayer.h"
#include "rules/packets/BinaryReader.h"

namespace Client::Battle {

// The client's session with the battle server: connects as the match assignment says, comes back after every
// cut, builds the battle's objects, and hands each packet to whom it concerns. Lives as long as the battle's
// scene, on the object of the BattleManager and below it in the layout.
class BattleController : public Engine::Component, public IChannelListener {
public:
    enum class ConnectStatus { Failed = 0, Success = 1, Connecting = 2 };

    void SetVolleyPlayerInfo();
    ConnectStatus ConnnetGameServer();
    void TryReconnect(); // one step; the next follows by itself
    // Whether the line is lost while the battle goes on and the player can still come back to it.
    static bool IsLineLost();
    void Exit();

    // --- what the channel says

    void OnNetworkConnect(bool result, const std::string& message) override;
    void OnNetworkJoinChannel(bool success, const std::string& message) override;
    void OnNetworkDisconnect() override;
    void OnNetworkPlayerJoin(const Volley::Player& player) override;
    void OnPing(std::int32_t ping); // ms
    void OnNetworkBrokened();       // gives up; the player can only leave
    // The reader stands behind the type of the channel's packet.
    void OnVolleyCustomPacket(BinaryReader& reader);

    // --- objects, one a frame while the battle loads

    Engine::Routine CreateAllGameObjects(Ptr<Pb::PbGameObjects> objects, bool rebirth);
    Engine::Routine CreateGameObject(Ptr<Pb::PbGameObject> object, bool rebirth);
    Engine::Routine ShowState(); // as soon as all objects are there
    void SendReady();

    // --- what the battle server says; see the table in BattlePackets.cpp

    void OnCreateObjects(const Ptr<Pb::PbGameObjects>& objects);
    void OnReady(const Ptr<Pb::PlayerReadyStatus>& status);
    void OnGameStart(const Ptr<Pb::ChannelSchedule>& schedule);
    void OnRespawn(const Ptr<Pb::PbGameObject>& object);
    void OnBattleReport(const Ptr<Pb::BattleReportChanged>& report);
    void OnSceneState(const Ptr<Pb::PbSceneState>& state);
    void OnCapture(const Ptr<Pb::PbCaptureSituation>& situation);
    void OnDamage(const Ptr<Pb::DamagePacket>& packet);
    void OnUseSkill(const Ptr<Pb::UseSkillResponse>& response);
    void OnControlRobot(const Ptr<Pb::ControlRobot>& change);
    void OnCreateItems(const Ptr<Pb::PbItemObjects>& items);
    void OnDestroyItems(const Ptr<Pb::Uints>& items);
    void OnBaseSwitch(const Ptr<Pb::PbBaseApertureSwitch>& change);
    void OnExpression(const Ptr<Pb::SendBattleExpressionRequest>& expression);
    void OnEnd(BinaryReader& reader);
    void OnBuyback(BinaryReader& reader);
    void OnSyncState(BinaryReader& reader);
    void OnSyncInput(BinaryReader& reader);

protected:
    void OnCreate() override;
    void OnStart() override;
    void OnApplicationPause(bool paused) override;
    void OnDestroy() override;

private:
    void OnHostFound(const std::optional<std::string>& address);
    void StopConnecting();
    void BeginAnew(); // until the player has heard of the start, each connection counts as the first
    void TryAgainLater();
    void CountWait();

    Engine::RoutineHandle creating;
    Pb::PbPingInfo pingInfo;
    std::int64_t totalPings = 0;     // ms
    std::int32_t reconnectCount = 0; // attempts since the battle's state last came
    std::int32_t waited = 0;         // s, without those in which the app was paused
    bool isWaiting = true;           // for the start or, after a cut, for the battle's state
    bool isStarted = false;
    bool isLookingUp = false; // the server's name is being looked up
    bool isOver = false;      // there is no way back into the battle
};

} // namespace Client::Battle

using Client::Battle::BattleController;
