/*
 * Turns a wheel about its right axis by spin times the frame's seconds, so its pace doesn't depend
 * on the frame rate.
 */
#include "tank/drive/TankOtherWheel.h"

#include "engine/scene/World.h"

namespace Client::Tank {

void TankOtherWheel::ApplyLocalPositionToVisulas(float spin) {
    if (spin == 0) return;
    Engine::Object& shown = *GetObject();
    shown.SetLocalRotation(shown.LocalRotation() *
                           Engine::AngleAxis(spin * GetWorld().FrameSeconds(), Engine::kRight));
}

} // namespace Client::Tank
