#pragma once

#include "engine/scene/Component.h"

// Leaves marks on the ground behind a wheel.
class TankWheelSkid : public Engine::Component {};
