#pragma once

#include "engine/scene/Component.h"

namespace Client::UI::Battle {

// Marks a panel that has a fixed place on the battle's screen: whatever hangs over the tanks keeps clear of
// it.
class FixedPanel : public Engine::Component {
protected:
    void OnStart() override;
};

} // namespace Client::UI::Battle
