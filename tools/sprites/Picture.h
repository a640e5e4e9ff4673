#pragma once

#include <filesystem>
#include <memory>

#include <cairo.h>

namespace Sprites {

// Pixels, and the pen that paints on them.
class Picture {
public:
    Picture(int width, int height); // transparent
    // These throw Fault.
    explicit Picture(const std::filesystem::path& png);
    void Write(const std::filesystem::path& png) const;
    void Pack(const std::filesystem::path& file) const; // as the game reads it

    int Width() const { return cairo_image_surface_get_width(Surface()); }
    int Height() const { return cairo_image_surface_get_height(Surface()); }
    cairo_surface_t* Surface() const { return cairo_get_target(Pen()); }
    cairo_t* Pen() const { return pen.get(); }

    bool IsEmpty() const;
    // Puts a dark line of so many pixels around all that is painted.
    void Outline(double width);
    // Puts its shadow under it, so many pixels lower.
    void Shadow(double drop);

private:
    explicit Picture(cairo_surface_t* surface);
    // Paints in ink under the picture, in its own shape, once for each of the steps on a circle.
    void Underlay(int steps, double distance, double alpha);

    std::unique_ptr<cairo_t, decltype(&cairo_destroy)> pen;
};

} // namespace Sprites
