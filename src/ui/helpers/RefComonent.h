#pragma once

#include "engine/scene/Component.h"

// Marks an object in a layout whose leftovers are to be found: see ComponentReferenceManager.
class RefComonent : public Engine::Component {
protected:
    void OnCreate() override;
};
