#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/scene/World.h"

namespace Engine {

// Objects that are used again and again: creation and start hooks run once for each copy, OnEnable whenever
// it is spawned.
class ObjectPool {
public:
    // Gives a parked copy or a new one, active and without a parent; none when there is no such template.
    // Templates are "POOL/NAME" under assets/Pools.
    Ref<Object> Spawn(std::string_view templateName);
    // Switches the object off and keeps it. An object that isn't of this pool, or is parked already, is only
    // switched off.
    void Despawn(const Ref<Object>& object);

private:
    friend class ObjectPools;
    ObjectPool(World& world, std::string_view name) : world(world), name(name) {}

    World& world;
    std::string name;
    Ref<Object> lot; // holds the parked objects
    std::map<std::string, std::vector<Ref<Object>>, std::less<>> parked;
    std::map<const Object*, std::pair<Ref<Object>, std::string>> spawned;
};

// The pools of a world by name: "Projectiles", "DropOut", "CapturePool". They go with their scene.
class ObjectPools : public WorldPart {
public:
    explicit ObjectPools(World& world) : world(world) {}
    ObjectPool& operator[](std::string_view name);

private:
    World& world;
    std::map<std::string, ObjectPool, std::less<>> pools;
};

} // namespace Engine
