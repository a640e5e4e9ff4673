#include "battle/projectiles/Bullet_Control_CS.h"

#include "battle/objects/GameBaseObject.h"
#include "battle/session/BattleManager.h"
#include "battle/session/BattleScene.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/TrailRenderer.h"
#include "foundation/timing/TimerManager.h"
#include "program/GameManager.h"
#include "proto/battle_event.pb.h"
#include "tank/GameTank.h"
#include "tank/effects/TankFXController.h"

using namespace Engine;

namespace Client::Battle {

namespace {

// The effect that a buff puts in the place of the shooter's own at an impact; empty without such a buff.
std::string Replacement(std::int64_t shooter, std::string Tank::TankFXController::* effect) {
    const auto object = BattleManager::Instance ? BattleManager::Instance->GetGameObject(shooter) : nullptr;
    const auto look = object ? object->GetObject()->GetInChildren<Tank::TankFXController>(true) : nullptr;
    return look ? (*look).*effect : "";
}

} // namespace

void Bullet_Control_CS::Launch() {
    Initialize();
    WaitForDespawn(LifeTime);
}

void Bullet_Control_CS::Initialize() {
    ShowMesh();
    currentVelocity = GetObject()->Forward() * Velocity;
    struckObject = nullptr;
    earlyAnswer.reset();
    ResetTrailRender();
    isDetecting = true;
}

float Bullet_Control_CS::Gravity() const { return GetWorld().Part<Physics>().Gravity().y; }

void Bullet_Control_CS::OnPhysicsStep() {
    if (!isDetecting) return;
    currentVelocity.y += Gravity() * kPhysicsStep;
    Detecting();
    if (isDetecting) FlyOn();
}

void Bullet_Control_CS::HideMesh() {
    if (const auto mesh = Get<MeshRenderer>()) mesh->SetEnabled(false);
}

void Bullet_Control_CS::ShowMesh() {
    if (const auto mesh = Get<MeshRenderer>()) mesh->SetEnabled(true);
}

// The shell comes from the pool: without this, a streak would lead here from where its last flight ended.
void Bullet_Control_CS::ResetTrailRender() {
    for (const auto& trail : GetObject()->GetAllInChildren<TrailRenderer>())
        trail->ClearTrail();
}

// --- its end

void Bullet_Control_CS::WaitForDespawn(float seconds) {
    TimerManager::Instance().Restart(despawnTimeKey, this, static_cast<std::int64_t>(seconds * 1000),
                                     [this] { Despawn(); });
}

// The battle server doesn't answer a hit that did nothing: on a wreck, on a tank that has just respawned or,
// by chance, on a track. After a while it is shown as one that the armour has held.
void Bullet_Control_CS::Detecting() {
    constexpr float kAnswer = 0.8f, kSeen = 1.2f; // seconds; two slow lines take half of the first
    ProjectileBase::Detecting();
    const Ref<MeshRenderer> mesh = Get<MeshRenderer>();
    if (isDetecting || !mesh || !mesh->IsEnabled()) return;
    if (earlyAnswer) PlayHitTankFX(*earlyAnswer);
    const auto showUnlessAnswered = [this, mesh] {
        if (!mesh->IsEnabled()) return WaitForDespawn(despawnTime - kAnswer);
        PlayHitTankFX(Pb::NoBreakdown);
        ProjectileId = -1; // a later answer would come too late
        WaitForDespawn(kSeen);
    };
    TimerManager::Instance().Restart(despawnTimeKey, this, static_cast<std::int64_t>(kAnswer * 1000),
                                     showUnlessAnswered);
}

void Bullet_Control_CS::Despawn() {
    TimerManager::Instance().Remove(despawnTimeKey);
    ProjectileBase::Despawn();
    RecoverFX(explosionObject);
    RecoverFX(jumpFXObject);
    RecoverFX(hitGroundFXObject);
}

void Bullet_Control_CS::OnDestroy() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

// --- impact effects

void Bullet_Control_CS::OnHitTank(NotificationArgs& args) {
    const auto& packet = args.at(0).As<Ptr<Pb::DamagePacket>>();
    if (packet->attack_player_id() != PlayerId || packet->launcher_id() != ProjectileId) return;
    if (struckObject)
        PlayHitTankFX(packet->breakdown_type());
    else // on this screen the shell is still on its way, or flies past the tank
        earlyAnswer = packet->breakdown_type();
}

void Bullet_Control_CS::PlayHitTankFX(std::int32_t breakdown) {
    if (struckObject) hitPoint = struckObject->ToWorldPoint(struckPlace); // the tank may have driven on
    if (breakdown == Pb::JumpBomb) return PlayJumpFX();
    if (breakdown != Pb::NoBreakdown && breakdown != Pb::Breakdwon) return;
    const std::string replacement = Replacement(PlayerId, &Tank::TankFXController::ReplaceHitTankFX);
    CheckReplaceFX(explosionObject, breakdown == Pb::NoBreakdown ? HitNotBreakdownFXName : APExplosionFXName,
                   currentTankHitFxName, replacement, !replacement.empty());
    PlayFX(explosionObject);
}

void Bullet_Control_CS::PlayJumpFX() {
    if (!jumpFXObject) jumpFXObject = MakeFX(JumpFXName);
    PlayFX(jumpFXObject);
}

void Bullet_Control_CS::PlayHitGroundFX() {
    if (!GameManager::IsInGameScene()) return;
    const std::string replacement = Replacement(PlayerId, &Tank::TankFXController::ReplaceHitGroundFX);
    CheckReplaceFX(hitGroundFXObject, IsOnSnow() ? HitSnowGroundFXName : HitGroundFXName,
                   currentHitGroundFxName, replacement, !replacement.empty());
    PlayFX(hitGroundFXObject);
}

void Bullet_Control_CS::CheckReplaceFX(Ref<ParticleFX>& slot, const std::string& initial,
                                       std::string& current, const std::string& replacement, bool replace) {
    const std::string& wanted = replace ? replacement : initial;
    if (slot && current == wanted) return;
    if (slot) slot->GetObject()->Destroy();
    current = wanted;
    slot = MakeFX(wanted);
}

} // namespace Client::Battle
