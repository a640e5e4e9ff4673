#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/Object.h"

namespace Client::UI::Battle {

// The points of a hunt as stars, side by side. A row keeps the stars that it has made.
class StarRow {
public:
    using Stars = std::vector<Engine::Ref<Engine::Object>>;

    // Shows a star for each point, as far as the row has room. Returns the number of stars.
    static std::int32_t Show(Stars& stars, std::int32_t points, const Engine::Ref<Engine::Object>& star,
                             const Engine::Ref<Engine::Object>& row);
};

} // namespace Client::UI::Battle
