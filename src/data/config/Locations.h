#pragma once

#include "foundation/util/Json.h"
#include "proto/battle_object.pb.h"

// How tables write places. All throw std::invalid_argument for a list that is too short.
Pb::PbPoint ToPoint(float x, float y, float z);
Pb::PbPoint ReadPoint(const Json& list, std::size_t first = 0); // [x, y, z]
Pb::PbLocation ReadLocation(const Json& list);                  // [x, y, z, rx, ry, rz]
