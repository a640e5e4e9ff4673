#pragma once

#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"
#include "engine/templates/Template.h"

// Stands in a scene for an object that all clients of the channel get: has it made in its own place and goes.
class VLAutoCreate : public Engine::Component {
public:
    Ptr<Engine::Template> prefab;
    bool persistent = false;

protected:
    void OnStart() override { StartRoutine(Create()); }

private:
    Engine::Routine Create();
};
