#pragma once

#include <cstdint>
#include <string>

#include "engine/tween/TweenPlayer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Client::UI::MainScene {

// What the bars of the hall's two chests have in common.
struct ChestBar {
    static constexpr float length = 296.84f, height = 37.14f;        // size of a full bar
    static constexpr std::int32_t blueTokens = 100, starTokens = 10; // tokens that fill a chest

    // Counts from the number that the text shows.
    static void CountTo(const Engine::Ref<Engine::NumberTween>& number, std::int32_t to, float seconds);
    static void SetFill(const Engine::Ref<Engine::Image>& fill, float share);
    // An effect that is made at its first use and only seen while there is something to take.
    static void ShowEffect(Engine::Ref<Engine::Object>& effect, const std::string& name,
                           const Engine::Ref<Engine::Object>& parent, bool on);
};

} // namespace Client::UI::MainScene
