/*
 * Turns sound into the bytes of a WAV file and back. Head fills a FileHead from the wave's own
 * fields and Body shows the samples as raw bytes; a file is the one followed by the other. Decode
 * takes the rate and channels from the bytes, lets Head build the header that such a sound would
 * have, and accepts the bytes only if they start with exactly that.
 */
#include "engine/sound/Wave.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstring>

namespace Engine {

namespace {

static_assert(std::endian::native == std::endian::little, "numbers are copied as the file has them");

struct FileHead {
    char riff[4] = {'R', 'I', 'F', 'F'};
    std::uint32_t bytesToCome = 0;
    char kind[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
    std::uint32_t formatBytes = 16;
    std::uint16_t plainNumbers = 1, channels = 0;
    std::uint32_t rate = 0, bytesPerSecond = 0;
    std::uint16_t bytesPerMoment = 0, bits = 16;
    char data[4] = {'d', 'a', 't', 'a'};
    std::uint32_t bodyBytes = 0;
};
// The struct is copied to and from files in one piece, so padding between its fields would shift
// all that follows.
static_assert(sizeof(FileHead) == 44);

constexpr std::uint32_t kHighestRate = 192'000;

} // namespace

Wave Wave::Of(std::span<const float> values, int rate, int channels) {
    Wave wave{rate, channels, std::vector<std::int16_t>(values.size())};
    std::ranges::transform(values, wave.samples.begin(), [](float value) {
        // 1 becomes 32767 and -1 becomes -32767. Without the clamp, a louder value wouldn't fit in
        // 16 bits.
        return static_cast<std::int16_t>(std::lrint(std::clamp(value, -1.0f, 1.0f) * 32767));
    });
    return wave;
}

std::optional<Wave> Wave::Decode(std::string_view bytes) {
    FileHead head;
    if (bytes.size() < sizeof head) return std::nullopt;
    std::memcpy(&head, bytes.data(), sizeof head);
    // Comes before the remainder below, which would divide by zero without channels.
    if (head.channels < 1 || head.channels > 2 || head.rate < 1 || head.rate > kHighestRate)
        return std::nullopt;

    Wave wave{static_cast<int>(head.rate), head.channels, {}};
    const std::string_view body = bytes.substr(sizeof head);
    const std::size_t count = body.size() / sizeof(std::int16_t);
    if (body.size() % (sizeof(std::int16_t) * head.channels) != 0 || !bytes.starts_with(wave.Head(count)))
        return std::nullopt;
    wave.samples.resize(count);
    body.copy(reinterpret_cast<char*>(wave.samples.data()), body.size());
    return wave;
}

std::string Wave::Head(std::size_t allSamples) const {
    FileHead head;
    head.channels = static_cast<std::uint16_t>(channels);
    head.rate = static_cast<std::uint32_t>(rate);
    head.bytesPerMoment = static_cast<std::uint16_t>(channels * sizeof(std::int16_t));
    head.bytesPerSecond = head.rate * head.bytesPerMoment;
    head.bodyBytes = static_cast<std::uint32_t>(allSamples * sizeof(std::int16_t));
    // Counts what follows this field: 200 bytes of samples give 200 + 44 - 8 = 236.
    head.bytesToCome = head.bodyBytes + sizeof head - offsetof(FileHead, kind);
    return {reinterpret_cast<const char*>(&head), sizeof head};
}

// The view points into samples, so it holds only until they change or the wave goes.
std::string_view Wave::Body() const {
    return {reinterpret_cast<const char*>(samples.data()), samples.size() * sizeof(std::int16_t)};
}

} // namespace Engine
