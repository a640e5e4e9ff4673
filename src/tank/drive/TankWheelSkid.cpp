/*
 * Lays marks on the ground under one wheel while its tank is seen and moves. It draws nothing
 * until SetSkidmarks has supplied the marks. lastIndex ties each mark to the one before.
 */
#include "tank/drive/TankWheelSkid.h"

#include "program/GameManager.h"
#include "tank/GameTank.h"
#include "tank/effects/TankFXController.h"

void TankWheelSkid::OnCreate() {
    wheelCollider = Get<Engine::Wheel>();
    tank = GetObject()->GetInParents<Client::Tank::GameTank>();
}

void TankWheelSkid::SetSkidmarks(const Engine::Ref<Engine::Skidmarks>& marks) {
    skidmarksController = marks;
    if (marks) marks->width = wheelWidth;
}

void TankWheelSkid::OnPicture() {
    const auto game = Client::GameManager::Instance();
    if (!skidmarksController || !game || game->CurrentQuality() == Client::GraphicsQuality::Low) return;
    const bool isSeen = tank->FXCtrl()->IsSeen();
    // Out of view lastIndex is kept, whereas a hidden, lifted or standing wheel resets it to -1
    // and breaks the strip.
    if (isSeen && !tank->InCameraView()) return;
    if (!isSeen || !wheelCollider->IsGrounded() || glm::length(tank->Rigid()->Velocity()) <= 0.1f) {
        lastIndex = -1;
        return;
    }
    const Engine::Object& mount = *GetObject();
    // With radius 0.5 and scale 2 the mark lies 1 below the wheel's center.
    const float radius = wheelCollider->radius * mount.Scale().y;
    lastIndex = skidmarksController->AddMark(wheelCollider->WorldPosition() - mount.Up() * radius,
                                             Engine::kUp, 1, lastIndex);
}
