#pragma once

#include <string_view>

#include "engine/core/Ptr.h"
#include "engine/draw/Mesh.h"

namespace Engine {

// One mesh of all the solids that a .shape file lists, with normals, colours and texture places;
// assets/README.md tells how. Throws std::runtime_error with the line of the first fault.
Ptr<Mesh> ReadShape(std::string_view text);

} // namespace Engine
