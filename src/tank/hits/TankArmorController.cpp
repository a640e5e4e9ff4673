/*
 * Judges hits on a tank and reports them to the battle server. Initialize collects the armour
 * parts below the tank, and ApplyArmorThickness gives their faces the values that painting and the
 * log read. Each hit method first asks JudgesHits, so only the client that simulates a living tank
 * reports. Shells, blasts and module hits then look up the weapon, begin a report, add what was
 * struck and send it.
 */
#include "tank/hits/TankArmorController.h"

#include <array>

#include "battle/channel/VLObject.h"
#include "battle/objects/TankModule.h"
#include "battle/session/BattleManager.h"
#include "foundation/logging/Log.h"
#include "tank/GameTank.h"
#include "tank/hits/HitReport.h"
#include "tank/hits/TankArmor.h"

namespace Client::Tank {

namespace {

constexpr float kModuleReach = 6; // how far a shell gets behind the armour that it went through
constexpr Engine::LayerMask kArmorSurfaceLayer = Engine::Layers::Mask({"ArmorSurface"});
constexpr Engine::LayerMask kModuleLayer = Engine::Layers::Mask({"TankModule"});

const char* NameOf(ArmorDirection direction) {
    // Indexed by the value of the direction, so the order must follow the enum. Used for the debug
    // log alone; at() throws on a value beyond the list.
    constexpr std::array kNames{"None", "Up", "Front", "Back", "Side", "Down"};
    return kNames.at(static_cast<std::size_t>(direction));
}

// The angle of impact: from 0, head-on, to 180 degrees, as normals can point inwards.
float AngleBetween(const ArmorBase& armor, const TankArmorSurface& face,
                   const Battle::ProjectileBase& bullet) {
    return Engine::Angle(-armor.GetObject()->ToWorldDirection(face.Normal), bullet.CurrentVelocity());
}

} // namespace

void TankArmorController::OnStart() {
    Initialize();
    HotfixHook();
}

void TankArmorController::Initialize() {
    // OnStart and both methods that apply thicknesses come through here, whichever runs first. The
    // search is done once, so armour attached later isn't in the list.
    if (init) return;
    init = true;
    armors = GetObject()->GetAllInChildren<ArmorBase>();
}

// Wrecks report nothing, and neither do clients that hold a mere copy of the tank.
bool TankArmorController::JudgesHits() const { return tno() && tno()->isMine() && !tank()->IsDestroyed(); }

void TankArmorController::ApplyArmorThickness(const Ptr<TankComponent>& hull,
                                              const Ptr<TankComponent>& turret) {
    Initialize();
    for (const auto& armor : armors) {
        // Thickness depends on part and direction alone, so all faces of a hull with the same Type
        // get the same value. A missing part leaves its faces at 0.
        const Ptr<TankComponent>& part = armor->IsHull() ? hull : turret;
        for (TankArmorSurface& face : armor->ArmorSurfaces)
            face.Thickness = part ? part->GetArmor(face.Type) : 0;
        // Must follow the loop, because the colours are worked out from the thicknesses just set.
        armor->SetMeshColor();
    }
}

void TankArmorController::ApplyArmorThicknessForEditor() {
    Initialize();
    for (const auto& armor : armors) {
        for (TankArmorSurface& face : armor->ArmorSurfaces)
            face.Thickness = 1;
        armor->SetTestMeshColor();
    }
}

bool TankArmorController::OnBulletHitAmor(const Battle::ProjectileBase& bullet,
                                          const Engine::Ref<Engine::Object>& armorObject,
                                          const Engine::Vector3& point, int triangle) {
    // False here and below means that nothing was judged or reported. The same answer is given
    // after a penetration.
    if (!JudgesHits()) return false;
    const Engine::Ref<ArmorBase> armor = armorObject->Get<ArmorBase>();
    const TankArmorSurface* const face = armor ? armor->GetHitArmorSurface(triangle) : nullptr;
    if (!face) return false;
    const Ptr<TankGunModule> weapon = HitReport::WeaponOf(bullet);
    if (!weapon) return false;

    float angle = AngleBetween(*armor, *face, bullet);
    // Folds the angle for normals that point inwards: 150 degrees becomes 30, while 30 stays as it
    // is.
    if (angle > 90) angle = 180 - angle;
    // The correction serves the comparison with the penetration only. The report carries the
    // uncorrected angle.
    const float corrected = angle - weapon->GetProperty(TankPropertyId::GunCorrectLaunchAngle);
    const Ptr<Corvane::Ironvale::Common::TankObject>& record = tank()->TankObject();
    // The armour's value for direction and angle, scaled by the tank's defence against this type
    // of shell. A factor of 1.2 on 100 gives 120: a penetration of 120 goes through, one of 119
    // doesn't.
    const float equivalent =
        record->GetShellDefense(weapon->UsingShellType) *
        (armor->IsHull() ? record->Hull : record->Turret)->GetEquivalentArmor(face->Type, corrected);
    if (BattleManager::Instance->DebugFlag)
        logger->ErrorFormat(
            "击中角度: {0} 修正角度 ：{1} 装甲面类型：{2}  装甲厚度：{3} 子弹穿深：{4} 等效厚度：{5} "
            "装甲面id {6} ",
            angle, corrected, NameOf(face->Type), face->Thickness, bullet.Penetration, equivalent,
            face->Index);

    // Sent whether or not the shell goes through; a shell that is stopped just adds no modules.
    Pb::UnderAttackPacket report = CreateUnderAttackPacket(bullet, point);
    FillAttackInfo(*report.mutable_attack_info(), *armor, *face);
    report.mutable_attack_info()->set_incidence_angle(angle);
    report.mutable_attack_info()->set_armor_id(face->Index);
    const bool penetrated = bullet.Penetration >= equivalent;
    // Follows the flight on from the point of impact and adds each module of this tank that the
    // ray meets within kModuleReach.
    if (penetrated)
        for (const Engine::RayHit& hit : GetWorld().Part<Engine::Physics>().RayAll(
                 point, bullet.CurrentVelocity(), kModuleReach, kModuleLayer, Engine::Triggers::Include))
            // Another tank may stand behind this one, within that reach.
            if (hit.GetObject()->IsChildOf(*GetObject()))
                if (const auto module = hit.GetObject()->Get<Battle::TankModule>())
                    report.add_hit_modules(static_cast<std::int32_t>(module->Type));
    HitReport::Send(report);
    // True when the armour stopped the shell.
    return !penetrated;
}

void TankArmorController::OnBulletHitModule(const Battle::ProjectileBase& bullet,
                                            const Engine::Ref<Engine::Object>& module,
                                            const Engine::Vector3& point) {
    if (!JudgesHits()) return;
    const auto marker = module->Get<Battle::TankModule>();
    if (!marker || !HitReport::WeaponOf(bullet)) return;
    // No armour was involved, so the report names the module and has no attack info.
    Pb::UnderAttackPacket report = CreateUnderAttackPacket(bullet, point);
    report.add_hit_modules(static_cast<std::int32_t>(marker->Type));
    HitReport::Send(report);
}

void TankArmorController::OnAOEProjectileHit(const Battle::ProjectileBase& rocket,
                                             const Engine::Vector3& point,
                                             const std::vector<ModuleType>& modules,
                                             const Engine::Ref<Engine::Object>& armorObject, int triangle) {
    if (!JudgesHits() || !HitReport::WeaponOf(rocket)) return;
    // The shooter can be used without a check because WeaponOf has already found him. The order of
    // these two lines matters.
    if (BattleManager::Instance->GetPlayerData(rocket.PlayerId)->Alliance == tank()->Alliance()) return;

    // With an armour object the rocket struck the tank itself and the distance stays 0. Without
    // one it burst nearby, and the face towards the blast has to be found.
    Engine::Ref<Engine::Object> struck = armorObject;
    float distance = 0;
    if (!struck) {
        const Engine::Vector3 way = tank()->Center() - point;
        // Measured to the tank's centre, not to the armour that the ray meets. This is the
        // distance that goes into the report.
        distance = glm::length(way);
        const std::optional<Engine::RayHit> facing = FindOwnArmor(point, way, distance);
        // No armour of this tank on the way to its centre: the blast isn't reported.
        if (!facing) return;
        struck = facing->GetObject();
        // Replaces the caller's index, which belongs to no armour in this case.
        triangle = facing->triangle;
    }
    const Engine::Ref<ArmorBase> armor = struck->Get<ArmorBase>();
    const TankArmorSurface* const face = armor ? armor->GetHitArmorSurface(triangle) : nullptr;
    if (!face) {
        logger->ErrorFormat("Nof find triangle {0} on armor {1}", triangle, struck->Name());
        return;
    }
    if (BattleManager::Instance->DebugFlag)
        logger->ErrorFormat("AOE Damge: 装甲面类型：{0}  装甲厚度：{1} 子弹穿深：{2} 装甲面id {3} ",
                            NameOf(face->Type), face->Thickness, rocket.Penetration, face->Index);

    Pb::UnderAttackPacket report = CreateUnderAttackPacket(rocket, point);
    FillAttackInfo(*report.mutable_attack_info(), *armor, *face);
    report.mutable_attack_info()->set_incidence_angle(AngleBetween(*armor, *face, rocket));
    report.mutable_attack_info()->set_distance(distance);
    // The modules come from the caller as they are; unlike for a shell, no ray is cast and no
    // penetration compared.
    for (const ModuleType module : modules)
        report.add_hit_modules(static_cast<std::int32_t>(module));
    HitReport::Send(report);
}

// The first armour on the way that belongs to this tank: another tank may stand in between.
std::optional<Engine::RayHit> TankArmorController::FindOwnArmor(const Engine::Vector3& point,
                                                                const Engine::Vector3& way,
                                                                float distance) const {
    // Keeps the nearest hit by comparing distances, so the order in which RayAll returns them
    // doesn't matter.
    std::optional<Engine::RayHit> first;
    for (const Engine::RayHit& hit : GetWorld().Part<Engine::Physics>().RayAll(
             point, way, distance, kArmorSurfaceLayer, Engine::Triggers::Include))
        if (hit.GetObject()->IsChildOf(*GetObject()) && (!first || hit.distance < first->distance))
            first = hit;
    return first;
}

void TankArmorController::OnCollisionHit(std::int64_t attacker, ArmorDirection direction,
                                         const Engine::Vector3& velocity) {
    if (!JudgesHits()) return;
    // Filled in by hand, since HitReport::Begin needs a projectile and a collision has none. It
    // counts as a hit on the hull, with the direction and velocity that the caller gives.
    Pb::UnderAttackPacket report;
    report.set_weapon_type(static_cast<std::int32_t>(WeaponType::Collision));
    report.set_under_attack_player_id(tank()->PlayerId());
    report.set_attack_player_id(attacker);
    Pb::AttackInfo& info = *report.mutable_attack_info();
    info.set_component(static_cast<std::int32_t>(ComponentType::Hull));
    info.set_armor_direction(static_cast<std::int32_t>(direction));
    HitReport::Write(*info.mutable_velocity(), velocity);
    HitReport::Send(report);
}

void TankArmorController::FillAttackInfo(Pb::AttackInfo& info, const ArmorBase& armor,
                                         const TankArmorSurface& face) {
    // Whatever isn't hull is reported as turret.
    info.set_component(
        static_cast<std::int32_t>(armor.IsHull() ? ComponentType::Hull : ComponentType::Turret));
    info.set_armor_direction(static_cast<std::int32_t>(face.Type));
}

Pb::UnderAttackPacket TankArmorController::CreateUnderAttackPacket(const Battle::ProjectileBase& bullet,
                                                                   const Engine::Vector3& point) const {
    return HitReport::Begin(bullet, tank()->PlayerId(), point);
}

void TankArmorController::ShowArmorSurfaces(bool show) {
    // Armour of another kind, such as CapsuleArmor, has no display and is passed over. Before
    // Initialize the list is empty and nothing happens.
    for (const auto& armor : armors)
        if (const auto mesh = armor.As<TankArmor>()) mesh->Show(show);
}

void TankArmorController::AimingArmor(const TankArmor& aimed) {
    // The aimed armour is left out because it has just set its own direction, which this would
    // undo.
    for (const auto& armor : armors)
        if (const auto mesh = armor.As<TankArmor>(); mesh && mesh.Get() != &aimed)
            mesh->ShowArmorDirection(ArmorDirection::None);
}

std::optional<Engine::Vector3> TankArmorController::GetSurfaceNormal(int surface, bool hull) const {
    for (const auto& armor : armors)
        if (armor && armor->IsHull() == hull) {
            // The first armour of the wanted part decides, even when it lacks the face; later ones
            // aren't asked. The normal is in that armour's frame, not in the world.
            const TankArmorSurface* const face = armor->GetHitArmorSurface(surface);
            return face ? std::optional(face->Normal) : std::nullopt;
        }
    return std::nullopt;
}

} // namespace Client::Tank
