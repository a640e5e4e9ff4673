#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/Object.h"

namespace Client::UI::Battle {

// The points of a hunt as stars, side by side. A row keeps the stars that it has made.
class StarRow {
public:
    using Stars = std::vector<Engine::Ref<Engine::Object>>;

    // As many as there are points, or as the row has room for. Returns how many.
    static std::int32_t Show(Stars& stars, std::int32_t points, const Engine::Ref<Engine::Object>& star,
                             const Engine::Ref<Engine::Object>& row);
};

} // namespace Client::UI::Battle
