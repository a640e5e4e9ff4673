#pragma once

#include "engine/scene/Component.h"

// Applies the quality of the pictures that the player has chosen. Before he has, the machine decides, and its
// choice is kept.
class AutoQualitySetter : public Engine::Component {
protected:
    void OnStart() override;
};

// Marks objects in layouts; it does nothing.
class UIRebuildChecker : public Engine::Component {};
