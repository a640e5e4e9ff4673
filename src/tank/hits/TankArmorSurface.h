#pragma once

#include "data/records/Enumerations.h"
#include "engine/core/Math.h"

namespace Client::Tank {

// One face of an armour: a triangle of its mesh.
struct TankArmorSurface {
    ArmorDirection Type{};
    int Index = 0;             // of the triangle
    float Thickness = 0;       // without slope
    Engine::Vector3 Normal{0}; // outwards, in the mesh's frame
    Engine::Vector3 Center{0}; // in the same frame
};

} // namespace Client::Tank

using Client::Tank::TankArmorSurface;
