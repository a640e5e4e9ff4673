#pragma once

#include <string>
#include <string_view>

namespace Engine {

class World;

// Plays one playlist for ever and fades to the next.
class MusicPlayer {
public:
    explicit MusicPlayer(World& world) : world(&world) {}

    const std::string& Playlist() const { return playlist; }
    // The new one is as loud as it gets after so many seconds. It is heard once the player plays.
    void Switch(std::string_view newPlaylist, float fadeSeconds);
    void Play() { playing = true; }
    void Stop() { playing = false; }
    bool IsPlaying() const { return playing; }

    float Volume() const { return volume; }
    void SetVolume(float value);
    // Of the present playlist, its fade included; 0 while the player is stopped.
    float Loudness() const;

private:
    World* world;
    std::string playlist;
    bool playing = false;
    float volume = 1;
    double fadeBegan = 0, fadeSeconds = 0;
};

} // namespace Engine
