#pragma once

#include <cstdint>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/ui/Image.h"

namespace Client::UI::Battle {

// Marks the members of the player's own team: the first sprite is for its leader, the second for all others.
// Hides the mark of everybody else, and returns false.
class TeamMark {
public:
    static bool Show(const Engine::Ref<Engine::Image>& image, const std::vector<Ptr<Engine::Sprite>>& sprites,
                     std::int64_t playerId);
};

} // namespace Client::UI::Battle
