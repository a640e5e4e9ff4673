/*
 * Turns what happens to a base into messages for the battle server. Shell hits and blasts must
 * pass JudgesHit, then become a report that is sent at once. The circle works by comparison
 * instead: at most once per kReportPeriod, OnFrame has FindChanges set the tanks inside against
 * the server's list and sends only the differences. Clients that don't answer for the base drop
 * out early on both paths.
 */
#include "tank/hits/BuilderArmorController.h"

#include <algorithm>
#include <iterator>

#include "battle/channel/VLObject.h"
#include "battle/objects/GameBuilder.h"
#include "battle/session/BattleManager.h"
#include "engine/physics/Physics.h"
#include "engine/physics/SphereCollider.h"
#include "session/player/PlayerData.h"
#include "tank/GameTank.h"
#include "tank/hits/HitReport.h"

namespace Client::Tank {

namespace {

constexpr double kReportPeriod = 1;
constexpr Engine::LayerMask kNpcSurfaceLayer = Engine::Layers::Mask({"BuilderArmorLayer"});

// Tanks fill this in from the struck face. A base has no faces to tell apart, so component and
// direction are fixed and only the angle varies.
void FillAttackInfo(Pb::AttackInfo& info, float angle) {
    info.set_component(static_cast<std::int32_t>(ComponentType::Hull));
    info.set_armor_direction(static_cast<std::int32_t>(ArmorDirection::Front));
    info.set_incidence_angle(angle);
}

} // namespace

const Engine::Ref<Battle::GameBuilder>& BuilderArmorController::gameBuilder() const {
    // Looked up on first use and then kept. As long as nothing is found, each call looks again.
    if (!builder) builder = Get<Battle::GameBuilder>();
    return builder;
}

void BuilderArmorController::OnStart() {
    // The collider takes its size from the base's own Radius. Without a collider the circle is
    // simply not watched, as FindChanges returns early too.
    if (const auto circle = Get<Engine::SphereCollider>())
        circle->SetRadius(static_cast<float>(gameBuilder()->Radius));
    HotfixHook();
}

// --- its circle

bool BuilderArmorController::JudgesCircle() const {
    return BattleManager::Instance && BattleManager::Instance->GameStart && tno() &&
           tno()->ownerID() == PlayerData::OwnId();
}

Engine::Ref<GameTank>
BuilderArmorController::GetCollisionGameTank(const Engine::Ref<Engine::Collider>& collider) const {
    const Engine::Ref<GameTank> tank =
        collider && JudgesCircle() ? collider->GetObject()->GetInParents<GameTank>() : nullptr;
    // Wrecks, summoned objects and tanks of the base's own alliance don't count. A tank destroyed
    // inside the circle therefore shows up as an exit at the next comparison.
    const bool counts = tank && !tank->IsDestroyed() && !tank->IsSummonGameObject() &&
                        tank->Alliance() != gameBuilder()->Alliance();
    return counts ? tank : nullptr;
}

// Compares with what the battle server last said: a report may be lost, and so may the client that made it.
void BuilderArmorController::FindChanges() {
    const auto circle = Get<Engine::SphereCollider>();
    // Must come before the sets are compared: on a client that doesn't judge, GetCollisionGameTank
    // finds nobody, and every known player would be reported as having left.
    if (!circle || !JudgesCircle()) return;
    // A set, because several colliders of one tank give the same player id, and because
    // set_difference needs sorted input.
    std::set<std::int64_t> inside;
    for (const auto& collider : circle->Inside())
        if (const auto tank = GetCollisionGameTank(collider)) inside.insert(tank->PlayerId());
    const std::vector<std::int64_t>& told = gameBuilder()->CirclePlayers();
    const std::set<std::int64_t> known(told.begin(), told.end());
    // With players 2 and 3 inside and 1 and 2 known to the server, 3 goes to the entered and 1 to
    // the left; 2 is in both and isn't mentioned.
    std::ranges::set_difference(inside, known, std::inserter(incrEnterHash, incrEnterHash.end()));
    std::ranges::set_difference(known, inside, std::inserter(incrExitHash, incrExitHash.end()));
}

void BuilderArmorController::OnFrame() {
    if (GetWorld().Time() - intervalTime <= kReportPeriod) return;
    intervalTime = GetWorld().Time();
    FindChanges();
    // Past this line both sets are sent and cleared, so FindChanges starts with empty ones each
    // time. If the server's list hasn't changed by the next comparison, the same differences are
    // found and sent again.
    if (incrEnterHash.empty() && incrExitHash.empty()) return;
    BattleManager::SendCustomPacket(VolleyPacket::Packet::EnterExitBuilderEvent, CreatePbEnterExitBuilder());
    incrEnterHash.clear();
    incrExitHash.clear();
}

const Pb::PbEnterExitBuilder& BuilderArmorController::CreatePbEnterExitBuilder() {
    pbEnterExit.set_builder_id(gameBuilder()->PlayerId());
    // Assign replaces the ids of the report before, which matters because the message is reused.
    // The returned reference shows the new contents after the next call.
    pbEnterExit.mutable_enter_player_ids()->Assign(incrEnterHash.begin(), incrEnterHash.end());
    pbEnterExit.mutable_exit_player_ids()->Assign(incrExitHash.begin(), incrExitHash.end());
    return pbEnterExit;
}

bool BuilderArmorController::IsSendDamagePackage(const Battle::ProjectileBase& bullet) const {
    const Ptr<BattlePlayer> shooter = BattleManager::Instance->GetPlayerData(bullet.PlayerId);
    // A shooter who isn't known here counts as no enemy, so his hits are dropped.
    return shooter && shooter->Alliance != gameBuilder()->Alliance();
}

bool BuilderArmorController::JudgesHit(const Battle::ProjectileBase& bullet) const {
    // A base without durability left takes no more reports. WeaponOf stands last, so it is asked
    // only about hits that would otherwise count.
    return tno() && tno()->isMine() && gameBuilder()->Durability() > 0 && IsSendDamagePackage(bullet) &&
           HitReport::WeaponOf(bullet);
}

Pb::UnderAttackPacket BuilderArmorController::CreateUnderAttackPacket(const Battle::ProjectileBase& bullet,
                                                                      const Engine::Vector3& point) const {
    Pb::UnderAttackPacket report = HitReport::Begin(bullet, gameBuilder()->PlayerId(), point);
    report.set_a_type(Pb::PlayerAttackNpc);
    return report;
}

bool BuilderArmorController::OnBulletHitAmor(const Battle::ProjectileBase& bullet,
                                             const Engine::Vector3& point, float angle) {
    if (!JudgesHit(bullet)) return false;
    Pb::UnderAttackPacket report = CreateUnderAttackPacket(bullet, point);
    FillAttackInfo(*report.mutable_attack_info(), angle);
    HitReport::Send(report);
    return false;
}

void BuilderArmorController::OnAOEProjectileHit(const Battle::ProjectileBase& rocket,
                                                const Engine::Vector3& point) {
    if (!JudgesHit(rocket)) return;
    const Engine::Vector3 rocketPosition = rocket.GetObject()->Position();
    const Engine::Vector3 velocity = rocket.CurrentVelocity();
    // The blast brings no angle with it, so a ray from the blast point along the rocket's flight
    // looks for the surface that it would have met. It reaches as far as the rocket is from the
    // base's position.
    const auto hit = GetWorld().Part<Engine::Physics>().Ray(
        point, velocity, glm::distance(rocketPosition, GetObject()->Position()), kNpcSurfaceLayer,
        Engine::Triggers::Include);
    Pb::UnderAttackPacket report = CreateUnderAttackPacket(rocket, point);
    // The normal is turned round so that a head-on flight gives 0 degrees. A ray that meets
    // nothing gives 0 as well.
    FillAttackInfo(*report.mutable_attack_info(), hit ? Engine::Angle(-hit->normal, velocity) : 0);
    report.mutable_attack_info()->set_distance(glm::distance(point, rocketPosition));
    HitReport::Send(report);
}

} // namespace Client::Tank
