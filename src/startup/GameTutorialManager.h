#pragma once

#include "engine/core/Ref.h"
#include "engine/scene/Component.h"

namespace Client::UI::Tutorial {

// Leads a new player through the hall, one step after the other.
class GameTutorialManager : public Engine::Component {
public:
    static Engine::Ref<GameTutorialManager> Instance() { return instance; } // may be none
    static bool IsStepProcessing() { return instance && instance->CurrentStepProcessing(); }

    bool CurrentStepProcessing() const { return false; }

private:
    static Engine::Ref<GameTutorialManager> instance;
};

} // namespace Client::UI::Tutorial
