#include "engine/scene/World.h"

int main() {
    Engine::World world;
    world.Step();
    return 0;
}
