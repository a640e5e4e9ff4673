/*
 * Ends a rocket's flight at its first hit and spreads the burst. Detecting picks the outcome by
 * layer; except on builder armour or a protective mask, OnExploed then gathers the module
 * colliders within ExplosoinRadius, groups them by root object, and gives each tank's controller
 * the modules caught on it. The lists hitTargets and hitMoudles are members refilled during each
 * burst, so their contents mean nothing outside it.
 */
#include "battle/projectiles/Rocket.h"

#include <algorithm>

#include "battle/field/TreeTrigger.h"
#include "battle/objects/TankModule.h"
#include "battle/session/BattleManager.h"
#include "engine/draw/TrailRenderer.h"
#include "program/GameManager.h"
#include "proto/battle_event.pb.h"
#include "tank/GameTank.h"
#include "tank/hits/TankArmorController.h"
#include "ui/helpers/ClientUnits.h"

using namespace Engine;

namespace Client::Battle {

void Rocket::OnCreate() {
    Bullet_Control_CS::OnCreate();
    despawnTime = 6;
    // Taken once, so effects that RecoverFX parents to the rocket later are not switched by
    // SetMeshes.
    children = GetObject()->Children();
    meshes = GetObject()->GetAllInChildren<MeshRenderer>(true);
}

void Rocket::Launch() {
    Bullet_Control_CS::Launch();
    // The side test below reads BattleManager::Instance, so outside a battle the trails keep their
    // colours.
    if (!GameManager::IsInBattle()) return;
    const Gradient& colors = IsFromOwnSide() ? teamateColor : enemyColor;
    for (const auto& trail : GetObject()->GetAllInChildren<TrailRenderer>(true))
        trail->colors = colors;
}

float Rocket::Gravity() const { return ClientUnits::RocketGravity(); }

void Rocket::SetMeshes(bool shown) {
    for (const auto& mesh : meshes)
        if (mesh) mesh->SetEnabled(shown);
    for (const auto& child : children)
        if (child) child->SetActive(shown);
}

// --- hits

// Nothing else to do: the burst finds this module as it finds all others.
bool Rocket::CheckIfHitOnTankMoudle(const Ref<Object>& struck, const RayHit&) {
    return struck->Layer() == Layers::Number("TankModule");
}

void Rocket::Detecting() {
    if (!isDetecting) return;
    const std::optional<RayHit> hit = CastRay();
    if (!hit) return;
    // Cleared before the branches, so whatever was struck, the flight is over when WaitForDespawn
    // is called.
    isDetecting = false;

    const Ref<Object> struck = hit->GetObject();
    if (struck->Layer() == Layers::Number("ArmorSurface")) {
        OnExploed(hitPoint, struck, hit->triangle);
        CheckCanDestroyItem();
        PlayHitTankFX(Pb::Breakdwon);
    } else if (CheckIfHitOnTankMoudle(struck, *hit)) {
        OnExploed(hitPoint, nullptr, -1);
        PlayHitTankFX(Pb::Breakdwon);
    } else if (CheckIsOnHitBuilderArmor(struck)) {
        // A direct hit here is settled by the angle of impact; OnExploed isn't run, so no tank
        // modules are gathered.
        OnHitBuilderArmor(struck, hitPoint, AngleOfImpact(*hit));
        PlayHitTankFX(Pb::Breakdwon);
    } else if (!CheckHitOnBuildingProtectMask(struck)) {
        CheckCanDestroyItem();
        OnExploed(hitPoint, nullptr, -1);
        CheckAOEHitBuilderArmor(hitPoint);
        PlayHitGroundFX();
        CheckHitCanDestroyObjects(hit->collider);
    }
    WaitForDespawn(despawnTime);
}

void Rocket::OnExploed(const Vector3& point, const Ref<Object>& armor, int triangle) {
    // Only module colliders are sought: a tank whose armour alone lies in the ball is not caught,
    // unless it was struck directly.
    const std::vector<Ref<Collider>> caught = GetWorld().Part<Physics>().InBall(
        point, ExplosoinRadius, Layers::Mask({"TankModule"}), Triggers::Include);

    const Ref<Object> struck = armor ? armor->Root() : nullptr;
    if (const auto controller = struck ? struck->Get<Tank::TankArmorController>() : nullptr) {
        CollectHitTargetMoudles(struck, caught);
        // The tank struck directly is told even if no module was caught, and it alone gets the
        // armour and triangle.
        controller->OnAOEProjectileHit(*this, point, hitMoudles, armor, triangle);
    }

    hitTargets.clear();
    for (const auto& collider : caught) {
        const Ref<Object> root = collider->GetObject()->Root();
        // Several modules share one root, so each tank is listed once: three colliders on one tank
        // and two on another make two targets. The tank struck directly is left out, having been
        // served above.
        if (root != struck && std::ranges::find(hitTargets, root) == hitTargets.end())
            hitTargets.push_back(root);
    }
    for (const auto& target : hitTargets) {
        const auto controller = target->Get<Tank::TankArmorController>();
        if (!controller) continue;
        CollectHitTargetMoudles(target, caught);
        controller->OnAOEProjectileHit(*this, point, hitMoudles, nullptr, -1);
        OnTargetCaught(target);
    }
}

void Rocket::CollectHitTargetMoudles(const Ref<Object>& target, const std::vector<Ref<Collider>>& colliders) {
    // Emptied for each target, so the list holds one tank's modules while its controller is
    // called. It gets one entry per collider, so a module type may occur twice.
    hitMoudles.clear();
    for (const auto& collider : colliders)
        if (const auto module = collider->GetObject()->Get<TankModule>();
            module && collider->GetObject()->Root() == target)
            hitMoudles.push_back(module->Type);
}

// A shield in reach keeps the burst from all bases.
void Rocket::CheckAOEHitBuilderArmor(const Vector3& point) {
    const auto reached = [&](std::string_view layer) {
        return GetWorld().Part<Physics>().InBall(point, ExplosoinRadius, Layers::Mask({layer}),
                                                 Triggers::Include);
    };
    if (!reached("BuildingProtectMask").empty()) return;
    const auto armors = reached("BuilderArmorLayer");
    // Just the first armour collider found receives the burst, however many are in reach.
    if (!armors.empty()) OnAOEHitBuilderArmor(armors.front()->GetObject(), point);
}

void Rocket::CheckCanDestroyItem() {
    // Trees are recognised by their component, not by a layer, hence the search through all
    // layers.
    for (const auto& collider :
         GetWorld().Part<Physics>().InBall(hitPoint, ExplosoinRadius, Layers::kAll, Triggers::Include))
        if (const auto tree = collider->GetObject()->Get<TreeTrigger>()) tree->Explosion(hitPoint);
}

} // namespace Client::Battle
