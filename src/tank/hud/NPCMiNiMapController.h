#pragma once

#include "battle/NotYet.h"
#include "engine/scene/Component.h"

namespace Client::Tank {

// Marks a base on the minimap.
class NPCMiNiMapController : public Engine::Component {
public:
    void SetBuilderOpen(bool) { NotYet("NPCMiNiMapController.SetBuilderOpen"); }
};

} // namespace Client::Tank

using Client::Tank::NPCMiNiMapController;
