/*
 * Makes a hidden beam at the launcher's muzzle, which Show switches on and off, and while it is on
 * fits its length each frame to the first thing a ray along the barrel meets.
 */
#include "tank/fire/CannonLaser.h"

#include "engine/physics/Layers.h"
#include "engine/physics/Physics.h"
#include "tank/effects/TankFXController.h"
#include "tank/fire/LauncherBase.h"

using namespace Engine;

namespace Client::Tank {

void CannonLaser::OnCreate() {
    cannon = Get<LauncherBase>();
    const Ref<Object> muzzle = cannon->WeaponPoint();
    fx = TankFXController::CreateFX("P_jiguang_red", muzzle ? muzzle : GetObject());
    if (!fx) return;
    if (const auto line = fx->GetObject()->Descendant("line")) pRenderer = line->Get<ParticleSystem>();
    fx->Hide();
}

void CannonLaser::Show(bool flag) {
    show = flag;
    if (fx) flag ? fx->Play() : fx->Hide();
}

void CannonLaser::OnFrame() {
    constexpr float kReach = 300;
    // pRenderer stays empty when the effect or its "line" child is missing.
    if (!show || !pRenderer) return;
    const Ref<Object> muzzle = cannon->WeaponPoint();
    const Vector3 from = muzzle ? muzzle->Position() : GetObject()->Position();
    const auto hit =
        GetWorld().Part<Physics>().Ray(from, GetObject()->Forward(), kReach, Layers::kAim, Triggers::Ignore);
    // A hit 42 away gives -42; with nothing in reach the beam is drawn at -300.
    pRenderer->lengthScale = hit ? -hit->distance : -kReach;
}

} // namespace Client::Tank
