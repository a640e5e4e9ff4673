/*
 * Sets up a battle from the assignment in PlayerData and takes it from its start to its end. At
 * the start the assigned members become BattlePlayer records with team numbers and the mode's
 * first points; after that each physics step hands over to the exchange of states and inputs.
 * StartBattle sets the robots thinking through a repeated named call, which EndBattle cancels
 * before it closes the channel after a short delay. The packet handlers reach the battle through
 * Instance, so OnCreate must have run before the first packet is handled.
 */
#include "battle/session/BattleManager.h"

#include "battle/channel/VLManager.h"
#include "battle/channel/VLObject.h"
#include "battle/objects/VLCreater.h"
#include "data/config/BaseConfigManager.h"
#include "engine/core/EngineLog.h"
#include "engine/device/Device.h"
#include "engine/scene/World.h"
#include "engine/trees/BehaviorTree.h"
#include "foundation/events/NotificationCenter.h"
#include "session/player/PlayerData.h"
#include "tank/GameTank.h"
#include "ui/battle/score/BattleFieldDataManager.h"
#include "ui/battle/tips/KillTipsManager.h"
#include "ui/framework/LoadingIndicatorController.h"

namespace Client::Battle {

namespace {

constexpr float kThinkInterval = 1;      // s
constexpr std::int64_t kLastWords = 300; // ms that the channel stays open after the end

// A client that joined in the last seconds has built only some of the tanks, and the result shows the best.
void BuildMissingTanks(const BattleManager& battle) {
    for (const Ptr<BattlePlayer>& player : battle.GetAllPlayerDataList()) {
        const Ptr<Pb::PbGameObject> record = player->Tank->Object();
        // GetTank also gives none for a tank that the channel has taken away, so that one is built
        // again from its record as well.
        if (record && !battle.GetTank(player->PlayerId()))
            Engine::World::Guard(battle, "BuildMissingTanks",
                                 [&] { VLCreater::CreateGameObject(*record, false); });
    }
}

} // namespace

Engine::Ref<BattleManager> BattleManager::Instance;

void BattleManager::OnCreate() {
    Instance = this;
    Engine::Device::Current().KeepScreenOn(true);
}

void BattleManager::OnStart() {
    Initialize();
    UI::Battle::KillTipsManager::Instance().InitData();
}

void BattleManager::OnPhysicsStep() {
    SyncState();
    SyncInputs();
}

void BattleManager::OnDestroy() {
    for (const auto& [id, player] : players)
        player->Clear();
    Engine::Device::Current().KeepScreenOn(false);
    UI::Battle::BattleFieldDataManager::Instance().ClearBattleFieldData();
}

void BattleManager::Initialize() {
    const Ptr<Pb::GameGo>& assigned = PlayerData::Instance().GameGo;
    // Without an assignment BattlePrototype stays empty and nobody takes part: GetModeId then
    // gives 0, and ModePrototype must not be called.
    if (!assigned) {
        Engine::EngineLog::Error("[Tank] there is no battle for this player");
        return;
    }
    // This comes before the players because InitializePlayerModeData picks their points by
    // GetModeId, which reads BattlePrototype.
    BattlePrototype = BaseConfigManager::Instance()->GetBattle(assigned->channel().battle_id());
    InitializePlayers();
}

void BattleManager::InitializePlayers() {
    players = {};
    teamDic.clear();
    std::int32_t teams = 0;
    for (const Pb::PbBattlePlayer& member : PlayerData::Instance().GameGo->players()) {
        const std::int64_t id = member.info().id();
        const Ptr<BattlePlayer> player = MakePtr<BattlePlayer>(member);
        // A member who is left out below for his unknown tank has still used up his team's number.
        player->TeamIndex = GetTeamIndex(teams, member);
        if (!player->Tank) {
            Engine::EngineLog::Error("[Tank] player {0} has an unknown tank", id);
            continue;
        }
        player->OnRemoveBuffs = [this](BattlePlayer& owner, const std::vector<std::int32_t>* removed) {
            NotifiyRemoveBuffs(owner, removed);
        };
        InitializePlayerModeData(*player);
        players.Set(id, player);
        if (!member.is_robot()) ++RealPlayerCount;
        if (id != PlayerData::OwnId()) DefeatPlayerController = id;
    }
}

std::int32_t BattleManager::GetTeamIndex(std::int32_t& index, const Pb::PbBattlePlayer& member) {
    const std::int64_t team = member.info().joined_team().team_id();
    if (team == 0) return 0;
    // Teams get numbers in the order in which they first appear, and 0 means no team: ids 70, 0,
    // 90, 70 give 1, 0, 2, 1. The counter goes up only for a new id, so the map and the counter
    // must start afresh together.
    const auto [place, isNew] = teamDic.try_emplace(team, index + 1);
    if (isNew) ++index;
    return place->second;
}

void BattleManager::InitializePlayerModeData(BattlePlayer& player) const {
    switch (GetModeId()) {
    case BattleModeId::SurvivalSolo:
    case BattleModeId::Survival: player.Point = 0; break;
    case BattleModeId::Hunt: player.Point = ModePrototype()->GetOption("player_initial_stars", 2); break;
    default: break;
    }
}

void BattleManager::SendCustomPacket(VolleyPacket::Packet code, const PayloadWriter& write) {
    GameClient* const client = VLManager::client();
    // Without a client the packet is dropped and write isn't called, so write must not do work
    // that is needed anyway.
    if (!client) return;
    BinaryWriter& writer = client->BeginSend(Volley::Packet::Custom);
    writer.Write<std::uint8_t>(static_cast<std::uint8_t>(code));
    if (write) write(writer);
    client->EndSend();
}

void BattleManager::SendCustomPacket(VolleyPacket::Packet code, const google::protobuf::Message& message) {
    SendCustomPacket(code, [&](BinaryWriter& writer) { VolleyPacket::Send(writer, message); });
}

void BattleManager::StartBattle() {
    NotificationCenter::DefaultCenter().PostNotification("StartBattle");
    GameStart = true;
    StartAITick();
}

void BattleManager::StartAITick() {
    // A second start would otherwise leave two ticks running, and the robots would think twice a
    // second.
    CancelCalls("BehaviorTreeTick");
    CallRepeatedly("BehaviorTreeTick", kThinkInterval, kThinkInterval, [this] { BehaviorTreeTick(); });
}

void BattleManager::BehaviorTreeTick() {
    if (!StopAI) GetWorld().Part<Engine::BehaviorTrees>().Tick();
}

void BattleManager::ReleaseBehaviorTree() {
    CancelCalls("BehaviorTreeTick");
    GetWorld().Part<Engine::BehaviorTrees>().Release();
}

void BattleManager::EndBattle() {
    if (GameEnd) return;
    BuildMissingTanks(*this);
    timer.Release();
    GameEnd = true;
    StopAI = true;
    CancelCalls("BehaviorTreeTick");
    NotificationCenter::DefaultCenter().PostNotification("RemoveBattleLoadingScene");
    UI::LoadingIndicatorController::LookAgain();
    // The delayed call captures nothing, so it doesn't need this manager to be there by then.
    TimerManager::Instance().AddDelay(kLastWords, [] {
        VLManager::StopUDP();
        VLManager::Disconnect();
    });
}

void BattleManager::DropMineControlers() {
    // A lone real player has nobody to hand his tanks to.
    if (RealPlayerCount == 1) return;
    for (const Engine::Ref<Tank::GameTank>& tank : allTanks)
        if (tank && tank->tno()->isMine()) tank->tno()->ownerID(DefeatPlayerController);
}

} // namespace Client::Battle
