#pragma once

#include <cstdint>

#include "engine/draw/Texture.h"

// Scales a picture down that was drawn so many times larger, for smooth edges.
inline Engine::Texture Smaller(const Engine::Texture& fine, int times) {
    Engine::Texture picture(fine.Width() / times, fine.Height() / times);
    for (int y = 0; y < picture.Height(); ++y)
        for (int x = 0; x < picture.Width(); ++x)
            for (int shift = 0; shift < 32; shift += 8) {
                std::uint32_t sum = 0;
                for (int i = 0; i < times * times; ++i)
                    sum += fine.Row(y * times + i / times)[x * times + i % times] >> shift & 255;
                picture.Row(y)[x] |= sum / (times * times) << shift;
            }
    return picture;
}
