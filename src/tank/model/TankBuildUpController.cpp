/*
 * Loads turret and gun templates by key and hangs them on named mounts in the model. EquipTurret
 * has to come first, because the gun's mount is searched for inside the turret.
 */
#include "tank/model/TankBuildUpController.h"

#include "engine/core/EngineLog.h"
#include "engine/core/Format.h"
#include "engine/templates/Template.h"

namespace Client::Tank {

using Engine::Object;
using Engine::Ref;

namespace {

// Puts a new part on the mount, in place of the present one.
void Fit(const std::string& path, const Ref<Object>& mount, Ref<Object>& part) {
    // Loading comes before the old part is destroyed, so a missing template leaves the present
    // part in place.
    const Ptr<Engine::Template> made = Engine::Template::Load(path);
    if (!made) {
        Engine::EngineLog::Error("{0} NOT FOUND", path);
        return;
    }
    if (part) part->Destroy();
    part = made->Make(mount->GetWorld(), mount);
    part->SetLocalPosition(Engine::Vector3(0));
}

} // namespace

void TankBuildUpController::EquipTurret(const std::string& tankKey, const std::string& turretKey) {
    if (!turretAxis) turretAxis = GetObject()->Descendant("[TurretAxis]");
    // The part's key is used twice: keys "A" and "B" give "A/Turrets/B/Prefab/B".
    Fit(Engine::Format("{0}/Turrets/{1}/Prefab/{1}", tankKey, turretKey), turretAxis, turretTransfrom);
    if (turretTransfrom) turretTransfrom->SetLocalRotation(Engine::kNoRotation);
}

void TankBuildUpController::EquipGun(const std::string& tankKey, const std::string& gunKey) {
    if (!cannonAxis && turretTransfrom) cannonAxis = turretTransfrom->Descendant("[CannonAxis]");
    if (!cannonAxis) return;
    Fit(Engine::Format("{0}/Guns/{1}/Prefab/{1}", tankKey, gunKey), cannonAxis, cannonTransform);
    // A gun rests at an angle of its own.
    if (cannonTransform) cannonTransform->SetLocalEuler({cannonTransform->LocalEuler().x, 0, 0});
}

} // namespace Client::Tank
