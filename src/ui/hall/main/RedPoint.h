#pragma once

#include <cstdint>
#include <string>

#include "engine/scene/Object.h"
#include "engine/ui/Text.h"

namespace Client::UI::MainScene {

// A mark with a number on it, which is there only while there is something to count.
inline void ShowRedPoint(const Engine::Ref<Engine::Object>& point, const Engine::Ref<Engine::Text>& label,
                         std::int32_t count) {
    point->SetActive(count > 0);
    if (count > 0) label->SetText(std::to_string(count));
}

} // namespace Client::UI::MainScene
