#pragma once

#include <cstdint>

#include "battle/field/CapturePoint.h"
#include "battle/objects/GameBaseObject.h"

// The circles to take, as a side sees them. A circle is open to a side that can still earn points there.
namespace Tank::AI::Circles {

bool IsOpen(std::int32_t number, std::int64_t side); // also before the first score is known
// The circle that the object stands in, if its side can still earn points there.
Engine::Ref<CapturePoint> OpenAt(const GameBaseObject& object);

} // namespace Tank::AI::Circles
