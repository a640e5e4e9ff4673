#include "ui/framework/widgets/GradientProcessColor.h"

#include <cmath>

#include "engine/ui/Graphic.h"

using Engine::Color;

namespace {

// Mixes in steps of 1/255, as pictures keep their colours.
Color Blend(const Color& from, const Color& to, float share) {
    const auto mix = [&](float a, float b) {
        return std::floor((a + (b - a) * std::clamp(share, 0.0f, 1.0f)) * 255 + 0.001f) / 255;
    };
    return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
}

} // namespace

Color GradientProcessColor::ColorAt(float height, float lowest, float highest) const {
    if (center <= 0) return bottomColor;
    if (center >= 1) return topColor;
    const float at = highest > lowest ? (height - lowest) / (highest - lowest) : 0;
    const Color middle = Blend(bottomColor, topColor, 0.5f);
    return at < center ? Blend(bottomColor, middle, at / center)
                       : Blend(middle, topColor, (at - center) / (1 - center));
}

void GradientProcessColor::OnEnable() {
    Get<Engine::Graphic>()->SetColorsByHeight(
        Engine::Gradient{{0, ColorAt(0, 0, 1)}, {center, ColorAt(center, 0, 1)}, {1, ColorAt(1, 0, 1)}});
}

void GradientProcessColor::OnDisable() {
    if (const auto graphic = Get<Engine::Graphic>()) graphic->SetColorsByHeight({});
}
