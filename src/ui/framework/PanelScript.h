#pragma once

#include "engine/scene/Component.h"

namespace Client::UI {

// What both halves of a panel have in common.
class PanelScript : public Engine::Component {
public:
    // Runs once, before the first frame: observes events and fills the first view. A panel that is opened
    // with data has it by then.
    virtual void Initialize() {}
    // Empty: a place where a script patch can add to the set-up.
    virtual void HotfixHook() {}

protected:
    void OnStart() override {
        Initialize();
        HotfixHook();
    }
};

} // namespace Client::UI
