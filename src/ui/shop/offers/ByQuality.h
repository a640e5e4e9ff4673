#pragma once

#include <cstdint>
#include <vector>

#include "engine/draw/Sprite.h"

namespace Client::UI::PopUpBox {

// Qualities count from 1. A quality without a picture gives none.
inline Ptr<Engine::Sprite> ByQuality(const std::vector<Ptr<Engine::Sprite>>& pictures, std::int32_t quality) {
    const auto place = static_cast<std::size_t>(quality) - 1;
    return place < pictures.size() ? pictures[place] : nullptr;
}

} // namespace Client::UI::PopUpBox
