#pragma once

namespace LocalWorld {

class World;

// Each topic enters its commands into the service's table.
void AddLoginCommands(World& world);

} // namespace LocalWorld
