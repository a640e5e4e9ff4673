/*
 * Runs a smoke cloud from launch to its return to the pool. Launch plays the effect for the
 * viewer's side and sets two timers, one to let the smoke fade and one to despawn. Meanwhile
 * OnFrame regularly tells the radar of each tank on the thrower's side whether it is inside.
 */
#include "battle/projectiles/SmokeGrenade.h"

#include <algorithm>

#include "battle/session/BattleManager.h"
#include "engine/templates/ObjectPool.h"
#include "foundation/effects/FXManager.h"
#include "foundation/timing/TimerManager.h"
#include "tank/GameTank.h"
#include "tank/hits/TankRadarController.h"

namespace Client::Battle {

using namespace Engine;

namespace {

constexpr double kCheckEvery = 0.1;                      // s
constexpr std::int64_t kFading = 8000, kShortest = 5000; // ms of fading at the end; ms of full smoke at least

} // namespace

void SmokeGrenade::Launch() {
    const BattleManager& battle = *BattleManager::Instance;
    isLiving = true;
    alliance = battle.GetPlayerData(PlayerId)->Alliance;
    WaitForDespawn(LifeTime);
    const bool isFriend = alliance == battle.PlayerAlliacne();
    // A reference to the member, so the effect made here is kept and reused when the pooled object
    // is thrown again.
    Ref<ParticleFX>& cloud = isFriend ? explosionObject : enemyExplosionObject;
    if (!cloud)
        cloud = FXManager::Instance().CreateProjectileFX(isFriend ? FxName : FxForEnemyName, GetObject());
    if (cloud) cloud->Play();
}

void SmokeGrenade::WaitForDespawn(float seconds) {
    const auto life = static_cast<std::int64_t>(seconds * 1000);
    TimerManager& timers = TimerManager::Instance();
    // A life of 20 s stops the effect at 12 s; for 10 s, the minimum applies and it stops at 5 s.
    timers.Restart(stopFXTimeKey, this, std::max(life - kFading, kShortest), [this] { StopFX(); });
    timers.Restart(despawnTimeKey, this, life, [this] { Despawn(); });
}

void SmokeGrenade::StopFX() {
    for (const auto& cloud : {explosionObject, enemyExplosionObject})
        if (cloud) cloud->Stop();
}

void SmokeGrenade::OnFrame() {
    if (!isLiving || GetWorld().Time() - lastCheckTime < kCheckEvery) return;
    lastCheckTime = GetWorld().Time();
    HideTanks(true);
}

void SmokeGrenade::HideTanks(bool inCloud) const {
    if (!BattleManager::Instance) return;
    for (const Ref<Tank::GameTank>& tank : BattleManager::Instance->AllTanks()) {
        if (!tank || tank->Alliance() != alliance || !tank->Radar()) continue;
        const float distance = glm::distance(GetObject()->Position(), tank->GetObject()->Position());
        // Tanks out of reach are told false, so driving out of the cloud takes effect at the next
        // check.
        tank->Radar()->SetIsInSmoke(inCloud && distance < Radius, HideFactor);
    }
}

void SmokeGrenade::Despawn() {
    isLiving = false;
    GetWorld().Part<ObjectPools>()["Projectiles"].Despawn(GetObject());
    // OnFrame does no more checks once isLiving is false, so tanks still inside have to be
    // released here.
    HideTanks(false);
}

} // namespace Client::Battle
