#pragma once

#include <cstdint>

#include "engine/core/Math.h"

// Arithmetic on colours and on the pixels of a Texture.
namespace Engine {

inline Color Times(const Color& a, const Color& b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }

// The colour multiplied by its alpha, as pictures hold it. A glow makes it cover that much less.
inline Vector4 Premultiplied(const Color& c, float glow = 0) {
    const float alpha = glm::clamp(c.a, 0.0f, 1.0f);
    return {c.r * alpha, c.g * alpha, c.b * alpha, alpha * (1 - glow)};
}

// 0 to 255.
inline std::uint32_t Brightness(std::uint32_t pixel) {
    return ((pixel >> 16 & 255) * 77 + (pixel >> 8 & 255) * 151 + (pixel & 255) * 28) >> 8;
}

} // namespace Engine
