// Where the player's shots go: the aim point with its colour, and the targets of missiles.

#include <algorithm>

#include "battle/session/BattleManager.h"
#include "tank/GameTank.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/hits/TankArmor.h"
#include "tank/hits/TankLockController.h"

namespace Client::Tank {

namespace {

using Engine::Layers::Mask;

// Scenery between the eye and the armour it meets. ColorOf casts against these layers only as far
// as that armour, so a wall behind the target doesn't turn the aim point red.
constexpr Engine::LayerMask kObstacleLayer = Mask({"Terrain", "Rock", "Building", "Default"});

constexpr Engine::Color kCyan{0, 1, 1, 1}, kRed{1, 0, 0, 1}, kGreen{0, 1, 0, 1};

// Whether scenery stops a shell on its way there. The shell starts lower than the eye and flies in an arc.
bool IsStopped(const Cannon_Vertical_CS& gun, const Engine::Vector3& target) {
    // The arc is checked as four straight pieces, each one a ray from the end of the last. More
    // pieces follow the curve more closely but cost a ray each.
    constexpr int kPieces = 4;
    // Armour and modules are taken out of the shell's layers, or the target itself would count as
    // the thing that stops the shell.
    constexpr Engine::LayerMask scenery =
        Engine::Layers::kShell & ~Mask({"ArmorSurface", "TankModule", "BuilderArmorLayer"});
    const Engine::Vector3 start = gun.GetObject()->Position(), way = target - start;
    // The flight time is taken along the straight line, which is close enough for a flat arc.
    const float seconds = glm::length(way) / gun.Bullet_Velocity;
    Engine::Vector3 from = start;
    for (int i = 1; i <= kPieces; ++i) {
        const float part = static_cast<float>(i) / kPieces;
        // Height of the arc above the straight line. It is zero at both ends, so the last piece
        // ends exactly on the target. With Gravity -10 and a flight of 1 second, the shell is 5 *
        // 0.5 * 0.5 = 1.25 above the line halfway. Gravity has to be negative for the arc to bend
        // upwards.
        const float rise = -gun.Gravity / 2 * seconds * seconds * part * (1 - part);
        const Engine::Vector3 to = start + way * part + Engine::kUp * rise;
        if (gun.GetWorld().Part<Engine::Physics>().Ray(from, to - from, glm::distance(from, to), scenery,
                                                       Engine::Triggers::Include))
            return true;
        from = to;
    }
    return false;
}

// An empty list gives null, which the callers take as having no target.
Engine::Ref<Battle::GameBaseObject> First(const std::vector<std::int64_t>& ids) {
    return ids.empty() ? nullptr : BattleManager::Instance->GetGameObject(ids.front());
}

} // namespace

// --- missiles

void TankLockController::CalculateMissileTargetIds() {
    const WeaponType weapon = FireCtrl()->CurrentWeaponType();
    const bool isMissile = !tank()->IsDestroyed() &&
                           (weapon == WeaponType::GunshotMissile || weapon == WeaponType::AntiTankMissile ||
                            weapon == WeaponType::AntiTankMissileAllShot);
    // A reference to the fire controller's own list, so that filling it here hands over the
    // targets.
    std::vector<std::int64_t>& ids = FireCtrl()->MissileTargetIds;
    // Has to be looked up before the lists are cleared, because the old front target may need its
    // mark taken off.
    const Target before = First(missileTargetIds);
    missileTargetIdAnglesDic.clear();
    missileTargetIds.clear();
    // A manual lock is the single target of a guided missile. The all-shot weapon ignores the lock
    // and goes through the search below.
    if (isMissile && manualLockTaret && weapon != WeaponType::AntiTankMissileAllShot)
        missileTargetIds = ids = {manualLockTaret->PlayerId()};
    else if (isMissile)
        FindMissileTargets();

    // Comes after the new list is filled, since MarkLocked reads its front again. Just the front
    // target gets a mark, not the others in the list.
    if (const Target now = First(missileTargetIds); now != before) {
        MarkLocked(before);
        MarkLocked(now);
    }
    if (isMissile) NotificationCenter::DefaultCenter().PostNotification("MissileLockTargetsChanged", ids);
}

// Works the mark out afresh from all three kinds of lock. A target that loses one of them
// therefore stays marked while another still holds it.
void TankLockController::MarkLocked(const Target& object) const {
    if (object)
        object->IsLocked(object == lockTarget || object == manualLockTaret ||
                         object == First(missileTargetIds));
}

void TankLockController::FindMissileTargets() {
    for (const Target& object : BattleManager::Instance->AllGameObjects()) {
        if (!IsEnemy(object) || !CanLock(object) || !object->InCameraView()) continue;
        const float angle = GetTargetLockAngle(*object);
        // Without a camera the angle equals this limit exactly, so such targets pass.
        if (angle > Constants::MissileLockAngle) continue;
        missileTargetIdAnglesDic[object->PlayerId()] = angle;
        missileTargetIds.push_back(object->PlayerId());
    }
    // Targets at equal angles keep the order of AllGameObjects, so the front doesn't jump between
    // them.
    std::ranges::stable_sort(missileTargetIds, {},
                             [this](std::int64_t id) { return missileTargetIdAnglesDic.at(id); });
    // The fire controller gets no more targets than it has missiles, while this list keeps them
    // all. With five enemies in view and two missiles, the two closest to the middle are handed
    // over. A negative count is taken as zero.
    const auto most = static_cast<std::size_t>(std::max(FireCtrl()->MissileWeaponCount(), 0));
    FireCtrl()->MissileTargetIds.assign(missileTargetIds.begin(),
                                        missileTargetIds.begin() + std::min(most, missileTargetIds.size()));
}

// --- the colour of the aim point

void TankLockController::CalculateAimPointColor() {
    // The manual lock goes before the target under the crosshair, here as in CalculateAimTarget.
    const Target target = manualLockTaret ? manualLockTaret : lockTarget;
    Engine::Color color = kCyan;
    if (target) {
        bool canAim = false;
        color = ColorOf(target, canAim);
        target->PlayerCanAim(canAim);
        // An ally under the crosshair keeps the neutral colour, although PlayerCanAim has been
        // told the real result.
        if (!manualLockTaret && !IsEnemy(target)) color = kCyan;
    }
    // This runs every late frame, so observers are told of changes only.
    if (color == lastAimPointColor) return;
    lastAimPointColor = color;
    NotificationCenter::DefaultCenter().PostNotification("OnAimPointStateChanged", color);
}

Engine::Color TankLockController::ColorOf(const Target& target, bool& canAim) {
    const Engine::Ref<Engine::Camera> camera = Engine::Camera::Main(GetWorld());
    if (!manualLockTaret && !camera) return kCyan;
    // With a manual lock the crosshair may be elsewhere, so the gun's own direction is judged.
    // Otherwise the view is.
    centerRay = manualLockTaret ? GunRay() : ViewRay(*camera);
    const Hit hit = Cast(centerRay, aimRange, armorLayers);
    // Armour of another tank in front of the target counts as not aiming at it.
    if (!hit || hit->Root() != target->GetObject()) return kCyan;
    if (Cast(centerRay, hit->distance, kObstacleLayer)) return kRed;
    const WeaponType weapon = FireCtrl()->CurrentWeaponType();
    // The arc is checked for these two weapons alone. For the rest, a free line to the armour is
    // enough.
    const bool direct = weapon == WeaponType::Gun || weapon == WeaponType::MachineGun;
    const Engine::Vector3 aim = manualLockTaret ? FireCtrl()->GetPredictionPosition(*target) : hit->point;
    if (direct && IsStopped(*FireCtrl()->CannonTransform()->Get<Cannon_Vertical_CS>(), aim)) return kRed;
    // Each earlier return leaves canAim false, so this is reached only when nothing is in the way.
    canAim = true;
    const auto armor = hit->GetObject()->Get<TankArmor>();
    // The struck triangle picks the face, whose armour supplies the colour. A module has no such
    // armour and is green.
    return armor ? armor->SetAmingArmor(hit->triangle) : kGreen;
}

// --- the aim point

void TankLockController::CalculateAimTarget() {
    const Engine::Ref<Engine::Camera> camera = Engine::Camera::Main(GetWorld());
    // The aim point stays where it was until there is a camera again.
    if (!camera) return;
    const WeaponType weapon = FireCtrl()->CurrentWeaponType();
    const bool guided = weapon == WeaponType::GunshotMissile || weapon == WeaponType::AntiTankMissile;
    const Target missileTarget = guided ? First(missileTargetIds) : nullptr;
    // The missile target comes from CalculateMissileTargetIds, which has to run earlier in the
    // same frame.
    aimTarget->SetPosition(manualLockTaret ? AimPointOn(manualLockTaret)
                           : missileTarget ? missileTarget->Center()
                                           : AimPointInView(*camera));
}

// The point to aim at to hit the target, or whatever stands in the gun's way there.
Engine::Vector3 TankLockController::AimPointOn(const Target& target) {
    const Engine::Vector3 point = FireCtrl()->GetPredictionPosition(*target), from = GunRay().origin;
    const Hit hit = Cast({from, point - from}, glm::distance(from, point), Engine::Layers::kAim);
    // A hit on the own tank or on the target is no obstacle, so the predicted point stands.
    if (!hit || hit->Root() == GetObject() || hit->Root() == target->GetObject()) return point;
    aimDistance = hit->distance;
    return hit->point;
}

Engine::Vector3 TankLockController::AimPointInView(const Engine::Camera& camera) {
    // A penetrating round goes through everything but these.
    constexpr Engine::LayerMask kDepletedUraniumAimLayer = armorLayers | Mask({"BuilderArmorLayer"});
    centerRay = ViewRay(camera);
    const bool piercing = FireCtrl()->CurrentWeaponType() == WeaponType::DepletedUraniumAmmunition;
    const Hit hit = Cast(centerRay, aimRange, piercing ? kDepletedUraniumAimLayer : Engine::Layers::kAim);
    // If the ray meets the player's own tank, it counts as meeting nothing, and the aim goes to
    // the far end of the range.
    if (hit && hit->Root() != GetObject()) {
        aimDistance = hit->distance;
        // A mortar shell aimed at the near side of a tank would fall on the ground in front of it.
        const bool fromAbove = FireCtrl()->CurrentWeaponType() == WeaponType::Mortar;
        const auto struck = fromAbove ? hit->Root()->Get<GameTank>() : nullptr;
        return struck ? struck->Center() : hit->point;
    }
    aimDistance = aimRange;
    return centerRay.origin + centerRay.direction * aimRange;
}

} // namespace Client::Tank
