#include "battle/session/BattleManager.h"

#include <algorithm>

#include "battle/NotYet.h"
#include "battle/objects/GameBuilder.h"
#include "engine/core/EngineLog.h"
#include "foundation/events/NotificationCenter.h"
#include "session/player/PlayerData.h"
#include "tank/GameTank.h"
#include "tank/hits/TankRadarController.h"

namespace Client::Battle {

namespace {

template <class T>
Engine::Ref<T> Known(const OrderedMap<std::int64_t, Engine::Ref<T>>& objects, std::int64_t id) {
    const Engine::Ref<T>* found = objects.Find(id);
    return found ? *found : nullptr;
}

} // namespace

Engine::Ref<BattleManager> BattleManager::Instance;

Ptr<BattlePlayer> BattleManager::GetPlayerData(std::int64_t playerId) const {
    if (const Ptr<BattlePlayer>* found = players.Find(playerId)) return *found;
    Engine::EngineLog::Error("Player not found {0}", playerId);
    return nullptr;
}

Ptr<BattlePlayer> BattleManager::Player() const { return players.At(PlayerData::OwnId()); }

Engine::Ref<Tank::GameTank> BattleManager::PlayerGameTank() const { return GetTank(PlayerData::OwnId()); }

std::int64_t BattleManager::GetNpcMasterId(std::int64_t npcId) const {
    const std::int64_t* found = npcMasterIdDic.Find(npcId);
    return found ? *found : 0;
}

void BattleManager::AddTank(std::int64_t playerId, const Engine::Ref<Tank::GameTank>& tank) {
    if (allTanksDic.Add(playerId, tank)) allTanks.push_back(tank);
    AddGameObject(playerId, tank);
}

void BattleManager::AddGameObject(std::int64_t playerId, const Engine::Ref<GameBaseObject>& object) {
    if (allGameObjectsDic.Add(playerId, object)) allGameObjects.push_back(object);
}

Engine::Ref<Tank::GameTank> BattleManager::GetTank(std::int64_t id) const { return Known(allTanksDic, id); }

Engine::Ref<GameBaseObject> BattleManager::GetGameObject(std::int64_t id) const {
    return Known(allGameObjectsDic, id);
}

Engine::Ref<GameBuilder> BattleManager::GetGameBuilder(std::int64_t id) const {
    return GetGameObject(id).As<GameBuilder>();
}

Engine::Ref<Tank::GameTank> BattleManager::GetTankOrSummonNPC(std::int64_t id) const {
    return GetGameObject(id).As<Tank::GameTank>();
}

bool BattleManager::IsPlayerCanSeeObject(std::int64_t viewerId, std::int64_t seenId) const {
    const Engine::Ref<Tank::GameTank> viewer = GetTankOrSummonNPC(viewerId);
    const Engine::Ref<GameBaseObject> seen = GetGameObject(seenId);
    if (!viewer || !seen) return false;
    const auto sees = [&](const Engine::Ref<Tank::GameTank>& tank) {
        return tank->Radar() && tank->Radar()->CanSee(*seen);
    };
    const std::int32_t mode = GetModeId();
    if (mode == BattleModeId::Survival || mode == BattleModeId::SurvivalSolo)
        return (viewer->IsPlayerTank && viewer->IsDestroyed()) || sees(viewer);
    return std::ranges::any_of(allTanks, [&](const Engine::Ref<Tank::GameTank>& tank) {
        return tank && tank->Alliance() == viewer->Alliance() && sees(tank);
    });
}

void BattleManager::SendCustomPacket(VolleyPacket::Packet, const PayloadWriter&) {
    NotYet("BattleManager.SendCustomPacket");
}

void BattleManager::SendCustomPacket(VolleyPacket::Packet, const google::protobuf::Message&) {
    NotYet("BattleManager.SendCustomPacket");
}

void BattleManager::StartBattle() {
    NotificationCenter::DefaultCenter().PostNotification("StartBattle");
    GameStart = true;
}

void BattleManager::EndBattle() { GameEnd = true; }

void BattleManager::PlayerReleaseSkill(std::int64_t, const Pb::ReleasedSkill&) {
    NotYet("BattleManager.PlayerReleaseSkill");
}

void BattleManager::SetExpression(std::int64_t, std::int32_t) { NotYet("BattleManager.SetExpression"); }

void BattleManager::UpdateVerification() { NotYet("BattleManager.UpdateVerification"); }

} // namespace Client::Battle
