/*
 * Smooths edges in a finished picture, working on bands of rows in parallel. Smooth first reads
 * the brightness of the whole picture, then lets FindEdges collect the changed pixels of each
 * band, with Share deciding how much of a neighbour goes into each. Only after that are the
 * changes written, so each mix is made from untouched pixels. The buffers are members and are
 * reused from call to call, so one smoother can't run two calls of Smooth at once.
 */
#include "engine/draw/EdgeSmoother.h"

#include <algorithm>
#include <cstdlib>

#include "engine/draw/Pixels.h"
#include "engine/draw/Workers.h"

namespace Engine {

namespace {

constexpr int kBand = 32;     // rows that one worker takes at once
constexpr int kContrast = 14; // smaller steps aren't seen as edges
constexpr int kReach = 12;    // pixels along an edge

} // namespace

void EdgeSmoother::Smooth(Texture& picture, const Rasterizer::Area& area) {
    width = picture.Width();
    height = picture.Height();
    // Leaves out the outermost pixels of the picture, because Share reads all eight neighbours
    // without checking.
    const Rasterizer::Area inside{std::max(area.left, 1), std::max(area.top, 1),
                                  std::min(area.right, width - 1), std::min(area.bottom, height - 1)};
    if (inside.left >= inside.right || inside.top >= inside.bottom) return;
    brightness.resize(static_cast<std::size_t>(width) * height);
    // Rounded up: 100 rows make 4 bands, the last with 4 rows.
    const int bands = (height + kBand - 1) / kBand;
    found.resize(bands);
    // Must be complete before the search starts, which also reads rows of the bands above and
    // below.
    Workers::Shared().ForEach(bands, [&](int band) {
        ReadBrightness(picture, band * kBand, std::min((band + 1) * kBand, height));
    });
    Workers::Shared().ForEach(bands, [&](int band) {
        // Clears what the last call left, even in bands outside the area, whose row range is then
        // empty.
        found[band].clear();
        FindEdges(picture, inside, std::max(band * kBand, inside.top),
                  std::min((band + 1) * kBand, inside.bottom), found[band]);
    });
    for (const std::vector<Change>& changes : found)
        for (const Change& change : changes)
            *change.pixel = change.value;
}

void EdgeSmoother::ReadBrightness(const Texture& picture, int from, int to) {
    const std::uint32_t* __restrict const pixels = picture.Row(from);
    std::uint8_t* __restrict const bright = brightness.data() + static_cast<std::size_t>(from) * width;
    const int count = (to - from) * width;
    for (int i = 0; i < count; ++i)
        bright[i] = static_cast<std::uint8_t>(Brightness(pixels[i]));
}

void EdgeSmoother::FindEdges(Texture& picture, const Rasterizer::Area& area, int from, int to,
                             std::vector<Change>& changes) const {
    // Local to the call, so bands that run at once don't share it.
    std::vector<std::uint8_t> steps(width);
    for (int y = from; y < to; ++y) {
        const std::size_t row = static_cast<std::size_t>(y) * width;
        const std::uint8_t* __restrict const here = brightness.data() + row;
        const std::uint8_t* __restrict const above = here - width;
        const std::uint8_t* __restrict const below = here + width;
        std::uint8_t* __restrict const step = steps.data();
        for (int x = area.left; x < area.right; ++x) {
            const std::uint8_t high =
                std::max(std::max(std::max(above[x], below[x]), std::max(here[x - 1], here[x + 1])), here[x]);
            const std::uint8_t low =
                std::min(std::min(std::min(above[x], below[x]), std::min(here[x - 1], here[x + 1])), here[x]);
            // The contrast of the pixel with its four direct neighbours. Between 100 and 113 it is
            // 13 and the pixel is skipped, with 114 it is looked at.
            step[x] = static_cast<std::uint8_t>(high - low);
        }
        std::uint32_t* const pixels = picture.Row(y);
        for (int x = area.left; x < area.right; ++x) {
            if (step[x] < kContrast) continue;
            std::ptrdiff_t neighbour = 0;
            const int share = Share(row + x, x, y, neighbour);
            if (share > 0)
                changes.push_back(
                    {pixels + x, Mix(pixels[x], pixels[x + neighbour], static_cast<unsigned>(share))});
        }
    }
}

int EdgeSmoother::Share(std::size_t place, int x, int y, std::ptrdiff_t& neighbour) const {
    const std::uint8_t* const at = brightness.data() + place;
    const int middle = *at, up = at[-width], down = at[width], left = at[-1], right = at[1];
    const int upLeft = at[-width - 1], upRight = at[-width + 1], downLeft = at[width - 1],
              downRight = at[width + 1];
    // How sharply brightness bends from row to row, the middle column counting double. If this is
    // at least the bend from column to column, the edge is taken to run along the row.
    const int flat = 2 * std::abs(up + down - 2 * middle) + std::abs(upLeft + downLeft - 2 * left) +
                     std::abs(upRight + downRight - 2 * right);
    const int upright = 2 * std::abs(left + right - 2 * middle) + std::abs(upLeft + upRight - 2 * up) +
                        std::abs(downLeft + downRight - 2 * down);
    const bool isFlat = flat >= upright;
    const int before = isFlat ? up : left, after = isFlat ? down : right;
    const int step = std::max(std::abs(before - middle), std::abs(after - middle));
    const std::ptrdiff_t across = isFlat ? width : 1, along = isFlat ? 1 : width;
    // An offset within the picture's memory to the side with the larger difference; a tie goes up
    // or left.
    neighbour = std::abs(before - middle) >= std::abs(after - middle) ? -across : across;

    // Twice the brightness on the edge itself; the edge ends where it changes by a quarter of the step.
    const int edge = middle + at[neighbour];
    // Walks along the edge until the pair of pixels across it changes. With 100 here and 200
    // beside it, step is 100 and edge 300, so the walk ends where the pair's sum is at most 250 or
    // at least 350. It also ends after kReach pixels or at the picture's border, which room keeps
    // it from passing.
    const auto reach = [&](int way, int room, int& change) {
        int distance = 1;
        for (;; ++distance) {
            const std::uint8_t* const next = at + way * along * distance;
            change = *next + next[neighbour] - edge;
            if (2 * std::abs(change) >= step || distance >= std::min(kReach, room)) return distance;
        }
    };
    const int position = isFlat ? x : y, last = (isFlat ? width : height) - 1;
    int changeBack = 0, changeOn = 0;
    const int back = reach(-1, std::max(position, 1), changeBack);
    const int on = reach(1, std::max(last - position, 1), changeOn);
    // The nearer end decides, as the stair lies there.
    const int change = back < on ? changeBack : changeOn;
    // Only the pixels on one side of each stair give way.
    const bool givesWay = (change < 0) != (2 * middle - edge < 0);
    // The closer the end, the more is mixed: with 2 pixels back and 6 on, 128 - 256 * 2 / 8 = 64,
    // a quarter of the neighbour. In the middle between both ends it is 0.
    const int stair = givesWay ? 128 - 256 * std::min(back, on) / (back + on) : 0;

    // Single pixels and thin lines: by how much they differ from all around them.
    const int around = (2 * (up + down + left + right) + upLeft + upRight + downLeft + downRight) / 12;
    // The range is at least 1 in the division below, so an even patch can't divide by zero.
    const int high = std::max({up, down, left, right, middle}),
              low = std::min({up, down, left, right, middle});
    const int alone = std::min(256 * std::abs(around - middle) / std::max(high - low, 1), 256);
    // Squaring holds back small differences. A lone pixel of 200 amid 100 has alone 256 and gets
    // 128, half of the neighbour; half that difference gets only 32. Neither share exceeds 128, so
    // a pixel keeps at least half of its own colour.
    return std::max(stair, alone * alone / 256 / 2);
}

} // namespace Engine
