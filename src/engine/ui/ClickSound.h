#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace Engine {

// Every button, toggle and drop-down clicks when it is tapped. On the same object, this component gives it
// another sound.
class ClickSound : public Component {
public:
    static constexpr const char* kUsual = "UI_Button";

    std::string sound; // empty for none

    static void PlayFor(const Component& control);
};

} // namespace Engine
