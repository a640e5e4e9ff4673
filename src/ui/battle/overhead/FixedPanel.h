#pragma once

#include "engine/scene/Component.h"

namespace Client::UI::Battle {

// Stands on whatever has its place on the battle's screen: nothing that hangs over the tanks goes below it.
class FixedPanel : public Engine::Component {
protected:
    void OnStart() override;
};

} // namespace Client::UI::Battle
