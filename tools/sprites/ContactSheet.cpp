/*
 * Paints the sprites of an atlas one after the other into a grid of eight columns, each with its
 * name below it. A fault from painting a sprite ends the whole sheet.
 */
#include "ContactSheet.h"

#include <algorithm>

namespace Sprites {

Picture ContactSheet(const AtlasList& atlas, const Studio& studio) {
    constexpr int kColumns = 8, kCell = 176, kGap = 10, kLabel = 20;
    const int count = static_cast<int>(atlas.recipes.size());
    // Rounds the rows up: 9 sprites give (9 + 7) / 8 = 2 rows of 196 pixels.
    Picture sheet(kColumns * kCell, (count + kColumns - 1) / kColumns * (kCell + kLabel));
    cairo_t* const pen = sheet.Pen();
    cairo_set_source_rgb(pen, 0.15, 0.2, 0.18);
    cairo_paint(pen);
    cairo_set_font_size(pen, 14);
    for (int i = 0; i < count; ++i) {
        const Recipe& recipe = atlas.recipes[i];
        const Picture sprite = studio.Paint(recipe);
        const int left = i % kColumns * kCell, top = i / kColumns * (kCell + kLabel);
        // Otherwise the shift and scale of the sprite before would add up.
        cairo_identity_matrix(pen);
        cairo_translate(pen, left + kGap, top + kGap);
        cairo_move_to(pen, 0, kCell);
        cairo_set_source_rgb(pen, 0.6, 0.67, 0.63);
        cairo_show_text(pen, recipe.name.c_str());
        // Shrinks to 156 pixels but never enlarges. It comes after the name, which would shrink
        // too.
        const double scale = std::min(1.0, (kCell - 2.0 * kGap) / std::max(sprite.Width(), sprite.Height()));
        cairo_scale(pen, scale, scale);
        cairo_set_source_surface(pen, sprite.Surface(), 0, 0);
        cairo_paint(pen);
    }
    return sheet;
}

} // namespace Sprites
