/*
 * Changes the pixels of a texture in place: grey, blurred, in heat colours or disturbed like a bad
 * broadcast. Apply chooses the effect from a material and takes its settings from there. The work
 * is split into bands for the shared workers, mostly through ForRows, which also reports the
 * change to the texture. Effects that need other pixels than the one they write read them from a
 * separate buffer.
 */
#include "engine/draw/PictureEffects.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>

#include "engine/draw/Pixels.h"
#include "engine/draw/Workers.h"

namespace Engine::PictureEffects {

namespace {

// Leaves the alpha bits at 0; whoever uses the result has to add them.
std::uint32_t Pixel(const Color& a, const Color& b, float share) {
    const auto part = [&](float from, float to) {
        return static_cast<std::uint32_t>(
            std::lround(std::clamp(from + (to - from) * share, 0.0f, 1.0f) * 255));
    };
    return part(a.r, b.r) << 16 | part(a.g, b.g) << 8 | part(a.b, b.b);
}

void ForRows(Texture& picture, const std::function<void(std::uint32_t*, int)>& change) {
    constexpr int kRows = 32;
    // Rounded up so that the rest gets a band too: 70 rows make three, the last with 6. Bands may
    // run at the same time, so a callback must write nothing that another row reads or writes.
    Workers::Shared().ForEach((picture.Height() + kRows - 1) / kRows, [&](int band) {
        for (int y = band * kRows; y < std::min((band + 1) * kRows, picture.Height()); ++y)
            change(picture.Row(y), y);
    });
    picture.Changed();
}

// The four parts of a pixel, which the processor adds at once.
using Parts = std::uint32_t __attribute__((vector_size(16)));
using Bytes = std::uint8_t __attribute__((vector_size(4)));

// Each byte gets 32 bits, since the sum over a window is far larger than a byte.
Parts Spread(std::uint32_t pixel) { return __builtin_convertvector(std::bit_cast<Bytes>(pixel), Parts); }

std::uint32_t Joined(const Parts& parts) {
    return std::bit_cast<std::uint32_t>(__builtin_convertvector(parts, Bytes));
}

// Means over a window that slides along the row; the row goes on beyond its ends as it ends.
void BlurLine(const std::uint32_t* from, std::uint32_t* to, int count, int step, int reach) {
    const auto at = [&](int i) {
        return from[static_cast<std::ptrdiff_t>(std::clamp(i, 0, count - 1)) * step];
    };
    Parts sums{};
    for (int i = -reach; i <= reach; ++i)
        sums += Spread(at(i));
    // Multiplying and shifting stands in for a division, which these vectors would do slowly. For
    // a reach of 8 the width is 17 and the share 3855; seventeen times 255 is 4335, and with the
    // half added for rounding that comes out as 255 again.
    const std::uint32_t width = 2 * reach + 1, share = (1u << 16) / width;
    for (int i = 0; i < count; ++i) {
        to[static_cast<std::ptrdiff_t>(i) * step] = Joined((sums * share + 32768) >> 16);
        // One pixel enters and one leaves, so the cost doesn't grow with the reach. A negative
        // difference wraps around, and the unsigned addition sets it right.
        sums += Spread(at(i + reach + 1)) - Spread(at(i - reach));
    }
}

// The result from 0 to 1 depends on the number alone. With no state to share, rows can be worked
// on in any order and still come out the same.
float Chance(std::uint32_t number) {
    number = (number ^ 61) ^ number >> 16;
    number *= 9;
    number = (number ^ number >> 4) * 0x27d4eb2d;
    return static_cast<float>((number ^ number >> 15) & 0xFFFF) / 65535.0f;
}

} // namespace

void Grey(Texture& picture) {
    ForRows(picture, [&](std::uint32_t* row, int) {
        // The multiplication copies the brightness into red, green and blue at once.
        for (int x = 0; x < picture.Width(); ++x)
            row[x] = (row[x] & 0xFF000000) | Brightness(row[x]) * 0x010101;
    });
}

void Blur(Texture& picture, int reach) {
    // The upper bound also keeps the sums times their share within 32 bits.
    reach = std::clamp(reach, 0, 100);
    if (reach == 0) return;
    const int width = picture.Width(), height = picture.Height();
    std::vector<std::uint32_t> between(static_cast<std::size_t>(width) * height);
    // Twice: the second round makes the square window a soft one.
    for (int round = 0; round < 2; ++round) {
        // Rows go from the picture into the buffer, then columns go from the buffer back into the
        // picture. Neither step reads what it writes, which the sliding window relies on, as it
        // needs the old value of pixels it has passed.
        ForRows(picture, [&](std::uint32_t* row, int y) {
            BlurLine(row, between.data() + static_cast<std::size_t>(y) * width, width, 1, reach);
        });
        constexpr int kColumns = 32; // for one worker: neighbours share the memory that is read
        Workers::Shared().ForEach((width + kColumns - 1) / kColumns, [&](int band) {
            for (int x = band * kColumns; x < std::min((band + 1) * kColumns, width); ++x)
                BlurLine(between.data() + x, picture.Pixels() + x, height, width, reach);
        });
    }
    // The columns were written last and without ForRows, so the change has to be reported here.
    picture.Changed();
}

void ThermalVision(Texture& picture, const Color& darkest, const Color& middle, const Color& brightest) {
    std::array<std::uint32_t, 256> table;
    for (int i = 0; i < 256; ++i) {
        // Brightness 127 gives 0.996 and is still mixed from the first two colours; 128 gives
        // 1.004 and starts from the middle one.
        const float share = static_cast<float>(i) / 127.5f;
        table[i] = share < 1 ? Pixel(darkest, middle, share) : Pixel(middle, brightest, share - 1);
    }
    ForRows(picture, [&](std::uint32_t* row, int) {
        for (int x = 0; x < picture.Width(); ++x)
            row[x] = 0xFF000000 | table[Brightness(row[x])];
    });
}

void Glitch(Texture& picture, const Vector2& jitter, const Vector2& jump, float shake, const Vector2& drift) {
    // Lines are fetched from other heights and shifted sideways, so the source must stay unchanged
    // while rows are written.
    const std::vector<std::uint32_t> before(
        picture.Pixels(), picture.Pixels() + static_cast<std::size_t>(picture.Width()) * picture.Height());
    const int width = picture.Width(), height = picture.Height();
    const auto wide = static_cast<float>(width), high = static_cast<float>(height);
    const auto round =
        static_cast<std::uint32_t>(static_cast<std::int64_t>(drift.y)); // differs in every frame
    const auto wrapped = [](float share) { return share - std::floor(share); };
    const float sideways = (Chance(round) - 0.5f) * shake;
    ForRows(picture, [&](std::uint32_t* row, int y) {
        const float v = static_cast<float>(y) / high;
        const float chance = Chance(round * 8191 + y) * 2 - 1;
        // Only lines whose number reaches jitter.y move. With a jitter of 0.1 and 0.8, a chance of
        // 0.9 shifts the line by 9 percent of the width, and one of 0.5 leaves it.
        const float line = std::abs(chance) >= jitter.y ? chance * jitter.x : 0;
        // The remainder guards against a share that rounding has brought up to 1, which would
        // point below the last row.
        const int source = static_cast<int>(wrapped(v + wrapped(jump.y) * jump.x) * high) % height;
        const std::uint32_t* const from = before.data() + static_cast<std::size_t>(source) * width;
        const float apart = std::sin(v + drift.y) * drift.x;
        const auto shifted = [&](float share) { return static_cast<int>(wrapped(share) * wide) % width; };
        const int plain = shifted(line + sideways), colored = shifted(line + sideways + apart);
        for (int x = 0; x < width; ++x) {
            const std::uint32_t one = from[(x + plain) % width], other = from[(x + colored) % width];
            // Alpha, red and blue come from one place and green from another, which makes the
            // coloured fringes.
            row[x] = (one & 0xFFFF00FF) | (other & 0x0000FF00);
        }
    });
}

// Named shaders are tested first; a glitch is known only by its property. False means that no
// effect fits and the picture is untouched.
bool Apply(Texture& picture, const Material& material) {
    if (material.shader == "UI/ImageGrayShader") {
        Grey(picture);
    } else if (material.shader == "Blur") {
        Blur(picture, static_cast<int>(material.GetFloat("_Reach", 8)));
    } else if (material.shader == "Hidden/ThermalVision") {
        ThermalVision(picture, material.GetColor("_MinColor", {0, 0, 1, 1}),
                      material.GetColor("_MidColor", {1, 1, 0, 1}),
                      material.GetColor("_MaxColor", {1, 0, 0, 1}));
    } else if (material.Has("_ScanLineJitter")) {
        Glitch(picture, Vector2(material.GetVector("_ScanLineJitter")),
               Vector2(material.GetVector("_VerticalJump")), material.GetFloat("_HorizontalShake"),
               Vector2(material.GetVector("_ColorDrift")));
    } else {
        return false;
    }
    return true;
}

} // namespace Engine::PictureEffects
