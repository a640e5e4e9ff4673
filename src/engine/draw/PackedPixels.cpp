/*
 * Packs a picture as its width and height, four bytes each, followed by the pixels compressed with
 * zstd, and reads it back.
 */
#include "engine/draw/PackedPixels.h"

#include <cstring>
#include <stdexcept>

#include <zstd.h>

namespace Engine {

std::string PackedPixels::Pack(int width, int height, const std::uint32_t* pixels) {
    constexpr int kLevel = 9; // of compression: high ones are slow for the build, but not for the game
    const std::int32_t size[] = {width, height};
    const std::size_t count = sizeof(std::uint32_t) * static_cast<std::size_t>(width) * height;
    // Room for the worst case, cut to the true length below.
    std::string bytes(sizeof size + ZSTD_compressBound(count), 0);
    std::memcpy(bytes.data(), size, sizeof size);
    const std::size_t packed =
        ZSTD_compress(&bytes[sizeof size], bytes.size() - sizeof size, pixels, count, kLevel);
    if (ZSTD_isError(packed)) throw std::runtime_error(ZSTD_getErrorName(packed));
    bytes.resize(sizeof size + packed);
    return bytes;
}

PackedPixels::PackedPixels(std::string_view bytes) {
    // Too few bytes leave a size of 0 by 0.
    if (bytes.size() < sizeof width + sizeof height) return;
    std::memcpy(&width, bytes.data(), sizeof width);
    std::memcpy(&height, bytes.data() + sizeof width, sizeof height);
    // Only a view: the bytes have to outlive this object.
    rest = bytes.substr(sizeof width + sizeof height);
}

bool PackedPixels::Unpack(std::uint32_t* pixels) const {
    // The caller provides room for width times height pixels. Fewer pixels than that count as a
    // failure too.
    const std::size_t count = sizeof(std::uint32_t) * static_cast<std::size_t>(width) * height;
    return ZSTD_decompress(pixels, count, rest.data(), rest.size()) == count; // an error is a huge number
}

} // namespace Engine
