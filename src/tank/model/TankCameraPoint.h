#pragma once

#include "engine/scene/Component.h"

namespace Client::Tank {

// Where the camera of a tank hangs: its children "Normalpoint" and "Sniperpoint" tell height and distance.
class TankCameraPoint : public Engine::Component {};

} // namespace Client::Tank

using Client::Tank::TankCameraPoint;
