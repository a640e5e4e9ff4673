#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class World;

// Plays one playlist for ever and fades to the next. A playlist is the sound of that name, in a loop.
class MusicPlayer {
public:
    struct Track {
        std::string playlist;
        float loudness;
    };

    explicit MusicPlayer(World& world) : world(&world) {}

    const std::string& Playlist() const { return playlist; }
    // After so many seconds the new one is as loud as it gets, and the others are gone. It is heard once the
    // player plays.
    void Switch(std::string_view newPlaylist, float fadeSeconds);
    void Play() { playing = true; }
    void Stop() { playing = false; }
    bool IsPlaying() const { return playing; }

    float Volume() const { return volume; }
    void SetVolume(float value);
    // How loud the present playlist is, its fade included; 0 while the player is stopped.
    float Loudness() const;
    // The present playlist and those that still fade out; none while the player is stopped.
    std::vector<Track> Tracks() const;

private:
    std::vector<Track> Faded(float full) const;

    World* world;
    std::string playlist;
    std::vector<Track> beforeFade; // as loud as each was when the fade began, from 0 to 1
    bool playing = false;
    float volume = 1;
    double fadeBegan = 0, fadeSeconds = 0;
};

} // namespace Engine
