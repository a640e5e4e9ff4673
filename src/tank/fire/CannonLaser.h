#pragma once

#include "battle/NotYet.h"
#include "engine/scene/Component.h"

namespace Client::Tank {

// A beam from the muzzle to whatever the barrel points at.
class CannonLaser : public Engine::Component {
public:
    void Show(bool) { NotYet("CannonLaser.Show"); }
};

} // namespace Client::Tank

using Client::Tank::CannonLaser;
