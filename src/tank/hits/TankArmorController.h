#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "battle/projectiles/ProjectileBase.h"
#include "engine/physics/Physics.h"
#include "proto/battle_event.pb.h"
#include "rules/tank/TankObject.h"
#include "tank/TankControllerBase.h"
#include "tank/hits/ArmorBase.h"

namespace Client::Tank {

class TankArmor;

// Judges the hits on a tank that this client simulates and reports them to the battle server, which works out
// the damage. On other clients the same calls do nothing.
class TankArmorController : public TankControllerBase {
public:
    // A shell's ray met this tank's armour, or a module. True when the armour stopped the shell.
    bool OnBulletHitAmor(const Battle::ProjectileBase& bullet, const Engine::Ref<Engine::Object>& armorObject,
                         const Engine::Vector3& point, int triangle);
    void OnBulletHitModule(const Battle::ProjectileBase& bullet, const Engine::Ref<Engine::Object>& module,
                           const Engine::Vector3& point);
    // Something exploded within reach of these modules. If it struck no armour, the one that faces it counts.
    void OnAOEProjectileHit(const Battle::ProjectileBase& rocket, const Engine::Vector3& point,
                            const std::vector<ModuleType>& modules,
                            const Engine::Ref<Engine::Object>& armorObject, int triangle);
    // An enemy rammed this tank, which was that fast a frame before.
    void OnCollisionHit(std::int64_t attacker, ArmorDirection direction, const Engine::Vector3& velocity);

    // Sets the thicknesses of the tank's record; the armour display follows.
    void ApplyArmorThickness(const Ptr<TankComponent>& hull, const Ptr<TankComponent>& turret);
    void ApplyArmorThicknessForEditor(); // 1 everywhere

    virtual void ShowArmorSurfaces(bool show);
    // The player aims at this armour of the tank: the others let go of their highlight.
    void AimingArmor(const TankArmor& aimed);
    // The face's normal, outwards, in the frame of the armour's mesh. None for a face that the tank lacks.
    std::optional<Engine::Vector3> GetSurfaceNormal(int surface, bool hull) const;

    Pb::UnderAttackPacket CreateUnderAttackPacket(const Battle::ProjectileBase& bullet,
                                                  const Engine::Vector3& point) const;
    void Initialize(); // finds the armour; once

protected:
    void OnStart() override;

private:
    bool JudgesHits() const;
    std::optional<Engine::RayHit> FindOwnArmor(const Engine::Vector3& point, const Engine::Vector3& way,
                                               float distance) const;
    static void FillAttackInfo(Pb::AttackInfo& info, const ArmorBase& armor, const TankArmorSurface& face);

    std::vector<Engine::Ref<ArmorBase>> armors;
    bool init = false;
};

} // namespace Client::Tank

using Client::Tank::TankArmorController;
