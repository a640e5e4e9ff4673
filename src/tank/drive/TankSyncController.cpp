/*
 * Turns the state of a tank into records for other clients, and applies theirs to its copy here.
 * All outgoing states share one buffer, which Restart empties before it is filled again. Incoming
 * motion goes to the remote move controller and incoming aim to the fire controller. The getters
 * don't check whether the tank is simulated here, so that is up to the caller.
 */
#include "tank/drive/TankSyncController.h"

#include <algorithm>

#include "battle/channel/VLObject.h"
#include "battle/channel/ValueFormat.h"
#include "session/service/OnlineManager.h"
#include "tank/GameTank.h"
#include "tank/drive/DriveEngineBaseController.h"
#include "tank/drive/TankRemoteMoveController.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/hits/TankRadarController.h"

namespace Client::Tank {

using Engine::Vector3;

namespace {
// Both are compared with >, so the shortest gaps are 1000 and 100 ms.
constexpr std::int64_t kFullEvery = 999, kShortEvery = 99; // ms that have to pass between two records
constexpr std::int64_t kComesDown = 1000;                  // ms in which a turret lands, on slow lines too
constexpr float kFastest = 100;                            // no tank gets this fast, not even a falling one

// A turret created at 5000 comes down until 5999 and is ready at 6000.
bool StillComesDown(const GameTank& turret, std::int64_t now) {
    return now - turret.TankObject()->Object()->created_at() < kComesDown;
}

// Other clients may send anything, so impossible values are dropped.
bool IsPossible(const PbVector4& vector) {
    // Speeds are measured against kFastest, everything else, angles included, against kLargest. A
    // NaN fails the comparison and is dropped as well.
    const bool isSpeed = vector.Type == PbDataType::Velocity;
    return glm::length(vector.Vector3.ToVector3()) <= (isSpeed ? kFastest : Volley::kLargest);
}
} // namespace

bool TankSyncController::isMine() const { return tno()->isMine(); }
bool TankSyncController::IsDestroyed() const { return tank()->IsDestroyed(); }
bool TankSyncController::RemoteMoving() const { return !RtmCtrl()->Stop(); }
Vector3 TankSyncController::RemoteVelocity() const { return RtmCtrl()->CurrentVelocity(); }

Engine::Ref<TankRemoteMoveController> TankSyncController::RtmCtrl() const {
    return Get<TankRemoteMoveController>();
}

// --- for the others

void TankSyncController::Restart(std::int64_t now) { syncData.Reset(tno()->uid(), now); }

PbSyncData* TankSyncController::GetSyncData(std::int64_t now) {
    const GameTank& self = *tank();
    // Of all summoned objects only turrets send anything, and only once they have landed.
    if (self.IsSummonGameObject() && (!self.IsSummonTurret() || StillComesDown(self, now))) return nullptr;
    const Engine::Ref<Engine::Body> body = Rigid();
    // Tested before the short record, so the full one wins when both are due. It leaves the short
    // one's timer alone and doesn't put it off.
    if (now - lastSyncDataAt > kFullEvery) {
        lastSyncDataAt = now;
        Restart(now);
        // Turrets send their position, too: each client has looked for a free place by itself.
        syncData.AddSyncData(PbDataType::Position, body->Position());
        if (!self.IsSummonTurret()) AddCourse();
        syncData.AddSyncData(PbDataType::TargetPosition, FireCtrl()->TargetPosition());
        return &syncData;
    }
    if (now - lastSyncDataAt1 <= kShortEvery) return nullptr;
    lastSyncDataAt1 = now;
    Restart(now);
    AddCourse();
    syncData.AddSyncData(PbDataType::TargetPosition, FireCtrl()->TargetPosition()); // a turret turns quickly
    return &syncData;
}

void TankSyncController::AddCourse() {
    const Engine::Ref<Engine::Body> body = Rigid();
    syncData.AddSyncData(PbDataType::Velocity, body->Velocity());
    syncData.AddSyncData(PbDataType::Rotation, Engine::ToEuler(body->Rotation()));
}

// Ignores both timers and doesn't change them, so it gives a record at any time, for summoned
// objects too.
PbSyncData* TankSyncController::GetSyncPosition(std::int64_t now) {
    Restart(now);
    syncData.AddSyncData(PbDataType::Position, Rigid()->Position());
    return &syncData;
}

PbSyncInput* TankSyncController::GetSyncInput() {
    if (tank()->IsSummonGameObject()) return nullptr;
    // This is what the drive uses now, including a turn that AimHull has put in, so the copies
    // turn their hulls along.
    const Engine::Vector2 input = Engine()->inputData;
    inputData = {tno()->uid(), input.x, input.y};
    return &inputData;
}

void TankSyncController::SyncGunFire() {
    if (!isMine()) return;
    if (Radar()) Radar()->SetFireTimeAtNow();
    // The number and the order of the arguments have to match RemoteCalls and RemoteGunFire. The
    // time is the server's, so that it means the same on every client.
    tno()->Send(65, Target::Others, {FireCtrl()->TargetPosition(), OnlineManager::ServerNowTimestamp()});
}

// --- from the others

void TankSyncController::SetRemoteData(const PbSyncData& record) {
    // One impossible value drops the whole record, so a tank is never left with half a state: a
    // velocity of 120 discards the position beside it.
    if (isMine() || !std::ranges::all_of(record.SyncData, [](const auto* each) { return IsPossible(*each); }))
        return;
    const Engine::Ref<TankRemoteMoveController> motion = RtmCtrl();
    for (const PbVector4* each : record.SyncData) {
        const Vector3 vector = each->Vector3.ToVector3();
        switch (each->Type) {
        case PbDataType::Position: motion->SetRigidPosition(vector); break;
        case PbDataType::Rotation: motion->SetRigidRotation(vector); break;
        case PbDataType::Velocity: motion->SetRigidVelocity(vector); break;
        // The record's time goes along with the aim, as it does for a shot.
        case PbDataType::TargetPosition: FireCtrl()->SetRemoteTargetPosition(vector, record.Timestamp); break;
        default: break;
        }
    }
}

void TankSyncController::SetRemoteInput(float x, float y) {
    if (!isMine()) RtmCtrl()->SetSyncInput(x, y);
}

std::span<const RemoteCall> TankSyncController::RemoteCalls() const {
    // Static, because the returned span points into this array after the call has ended.
    static constexpr RemoteCall kCalls[] = {Remote<&TankSyncController::RemoteGunFire>(65, "RemoteGunFire")};
    return kCalls;
}

void TankSyncController::RemoteGunFire(const Vector3& target, std::int64_t timestamp) {
    FireCtrl()->SetRemoteTargetPosition(target, timestamp);
    if (Radar()) Radar()->SetFireTimeAtNow();
}

// --- physics

void TankSyncController::Register() { RtmCtrl()->EnablePhysics(); }
void TankSyncController::DisablePhysics() { RtmCtrl()->DisablePhysics(); }

} // namespace Client::Tank
