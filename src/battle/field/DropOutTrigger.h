#pragma once

#include "engine/scene/Component.h"

// A drop that tanks pick up.
class DropOutTrigger : public Engine::Component {};
