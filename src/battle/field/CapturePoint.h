#pragma once

#include "engine/scene/Component.h"

namespace Client::Battle {

// A circle that a side can take.
class CapturePoint : public Engine::Component {};

} // namespace Client::Battle

using Client::Battle::CapturePoint;
