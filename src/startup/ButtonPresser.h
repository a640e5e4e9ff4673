#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace Client {

// Presses buttons as a finger would, so that the program can be shown and tested without anybody at it. Each
// one is named by its object, or by the end of its path; it waits until that can be touched. A number
// instead waits so many seconds.
class ButtonPresser : public Engine::Component {
public:
    static void Begin(std::vector<std::string> names);

private:
    Engine::Routine Press();

    std::vector<std::string> names;
};

} // namespace Client
