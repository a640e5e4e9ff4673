/*
 * Throws the turret off the hull as a loose physics body and later mounts it again. PlayAnimation
 * marks the turret as blown off through the fire controller, swaps its armour for colliders on the
 * turret itself, frees its body and kicks it upwards. Revert goes on only if that mark is set, and
 * undoes pose, mass, colliders and armour. Both work on the turret that Initialize last found in
 * the model, and do nothing without one.
 */
#include "tank/fire/TankAmmobayBreakdownController.h"

#include <cmath>

#include "engine/core/RandomSource.h"
#include "engine/physics/BoxCollider.h"
#include "engine/physics/Layers.h"
#include "engine/physics/MeshCollider.h"
#include "engine/physics/Physics.h"
#include "tank/GameTank.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/hits/TankArmor.h"

using namespace Engine;

namespace Client::Tank {

void TankAmmobayBreakdownController::OnStart() {
    Initialize();
    HotfixHook();
}

void TankAmmobayBreakdownController::Initialize() {
    turret = GetObject()->GetInChildren<Turret_Horizontal_CS>(true);
}

void TankAmmobayBreakdownController::PlayAnimation() {
    if (!turret) return;
    const Ref<Object> thrown = turret->GetObject();
    const bool rockets = FireCtrl()->WeaponType() == WeaponType::Rocket;
    FireCtrl()->SetTurretAmmobayBreakdown(true);
    thrown->SetLayer(Layers::Number("Wheel"));
    const auto armors = thrown->GetAllInChildren<TankArmor>(true);
    for (const auto& armor : armors)
        armor->GetObject()->SetActive(false);
    AddColliders(rockets, armors);

    const Ref<Body>& body = turret->Rigid();
    body->SetKinematic(false);
    body->SetMass(1000);
    body->SetDrag(0, 0);
    body->SetGravity(true);

    RandomSource& random = RandomSource::Current();
    // Mass times gravity makes the take-off speed independent of the mass: with gravity 10 and a
    // factor of 1 it is 10 m/s, or 5 for a rocket turret. The mass must be set before this reads
    // it.
    const float strength = random.Float(1, 1.2f) * body->Mass() *
                           std::abs(GetWorld().Part<Physics>().Gravity().y) * (rockets ? 0.5f : 1);
    const Vector3 way = AngleAxis(random.Float(20, 30), kRight) * thrown->Up();
    const float aside = random.Float(0.5f, 2), ahead = random.Float(0, 1);
    // The push acts beside the turret's origin, which makes it tumble.
    body->AddImpulse(way * strength, thrown->Position() + Vector3(aside, 0, ahead));
}

void TankAmmobayBreakdownController::AddColliders(bool rockets, const std::vector<Ref<TankArmor>>& armors) {
    const Ref<Object> thrown = turret->GetObject();
    if (rockets) {
        const auto box = thrown->Add<BoxCollider>();
        box->SetCenter({0, 0.8f, 0});
        box->SetSize({2, 2.1f, 3.5f});
        return;
    }
    for (const auto& armor : armors)
        if (const auto shape = armor->Get<MeshCollider>())
            thrown->Add<MeshCollider>()->SetMesh(shape->GetMesh(), true);
}

void TankAmmobayBreakdownController::Revert() {
    Initialize();
    if (!turret || !turret->IsAmmobayBreakdown) return;
    const Ref<Object> mounted = turret->GetObject();
    mounted->SetLocalPosition(Vector3(0));
    mounted->SetLocalRotation(kNoRotation);
    turret->Initialize(); // from where it stands now
    turret->Rigid()->SetMass(1);
    // Clears what AddColliders added, which would otherwise pile up with each explosion.
    for (const auto& collider : mounted->GetAll<Collider>())
        collider->Destroy();
    for (const auto& armor : mounted->GetAllInChildren<TankArmor>(true))
        armor->GetObject()->SetActive(true);
}

} // namespace Client::Tank
