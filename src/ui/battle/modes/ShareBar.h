#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Client::UI::Battle {

// A bar with its share as a text, rounded up: "31%". Without a maximum both are at 0.
class ShareBar {
public:
    static void Show(const Engine::Ref<Engine::Image>& bar, const Engine::Ref<Engine::Text>& text,
                     double value, double most);
};

} // namespace Client::UI::Battle
