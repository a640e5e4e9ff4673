#pragma once

#include <cstdint>

#include "data/records/crews/CrewPrototype.h"
#include "data/records/tanks/TankPrototype.h"

// Whom an upgrade material is for. None when the tables have nobody.
Ptr<TankPrototype> TankOfMaterial(std::int32_t itemId);
Ptr<CrewPrototype> CrewOfMaterial(std::int32_t itemId);
