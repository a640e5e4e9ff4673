/*
 * Passes taps to the registered callback and drags to the small stage, if there is one.
 */
#include "ui/tanks/TankRotate.h"

#include "ui/tanks/TankMiNiStage.h"

void TankRotate::OnPointerClick(const Engine::Pointer&) {
    if (clickFunc) clickFunc();
}

void TankRotate::OnDrag(const Engine::Pointer& pointer) {
    if (const auto stage = Client::UI::TankMiNiStage::Instance)
        stage->SetPlaneTransformAngle(pointer.moved.x);
}
