#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "data/records/crews/CrewPrototype.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"

namespace Client::UI::Shop {

// How much of a material the player has, and how much the next level takes.
struct MaterialProgress {
    bool IsEnough() const { return held >= need; }
    float Share() const; // 0 to 1
    std::string Words() const;

    // For a tank's material. None when the tables lack the tank or the level. The top level's cost is only
    // given when "withTop" is set; otherwise the cost of the level before it stays.
    static std::optional<MaterialProgress> OfTank(std::int32_t materialId, bool withTop = false);
    // None when the tables lack the level.
    static std::optional<MaterialProgress> OfCrew(const CrewPrototype& crew, std::int32_t nextLevel);

    std::int32_t held = 0, need = 0;
};

// The widgets that show the progress.
struct MaterialBar {
    void Show(const std::optional<MaterialProgress>& progress) const; // none leaves the bar empty
    void ShowTop() const;
    // For a tank's or a crew member's material.
    void ShowItem(const ItemPrototype& material) const;

    Engine::Slider& slider;
    Engine::Image& filled;
    Engine::Text& words;
    const std::vector<Ptr<Engine::Sprite>>& sprites; // for too few materials, for enough
};

} // namespace Client::UI::Shop
