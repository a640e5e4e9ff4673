#pragma once

#include <cstddef>
#include <filesystem>
#include <fstream>
#include <memory>

namespace Engine {

class Mixer;
class World;

// Where the sound of a program goes: into a file, to the machine's device, or nowhere.
class SoundOutput {
public:
    // A file takes the place of the device: a WAV file in the world's real time, whole after each frame.
    // Throws std::runtime_error when it can't be written.
    SoundOutput(World& world, bool wantsDevice, const std::filesystem::path& file);
    ~SoundOutput();

    // To be called after each frame. Throws std::runtime_error when the file takes no more.
    void Update();

private:
    void Record();

    World& world;
    std::unique_ptr<Mixer> mixer;
    std::ofstream recording;
    std::size_t recorded = 0; // samples for each ear
};

} // namespace Engine
