#pragma once

#include "engine/core/Math.h"

namespace Client::UI::Battle {

// Where a stick is pushed, in degrees clockwise from up, 0 to 360.
inline float StickDirection(const Engine::Vector2& push) {
    const float angle = Engine::SignedAngle(Engine::Vector2(0, 1), push);
    return (angle > 0 ? 360 : 0) - angle;
}

} // namespace Client::UI::Battle
