#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/core/OrderedMap.h"
#include "engine/core/Ref.h"
#include "engine/scene/Component.h"

// Finds components that are destroyed while somebody still holds them, which mostly is a forgotten observer
// or cache. It keeps a record of each component that it was told of: for diagnosis only.
class ComponentReferenceManager {
public:
    static ComponentReferenceManager& Instance();

    void AddRef(const Engine::Ref<Engine::Component>& component);
    // Writes what it found into the engine's error log.
    void PrintLog() const;

private:
    // What all Refs to a component share, by its type, place and number.
    OrderedMap<std::string, std::shared_ptr<Engine::RefSlot>> refs;
    std::int32_t count = 0;
};
