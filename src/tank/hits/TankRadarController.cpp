/*
 * Works out which tanks this tank can see and whether enemies can see it. At intervals, the client
 * that owns the tank compares distance, hiding and obstacles for every enemy tank and keeps the
 * answers in canSeeDictionary. Changes go to the other clients by a remote call. From what the
 * enemies see, the tank then becomes spotted for a while, and the player's tank also marks the
 * objects in its sight as spotted, which the target lock depends on. Each of these looks runs from
 * OnFrame while the battle is on.
 */
#include "tank/hits/TankRadarController.h"

#include <algorithm>
#include <cmath>

#include "battle/channel/VLObject.h"
#include "battle/session/BattleManager.h"
#include "data/config/BaseConfigManager.h"
#include "data/records/battles/Survival.h"
#include "engine/physics/Physics.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/logging/Log.h"
#include "tank/GameTank.h"
#include "tank/drive/TankSyncController.h"
#include "tank/fire/TankBaseFireController.h"
#include "ui/battle/voice/BattleVoiceManager.h"

namespace Client::Tank {

namespace {

constexpr std::uint8_t kSyncTargetCanSee = 67; // the remote call
// Below this the tank counts as still, so a slight tremble of its body doesn't cost it its cover.
constexpr float kLeastSpeed = 0.1f;            // of a tank that counts as moving

void Say(UI::Battle::BattleVoiceType line) {
    if (const auto& announcer = UI::Battle::BattleVoiceManager::Instance) announcer->PlayBattleVoice(line);
}

} // namespace

std::span<const RemoteCall> TankRadarController::RemoteCalls() const {
    // Has to be static, because the returned span points into it after the call has ended.
    static constexpr RemoteCall kCalls[] = {
        Remote<&TankRadarController::SyncCanSee>(kSyncTargetCanSee, "SyncCanSee")};
    return kCalls;
}

void TankRadarController::OnStart() {
    if (tank()->IsPlayerTank)
        NotificationCenter::DefaultCenter().AddObserver(this, "OnPlayerTankDead",
                                                        &TankRadarController::OnPlayerTankDead);
    // The crosshair snaps to enemies only.
    if (BattleManager::Instance && tank()->Alliance() == BattleManager::Instance->PlayerAlliacne())
        if (const auto collider = GetObject()->ChildByName("AimLockCollider")) collider->SetActive(false);
    HotfixHook();
}

void TankRadarController::OnDestroy() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

void TankRadarController::ApplyProperties(const Ptr<Corvane::Ironvale::Common::TankObject>& record) {
    // A record without a turret gives no view range. Enemies are then found by the short range of
    // Sees or by their debuff.
    viewRange = record->Turret ? record->Turret->GetProperty(TankPropertyId::ViewRange) : 0;
    sightingFind = record->Turret ? record->Turret->GetProperty(TankPropertyId::SightingFind) : 0;
    movingInvisibility = record->GetProperty(TankPropertyId::MovingInvisibility);
    stillInvisibility = record->GetProperty(TankPropertyId::StillInvisibility);
    firePenaltyInvisibility = record->GetProperty(TankPropertyId::FirePenaltyInvisibility);
    firepenaltyTime = record->GetProperty(TankPropertyId::FirepenaltyInvisibilityTime);
    // The option is a percentage, so 40 becomes 0.4. The cast comes before the division, which
    // would otherwise drop the fraction.
    sceneHideFactor =
        static_cast<float>(BaseConfigManager::Instance()->GetOption("grass_concealed_coefficient", 0)) / 100;
}

void TankRadarController::SetIsInSmoke(bool in, float factor) {
    isInSmoke = in;
    // Outside smoke the factor is zero whatever the caller passes, so CurrentHideRate needn't ask
    // for isInSmoke.
    skillHideFactor = in ? factor : 0;
}

void TankRadarController::SetFireTimeAtNow() { lastFireTimeAt = GetWorld().Time(); }

bool TankRadarController::IsMoving() const {
    // The owning client trusts its physics. Others go by what the sync controller reports, and a
    // tank without one counts as still.
    if (tno() && tno()->isMine()) return Rigid() && glm::length(Rigid()->Velocity()) > kLeastSpeed;
    return tank()->SyncCtrl() && tank()->SyncCtrl()->RemoteMoving();
}

float TankRadarController::CurrentHideRate() const {
    const bool fired = GetWorld().Time() - lastFireTimeAt < firepenaltyTime;
    // Grass and the tank's own value add up, smoke raises the sum, and driving and a recent shot
    // lower it. With 0.4 for grass, 0.2 for the tank, 0.5 for smoke, 0.25 for moving and 0.5 for
    // firing, the rate is 0.6 * 1.5 * 0.75 * 0.5 = 0.3375. Smoke alone hides nothing, since it
    // multiplies a sum of zero.
    const float rate = ((isInGrass ? sceneHideFactor : 0) + stillInvisibility) * (1 + skillHideFactor) *
                       (IsMoving() ? 1 - movingInvisibility : 1) * (fired ? 1 - firePenaltyInvisibility : 1);
    // Sees relies on this range: above 1 the reach would shrink below forceSpotRange, below 0 it
    // would exceed viewRange.
    return std::clamp(rate, 0.0f, 1.0f);
}

bool TankRadarController::CanSee(const Battle::GameBaseObject& target) const {
    if (target.IsBuilder()) return true;
    // The player looks on until his respawn, and keeps whom he saw in sight.
    if (tank()->IsDestroyed() && !tank()->IsPlayerTank) return false;
    const auto found = canSeeDictionary.find(target.PlayerId());
    // A target that has not been looked at yet counts as unseen.
    return found != canSeeDictionary.end() && found->second;
}

bool TankRadarController::HasObstacle(const Engine::Vector3& eye, const Engine::Vector3& target) const {
    const Engine::Vector3 way = target - eye;
    return GetWorld()
        .Part<Engine::Physics>()
        .Ray(eye, way, glm::length(way), Engine::Layers::kSight, Engine::Triggers::Ignore)
        .has_value();
}

bool TankRadarController::CheckCanSeeTarget(const Engine::Vector3& eye, const GameTank& target) const {
    Engine::Physics& physics = GetWorld().Part<Engine::Physics>();
    // What hides one point mostly hides the next as well, and asking for that obstacle alone is quick.
    Engine::Ref<Engine::Collider> obstacle;
    const auto isHidden = [&](const Engine::Vector3& point) {
        const Engine::Vector3 way = point - eye;
        const float length = glm::length(way);
        // The obstacle is remembered from the last point that was hidden. If it hides this one
        // too, the ray through the whole scene is saved.
        if (obstacle && physics.RayOn(*obstacle, eye, way, length)) return true;
        const auto hit = physics.Ray(eye, way, length, Engine::Layers::kSight, Engine::Triggers::Ignore);
        if (hit) obstacle = hit->collider;
        return hit.has_value();
    };

    const Engine::Vector3 center = target.Center();
    // The middle is the likeliest point to be free, so in the open a single ray settles the
    // matter.
    if (!isHidden(center)) return true;
    const Engine::Quaternion turn = target.GetObject()->Rotation();
    // Half the tank's size along its own axes, so that the corners below turn and tilt with it.
    const Engine::Vector3 forward = turn * Engine::kForward * (target.Length() / 2),
                          up = turn * Engine::kUp * (target.Height() / 2),
                          right = turn * Engine::kRight * (target.Width() / 2);
    // The eight corners of the box around the tank. One free corner is enough to see it, and a
    // hidden tank costs the check of all nine points.
    for (const float i : {-1.0f, 1.0f})
        for (const float j : {-1.0f, 1.0f})
            for (const float k : {-1.0f, 1.0f})
                if (!isHidden(center + i * forward + j * up + k * right)) return true;
    return false;
}

void TankRadarController::OnFrame() {
    const auto& battle = BattleManager::Instance;
    if (!battle) return;
    const double now = GetWorld().Time();
    if (battle->GameStart && !battle->GameEnd && now - lastUpdateTimeAt > Constants::CheckDuration) {
        // The second look is brought forward by the tank's turn, and later ones keep that shift.
        // The first look itself is not delayed.
        lastUpdateTimeAt = now - (hasLooked ? 0 : TurnAmongTanks());
        hasLooked = true;
        ScanTargets();
        CheckSpotedStatus();
        PlayerCheckSpotedStatus();
    }
    if (battle->HideRateDebugFlag && tank()->IsPlayerTank) LogHideRate();
}

// All tanks begin in the same frame; from their second look on they take turns.
double TankRadarController::TurnAmongTanks() const {
    const auto& all = BattleManager::Instance->AllGameObjects();
    const auto place = std::ranges::find(all, Engine::Ref<Battle::GameBaseObject>(tank())) - all.begin();
    // In a list of four, the tank at place 2 gets 2/5 of the interval. The added 1 keeps the share
    // below a full interval even if the tank isn't in the list, and avoids dividing by zero.
    return Constants::CheckDuration * static_cast<double>(place) / static_cast<double>(all.size() + 1);
}

void TankRadarController::ScanTargets() {
    // The owning client alone does the looking. The others learn the result through
    // SyncTargetCanSee.
    if (!tno() || !tno()->isMine() || tank()->IsDestroyed()) return;
    // Some clients may have missed changes, or have only just joined.
    const bool tellsAll = GetWorld().Time() - lastToldAt > Constants::TellDuration;
    if (tellsAll) lastToldAt = GetWorld().Time();
    for (const auto& object : BattleManager::Instance->AllGameObjects()) {
        const Engine::Ref<GameTank> target = object.As<GameTank>();
        // Objects that are no tanks are skipped, and so are drop marks.
        if (!target || target->IsDropMark()) continue;
        const bool isEnemy = target->Alliance() != tank()->Alliance();
        // Allies are seen without any ray.
        const bool seen = !isEnemy || Sees(*target);
        // Has to come before PlayerCheckSpotedStatus in this frame, which marks the enemy as
        // spotted and would silence the line.
        if (seen && isEnemy && tank()->IsPlayerTank && !target->Spoted() && !target->IsDestroyed())
            Say(UI::Battle::BattleVoiceType::FindEnemyTank);
        // Compares with the previous answer, so the dictionary is written afterwards. An enemy
        // never seen before and still hidden is no change and is sent only with the regular
        // repeat.
        if (seen != CanSee(*target) || (tellsAll && isEnemy)) SyncTargetCanSee(target->PlayerId(), seen);
        canSeeDictionary[target->PlayerId()] = seen;
    }
}

bool TankRadarController::Sees(const GameTank& enemy) const {
    // The eye sits at the top of the tank, half its height above the middle, and leans with it on
    // a slope.
    const Engine::Vector3 eye = tank()->Center() + GetObject()->Up() * (tank()->Height() * 0.5f);
    const float distance = glm::distance(eye, enemy.Center());
    // So close, or under this debuff, an enemy is seen even through obstacles and in full cover.
    if (distance <= forceSpotRange || enemy.HasBuff(BuffId::DebuffInvisibility)) return true;
    const float factor = FireCtrl() && FireCtrl()->IsDeviceBreakdown() ? sightingFind : 1;
    const float hidden = enemy.Radar() ? enemy.Radar()->CurrentHideRate() : 0;
    // Hiding shortens the reach from viewRange towards forceSpotRange. With ranges of 400 and 50
    // and a rate of 0.5, it is 400 - 350 * 0.5 = 225. At a rate of 1 it is 50, before the factor.
    const float reach = factor * (viewRange - (viewRange - forceSpotRange) * hidden);
    // The distance is compared first, so that enemies out of reach cost no rays.
    return distance < reach && CheckCanSeeTarget(eye, enemy);
}

void TankRadarController::SyncTargetCanSee(std::int64_t playerId, bool canSee) {
    const BattleManager& battle = *BattleManager::Instance;
    // Nothing is sent in survival battles or with fewer than two real players.
    if (IsSurvival(battle.GetModeId()) || battle.RealPlayerCount < 2) return;
    // Relies on ScanTargets having checked that tno() exists.
    tno()->Send(kSyncTargetCanSee, Target::Others, {playerId, canSee});
}

bool TankRadarController::IsSeenByEnemies() const {
    const BattleManager& battle = *BattleManager::Instance;
    return std::ranges::any_of(battle.AllGameObjects(), [&](const auto& other) {
        return other && !other->IsBuilder() && other->Alliance() != tank()->Alliance() &&
               battle.IsPlayerCanSeeObject(other->PlayerId(), tank()->PlayerId());
    });
}

// Each look of an enemy keeps the tank spotted for another second, or it would flicker while it passes trees.
void TankRadarController::CheckSpotedStatus() {
    // Sets the state but never clears it. That is left to the delayed call that SetTankSpoted
    // arms.
    if (!tank()->IsDestroyed() && IsSeenByEnemies()) SetTankSpoted(true);
}

void TankRadarController::SetTankSpoted(bool spoted) {
    // The notification, the voice and the report go out on a change alone, although this is called
    // at each look that finds the tank seen.
    if (spoted != isSpoted) {
        isSpoted = spoted;
        if (tank()->IsPlayerTank) {
            NotificationCenter::DefaultCenter().PostNotification("PlayerSpoted", spoted);
            if (spoted) Say(UI::Battle::BattleVoiceType::BeFound);
        }
        // One report per tank is enough, so it comes from the client that owns it.
        if (tno() && tno()->isMine()) {
            Pb::TankStatusRequest report;
            report.set_player_id(tank()->PlayerId());
            report.set_t_status(Pb::Spot);
            report.set_value(spoted);
            BattleManager::SendCustomPacket(VolleyPacket::Packet::ReportState, report);
        }
    }
    if (!isSpoted) return;
    // The pending call is replaced, so the time counts from the latest look. Otherwise the call
    // from an earlier look would come while enemies still see the tank.
    CancelCalls("CheckAfterSpotedDurationEnd");
    CallLater("CheckAfterSpotedDurationEnd", Constants::SpotedDuration,
              [this] { CheckAfterSpotedDurationEnd(); });
}

void TankRadarController::PlayerCheckSpotedStatus() {
    // After death OnPlayerTankDead takes over, so this no longer runs.
    if (!tank()->IsPlayerTank || tank()->IsDestroyed()) return;
    const BattleManager& battle = *BattleManager::Instance;
    for (const auto& object : battle.AllGameObjects()) {
        if (!object) continue;
        // Enemies go out of sight by themselves.
        if (object->Alliance() == tank()->Alliance() ||
            battle.IsPlayerCanSeeObject(tank()->PlayerId(), object->PlayerId()))
            object->Spoted(true);
    }
}

// The player watches the whole battlefield from now on.
void TankRadarController::OnPlayerTankDead() {
    // Includes enemies he never saw, whatever canSeeDictionary says about them.
    for (const auto& object : BattleManager::Instance->AllGameObjects())
        if (object) object->Spoted(true);
}

void TankRadarController::LogHideRate() const {
    // Shows the parts that CurrentHideRate combines, with the grass factor as zero outside grass,
    // just as it enters the sum. It is written every frame while the debug flag is set.
    logger->ErrorFormat("Hide Rate: {0} stillInvisibility: {1} sceneHideFactor:{2} skillHideFactor: {3} "
                        "movingInvisibility:{4} firePenaltyInvisibility:{5}",
                        CurrentHideRate(), stillInvisibility, isInGrass ? sceneHideFactor : 0.0f,
                        skillHideFactor, movingInvisibility, firePenaltyInvisibility);
}

} // namespace Client::Tank
