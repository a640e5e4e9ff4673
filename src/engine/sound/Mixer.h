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

    // The machine's device opens in the background. It is silent until then, and where there is none.
    static std::unique_ptr<Mixer> OnDevice(World& world);
    // Its time passes by Mix alone. Throws std::runtime_error when OpenAL can't do that.
    static std::unique_ptr<Mixer> InMemory(World& world);

    ~Mixer();
    Mixer(const Mixer&) = delete;
    Mixer& operator=(const Mixer&) = delete;

    // Takes over what plays now, how loud and where. After each frame.
    void Update();
    // The next so many moments of a mixer in memory, left and right in turns.
    std::vector<float> Mix(std::size_t moments);

private:
    class State;
    explicit Mixer(std::unique_ptr<State> state);

    std::unique_ptr<State> state;
};

} // namespace Engine
