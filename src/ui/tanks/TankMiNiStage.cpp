/*
 * Puts one tank on a small turntable for panels to show. CreateTank builds the model through
 * Replace, hangs it under planeTransform and sends it to the camera; drags then turn that plane,
 * and the tank with it. Instance is set in OnCreate.
 */
#include "ui/tanks/TankMiNiStage.h"

#include "engine/physics/Body.h"
#include "engine/scene/World.h"

using namespace Engine;

namespace Client::UI {

Ref<TankMiNiStage> TankMiNiStage::Instance;

void TankMiNiStage::OnCreate() {
    TankStage::OnCreate();
    Instance = Ref<TankMiNiStage>(this);
}

void TankMiNiStage::Show(bool visible) {
    if (shadwoObj) shadwoObj->SetActive(visible);
    planeTransform->SetActive(visible);
    if (visible) ShowToCamera(currentTankGo);
}

void TankMiNiStage::ShowTankMiNi(bool visible) {
    Show(visible);
    caneraPointObj->SetActive(visible);
}

void TankMiNiStage::CreateTank(std::int32_t tankId, std::int32_t level) {
    RestoreGravity();
    const Ptr<TankEntity> owned = OwnedTank(tankId);
    if (IsShown(tankId, level, owned)) return SetTankDecoration(owned ? owned->Decoration() : 0);
    Replace(tankId, level, owned, planeTransform->Position(), kNoRotation);
    if (!currentTankGo) return;
    // A kinematic body takes no pull from gravity, so the tank stays where the plane holds it.
    if (const auto body = currentTankGo->Get<Body>()) body->SetKinematic(true);
    currentTankGo->SetParent(planeTransform);
    currentTankGo->SetLocalRotation(kNoRotation);
    ShowToCamera(currentTankGo);
}

void TankMiNiStage::SetPlaneTransformAngle(float dragged) { Turn(dragged, GetWorld().FrameSeconds()); }

} // namespace Client::UI
