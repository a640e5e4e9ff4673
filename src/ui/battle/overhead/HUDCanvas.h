#pragma once

#include "engine/scene/Component.h"

namespace Client::UI::Battle {

// The canvas of whatever hangs over tanks and places.
class HUDCanvas : public Engine::Component {
public:
    inline static Engine::Ref<HUDCanvas> root; // none outside the battle's scene

protected:
    void OnCreate() override { root = this; }
};

} // namespace Client::UI::Battle
