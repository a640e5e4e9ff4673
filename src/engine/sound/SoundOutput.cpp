/*
 * Passes the world's sound on after each frame, to the device or into a WAV file whose length
 * follows the world's real time.
 */
#include "engine/sound/SoundOutput.h"

#include <stdexcept>

#include "engine/scene/World.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/Wave.h"

namespace Engine {

SoundOutput::SoundOutput(World& world, bool wantsDevice, const std::filesystem::path& file) : world(world) {
    if (!file.empty()) {
        recording.open(file, std::ios::binary);
        if (!recording) throw std::runtime_error("can't write " + file.string());
        recording << Wave{Mixer::kRate, 2}.Head(0);
        mixer = Mixer::InMemory(world);
    } else if (wantsDevice) {
        mixer = Mixer::OnDevice(world);
    }
}

SoundOutput::~SoundOutput() = default;

void SoundOutput::Update() {
    if (recording.is_open()) Record(); // what was heard while this frame was awaited
    if (mixer) mixer->Update();
}

void SoundOutput::Record() {
    // Counted from the total time, not frame by frame, so that rounding doesn't add up. At 60
    // frames a second about 735 samples for each ear are new.
    const auto now = static_cast<std::size_t>(world.RealTime() * Mixer::kRate);
    const Wave piece = Wave::Of(mixer->Mix(now - recorded), Mixer::kRate, 2);
    recorded = now;
    recording.seekp(0, std::ios::end) << piece.Body();
    // The head at the start is replaced by one with the new total, which counts both ears.
    recording.seekp(0) << piece.Head(recorded * 2) << std::flush;
    if (!recording) throw std::runtime_error("can't go on writing the sound");
}

} // namespace Engine
