#include "engine/draw/Texture.h"

#include <atomic>
#include <cstring>
#include <map>
#include <stdexcept>

#include <cairo.h>

#include "engine/core/Files.h"
#include "engine/draw/MipTexture.h"

namespace Engine {

Texture::Texture(int width, int height) : width(width), height(height) {
    if (width < 1 || height < 1 || width > kMostSide || height > kMostSide)
        throw std::invalid_argument("a picture can't be " + std::to_string(width) + " x " +
                                    std::to_string(height));
    pixels.resize(static_cast<std::size_t>(width) * height);
}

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
    return bytes ? Decode(*bytes) : nullptr;
}

Ptr<Texture> Texture::Find(std::string_view path) {
    static std::map<std::string, std::weak_ptr<Texture>, std::less<>> known;
    if (const auto found = known.find(path); found != known.end())
        if (auto texture = found->second.lock()) return Ptr<Texture>(std::move(texture));
    const Ptr<Texture> texture = Load(Folders::Current().assets / (std::string(path) + ".png"));
    if (texture) known[std::string(path)] = texture.Shared();
    return texture;
}

const MipTexture& Texture::Mips() const {
    if (!mips || mipsStamp != stamp) {
        mips = std::make_shared<const MipTexture>(*this);
        mipsStamp = stamp;
    }
    return *mips;
}

Ptr<Texture> Texture::Decode(std::string_view bytes) {
    const auto read = [](void* rest, unsigned char* to, unsigned int length) {
        auto& from = *static_cast<std::string_view*>(rest);
        if (length > from.size()) return CAIRO_STATUS_READ_ERROR;
        std::memcpy(to, from.data(), length);
        from.remove_prefix(length);
        return CAIRO_STATUS_SUCCESS;
    };
    cairo_surface_t* const surface = cairo_image_surface_create_from_png_stream(read, &bytes);
    const int width = cairo_image_surface_get_width(surface),
              height = cairo_image_surface_get_height(surface);
    Ptr<Texture> texture;
    if (cairo_surface_status(surface) == CAIRO_STATUS_SUCCESS && std::min(width, height) > 0 &&
        std::max(width, height) <= kMostSide) {
        texture = MakePtr<Texture>(width, height);
        // Files without transparency come in a form without alpha; painting brings all into one.
        cairo_surface_t* const target =
            cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(texture->Pixels()),
                                                CAIRO_FORMAT_ARGB32, width, height, width * 4);
        cairo_t* const cairo = cairo_create(target);
        cairo_set_source_surface(cairo, surface, 0, 0);
        cairo_paint(cairo);
        cairo_destroy(cairo);
        cairo_surface_destroy(target);
    }
    cairo_surface_destroy(surface);
    return texture;
}

std::string Texture::ToPng() const {
    cairo_surface_t* const surface = cairo_image_surface_create_for_data(
        reinterpret_cast<unsigned char*>(const_cast<std::uint32_t*>(pixels.data())), CAIRO_FORMAT_ARGB32,
        width, height, width * 4);
    std::string bytes;
    const auto write = [](void* to, const unsigned char* from, unsigned int length) {
        static_cast<std::string*>(to)->append(reinterpret_cast<const char*>(from), length);
        return CAIRO_STATUS_SUCCESS;
    };
    const cairo_status_t status = cairo_surface_write_to_png_stream(surface, write, &bytes);
    cairo_surface_destroy(surface);
    if (status != CAIRO_STATUS_SUCCESS)
        throw std::runtime_error(std::string("a picture can't be written: ") +
                                 cairo_status_to_string(status));
    return bytes;
}

} // namespace Engine
