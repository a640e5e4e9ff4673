#pragma once

#include <string>

#include "engine/core/Math.h"
#include "engine/core/Ref.h"
#include "engine/scene/Object.h"

namespace Engine {

class Sounds;
class World;

struct SoundClip {
    int id;
    std::string name;
    float seconds;
    std::string bus;
    std::string file;     // in Sounds::Folder
    std::string language; // of its words; empty for the clip that serves all other languages
};

// One sound that plays or could.
class Sound {
public:
    Sound(World& world, const SoundClip& clip) : world(&world), clip(&clip) {}

    const SoundClip& Clip() const { return *clip; }

    float Volume() const { return volume; }
    void SetVolume(float value) { volume = value > 0 ? value : 0; }
    float Pitch() const { return pitch; }
    void SetPitch(float value); // also the speed
    bool IsLooping() const { return loop; }
    void SetLoop(bool on);
    // Sounds without a place are as loud everywhere.
    void SetPlace(const Vector3& point);
    void Follow(Ref<Object> object); // an object that is gone leaves the sound where it was
    bool HasPlace() const { return placed; }
    const Vector3& Place() const;

    // Plays from the start, after a delay in seconds.
    void Play(float delay = 0);
    void Stop();
    bool IsPlaying() const; // also while it waits for its start
    bool IsWaiting() const;
    bool IsStopped() const { return !playing; } // not when it has only come to its end
    int Starts() const { return starts; }       // how often it was played
    // Whether both play the same clip from the same moment on, in nearly the same place.
    bool IsTwinOf(const Sound& other) const;
    // Seconds of the world's real time until it ends; infinite for a loop, 0 when it doesn't play.
    double Remaining() const;
    // The volume, multiplied by that of the clip's bus.
    float Gain() const;
    // The same, but 0 when the sound doesn't play.
    float Loudness() const;
    // Stops it for good: the owner has no use for it any more.
    void Release();

private:
    World* world;
    const SoundClip* clip;
    float volume = 1, pitch = 1;
    bool loop = false, playing = false, placed = false, released = false;
    int starts = 0;
    mutable Vector3 place{0};
    Ref<Object> followed;
    double from = 0;  // real time at which the part that is still to come begins
    double parts = 0; // seconds of the clip that are still to come from then on
};

} // namespace Engine
