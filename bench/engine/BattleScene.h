#pragma once

#include "engine/scene/World.h"

namespace Bench {

// A battle as a player sees it: hills of 7,200 triangles, 20 tanks of about 400 each with dust and tracks, 60
// trees, shells with trails, smoke, and the main camera behind one of the tanks.
void BuildBattle(Engine::World& world);

} // namespace Bench
