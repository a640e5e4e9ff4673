/*
 * Common ground for props that can be brought down: contacts are filtered here, a tank's body is
 * handed to the subclass through Hit, and the subclass uses the helpers for direction, effect and
 * colliders.
 */
#include "battle/field/FellingProp.h"

#include "engine/physics/Collider.h"

namespace Client::Battle {

void FellingProp::HideFX() {
    if (ParticleTra) ParticleTra->Hide();
}

void FellingProp::OnTriggerEnter(Engine::Ref<Engine::Collider> other) {
    if (!other || other->IsTrigger() || other->GetObject()->Name() != "PhysicsCollider") return;
    Hit(*other->GetObject());
}

Engine::Vector3 FellingProp::AwayFrom(const Engine::Vector3& place) const {
    // The factor (1, 0, 1) removes the height: from (1, 0, 1) to a prop at (5, 2, 1) the way is
    // (4, 0, 0). Its length isn't normalized.
    return (GetObject()->Position() - place) * Engine::Vector3(1, 0, 1);
}

void FellingProp::PlayFX() {
    if (!ParticleTra) return;
    ParticleTra->Play();
    CallLater("HideFX", 5, [this] { HideFX(); });
}

void FellingProp::DisableColliders() {
    for (const auto& collider : GetObject()->GetAllInChildren<Engine::Collider>(true))
        collider->SetEnabled(false);
}

} // namespace Client::Battle
