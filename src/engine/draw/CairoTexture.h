/*
 * Lets Cairo draw straight into a texture's pixels, and frees Cairo's objects through owning
 * pointers.
 */
#pragma once

#include <memory>

#include <cairo.h>

#include "engine/draw/Texture.h"

namespace Engine {

// Called by unique_ptr only for pointers that aren't null.
struct CairoDeleter {
    void operator()(cairo_t* cairo) const { cairo_destroy(cairo); }
    void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
    void operator()(cairo_pattern_t* pattern) const { cairo_pattern_destroy(pattern); }
};
using CairoContext = std::unique_ptr<cairo_t, CairoDeleter>;
using CairoSurface = std::unique_ptr<cairo_surface_t, CairoDeleter>;
using CairoPattern = std::unique_ptr<cairo_pattern_t, CairoDeleter>;

// The texture's own pixels as Cairo sees them; the texture outlives the surface.
inline CairoSurface SurfaceOf(const Texture& texture) {
    // Cairo wants writable memory, so drawing on the surface changes a texture passed as const.
    // The stride of four bytes a pixel needs rows without gaps.
    auto* const pixels = reinterpret_cast<unsigned char*>(const_cast<std::uint32_t*>(texture.Pixels()));
    return CairoSurface(cairo_image_surface_create_for_data(pixels, CAIRO_FORMAT_ARGB32, texture.Width(),
                                                            texture.Height(), texture.Width() * 4));
}

} // namespace Engine
