#pragma once

namespace LocalWorld {

class Commands;

// What a session begins with: the login, taking it up again, and the clock.
void AddSessionCommands(Commands& commands);

} // namespace LocalWorld
