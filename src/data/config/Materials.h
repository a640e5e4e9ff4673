#pragma once

#include <cstdint>

#include "data/records/crews/CrewPrototype.h"
#include "data/records/tanks/TankPrototype.h"

// The tank or crew member that an upgrade material is for; none when the tables don't have it.
Ptr<TankPrototype> TankOfMaterial(std::int32_t itemId);
Ptr<CrewPrototype> CrewOfMaterial(std::int32_t itemId);
