#pragma once

#include <filesystem>
#include <list>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ptr.h"
#include "engine/scene/World.h"
#include "engine/sound/MusicPlayer.h"
#include "engine/sound/Sound.h"

namespace Engine {

// The sounds of a world: its banks, the buses that the volumes are set on, what plays now. All of it is kept
// as state in the world's real time; a Mixer makes it heard.
//
// The build makes the banks of assets/Sounds into files and a list of them, which is read at the first use.
// It has one sound a line, with '#' before remarks:
//   id name seconds bus [file [language]]
class Sounds : public WorldPart {
public:
    explicit Sounds(World& world);

    static constexpr std::string_view kFolder = "Made/Sounds/"; // below the assets
    static std::filesystem::path Folder();
    // Adds the lines of another such list. Throws std::runtime_error with the line of the first fault.
    void AddBank(std::string_view text);
    // Finds the clip in the player's language where there is a choice. A clip whose name ends with '*' stands
    // for all names that begin so; the first that fits is taken. None when no bank has it.
    const SoundClip* FindClip(std::string_view name);

    // A sound that the caller starts, changes and releases. None when no bank has it.
    Ptr<Sound> Grab(std::string_view name);
    Ptr<Sound> Grab(int id);

    // Plays once from now on, or after the delay in seconds. Unknown names are silent and give none. A sound
    // that is asked for twice in a frame at one place is heard once, so several causes don't make it louder.
    Ptr<Sound> Play(std::string_view name, float volume = 1, float pitch = 1, float delay = 0);
    Ptr<Sound> PlayAt(std::string_view name, const Vector3& place, float volume = 1, float pitch = 1,
                      float delay = 0);
    Ptr<Sound> PlayAt(int id, const Vector3& place, float volume = 1, float pitch = 1, float delay = 0);
    void StopAll();

    // All sounds that play, in the order in which they were grabbed.
    std::vector<Ptr<Sound>> Playing() const;
    bool IsPlaying(std::string_view name) const;

    // 0 to 1; a bus that was never set has 1.
    float BusVolume(std::string_view bus) const;
    void SetBusVolume(std::string_view bus, float volume);

    // The music player of this name, made at its first use.
    MusicPlayer& Music(std::string_view name);
    const OrderedMap<std::string, MusicPlayer>& MusicPlayers() const { return players; }

private:
    void ReadBanks();
    const SoundClip* Translated(const SoundClip& clip) const;
    Ptr<Sound> Make(const SoundClip* clip);
    Ptr<Sound> Start(Ptr<Sound> sound, const Vector3* place, float volume, float pitch, float delay);

    World& world;
    std::list<SoundClip> clips; // sounds point to them
    bool banksRead = false;
    OrderedMap<std::string, float> buses;
    OrderedMap<std::string, MusicPlayer> players;
    std::vector<Ptr<Sound>> sounds; // all that play or that somebody holds, and some that are over
    std::size_t mostSounds = 0;     // how many there may be before those are dropped
};

} // namespace Engine
