#pragma once

#include "tank/fire/TankBaseFireController.h"

namespace Client::Tank {

// Fires at a drop mark.
class DropMarkFireController : public TankBaseFireController {};

} // namespace Client::Tank

using Client::Tank::DropMarkFireController;
