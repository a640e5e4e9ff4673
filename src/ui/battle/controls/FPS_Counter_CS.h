#pragma once

#include "engine/ui/Text.h"

namespace Client::UI::Battle {

// Shows the battle's frame rate, and the ping to its server.
class FPS_Counter_CS : public Engine::Component {
protected:
    void OnStart() override;
    void OnFrame() override;

private:
    Engine::Ref<Engine::Text> thisText, pingText;
    int ignoredFrames = 0; // since the last update
    double previousTime = 0;
};

} // namespace Client::UI::Battle
