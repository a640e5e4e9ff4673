/*
 * Wraps a cairo image surface and its pen, and adds outlines and shadows under what is painted.
 * The pen owns the surface, so one pointer keeps both alive. Outline and Shadow share Underlay,
 * which collects moved copies of the shape in a second picture and then slides that beneath the
 * first.
 */
#include "Picture.h"
#include "Source.h"

#include <cmath>
#include <cstring>
#include <fstream>
#include <numbers>

#include "engine/draw/PackedPixels.h"

namespace Sprites {

Picture::Picture(cairo_surface_t* surface) : pen(cairo_create(surface), cairo_destroy) {
    cairo_surface_destroy(surface); // the pen holds it
}

Picture::Picture(int width, int height)
    : Picture(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height)) {}

Picture::Picture(const std::filesystem::path& png)
    : Picture(cairo_image_surface_create_from_png(png.c_str())) {
    // Cairo returns no null on failure; an error of the surface passes to its pen and is seen
    // here.
    if (cairo_status(Pen()) != CAIRO_STATUS_SUCCESS) throw Fault("there is no picture " + png.string());
}

void Picture::Write(const std::filesystem::path& png) const {
    if (cairo_surface_write_to_png(Surface(), png.c_str()) != CAIRO_STATUS_SUCCESS)
        throw Fault(png.string() + " can't be written");
}

void Picture::Pack(const std::filesystem::path& file) const {
    // Cairo may still hold back drawing, which must reach the memory before it is read. Rows have
    // four bytes a pixel and no padding, so they are read as one run.
    cairo_surface_flush(Surface());
    const auto* const pixels =
        reinterpret_cast<const std::uint32_t*>(cairo_image_surface_get_data(Surface()));
    if (!(std::ofstream(file, std::ios::binary)
          << Engine::PackedPixels::Pack(Width(), Height(), pixels) << std::flush))
        throw Fault(file.string() + " can't be written");
}

bool Picture::IsEmpty() const {
    cairo_surface_flush(Surface());
    const unsigned char* const bytes = cairo_image_surface_get_data(Surface());
    const std::size_t count = static_cast<std::size_t>(cairo_image_surface_get_stride(Surface())) * Height();
    // Needs at least one pixel. Colours are premultiplied, so a fully transparent pixel is all
    // zeros.
    return bytes[0] == 0 && std::memcmp(bytes, bytes + 1, count - 1) == 0; // each is as the one before it
}

void Picture::Outline(double width) { Underlay(12, width, 1); }

// A single step has the angle 0, whose sine is 0 and cosine 1, so the copy moves straight down.
void Picture::Shadow(double drop) { Underlay(1, drop, 0.38); }

void Picture::Underlay(int steps, double distance, double alpha) {
    const Picture under(Width(), Height());
    cairo_set_source_rgba(under.Pen(), 0.047, 0.063, 0.059, alpha);
    for (int step = 0; step < steps; ++step) {
        // Of 12 steps, step 3 is at 90 degrees and moves the copy right by the distance.
        const double angle = 2 * std::numbers::pi * step / steps;
        // The shape is moved by whole pixels, which is several times as quick.
        cairo_mask_surface(under.Pen(), Surface(), std::round(distance * std::sin(angle)),
                           std::round(distance * std::cos(angle)));
    }
    cairo_save(Pen());
    // The pen may still carry the matrix of the last shape, which would move the copies as well.
    cairo_identity_matrix(Pen());
    cairo_set_operator(Pen(), CAIRO_OPERATOR_DEST_OVER);
    cairo_set_source_surface(Pen(), under.Surface(), 0, 0);
    cairo_paint(Pen());
    cairo_restore(Pen());
}

} // namespace Sprites
