/*
 * Breaks a fence: the whole look gives way to the broken one, collisions end, and OnFrame then
 * turns the effect toward the direction that PlayDestroyedAnimation was given.
 */
#include "battle/field/PalingTrigger.h"
#include "engine/scene/World.h"

namespace Client::Battle {

using namespace Engine;

void PalingTrigger::PlayDestroyedAnimation(const Vector3& direction) {
    targetDir = direction;
    if (ParticleTra) {
        PlayFX();
        ObjNoraml->SetActive(false);
        if (ObjDestroy) ObjDestroy->SetActive(true);
    }
    DisableColliders();
    CanRotate = true;
}

void PalingTrigger::OnFrame() {
    if (!CanRotate || !ParticleTra) return;
    const Ref<Object> effect = ParticleTra->GetObject();
    // A frame of 0.02 s covers 0.2 of the turn that is left, so the effect slows down as it nears
    // its direction.
    effect->SetRotation(
        Slerp(effect->Rotation(), LookRotation(Normalized(targetDir)), GetWorld().FrameSeconds() * 10));
}

} // namespace Client::Battle
