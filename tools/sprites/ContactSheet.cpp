#include "ContactSheet.h"

#include <algorithm>

namespace Sprites {

Picture ContactSheet(const AtlasList& atlas, const Studio& studio) {
    constexpr int columns = 8, cell = 176, gap = 10, label = 20;
    const int count = static_cast<int>(atlas.recipes.size());
    Picture sheet(columns * cell, (count + columns - 1) / columns * (cell + label));
    cairo_t* const pen = sheet.Pen();
    cairo_set_source_rgb(pen, 0.15, 0.2, 0.18);
    cairo_paint(pen);
    cairo_set_font_size(pen, 14);
    for (int i = 0; i < count; ++i) {
        const Recipe& recipe = atlas.recipes[i];
        const Picture sprite = studio.Paint(recipe);
        const int left = i % columns * cell, top = i / columns * (cell + label);
        cairo_identity_matrix(pen);
        cairo_translate(pen, left + gap, top + gap);
        cairo_move_to(pen, 0, cell);
        cairo_set_source_rgb(pen, 0.6, 0.67, 0.63);
        cairo_show_text(pen, recipe.name.c_str());
        const double scale = std::min(1.0, (cell - 2.0 * gap) / std::max(sprite.Width(), sprite.Height()));
        cairo_scale(pen, scale, scale);
        cairo_set_source_surface(pen, sprite.Surface(), 0, 0);
        cairo_paint(pen);
    }
    return sheet;
}

} // namespace Sprites
