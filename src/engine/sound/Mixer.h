#pragma once

#include <cstddef>
#include <memory>
#include <vector>

namespace Engine {

class World;

// Makes the sounds and the music of a world heard, through OpenAL. It only reads the world: a game runs the
// same with it and without. Placed sounds are heard from the main camera. The world must outlive it.
class Mixer {
public:
    static constexpr int kRate = 44100;
    // A placed sound has its full loudness up to so many metres, and a tenth of it ten times as far.
    static constexpr float kNear = 10;

    // The machine's device opens in the background. The mixer is silent until then, and when there is none.
    static std::unique_ptr<Mixer> OnDevice(World& world);
    // A mixer whose time passes only in Mix. Throws std::runtime_error when OpenAL can't do that.
    static std::unique_ptr<Mixer> InMemory(World& world);

    ~Mixer();
    Mixer(const Mixer&) = delete;
    Mixer& operator=(const Mixer&) = delete;

    // To be called after each frame: takes over what plays now, how loud and where.
    void Update();
    // The next so many samples for each ear, left and right in turns. For a mixer in memory.
    std::vector<float> Mix(std::size_t moments);

private:
    class State;
    explicit Mixer(std::unique_ptr<State> state);

    std::unique_ptr<State> state;
};

} // namespace Engine
