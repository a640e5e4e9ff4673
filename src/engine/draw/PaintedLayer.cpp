/*
 * Repaints only the tiles of a picture whose strokes differ from the last time. Update runs the
 * painting with a painter that only tells of its strokes, gathers a fingerprint for each tile, and
 * runs it again inside the changed parts. The painting must therefore do the same both times.
 */
#include "engine/draw/PaintedLayer.h"

#include <algorithm>

#include "engine/draw/Painter.h"

namespace Engine {

bool PaintedLayer::Update(int width, int height, const std::function<void(Painter&)>& paint) {
    const bool resized = !picture || picture->Width() != width || picture->Height() != height;
    if (resized) {
        picture = MakePtr<Texture>(width, height);
        // Rounded up: a width of 100 makes 4 columns, the last only 4 pixels wide.
        columns = (width + kSide - 1) / kSide;
        rows = (height + kSide - 1) / kSide;
    }
    std::vector<Tile> wanted = Listen(paint);
    // After a change of size the old tiles no longer match the new ones by index, so resized is
    // asked first.
    repainted = Parts([&](int tile) { return resized || wanted[tile].look != tiles[tile].look; });
    tiles = std::move(wanted);
    if (repainted.empty()) return false;

    // The ground is cleared first, as strokes are laid over what is there.
    for (const PixelRect& part : repainted)
        for (int y = part.y; y < part.y + part.height; ++y)
            std::fill_n(picture->Row(y) + part.x, part.width, 0);
    Painter painter(*picture);
    painter.OnlyInside(repainted);
    paint(painter);
    picture->Changed();
    return true;
}

std::vector<PaintedLayer::Tile> PaintedLayer::Listen(const std::function<void(Painter&)>& paint) const {
    std::vector<Tile> heard(static_cast<std::size_t>(columns) * rows);
    Painter painter(*picture);
    painter.OnlyTell([&](const Stroke& stroke) {
        const PixelRect& area = stroke.area;
        const int right = area.x + area.width, bottom = area.y + area.height;
        // Starts at the tile that holds the corner: 70 becomes 64. The painter has already cut the
        // area to the picture, so the index stays in range.
        for (int y = area.y / kSide * kSide; y < bottom; y += kSide)
            for (int x = area.x / kSide * kSide; x < right; x += kSide) {
                Tile& tile = heard[y / kSide * columns + x / kSide];
                const bool whole = area.x <= x && right >= std::min(x + kSide, picture->Width()) &&
                                   area.y <= y && bottom >= std::min(y + kSide, picture->Height());
                // A stroke that covers the tile wipes out what was heard before: changes beneath
                // it can't be seen.
                if (stroke.hides && whole) tile = {.hides = true};
                tile.look.Add(stroke.look);
            }
    });
    paint(painter);
    return heard;
}

std::vector<PixelRect> PaintedLayer::Parts(const std::function<bool(int)>& chosen) const {
    std::vector<PixelRect> parts;
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column) {
            const int first = column;
            while (column < columns && chosen(row * columns + column))
                ++column;
            if (column == first) continue;
            const int x = first * kSide, y = row * kSide;
            const PixelRect run{x, y, std::min(column * kSide, picture->Width()) - x,
                                std::min(kSide, picture->Height() - y)};
            // A run of the same place and width lengthens the part that ends right above it.
            // Columns 1 and 2 chosen in rows 0 and 1 give one part at 32, 0 of 64 by 64.
            const auto above = std::ranges::find_if(parts, [&](const PixelRect& part) {
                return part.x == run.x && part.width == run.width && part.y + part.height == run.y;
            });
            if (above == parts.end())
                parts.push_back(run);
            else
                above->height += run.height;
        }
    return parts;
}

std::vector<PixelRect> PaintedLayer::Filled() const {
    // A tile that no stroke has touched still has the empty fingerprint.
    return Parts([&](int tile) { return tiles[tile].look != Fingerprint(); });
}

bool PaintedLayer::HidesAll() const { return std::ranges::all_of(tiles, &Tile::hides); }

} // namespace Engine
