#pragma once

#include <vector>

#include "engine/draw/Gradient.h"
#include "engine/draw/Renderer.h"

namespace Engine {

// Dots that fly out of an object. They draw no numbers from the game's random source, so that a battle is
// the same with and without them.
class ParticleSystem : public Renderer {
public:
    bool playOnStart = true;
    bool loop = true;
    float duration = 1; // of one round
    float rate = 10;    // dots a second
    int burst = 0;      // dots at the start of each round
    int most = 200;     // at once
    float lifetime = 1; // of a dot
    float speed = 1;    // along the object's forward axis
    float spread = 20;  // degrees off that axis
    float radius = 0;   // of the place where dots begin
    float size = 0.3f, endSize = 0.3f;
    float gravity = 0; // a share of the world's
    Color startColor;
    Gradient colorOverLifetime;
    Ptr<Texture> picture;   // of a dot, turned by chance. None: the material's, or else a soft round spot
    float spin = 0;         // the most degrees a second that a dot turns
    bool worldSpace = true; // false: dots move with the object
    float share = 1;        // of all sizes and distances: below 1 the same effect is smaller
    // If not 0, dots are streaks, as long as the way that they fly in so many seconds.
    float streak = 0;
    // If not 0, there is one straight beam instead of dots. It trails behind the object by this length; a
    // negative one reaches forward.
    float lengthScale = 0;
    bool onCanvas = false; // seen through a ParticlePicture above it instead of cameras

    void Play();
    // No new dots; those in the air live on.
    void Stop() { playing = false; }
    void ClearDots() { dots.clear(); }
    // Plays, or has dots in the air.
    bool IsAlive() const { return playing || !dots.empty(); }
    bool IsPlaying() const { return playing; }
    int DotCount() const { return static_cast<int>(dots.size()); }

    // The dots as they are in the world now.
    std::vector<View::Spot> Spots() const;

    void Draw(View& view) override;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnPicture() override;

private:
    struct Dot {
        Vector3 place, velocity;
        float turn; // -1 to 1: its share of half a turn at the start, and of the spin
        float age = 0;
    };
    void Emit();
    float Chance(); // -1 to 1
    void DrawStreaks(View& view) const;

    std::vector<Dot> dots;
    bool playing = false;
    float played = 0; // seconds of the present round
    float owed = 0;   // parts of dots not yet made
    std::uint32_t seed = 1;
};

} // namespace Engine
