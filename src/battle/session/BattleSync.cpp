// The states and inputs of tanks, between the client that simulates them and all others.

#include "battle/channel/VLManager.h"
#include "battle/channel/VLObject.h"
#include "battle/session/BattleManager.h"
#include "foundation/logging/Log.h"
#include "session/service/OnlineManager.h"
#include "tank/GameTank.h"
#include "tank/drive/TankSyncController.h"

namespace Client::Battle {

using Tank::GameTank;

namespace {

constexpr std::int64_t kStateInterval = 30; // ms
constexpr std::int64_t kInputSteps = 3;     // physics steps between two inputs

// A tank is simulated by the client that owns its network object; the other clients take its
// states and inputs from packets.
bool IsSimulatedHere(const GameTank& tank) { return tank.SyncCtrl() && tank.tno()->isMine(); }

} // namespace

// Collects the states of the living tanks simulated here into _syncDatas and sends them as one
// packet; wrecks are left to SyncDestroyedTankPosition.
void BattleManager::SyncState() {
    if (!GameStart || GameEnd || !VLManager::isConnected() || GetModeId() == BattleModeId::Newbie) return;
    const std::int64_t now = OnlineManager::ServerNowTimestamp();
    // After a packet at 1,000 ms a call at 1,029 returns and one at 1,030 goes on. The time is
    // noted even if no tank has a record to send.
    if (now - lastSyncDataAt < kStateInterval) return;
    lastSyncDataAt = now;
    for (const Engine::Ref<GameBaseObject>& object : allGameObjects) {
        const auto* const tank = dynamic_cast<const GameTank*>(object.Get());
        if (!tank || !IsSimulatedHere(*tank) || tank->IsDestroyed()) continue;
        if (const PbSyncData* record = tank->SyncCtrl()->GetSyncData(now)) _syncDatas.Datas.push_back(record);
    }
    if (!_syncDatas.Datas.empty()) SendSyncDatas();
}

void BattleManager::SendSyncDatas() {
    _syncDatas.Verification = Verification;
    // The writer reads _syncDatas, which is cleared right below, so it has to run before
    // SendCustomPacket returns.
    SendCustomPacket(VolleyPacket::Packet::SyncState,
                     [this](BinaryWriter& writer) { _syncDatas.Write(writer); });
    _syncDatas.Clear();
}

void BattleManager::SyncInputs() {
    if (!GameStart || GameEnd || !VLManager::isConnected() || RealPlayerCount == 1) return;
    // Lets the calls numbered 0, 3, 6 and so on through. The counter moves only on calls that pass
    // the test above.
    if (inputFrames++ % kInputSteps != 0) return;
    for (const Engine::Ref<GameTank>& tank : allTanks) {
        if (!tank || !IsSimulatedHere(*tank) || tank->IsDestroyed()) continue;
        if (const PbSyncInput* input = tank->SyncCtrl()->GetSyncInput()) _syncInputs.Inputs.push_back(*input);
    }
    if (_syncInputs.Inputs.empty()) return;
    SendCustomPacket(VolleyPacket::Packet::SyncInput,
                     [this](BinaryWriter& writer) { _syncInputs.Write(writer); });
    _syncInputs.Recycle();
}

// Sends the place of a wreck at once, without waiting for the interval of SyncState. On the other
// side SyncRemoteTankData takes a record for a wreck only if a position is its single entry.
void BattleManager::SyncDestroyedTankPosition(const GameTank& tank, std::int64_t now) {
    if (!VLManager::isConnected() || !IsSimulatedHere(tank) || !tank.IsDestroyed()) return;
    const PbSyncData* const record = tank.SyncCtrl()->GetSyncPosition(now);
    if (!record) return;
    _syncDatas.Datas.push_back(record);
    SendSyncDatas();
}

// Sums up who is alive, to go out with the states. Living players with bits 0 and 3 give 1 + 8 =
// 9; the remainder is taken before the shift, so 35 counts as 3.
void BattleManager::UpdateVerification() {
    std::uint32_t mask = 0;
    for (const auto& [id, player] : players) {
        const Ptr<Pb::PbGameObject>& object = player->Tank->Object();
        if (!object)
            logger->ErrorFormat("[Tank] UpdateVerification playerId:{0} object is null", id);
        else if (!player->Tank->Destroyed)
            mask |= 1u << object->verify_bit() % 32;
    }
    Verification = static_cast<std::uint16_t>(mask);
}

// Null covers three cases: no object, an object without a tank, and a tank without a player. The
// first two are logged.
Engine::Ref<GameTank> BattleManager::FindSyncedTank(std::uint32_t objectId) {
    const Engine::Ref<VLObject> object = VLObject::Find(objectId);
    if (!object) {
        logger->ErrorFormat("err SyncRemoteData NOT FIND {0}", objectId);
        return nullptr;
    }
    const Engine::Ref<GameTank> tank = object->Get<GameTank>();
    if (!tank) logger->ErrorFormat("err SyncRemoteData NOT FIND gameTank {0}", objectId);
    return tank && tank->Player() ? tank : nullptr; // a tank that isn't set up yet has no record
}

void BattleManager::SyncRemoteData(BinaryReader& reader) {
    _readDatas.Read(reader, [this](const PbSyncData& record) { SyncRemoteTankData(record); });
}

void BattleManager::SyncRemoteTankData(const PbSyncData& record) {
    const Engine::Ref<GameTank> tank = FindSyncedTank(record.ObjectId);
    if (!tank || !tank->SyncCtrl()) return;
    // Of a wreck only the place where it has come to lie is sent, alone in its record. Older records would
    // let it roll on.
    const bool isLastPlace =
        record.SyncData.size() == 1 && record.SyncData.front()->Type == PbDataType::Position;
    if (!tank->IsDestroyed() || isLastPlace) tank->SyncCtrl()->SetRemoteData(record);
}

void BattleManager::SyncRemoteInputData(BinaryReader& reader) {
    _readInputs.Read(reader, [](const PbSyncInput& input) {
        const Engine::Ref<GameTank> tank = FindSyncedTank(input.id);
        // Inputs that arrive after the tank's destruction are dropped, as they would drive the
        // wreck on.
        if (tank && tank->SyncCtrl() && !tank->IsDestroyed())
            tank->SyncCtrl()->SetRemoteInput(input.x, input.y);
    });
}

} // namespace Client::Battle
