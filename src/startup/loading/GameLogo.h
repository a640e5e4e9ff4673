#pragma once

#include "engine/scene/Component.h"

namespace Client::UI::Loading {

// Shows the game's logo on the screens of the start.
class GameLogo : public Engine::Component {
protected:
    void OnCreate() override;
};

} // namespace Client::UI::Loading
