#pragma once

#include <cstdint>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/ui/Image.h"

namespace Client::UI::Battle {

// Marks who is of the team with which the player came: the sprites are those of its leader and of a member.
// Hidden for everybody else, who give false.
class TeamMark {
public:
    static bool Show(const Engine::Ref<Engine::Image>& image, const std::vector<Ptr<Engine::Sprite>>& sprites,
                     std::int64_t playerId);
};

} // namespace Client::UI::Battle
