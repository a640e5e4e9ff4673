#pragma once

#include "engine/scene/Component.h"

namespace Client::Battle {

// A tree that tanks fell.
class TreeTrigger : public Engine::Component {};

} // namespace Client::Battle

using Client::Battle::TreeTrigger;
