#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "engine/scene/Object.h"
#include "engine/ui/Text.h"

// Shows on its own text why a channel could not be joined.
class VLAutoJoinError : public Engine::Component {
public:
    void AutoJoinError(const std::string& message) {
        if (const auto text = GetObject()->Get<Engine::Text>()) text->SetText(message);
    }
};
