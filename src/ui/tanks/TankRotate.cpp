#include "ui/tanks/TankRotate.h"

#include "ui/tanks/TankMiNiStage.h"

namespace Client::UI {

void TankRotate::OnPointerClick(const Engine::Pointer&) {
    if (clickFunc) clickFunc();
}

void TankRotate::OnDrag(const Engine::Pointer& pointer) {
    if (const auto stage = TankMiNiStage::Instance) stage->SetPlaneTransformAngle(pointer.moved.x);
}

} // namespace Client::UI
