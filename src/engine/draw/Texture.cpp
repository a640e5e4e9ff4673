/*
 * Makes textures from PNG data, packed pixels or a description of noise, and writes them out as
 * PNG. Find tries a texture that is still in use first, then the PNG file, then the noise. The
 * constructor throws on a bad size, so Unpack and Decode check the sides beforehand and give none
 * instead. Each new or changed texture takes a fresh stamp.
 */
#include "engine/draw/Texture.h"

#include <atomic>
#include <cmath>
#include <cstring>
#include <map>
#include <stdexcept>

#include "engine/core/Files.h"
#include "engine/draw/CairoTexture.h"
#include "engine/draw/PackedPixels.h"
#include "engine/shapes/Described.h"
#include "engine/shapes/Noise.h"

namespace Engine {

namespace {

Ptr<Texture> PaintNoise(std::string_view text) {
    const NoisePicture picture(text);
    const auto texture = MakePtr<Texture>(picture.Size(), picture.Size());
    for (int y = 0; y < picture.Size(); ++y)
        for (int x = 0; x < picture.Size(); ++x) {
            const Color color = picture.At(x, y);
            const auto byte = [&](float part) {
                return static_cast<std::uint32_t>(std::lround(part * color.a * 255));
            };
            // Colours are multiplied by alpha before rounding: a pure red with an alpha of 0.5
            // becomes 0x80800000.
            texture->Row(y)[x] = byte(1) << 24 | byte(color.r) << 16 | byte(color.g) << 8 | byte(color.b);
        }
    return texture;
}

Ptr<Texture> Unpack(std::string_view bytes) {
    const PackedPixels packed(bytes);
    if (std::min(packed.Width(), packed.Height()) < 1 ||
        std::max(packed.Width(), packed.Height()) > Texture::kMostSide)
        return nullptr;
    auto texture = MakePtr<Texture>(packed.Width(), packed.Height());
    return packed.Unpack(texture->Pixels()) ? texture : nullptr;
}

} // namespace

Texture::Texture(int width, int height) : width(width), height(height) {
    if (width < 1 || height < 1 || width > kMostSide || height > kMostSide)
        throw std::invalid_argument("a picture can't be " + std::to_string(width) + " x " +
                                    std::to_string(height));
    pixels.resize(static_cast<std::size_t>(width) * height);
}

// The atomic counter keeps stamps apart even between threads. The first one is 1, so 0 is free to
// stand for no texture.
std::uint64_t Texture::NextStamp() {
    static std::atomic<std::uint64_t> last = 0;
    return ++last;
}

void Texture::Clear(std::uint32_t pixel) {
    std::ranges::fill(pixels, pixel);
    Changed();
}

Ptr<Texture> Texture::Load(const std::filesystem::path& file) {
    const auto bytes = Files::Read(file);
    if (!bytes) return nullptr;
    return file.extension() == ".pixels" ? Unpack(*bytes) : Decode(*bytes);
}

Ptr<Texture> Texture::Find(std::string_view path) {
    // Weak pointers don't keep a texture alive. The entry of one that is gone stays and is
    // overwritten by the next successful load.
    static std::map<std::string, std::weak_ptr<Texture>, std::less<>> known;
    if (const auto found = known.find(path); found != known.end())
        if (auto texture = found->second.lock()) return Ptr<Texture>(std::move(texture));
    Ptr<Texture> texture = Load(Files::Asset(std::string(path) + ".png"));
    if (!texture) texture = ReadDescribed(path, ".noise", PaintNoise);
    // A failure isn't remembered, so a missing picture is looked for again at the next call.
    if (texture) known[std::string(path)] = texture.Shared();
    return texture;
}

Ptr<Texture> Texture::Decode(std::string_view bytes) {
    // Hands cairo the next bytes and shortens the view by them. Data that is cut short runs out
    // here, and the error makes the whole picture fail.
    const auto read = [](void* rest, unsigned char* to, unsigned int length) {
        auto& from = *static_cast<std::string_view*>(rest);
        if (length > from.size()) return CAIRO_STATUS_READ_ERROR;
        std::memcpy(to, from.data(), length);
        from.remove_prefix(length);
        return CAIRO_STATUS_SUCCESS;
    };
    const CairoSurface surface(cairo_image_surface_create_from_png_stream(read, &bytes));
    // After a failed read cairo gives an error surface with sides of 0, not null, so the size can
    // be asked before the status.
    const int width = cairo_image_surface_get_width(surface.get()),
              height = cairo_image_surface_get_height(surface.get());
    Ptr<Texture> texture;
    if (cairo_surface_status(surface.get()) == CAIRO_STATUS_SUCCESS && std::min(width, height) > 0 &&
        std::max(width, height) <= kMostSide) {
        texture = MakePtr<Texture>(width, height);
        // Files without transparency come in a form without alpha; painting brings all into one.
        const CairoSurface target = SurfaceOf(*texture);
        const CairoContext cairo(cairo_create(target.get()));
        // The new texture is transparent, so painting over it leaves the picture's own colours
        // unmixed.
        cairo_set_source_surface(cairo.get(), surface.get(), 0, 0);
        cairo_paint(cairo.get());
    }
    return texture;
}

std::string Texture::ToPng() const {
    std::string bytes;
    const auto write = [](void* to, const unsigned char* from, unsigned int length) {
        static_cast<std::string*>(to)->append(reinterpret_cast<const char*>(from), length);
        return CAIRO_STATUS_SUCCESS;
    };
    // The temporary surface lives until the end of this statement, and so through all calls of
    // write.
    const cairo_status_t status = cairo_surface_write_to_png_stream(SurfaceOf(*this).get(), write, &bytes);
    if (status != CAIRO_STATUS_SUCCESS)
        throw std::runtime_error(std::string("a picture can't be written: ") +
                                 cairo_status_to_string(status));
    return bytes;
}

} // namespace Engine
