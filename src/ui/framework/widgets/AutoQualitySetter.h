#pragma once

#include "engine/scene/Component.h"

// Applies the picture quality that the player has chosen. Until he chooses one, it follows from the phone's
// power, and is kept.
class AutoQualitySetter : public Engine::Component {
protected:
    void OnStart() override;
};

// Marks objects in layouts; it does nothing.
class UIRebuildChecker : public Engine::Component {};
